#pragma once

#include "display/ImageFile.h"
#include "frontend/ScreenRect.h"

#include <map>
#include <string>
#include <string_view>

// Pictures of the headquarters that each look of the interface has its own of.
enum class HqPicture : int
{
    None = -1,

    MapBackground,
    OverlayDown,
    OverlayCancel,
    OverlayOk,
    OverlayUp,
    OverlayBig,
    OverlaySmall,
    OverlayBigCentre,
    OverlaySmallCentre,
    TileWindow,
    NextJob,
    NextJobLit,
    OurPost,
    OurPostLit,
    MapLit,
    EquipmentLit,
    FilesLit,
    CornerTopLeft, // DrawCorners counts on this order
    CornerTopRight,
    CornerBottomLeft,
    CornerBottomRight,

    EquipmentBackground,
    KitLeft,
    KitRight,
    PreviousSoldier,
    NextSoldier,
    PreviousEntry,
    NextEntry,
    EquipmentTab,
    WeaponsTab,
    AmmunitionTab,
    EmptyKit,
    EmptyStock,
    StockDown,
    StockUp,
    EmptyStockHalfLit,
    StatsBar,
    AmmunitionTabHalfLit,
    WeaponsTabHalfLit,
    EquipmentTabHalfLit,
    AutoEquip,
    LoadBar,

    FilesBackground,
    FilesUp,
    FilesDown,
    FilesNextPage,
    FilesPreviousPage,
    FilesNextEntry,
    FilesPreviousEntry,
    OrderAccept,
    OrderAcceptLit,
    OrderAbout,
    OrderAboutLit,
    OrderCancel,
    OrderCancelLit,
    OrderFewer,
    OrderFewerLit,
    OrderMore,
    OrderMoreLit,
    FilesMenu,
    Replay,
    ReplayLit,
    FileTopLeft, // likewise
    FileTopRight,
    FileBottomLeft,
    FileBottomRight,
    EquipmentHeader,
    IntelligenceHeader,
    MissionsHeader,
    TeamHeader,
    InitiateHeader,
    KindredHeader,
    SatyrHeader,
    SpawnHeader,
    TitanHeader,

    OptionsBackground,
    LoadButton,
    SaveButton,
    SavesUp,
    SavesDown,
    MusicSofter,
    MusicLouder,
    EffectsSofter,
    EffectsLouder,
    OtherCampaigns,
    VolumeLeft,
    VolumeRight,
    // With room for what friends say to each other.
    SharedMapBackground,
    SharedEquipmentBackground,
    SharedFilesBackground,
    SharedOptionsBackground,
    // Where teams prepare their fights; in one look only.
    TeamMapBackground,
    TeamEquipmentBackground,
    TeamFilesBackground,
    TeamOptionsBackground,
    TeamMapLit,

    Count,
};

// A picture is loaded when it is first asked for, and stays. A missing one is null and is not drawn.
class HqGraphics
{
public:
    explicit HqGraphics(int skin) : m_nSkin(skin) {}

    // Where the picture lies, for Load.
    static std::string NameOf(HqPicture picture, int skin);

    const SpriteFrame* Get(HqPicture picture) const;
    // Below "data/graphics/16-bit/", without ".spr".
    const SpriteFrame* Load(const std::string& name) const;

    const SpriteFrame* CityTile(int tile) const;
    const SpriteFrame* Brood(int state, int part) const; // 2 to 4; 0 to 8, of nine that join
    const SpriteFrame* Sign(int sign) const;
    const SpriteFrame* PressedButton(int button, int frame) const; // 1 to 5; 0 to 2

    // What holds the pane, at its four corners.
    void DrawCorners(const ScreenRect& pane, HqPicture topLeft) const;
    // What moves on the rim, as it looks in that pass.
    void DrawDecorations(unsigned pass) const;

private:
    const int m_nSkin;
    mutable std::map<std::string, FramePtr, std::less<>> m_Pictures;
};
