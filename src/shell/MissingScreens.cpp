#include "shell/MissingScreens.h"

#include "network/Network.h"

#include <string>

namespace
{

template <class Base> class MissingScreen : public Base
{
public:
    explicit MissingScreen(const char* name) : m_szName(name) {}
    int32_t Run() override
    {
        g_lpNetwork->RunMessageBox(m_szName + " is still being built.\rBack to the title page.", BOX_TICK);
        return SCREEN_TO_TITLE;
    }

private:
    const std::string m_szName;
};

class MissingMission : public MissingScreen<MissionScreen>
{
public:
    MissingMission() : MissingScreen("The mission") {}
    void PostEnd(int32_t /*choice*/) override {}
    void FinishMission() override {}
};

class MissingLevel : public MissionLevel
{
public:
    void Load(int32_t /*locationKind*/, bool /*briefing*/) override {}
};

auto Missing(const char* name)
{
    return [name](int32_t /*skin*/, auto...) -> ArenaPtr<Screen>
    { return MakeArena<MissingScreen<Screen>>(name); };
}

} // namespace

ScreenFactories MakeMissingScreens()
{
    ScreenFactories make;
    make.hq = Missing("The headquarters");
    make.briefing = Missing("The briefing");
    make.debriefing = Missing("The debriefing");
    make.experience = Missing("The experience screen");
    make.inGameMenu = Missing("The menu of the mission");
    make.level = [] { return MakeArena<MissingLevel>(); };
    make.mission = [] { return MakeArena<MissingMission>(); };
    return make;
}
