#include "support/CampaignPlayer.h"
#include "support/RunningCampaign.h"

#include <cstdio>

namespace
{

class SimulatedCampaignTest : public RunningCampaign
{
protected:
    CampaignPlayer Play(Fortune fortune, int32_t length, int32_t difficulty, uint32_t seed, int32_t days)
    {
        m_Game.m_nCampaignLength = length;
        m_Game.m_nDifficulty = difficulty;
        Start(seed);
        CampaignPlayer player(fortune, seed);
        player.PlayUntil(days);
        return player;
    }
};

TEST_F(SimulatedCampaignTest, Table)
{
    for (const auto fortune : {Fortune::Usual, Fortune::WinsAll, Fortune::LosesAll, Fortune::StaysAway})
    for (int length = 0; length < 3; length++)
        for (int difficulty = 0; difficulty < 3; difficulty++)
        {
            std::array<double, 9> missions{}, days{};
            std::array<int, 9> n{};
            int won=0, lost=0, dead=0; int maxday=0;
            std::map<std::string,int> why;
            for (uint32_t seed = 1; seed <= 20; seed++)
            {
                const CampaignPlayer p = Play(fortune, length, difficulty, seed, 60);
                won += p.m_End == CampaignPlayer::End::Won;
                lost += p.m_End == CampaignPlayer::End::Lost;
                dead += p.m_nDead;
                maxday=std::max(maxday,p.Day());
                why[p.m_Reason + " in " + std::to_string(m_Campaign.m_nStage)]++;
                for (int i : {2,5,6,7,8}) if (p.m_Milestones[i].day && (i<8||p.m_End==CampaignPlayer::End::Won)) { n[i]++; missions[i]+=p.m_Milestones[i].missions; days[i]+=p.m_Milestones[i].day; }
            }
            std::printf("f%d len %d dif %d won %d lost %d dead %d maxday %d:", int(fortune), length, difficulty, won, lost, dead/20, maxday);
            for (int i : {2,5,6,7,8}) std::printf(" | %.0f/%.1f (%d)", missions[i]/std::max(n[i],1), days[i]/std::max(n[i],1), n[i]);
            for (auto& [a,b]: why) std::printf(" %s:%d", a.c_str(), b);
            std::printf("\n"); std::fflush(stdout);
        }
}

} // namespace
