/*
 * Finds the pictures of the headquarters in the present look, keeps them once loaded and draws
 * corners and moving decorations with them. The methods that hand out a picture build a file name,
 * from the PICTURES table or from numbers, and pass it to Load, which goes to the disk only for a
 * name that it has not met before. The look, m_nSkin, picks the column of the table, the folder of
 * the pressed buttons and the rows of decorations. City tiles, broods and signs do not depend on
 * it.
 */
#include "strategic/HqGraphics.h"

#include "display/FrameBlits.h"

#include <array>
#include <cstdio>
#include <iterator>

namespace
{

// The number of looks. m_nSkin is used as an index into arrays of this size, so it has to be 0, 1
// or 2: in the folders, norm, trans and brood.
constexpr int SKINS = 3;

struct PictureFiles
{
    // Joined to the name as it stands, so it must end with a slash unless the names bring their
    // own folder.
    std::string_view folder;
    std::array<std::string_view, SKINS> names;
};
constexpr std::string_view MAP = "map screen/";
constexpr std::string_view OVERLAYS = "map screen/overlays/";
constexpr std::string_view CORNERS = "map screen/corners/";
constexpr std::string_view EQUIPMENT = "equip screen/";
constexpr std::string_view FILES = "files screen/";
constexpr std::string_view ORDERS = "files screen/buysell/";
constexpr std::string_view HEADERS = "files screen/filesections/";
constexpr std::string_view OPTIONS = "Options/";
// Left empty, because the names below already contain their folder. The same name fills all three
// columns, so that the look makes no difference.
constexpr std::string_view TEAMS; // they have one look
constexpr std::string_view FIGHTERS = "mujltiplayer screen/multiplayer screen";
constexpr std::string_view ARMS = "multiplayer screen/equipmult";
constexpr std::string_view READING = "multiplayer screen/filesmult";
constexpr std::string_view SQUAD_LIT = "mujltiplayer screen/squadlit";
constexpr std::string_view SETTINGS = "multiplayer screen/optionsmult";

// In the order of HqPicture; a picture a line, a column for each look.
// clang-format off
constexpr PictureFiles PICTURES[] = {
    {MAP, {"map", "transmap", "broodmap"}},
    {OVERLAYS, {"down", "downtrns", "downbrd"}},
    {OVERLAYS, {"cancel", "canceltrns", "cancelbrd"}},
    {OVERLAYS, {"ok", "oktrns", "okbrd"}},
    {OVERLAYS, {"up", "uptrns", "upbrd"}},
    {OVERLAYS, {"overlaybig", "overlaybigtrns", "overlaybigbrd"}},
    {OVERLAYS, {"overlaysml", "overlaysmltrns", "overlaysmlbrd"}},
    {OVERLAYS, {"overlaybigcen", "overlaybigtrnscen", "overlaybigbrdcen"}},
    {OVERLAYS, {"overlaysmlcen", "overlaysmltrnscen", "overlaysmlbrdcen"}},
    {OVERLAYS, {"tilewin", "tilewintrns", "tilewinbrd"}},
    {MAP, {"centreon", "centreon", "centreon"}},
    {MAP, {"centreonlit", "centreonlit", "centreonlit"}},
    {MAP, {"centreonFCP", "centreonFCP", "centreonFCP"}},
    {MAP, {"centreonFCPlit", "centreonFCPlit", "centreonFCPlit"}},
    {MAP, {"maplit", "maplittrns", "maplitbrd"}},
    {MAP, {"equiplit", "equiplittrns", "equiplitbrd"}},
    {MAP, {"fileslit", "fileslittrns", "fileslitbrd"}},
    {CORNERS, {"norm/topleft", "trans/topleft", "brood/topleft"}},
    {CORNERS, {"norm/topright", "trans/topright", "brood/topright"}},
    {CORNERS, {"norm/bottomleft", "trans/bottomleft", "brood/bottomleft"}},
    {CORNERS, {"norm/bottomright", "trans/bottomright", "brood/bottomright"}},

    {EQUIPMENT, {"equip", "transequip", "broodequip"}},
    {EQUIPMENT, {"equipleft", "transequipleft", "brdequipleft"}},
    {EQUIPMENT, {"equipright", "transequipright", "brdequipright"}},
    {EQUIPMENT, {"equipnameleft", "transequipnameleft", "brdequipnameleft"}},
    {EQUIPMENT, {"equipnameright", "transequipnameright", "brdequipnameright"}},
    {EQUIPMENT, {"equiplistup", "transequiplistup", "brdequiplistup"}},
    {EQUIPMENT, {"equiplistdown", "trnsequiplistdown", "brdequiplistdown"}},
    {EQUIPMENT, {"equiplit", "equiplittrns", "equiplitbrd"}},
    {EQUIPMENT, {"weaponslit", "weaponslittrns", "weaponslitbrd"}},
    {EQUIPMENT, {"ammolit", "ammolittrns", "ammolitbrd"}},
    {EQUIPMENT, {"noequip", "trnsnoequip", "brdnoequip"}},
    {EQUIPMENT, {"nolists", "trnsnolists", "brdnolists"}},
    {EQUIPMENT, {"wlistdwn", "trnswlistdwn", "brdwlistdwn"}},
    {EQUIPMENT, {"wlistup", "trnswlistup", "brdwlistup"}},
    {EQUIPMENT, {"nolistshlflit", "trnsnolistshlflit", "brdnolistshlflit"}},
    {EQUIPMENT, {"statsbar", "statsbartrns", "statsbarbrd"}},
    {EQUIPMENT, {"ammohlflit", "ammohlflittrns", "ammohlflitbrd"}},
    {EQUIPMENT, {"weaponshlflit", "weaponshlflittrns", "weaponshlflitbrd"}},
    {EQUIPMENT, {"equiphlflit", "equiphlflittrns", "equiphlflitbrd"}},
    {EQUIPMENT, {"autoequip", "autoequiptrns", "autoequipbrd"}},
    {EQUIPMENT, {"bar", "bartrns", "barbrd"}},

    {FILES, {"norm/files", "trans/transfile", "brood/broodfiles"}},
    {FILES, {"norm/filesup", "trans/trnsfilesup", "brood/brdfilesup"}},
    {FILES, {"norm/filesdown", "trans/trnsfilesdown", "brood/brdfilesdown"}},
    {FILES, {"norm/filesnextpage", "trans/trnsfilesnextpage", "brood/brdfilesnextpage"}},
    {FILES, {"norm/filesprevpage", "trans/trnsfilesprevpage", "brood/brdfilesprevpage"}},
    {FILES, {"norm/filesnextrec", "trans/trnsfilesnextrec", "brood/brdfilesnextrec"}},
    {FILES, {"norm/filesprevrec", "trans/trnsfilesprevrec", "brood/brdfilesprevrec"}},
    {ORDERS, {"norm/accept", "trans/accepttrns", "brood/acceptbrd"}},
    {ORDERS, {"norm/acceptlit", "trans/acceptlittrns", "brood/acceptlitbrd"}},
    {ORDERS, {"norm/information", "trans/informationtrns", "brood/informationbrd"}},
    {ORDERS, {"norm/informationlit", "trans/informationtrnslit", "brood/informationbrdlit"}},
    {ORDERS, {"norm/cancel", "trans/canceltrns", "brood/cancelbrd"}},
    {ORDERS, {"norm/cancellit", "trans/cancellittrns", "brood/cancellitbrd"}},
    {ORDERS, {"norm/leftarrow", "trans/leftarrowtrns", "brood/leftarrowbrd"}},
    {ORDERS, {"norm/leftarrowlit", "trans/leftarrowtrnslit", "brood/leftarrowbrdlit"}},
    {ORDERS, {"norm/rightarrow", "trans/rightarrowtrns", "brood/rightarrowbrd"}},
    {ORDERS, {"norm/rightarrowlit", "trans/rightarrowtrnslit", "brood/rightarrowbrdlit"}},
    {FILES, {"norm/menu", "trans/trnsmenu", "brood/brdmenu"}},
    {FILES, {"norm/replay", "trans/replaytrns", "brood/replaybrd"}},
    {FILES, {"norm/replaylit", "trans/replaytrnslit", "brood/replaybrdlit"}},
    {FILES, {"norm/tl", "trans/tl", "brood/tl"}},
    {FILES, {"norm/tr", "trans/tr", "brood/tr"}},
    {FILES, {"norm/bl", "trans/bl", "brood/bl"}},
    {FILES, {"norm/br", "trans/br", "brood/br"}},
    {HEADERS, {"equip", "trnsequip", "brdequip"}},
    {HEADERS, {"intelligence", "trnsintelligence", "brdintelligence"}},
    {HEADERS, {"mission", "trnsmission", "brdmission"}},
    {HEADERS, {"teammembers", "trnsteammembers", "brdteammembers"}},
    {HEADERS, {"initiate", "initiatetrns", "initiatebrd"}},
    {HEADERS, {"kindred", "kindredtrns", "kindredbrd"}},
    {HEADERS, {"satyr", "satyrtrns", "satyrbrd"}},
    {HEADERS, {"spawn", "spawntrns", "spawnbrd"}},
    {HEADERS, {"titan", "titantrns", "titanbrd"}},

    {OPTIONS, {"options", "optionstrns", "optionsbrd"}},
    {OPTIONS, {"Load", "Loadtrns", "Loadbrd"}},
    {OPTIONS, {"Save", "Savetrns", "Savebrd"}},
    {OPTIONS, {"up", "uptrns", "upbrd"}},
    {OPTIONS, {"down", "downtrns", "downbrd"}},
    {OPTIONS, {"left", "lefttrns", "leftbrd"}},
    {OPTIONS, {"right", "righttrns", "rightbrd"}},
    {OPTIONS, {"left2", "left2trns", "left2brd"}},
    {OPTIONS, {"right2", "right2trns", "right2brd"}},
    {OPTIONS, {"gamesel", "gameseltrns", "gameselbrd"}},
    {OPTIONS, {"leftvol", "leftvoltrns", "leftvolbrd"}},
    {OPTIONS, {"rightvol", "rightvoltrns", "rightvolbrd"}},

    {MAP, {"mapcamp", "mapcamptrns", "mapcampbrd"}},
    {EQUIPMENT, {"equipcamp", "equipcamptrns", "equipcampbrd"}},
    {FILES, {"norm/filescamp", "trans/filescamptrns", "brood/filescampbrd"}},
    {OPTIONS, {"optioncamp", "optioncamptrns", "optioncampbrd"}},
    {TEAMS, {FIGHTERS, FIGHTERS, FIGHTERS}},
    {TEAMS, {ARMS, ARMS, ARMS}},
    {TEAMS, {READING, READING, READING}},
    {TEAMS, {SETTINGS, SETTINGS, SETTINGS}},
    {TEAMS, {SQUAD_LIT, SQUAD_LIT, SQUAD_LIT}},
};
// Catches a row that is missing or one too many, but not two rows that have changed places: those
// would show each other's picture.
static_assert(std::size(PICTURES) == static_cast<size_t>(HqPicture::Count));

// Numbered frames that follow each other, or swing to the last one and back.
struct Decoration
{
    // The look in which the row is drawn, numbered like the columns of PICTURES.
    int skin;
    // A printf pattern that takes one whole number, below "Interface/map screen/".
    const char* frames;
    // The number in the name of the first file. The bubbles run from 0 to 26, the others start at
    // 1.
    int first;
    // Counts the files, not the steps of a swing. With first 1 and count 5 the files are 0001 to
    // 0005, or 01 to 05 where the pattern has two digits.
    int count;
    bool swings;
    int x;
    int y;
};
constexpr Decoration DECORATIONS[] = {
    {0, "mapbubbles2/bubbles%04d", 0, 27, false, 20, 505},
    {0, "diaphragms/tplftdphrgm%04d", 1, 5, true, 136, 76},
    {0, "diaphragms/tprghtphrgm%04d", 1, 5, true, 608, 76},
    {0, "diaphragms/btmlftdphrgm%04d", 1, 5, true, 136, 500},
    {0, "diaphragms/btmrghtphrgm%04d", 1, 5, true, 608, 500},
    {1, "transpipesmke/left3smke/3smkestck%04d", 1, 14, false, 8, 505},
    {1, "transpipesmke/optionssmoke/3smkeoptions%04d", 1, 14, false, 640, 505},
    {2, "pulses/topleft%02d", 1, 5, true, 136, 76},
    {2, "pulses/topright%02d", 1, 5, true, 608, 76},
    {2, "pulses/topcent%02d", 1, 5, true, 372, 76},
    {2, "pulses/botcent%02d", 1, 5, true, 372, 500},
    {2, "pulses/botright%02d", 1, 5, true, 608, 500},
    {2, "pulses/kidney%02d", 1, 5, true, 136, 500},
};
// clang-format on

std::string Numbered(const char* pattern, int a, int b = 0)
{
    // A longer name would be cut after 127 characters. A pattern with a single number ignores b,
    // so "tile%03d" with 7 gives "tile007".
    char name[128];
    std::snprintf(name, sizeof name, pattern, a, b);
    return name;
}

} // namespace

