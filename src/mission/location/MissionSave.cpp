/*
 * Packs a mission between two zones or two places into bytes, and restores it from them.
 * SaveMidMissionGame writes the level, items and squad first, if the level goes on, and then a
 * tagged mission block. GoOnToPlace restores the game for a next place; for a next zone
 * LoadMission does the rest, after MakeLevelAgain if the level is gone. The Pass functions serve
 * writer and reader alike, which keeps the order of the fields the same in both directions.
 */
#include "mission/location/MissionSave.h"

#include "campaign/RecordedMission.h"
#include "campaign/SavedGame.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/location/MessageBanners.h"
#include "mission/objective/ObjectTypes.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/SavedState.h"

#include <algorithm>

namespace
{

constexpr std::string_view TAG = "MISSION CLASS";
// Goes up with every change that StateReader would not notice. Places that are drawn anew are one: a mission
// that goes on in a later zone holds numbers of their pictures.
constexpr int32_t VERSION = 4;

// What the campaign's own block leaves out.
template <class Pass, class Game> void PassGame(const Pass& pass, Game& game)
{
    pass(game.m_LevelItems, game.m_InterfaceState, game.m_nKills);
}

// A new member does not compile before it has found its place in both lists.
template <class Pass, class Progress> void PassProgress(const Pass& pass, Progress& progress)
{
    auto& [markers, markerHits, shields, usePoints, uses, firstUse, isMet, isHandedOver, isItemFound, nest,
        lid, isOpen, isEntered, areWavesPending, hasWaveCome, siegeStage, drop, crate, orderFlare,
        laidAtFlare, vehicles, squadVehicle] = progress;
    pass(markers, markerHits, shields, usePoints, uses, firstUse, isMet, isHandedOver, isItemFound, nest, lid,
        isOpen, isEntered, areWavesPending, hasWaveCome, siegeStage, drop, crate, orderFlare, laidAtFlare,
        vehicles, squadVehicle);
}

template <class Pass, class Location> void PassLocation(const Pass& pass, Location& location)
{
    pass(g_nTickCounter, g_nLastPostedSeed);
    pass(location.m_nStepTurns, location.m_nTimeLimit, location.m_bTimeLimitArmed, location.m_nPauseAllowance,
        location.m_Deployed, location.m_SeenByZone);
    PassProgress(pass, location.m_Progress);
}

bool IsSound(const MissionProgress& progress)
{
    // A vehicle type is -1 or an index within OBJECT_TYPES, and there may be fewer marker hits
    // than markers but not more.
    return progress.markerHits.size() <= progress.markers.size() &&
           std::ranges::all_of(progress.vehicles,
               [](const VehicleRecord& vehicle)
               {
                   return vehicle.type >= -1 && vehicle.type < std::ssize(OBJECT_TYPES) &&
                          vehicle.state >= VehicleRecord::NEVER_PLACED &&
                          vehicle.state <= VehicleRecord::GONE;
               });
}

// The block ends with its length, so that it can be found from behind.
void WriteMissionBlock(ByteWriter& out, const CLocation* location)
{
    // Taken before the tag, so the length covers everything from the tag on, but not the four
    // bytes that hold the length itself.
    const size_t begin = out.Size();
    WriteTag(out, TAG);
    const StateWriter pass{out};
    pass(VERSION);
    PassGame(pass, *g_lpGameState);
    SaveRecording(out);
    // Between two places there is no location to save, and the block ends after the recording.
    // GoOnToPlace reads no further than that.
    if (location)
    {
        pass(g_lpLevel->m_MapsBefore, g_lpLevel->m_HivesBefore);
        PassLocation(pass, *location);
        g_lpMessageBanners->Save(out);
        g_lpPlayerCharacter->SaveWhole(out);
    }
    out.U32(static_cast<uint32_t>(out.Size() - begin));
}

bool FindMissionBlock(ByteReader& in)
{
    constexpr size_t LENGTH = sizeof(uint32_t);
    // With 1000 bytes and a block of 300, the length is read at 996 and the tag is sought at 696.
    // The std::min keeps both seeks from going below zero when the data is too short or the length
    // too large.
    in.Seek(in.Size() - std::min(in.Size(), LENGTH));
    const size_t length = in.U32();
    in.Seek(in.Size() - std::min(in.Size(), length + LENGTH));
    int32_t version = 0;
    const bool isThere = ReadTag(in, TAG);
    StateReader{in}(version);
    return isThere && in.Ok() && version == VERSION;
}

// Leaves the reader before what the block has about the level.
bool TakeBackGame(const MissionPart& part, ByteReader& in)
{
    // Tested before anything is put back, so a missing block or another version leaves the game as
    // it was.
    if (!FindMissionBlock(in))
        return false;
    part.PutBack();
    PassGame(StateReader{in}, *g_lpGameState);
    return LoadRecording(in) && in.Ok();
}

} // namespace

