#pragma once

#include "services/StateHash.h"

#include <array>
#include <cstdint>

class ByteReader;
class ByteWriter;

enum BannerKind : int32_t
{
    BANNER_NONE = -1,
    BANNER_OBJECTIVE_COMPLETE = 0,
    BANNER_OBJECTIVE_FAILED = 1,
    BANNER_DEVICE_DESTROYED = 2,
    BANNER_OBJECTIVE_DESTROYED = 3,
    BANNER_OBJECTIVE_SECURED = 4,
    BANNER_DEVICE_PARTLY_ACTIVE = 5,
    BANNER_ENTER_NOW = 6,
    BANNER_EXIT_NOW = 7,
    BANNER_RETURN_TO_VEHICLE = 8,
    BANNER_TIME_LIMIT_REACHED = 9,
    BANNER_DEVICE_DEACTIVATED = 10,
};

// The large words across the view: done, failed, time is up. Up to four take turns, and blink. To show some,
// reset, add them from slot 0 on, and show slot 0.
class CMessageBanners
{
public:
    static constexpr int32_t FOR_EVER = 99999;

    // Turns are those of one showing; it comes back that many times.
    void Add(int slot, int kind, int32_t turns, int32_t repeats);
    void Show(int slot);
    void Reset();
    void Update();
    void Save(ByteWriter& out) const;
    bool Load(ByteReader& in);
    void Hash(StateHash& hash) const; // without what is spoken, which depends on the sound device

    int GetShownKind() const; // for whoever paints it; BANNER_NONE between two blinks
    static const char* GetPictureName(int kind);

private:
    struct Banner
    {
        int32_t kind = BANNER_NONE;
        int32_t turns = -1;
        int32_t repeats = -1;
        int32_t announced = 0;
    };
    static constexpr int SLOTS = 4;

    template <class Test> int FindNext(int slot, const Test& test) const;
    void UpdateSpeech();

    std::array<Banner, SLOTS> m_Banners;
    int32_t m_nCurrent = -1;
    int32_t m_nTurnsLeft = 0;
    int32_t m_nBlink = 20;
    int32_t m_nSpoken = -1; // the last slot whose words were said
    int32_t m_nSpeech = 0;
    bool m_bSpeaks = false;
};

extern CMessageBanners* g_lpMessageBanners;