// The map owns the picture, and callers only borrow the pointer. Whatever the first attempt brings
// is kept, even a null, so a file that could not be had is not tried again in every pass.
const SpriteFrame* HqGraphics::Load(const std::string& name) const
{
    // Leaves an entry that exists alone and otherwise makes an empty one, so a single search
    // answers both whether the name is known and where its picture goes.
    const auto [entry, isNew] = m_Pictures.try_emplace(name);
    if (isNew)
        entry->second = LoadImageFile("data/graphics/16-bit/" + name + ".spr");
    return entry->second.get();
}

// Gives the name without the root folder and the ending, which Load adds. The row {EQUIPMENT,
// {"equip", "transequip", "broodequip"}} with look 2 becomes "Interface/equip screen/broodequip".
std::string HqGraphics::NameOf(HqPicture picture, int skin)
{
    const PictureFiles& files = PICTURES[static_cast<size_t>(picture)];
    return std::string("Interface/").append(files.folder).append(files.names[skin]);
}

// None has no row in the table, so it must be caught before NameOf uses the picture as an index.
// Callers get a null for it.
const SpriteFrame* HqGraphics::Get(HqPicture picture) const
{
    return picture == HqPicture::None ? nullptr : Load(NameOf(picture, m_nSkin));
}

const SpriteFrame* HqGraphics::CityTile(int tile) const
{
    return Load(Numbered("Sprites/Map tiles/tile%03d", tile));
}

