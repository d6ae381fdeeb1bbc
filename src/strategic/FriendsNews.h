#pragma once

#include <cstdint>
#include <string>

class CStrategicScreen;
class SharedHeadquarters;
struct Decision;
struct SharedJob;

// Tells this player what his friends do under the same roof, as far as it concerns him.
class FriendsNews
{
public:
    explicit FriendsNews(CStrategicScreen& hq) : m_Hq(hq) {}

    void Follow(SharedHeadquarters& shared); // once a pass

private:
    void TellOfJob(const SharedJob& job);
    std::string Describe(const std::string& friendsName, const Decision& decision) const;
    bool IsInHand(int member) const;

    CStrategicScreen& m_Hq;
    int32_t m_nJob = -1; // that friends have open, as the player knows
    std::string m_szLast;
    unsigned m_nLastPass = 0;
};
