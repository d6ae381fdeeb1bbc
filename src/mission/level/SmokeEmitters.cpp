/*
 * AddSource collects places that smoke, while a fire gets its sprite at once. Update lets a small
 * set of puffs wander among the sources: each waits, takes a free source at random, plays its
 * script once and lets the source go. Fires pass through three stages and are then removed. Puffs
 * refer to sources by index, which holds because sources are added but never taken away.
 */
#include "mission/level/SmokeEmitters.h"

#include "devices/SoundEffects.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <string>

CSmokeEmitters* g_lpSmokeEmitters = nullptr;

namespace
{

struct Look
{
    const char* name; // a path below that of all smoke
    int digits;
    int pictures;
};
constexpr Look CAR = {"Car/smokea", 2, 21};
// The empty entry belongs to fire, whose pictures the constructor puts together from three sizes
// instead.
constexpr std::array<Look, SMOKE_KINDS> LOOKS = {CAR, {"Manhole/smokeb", 2, 21}, {"Chimney/smoke", 4, 24},
    CAR, CAR, CAR, CAR, {}, {"Car/smoke", 4, 20}, CAR};

constexpr int STAGE_PICTURES = 16; // of fires

// Where the pictures lie beside the place. Smoke rises from it.
constexpr std::array<ScreenPoint, SMOKE_KINDS> OFFSETS = {{{-20, -72}, {-20, -72}, {-9, -72}, {-40, -4},
    {-32, -8}, {-20, -4}, {-24, -24}, {-20, -20}, {-20, -72}, {-48, -48}}};

void AddPaths(std::vector<std::string>& paths, const Look& look)
{
    for (int i = 0; i < look.pictures; i++)
    {
        std::string number = std::to_string(i);
        // Pads with zeros: 7 becomes 0007 with four digits and 07 with two. The number must not be
        // longer than that, or the unsigned difference wraps round.
        number.insert(0, look.digits - number.size(), '0');
        paths.push_back("Data/Graphics/16-Bit/Sprites/Smoke/" + std::string(look.name) + number + ".spr");
    }
}

std::vector<uint8_t> MakePuffScript(int pictures)
{
    std::vector<uint8_t> script{SCRIPT_DELAY, 0, SCRIPT_MODE};
    // Each picture is entered twice, so 21 of them give 42 steps. The script then closes, which is
    // how UpdatePuff knows that the puff is over.
    for (int picture = 0; picture < pictures; picture++)
        script.insert(script.end(), 2, static_cast<uint8_t>(picture));
    script.push_back(SCRIPT_CLOSE);
    return script;
}

std::vector<uint8_t> MakeFireScript(int stage)
{
    // Stage 1 has a label of its own and loops over pictures 16 to 31. The loop has no end;
    // BurnsOn replaces it with that of the next stage.
    const auto label = static_cast<uint8_t>(SCRIPT_LABEL + stage);
    std::vector<uint8_t> script{SCRIPT_DELAY, 0, SCRIPT_MODE, 0, label};
    for (int i = 0; i < STAGE_PICTURES; i++)
        script.push_back(static_cast<uint8_t>(STAGE_PICTURES * stage + i));
    script.insert(script.end(), {SCRIPT_GO_TOO, label, SCRIPT_CLOSE});
    return script;
}

} // namespace

CSmokeEmitters::CSmokeEmitters() : m_Puffs(MOST_PUFFS)
{
    for (int kind = 0; kind < SMOKE_KINDS; kind++)
    {
        std::vector<std::string> paths;
        // The three sizes form one series of 48 pictures, large to small, which is why a stage can
        // find its own at 16 times its number.
        if (kind == SMOKE_FIRE)
            for (const char* const size : {"fire/fire", "fire/firemid", "fire/firesml"})
                AddPaths(paths, {size, 4, STAGE_PICTURES});
        else
            AddPaths(paths, LOOKS[kind]);
        m_Pictures[kind] = PictureSeries(paths);
        m_PuffScripts[kind] = MakePuffScript(LOOKS[kind].pictures);
    }
    for (int stage = 0; stage < STAGES; stage++)
        m_FireScripts[stage] = MakeFireScript(stage);
}

// -1 when there is no sprite left.
int CSmokeEmitters::Show(const WorldPoint& at, SmokeKind kind, FrameScript script) const
{
    const FrameTable pictures = m_Pictures[kind].Frames();
    const int sprite =
        g_lpSprite->CreateSpriteAtWorld({.position = at}, pictures, OFFSETS[kind].x, OFFSETS[kind].y);
    if (sprite == -1)
        return -1;
    g_lpSprite->Slot(sprite).kind = SPRITE_WORLD;
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->StartScript(sprite, script, pictures);
    return sprite;
}