// The two numbers stand side by side without a separator, so they are only unambiguous as single
// digits: state 1 with part 12 and state 11 with part 2 would both ask for "brood112".
const SpriteFrame* HqGraphics::Brood(int state, int part) const
{
    return Load(Numbered("Sprites/Map tiles/brood%d%d", state, part));
}

const SpriteFrame* HqGraphics::Sign(int sign) const
{
    return Load(Numbered("Sprites/Map tiles/sign%d", sign));
}

const SpriteFrame* HqGraphics::PressedButton(int button, int frame) const
{
    constexpr std::string_view FOLDERS[SKINS] = {"norm", "trans", "brood"};
    // Callers count frames from 0, while the files start at 02. Button 1 with frame 3 is "btn105":
    // the button, then the frame in two digits.
    constexpr int FIRST_FRAME = 2;
    return Load(std::string("Interface/map screen/buttonanims/").append(FOLDERS[m_nSkin]) +
                Numbered("/btn%d%02d", button, FIRST_FRAME + frame));
}

// Relies on four pictures that follow each other in HqPicture as top left, top right, bottom left
// and bottom right; topLeft names the first of them. A corner without a picture is passed over.
void HqGraphics::DrawCorners(const ScreenRect& pane, HqPicture topLeft) const
{
    for (int corner = 0; corner < 4; corner++)
        if (const SpriteFrame* const picture =
                Get(static_cast<HqPicture>(static_cast<int>(topLeft) + corner)))
            BlitFrameToBackBuffer(corner % 2 == 0 ? pane.left : pane.right + 1 - picture->Width(),
                corner / 2 == 0 ? pane.top : pane.bottom + 1 - picture->Height(), picture);
}

void HqGraphics::DrawDecorations(unsigned pass) const
{
    for (const Decoration& row : DECORATIONS)
    {
        if (row.skin != m_nSkin)
            continue;
        // A swing shows each file on the way out and all but the last again on the way back: 5
        // files make 9 steps.
        const int frames = row.swings ? 2 * row.count - 1 : row.count;
        // Each step lasts two passes, so the 27 bubbles take 54 passes for a round and a swing of
        // 5 files takes 18. The frame follows from the pass alone, and nothing has to be
        // remembered between calls.
        int frame = static_cast<int>(pass / 2 % static_cast<unsigned>(frames));
        // Only a swing gets here. With 5 files, the steps 5, 6, 7 and 8 become the frames 3, 2, 1
        // and 0. The next round starts with 0 again, so the first file stays for two steps.
        if (frame >= row.count)
            frame = 2 * row.count - 2 - frame;
        BlitFrameToBackBuffer(
            row.x, row.y, Load("Interface/map screen/" + Numbered(row.frames, row.first + frame)));
    }
}
