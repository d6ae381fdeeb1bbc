/*
 * Runs the large messages of a mission in four slots, which take turns on the view, blink and are
 * spoken. Update drives speech, blinking and the change of slot, and does nothing until Show has
 * chosen a filled slot. Picture and speech walk the slots independently, both by FindNext, so a
 * message may be heard while another is seen. Save, Load and Hash carry or compare that state.
 */
#include "mission/location/MessageBanners.h"

#include "campaign/GameState.h"
#include "campaign/TeamGame.h"
#include "devices/SoundEffects.h"
#include "services/SavedState.h"

#include <algorithm>

CMessageBanners* g_lpMessageBanners = nullptr;

namespace
{

struct BannerLook
{
    const char* picture;
    int speech;
};
// Indexed by BannerKind, so the order must follow the enum: kind 1, BANNER_OBJECTIVE_FAILED, takes
// objfail.spr and speech 95.
constexpr std::array<BannerLook, 11> LOOKS = {{
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/objcomp.spr", 96},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/objfail.spr", 95},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/devdes.spr", 90},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/objdes.spr", 97},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/objsec.spr", 98},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/devpartact.spr", 91},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/entnow.spr", 92},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/extnow.spr", 93},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/rettoveh.spr", 99},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/timlimreac.spr", 100},
    {"Data/Graphics/16-Bit/Sprites/Misc/Messages/devdeac.spr", 61},
}};

// The counter runs from 20 down to 0 and starts again. GetShownKind shows the banner above 10, so
// it is seen for 10 updates and hidden for 11.
constexpr int32_t BLINK = 20;

// Where players fight each other, only some have done what they came for.
int AsTheyHaveWon(int kind)
{
    const bool hasLost = kind == BANNER_OBJECTIVE_COMPLETE && g_lpGameState && g_lpGameState->IsTeamGame() &&
                         !HasLocalPlayerWon();
    return hasLost ? BANNER_OBJECTIVE_FAILED : kind;
}

} // namespace

const char* CMessageBanners::GetPictureName(int kind)
{
    return LOOKS.at(kind).picture;
}

void CMessageBanners::Add(int slot, int kind, int32_t turns, int32_t repeats)
{
    // Overwriting a slot also sets announced back to 0, so the new message counts as not yet told.
    if (slot >= 0 && slot < SLOTS && kind >= 0 && kind < std::ssize(LOOKS))
        m_Banners.at(slot) = {kind, turns, repeats};
}

void CMessageBanners::Show(int slot)
{
    // Update relies on this when FindNext gives -1: nothing is shown then.
    if (slot < 0 || slot >= SLOTS || m_Banners.at(slot).kind == BANNER_NONE)
        return;
    m_nCurrent = slot;
    m_nTurnsLeft = m_Banners.at(slot).turns;
}

void CMessageBanners::Reset()
{
    m_Banners = {};
    m_nCurrent = m_nSpoken = -1;
    m_bSpeaks = true;
}

// The next slot that passes the test, at last the same one again; -1 for none.
template <class Test> int CMessageBanners::FindNext(int slot, const Test& test) const
{
    // Counting up to SLOTS itself tests the starting slot last: from slot 3 the order is 0, 1, 2,
    // 3.
    for (int step = 1; step <= SLOTS; step++)
        if (const int next = (slot + step) % SLOTS; test(m_Banners.at(next)))
            return next;
    return -1;
}

void CMessageBanners::Update()
{
    if (m_nCurrent == -1)
        return;
    UpdateSpeech();
    if (--m_nBlink < 0)
        m_nBlink = BLINK;
    Banner& banner = m_Banners.at(m_nCurrent);
    // A banner with FOR_EVER never gives way to the other slots. Otherwise the count has to fall
    // below zero, so turns of 2 last three updates.
    if (banner.turns == FOR_EVER || --m_nTurnsLeft >= 0)
        return;
    // With repeats of 1 the first showing leaves 0 and the second empties the slot, so it is seen
    // twice.
    if (banner.repeats != FOR_EVER && --banner.repeats < 0)
        banner = {};
    const int next = FindNext(m_nCurrent, [](const Banner& other) { return other.kind != BANNER_NONE; });
    m_nCurrent = -1;
    Show(next);
}

int CMessageBanners::GetShownKind() const
{
    return m_nCurrent == -1 || m_nBlink <= BLINK / 2 ? BANNER_NONE
                                                     : AsTheyHaveWon(m_Banners.at(m_nCurrent).kind);
}

// Each is told once, one after the other, however often it is shown.
void CMessageBanners::UpdateSpeech()
{
    // m_nSpeech means something only once a slot was spoken, hence the test of m_nSpoken before
    // asking whether it still streams.
    if (!m_bSpeaks || !g_pSoundEffects || (m_nSpoken != -1 && g_pSoundEffects->IsStreaming(m_nSpeech)))
        return;
    // Starting behind the last slot makes slot 0 the first to speak.
    const int next = FindNext(m_nSpoken == -1 ? SLOTS - 1 : m_nSpoken,
        [](const Banner& banner) { return banner.kind != BANNER_NONE && !banner.announced; });
    m_bSpeaks = next != -1;
    if (next == -1)
        return;
    m_nSpoken = next;
    m_Banners.at(next).announced = 1;
    m_nSpeech = LOOKS.at(AsTheyHaveWon(m_Banners.at(next).kind)).speech;
    g_pSoundEffects->PlayStreamed(m_nSpeech, false);
}

void CMessageBanners::Save(ByteWriter& out) const
{
    StateWriter{out}(m_Banners, m_nCurrent, m_nTurnsLeft, m_nBlink, m_bSpeaks);
}

bool CMessageBanners::Load(ByteReader& in)
{
    m_nSpoken = -1; // what was not announced yet is said now
    StateReader{in}(m_Banners, m_nCurrent, m_nTurnsLeft, m_nBlink, m_bSpeaks);
    // The kinds serve as indices into LOOKS, and a current slot must hold a banner, so bytes that
    // break either rule are refused.
    return in.Ok() && m_nCurrent >= -1 && m_nCurrent < SLOTS &&
           std::ranges::all_of(m_Banners, [](const Banner& banner)
               { return banner.kind >= BANNER_NONE && banner.kind < std::ssize(LOOKS); }) &&
           (m_nCurrent == -1 || m_Banners.at(m_nCurrent).kind != BANNER_NONE);
}

void CMessageBanners::Hash(StateHash& hash) const
{
    hash.Add(m_nCurrent, m_nTurnsLeft, m_nBlink);
    for (const Banner& banner : m_Banners)
        hash.Add(banner.kind, banner.turns, banner.repeats);
}