std::vector<uint8_t> SaveMidMissionGame(int link, int deploymentKind, bool isBetweenPlaces)
{
    MissionPart part;
    part.moment = isBetweenPlaces ? MissionPart::Moment::NextPlace : MissionPart::Moment::NextZone;
    part.randomState = GetGameRandState();
    part.link = link;
    part.deploymentKind = deploymentKind;
    ByteWriter blocks;
    if (!isBetweenPlaces)
    {
        part.levelSeed = g_lpLevel->m_nLevelSeed;
        const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
        // Needs at least as many soldiers in the squad as the part has places for.
        for (size_t i = 0; i < part.soldiers.size(); i++)
            part.soldiers[i] = {soldiers[i].SavedPosX, soldiers[i].SavedPosY, soldiers[i].SavedPosZ};
        g_lpLevel->SaveLocations(blocks);
        g_lpWorldItems->Save(blocks);
        g_lpPlayerCharacter->Save(blocks);
    }
    // Has to come last, since FindMissionBlock looks for the length at the very end.
    WriteMissionBlock(blocks, isBetweenPlaces ? nullptr : g_lpLocation);
    part.blocks = blocks.TakeData();
    std::vector<uint8_t> bytes = WriteMissionPart(part);
    SaveMission(bytes);
    return bytes;
}

bool GoOnToPlace(const MissionPart& part)
{
    ByteReader in(part.blocks);
    if (!TakeBackGame(part, in))
        return false;
    // The generator is set only after everything was read, so that the next place starts from the
    // random state that was saved.
    SeedGameRand(part.randomState);
    return true;
}

bool MakeLevelAgain(const MissionPart& part)
{
    ByteReader in(part.blocks);
    if (!TakeBackGame(part, in))
        return false;
    // The maps of this level have counted as played since it was made.
    CGameState& game = *g_lpGameState;
    // The reader now stands at m_MapsBefore and m_HivesBefore. Here they replace the campaign's
    // used lists, so that the zones are chosen from what was open when the level was first made;
    // LoadMission reads the same bytes into the level instead.
    StateReader{in}(game.m_UsedMaps, game.m_UsedHives);
    return in.Ok() && g_lpLevel->ChooseZonesAgain(game.m_nLocationKind, part.levelSeed);
}

bool LoadMission(const MissionPart& part)
{
    CLocation& location = *g_lpLocation;
    ByteReader blocks(part.blocks);
    // This reader takes the blocks from the front, in the order in which SaveMidMissionGame wrote
    // them. The second reader below finds the mission block from behind.
    if (!g_lpLevel->LoadLocations(blocks) || !g_lpWorldItems->Load(blocks) ||
        !g_lpPlayerCharacter->Load(blocks))
        return false;
    ByteReader in(part.blocks);
    if (!TakeBackGame(part, in))
        return false;
    const StateReader pass{in};
    pass(g_lpLevel->m_MapsBefore, g_lpLevel->m_HivesBefore);
    PassLocation(pass, location);
    location.m_Progress.ForgetSprites();
    // The order matters: the progress is judged only if it was read whole, and banners and squad
    // follow in the order of WriteMissionBlock.
    if (!in.Ok() || !IsSound(location.m_Progress) || !g_lpMessageBanners->Load(in) ||
        !g_lpPlayerCharacter->LoadWhole(in))
        return false;
    // What was ordered in the last zone means nothing here.
    g_lpNetwork->DropOrders();
    SeedGameRand(part.randomState);
    return true;
}
