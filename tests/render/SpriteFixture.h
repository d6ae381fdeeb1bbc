/*
 * Gives sprite tests a CSprite whose questions to the game are answered by a recorder instead of
 * real game logic. The constructor makes the sprites, hands them the recorder, and fills the frame
 * table and the walk that the Make methods pass on. Tests steer the recorder through its public
 * fields and read the requests from one string. MakeFlat and MakeModel return a slot number, or -1
 * when there is no room.
 */
#pragma once

#include "render/Sprite.h"
#include "support/BoxFigure.h"
#include "support/DisplayFixture.h"

#include <functional>
#include <string>
#include <vector>

// Notes what scripts ask for.
class RecordedGame : public CSpriteGame
{
public:
    SquadSprite FindSquadSprite(int slot) const override
    {
        for (size_t i = 0; i < squad.size(); i++)
            if (squad[i] == slot)
                return {static_cast<int>(i), weaponClass};
        return {};
    }
    int GetSquadSlot(int squadIndex) const override
    {
        // -1 stands both for an index outside squad and for a place that a test has filled with
        // -1.
        return squadIndex >= 0 && squadIndex < static_cast<int>(squad.size()) ? squad[squadIndex] : -1;
    }
    bool CanSeeCreature(int, int) const override { return sees; }
    bool UsesAltShotSound(int) const override { return false; }
    void SetUnitStance(int slot, int stance) override { Note("stance", slot, stance); }
    bool RaiseEvent(int slot, ScriptEvent event) override
    {
        // Noted before the callback runs, so onEvent already finds its own event in calls.
        Note("event", slot, event);
        if (onEvent)
            onEvent(slot);
        return true;
    }

    std::vector<int> squad;
    int weaponClass = 0;
    bool sees = true;
    std::function<void(int)> onEvent;
    // Requests in the order they came, as "name slot value; ", for example "stance 5 2; ".
    std::string calls;

private:
    void Note(const char* name, int slot, int value)
    {
        calls += std::string(name) + " " + std::to_string(slot) + " " + std::to_string(value) + "; ";
    }
};

// Sprites over eight empty frames; frame n is 10 + n wide and 20 high.
class SpriteFixture : public DisplayFixture
{
protected:
    // The sprites load what they share when they are made, so the sample data have to be there before.
    explicit SpriteFixture(bool withSampleData = false)
        : m_pSprites(MakeSprites(withSampleData)), m_Sprites(*m_pSprites)
    {
        m_Sprites.game = &m_Game;
        for (size_t i = 0; i < m_Frames.size(); i++)
        {
            m_Frames[i] = {static_cast<uint16_t>(10 + i), 20};
            m_Table[i] = &m_Frames[i];
        }
        m_Walk = std::make_shared<AnimationDescriptor>(BoxFigure::Walk());
        // Changes the fixture's own copy of the walk, which the models from MakeModel share.
        for (AnimationFrame& frame : m_Walk->frames)
            frame.rootMotion = {0, 0, -3};
    }

    // Runs while the members are still being built, so it may use the base fixture but nothing
    // declared after m_pSprites.
    std::unique_ptr<CSprite> MakeSprites(bool withSampleData)
    {
        if (withSampleData)
            MountSampleData();
        return std::make_unique<CSprite>();
    }
    int MakeFlat(const NewSprite& sprite = {}) { return m_Sprites.CreateSprite(sprite, m_Table); }
    int MakeModel(const NewSprite& sprite = {}, float heading = 0)
    {
        return m_Sprites.CreateModelSprite(sprite, heading, nullptr, "", m_Walk);
    }
    int MakeInWorld(float x, float y, float z = 16)
    {
        const int slot = MakeFlat({.position = {x, y, z}});
        m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
        return slot;
    }

    // Declared before the sprites, since members are built in this order and m_3D has to exist
    // when they are made.
    CDirect3D m_3D;
    std::unique_ptr<CSprite> m_pSprites;
    CSprite& m_Sprites;
    RecordedGame m_Game;
    std::array<SpriteFrame, 8> m_Frames{};
    std::array<const SpriteFrame*, 8> m_Table{};
    std::shared_ptr<AnimationDescriptor> m_Walk;
};