void CSmokeEmitters::AddSource(const WorldPoint& at, SmokeKind kind)
{
    constexpr size_t MOST_SOURCES = 500;
    // Smoke starts one level above the given place, a fire right at it. Sources beyond the limit
    // are dropped silently.
    if (kind == SMOKE_FIRE)
        StartFire(at);
    else if (m_Sources.size() < MOST_SOURCES)
        m_Sources.push_back({{at.x, at.y, at.z + LEVEL_HEIGHT}, kind});
}

void CSmokeEmitters::Update()
{
    if (g_bPaused || g_bFrozen)
        return;
    // Few sources never smoke all at once, also when others join them later.
    if (!m_Sources.empty() && m_Puffs.size() > m_Sources.size())
        m_Puffs.resize(m_Sources.size());
    if (!m_Sources.empty())
        for (Puff& puff : m_Puffs)
            UpdatePuff(puff);
    // The test also ages the fire. It is applied exactly once to each, so each grows older by one
    // turn.
    std::erase_if(m_Fires, [this](Fire& fire) { return !BurnsOn(fire); });
}

void CSmokeEmitters::UpdatePuff(Puff& puff)
{
    constexpr int LONGEST_WAIT = 50;
    // A new puff has a wait of -1 and starts at once; with a wait of 3 it starts on the fifth
    // turn. If no sprite is free, it tries again on the next turn.
    if (puff.source == -1 && puff.wait-- < 0)
        StartPuff(puff);
    if (puff.sprite == -1 || !g_lpSprite->IsScriptFinished(puff.sprite))
        return;
    g_lpSprite->RemoveSprite(puff.sprite);
    m_Sources[puff.source].isSmoking = false;
    puff = {.wait = GameRand() % LONGEST_WAIT};
}

void CSmokeEmitters::StartPuff(Puff& puff)
{
    constexpr int FIRST_HISS = 83, HISSES = 3; // ambient sounds
    constexpr uint8_t HALF_CLEAR = 2;
    int chosen = 0;
    // Ends because a source is free: this puff holds none, and the others are fewer than the
    // sources.
    do
        chosen = GameRand() % static_cast<int>(m_Sources.size());
    while (m_Sources[chosen].isSmoking);
    Source& source = m_Sources[chosen];
    const int sprite = Show(source.at, source.kind, m_PuffScripts[source.kind]);
    if (sprite == -1)
        return;
    source.isSmoking = true;
    puff.source = chosen;
    puff.sprite = sprite;
    g_lpSprite->Slot(sprite).fadeLevel = HALF_CLEAR;
    // The sound is picked with CosmeticRand, so the sequence of GameRand, on which the hashed
    // state depends, is the same with or without sound.
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAmbientAt(
            FIRST_HISS + CosmeticRand() % HISSES, source.at.x, source.at.y, source.at.z, false, 0, -1);
}

void CSmokeEmitters::StartFire(const WorldPoint& at)
{
    constexpr size_t MOST_FIRES = 20;
    constexpr int LIGHT = 3, CRACKLE = 82;
    constexpr float BEFORE_WRECK = 4 * CELL_SIZE * 32768.0F; // or a part of it would hide the flames
    // The limit is tested before Show, so no sprite is made that no entry in m_Fires would remove.
    const int sprite = m_Fires.size() < MOST_FIRES ? Show(at, SMOKE_FIRE, m_FireScripts[0]) : -1;
    if (sprite == -1)
        return;
    SpriteSlot& fire = g_lpSprite->Slot(sprite);
    fire.wallMode = 1;
    fire.lightSize = fire.lightFrame = LIGHT;
    fire.depthBias = BEFORE_WRECK;
    m_Fires.push_back({.sprite = sprite});
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAmbientAt(CRACKLE, at.x, at.y, at.z, true, 0, sprite);
}

bool CSmokeEmitters::BurnsOn(Fire& fire) const
{
    constexpr int TURNS = 100;
    if (fire.turns++ <= TURNS)
        return true;
    if (++fire.stage == STAGES)
    {
        g_lpSprite->RemoveSprite(fire.sprite);
        return false;
    }
    // Starts at 1 because this turn already belongs to the new stage. Each of the three thus lasts
    // 101 turns, and the fire goes out on the 304th call.
    fire.turns = 1;
    g_lpSprite->StartScript(fire.sprite, m_FireScripts[fire.stage], m_Pictures[SMOKE_FIRE].Frames());
    return true;
}

void CSmokeEmitters::Hash(StateHash& hash) const
{
    for (const Source& source : m_Sources)
        hash.Add(source.at.x, source.at.y, source.at.z, source.kind, source.isSmoking);
    for (const Puff& puff : m_Puffs)
        hash.Add(puff.source, puff.sprite, puff.wait);
    for (const Fire& fire : m_Fires)
        hash.Add(fire.sprite, fire.stage, fire.turns);
}
