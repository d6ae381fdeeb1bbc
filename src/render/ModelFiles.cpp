/*
 * Turns archive files into the meshes, animations and guns that models are drawn from, and gives
 * model instances their textures. Meshes and animations go through Share, whose maps hold only
 * weak pointers, so a record lives as long as someone outside keeps it and is read again after
 * that. Guns are built anew on each call. Textures come from the sprite cache into the numbered
 * slots of an instance, which StepTextures then shows in turn.
 */
#include "render/Direct3D.h"

#include "services/Archive.h"
#include "services/GameFlags.h"
#include "services/LetterCase.h"
#include "services/Report.h"

#include <algorithm>
#include <charconv>

namespace
{
struct GunFile
{
    const char* name;
    float muzzleOffset;
};
// The index is the gun number. Entry 0 only holds the place of "no gun", which LoadGunWhyFile
// refuses. A new gun needs its entry here when GUN_MODELS grows, as an entry left out would have a
// null name.
constexpr std::array<GunFile, GUN_MODELS> GUN_FILES = {{
    {"", 0},
    {"Pistol", -10},
    {"rifle", -35},
    {"mg", -35},
    {"uzi", -35},
    {"shotgun", -25},
    {"mini", -27},
    {"rocket", -35},
    {"sniper", -35},
    {"baseballbat", -35},
    {"doubleaxe", 0},
    {"hoe", -35},
    {"pickaxe", -35},
    {"pipe", -35},
    {"railing", -35},
    {"singleaxe", -35},
}};

// What "AMTX:1-8fire" stands for; anything else is a plain name.
struct TextureSeries
{
    int first = 0;
    int last = 0;
    std::string base;
};

// True means that the name carries the tag, not that it is well formed. After a bad number the
// base stays empty, and the caller takes that as no texture at all. "AMTX:1-8fire" gives first 1,
// last 8 and base "fire".
bool ParseSeries(std::string_view name, TextureSeries& series)
{
    constexpr std::string_view TAG = "AMTX:";
    if (!name.starts_with(TAG))
        return false;
    const char* const end = name.data() + name.size();
    const auto first = std::from_chars(name.data() + TAG.size(), end, series.first);
    // The end is checked before the character is read, because a string_view need not have a
    // terminator behind it.
    if (first.ec != std::errc() || first.ptr == end || *first.ptr != '-')
        return true;
    const auto last = std::from_chars(first.ptr + 1, end, series.last);
    if (last.ec != std::errc())
        return true;
    series.base.assign(last.ptr, end);
    return true;
}

// Without a sprite cache the result is null, which a slot accepts like any other texture.
SharedFrame LoadTexture(const std::string& name)
{
    return g_lpSpriteCache ? g_lpSpriteCache->Load("Data/Graphics/16-Bit/Textures/" + name + ".spr")
                           : nullptr;
}

// The one that is loaded already, or what load makes.
template <class Map, class Load> auto Share(Map& map, const typename Map::key_type& key, Load load)
{
    // A key seen for the first time gets an empty entry here. A failed load leaves it empty, so
    // the next request tries the file again.
    auto& known = map[key];
    auto shared = known.lock();
    if (!shared)
    {
        shared = load();
        known = shared;
    }
    return shared;
}

template <class T> std::shared_ptr<const T> MakeShared(std::optional<T>&& value)
{
    return value ? std::make_shared<const T>(std::move(*value)) : nullptr;
}

// The compact twin of the file is tried first: "walk.3da" becomes "walk.anm". Only if that is
// absent or cannot be parsed is the named file read. The section flag matters to the named file
// alone.
SharedAnimation ReadAnimation(std::string_view name, const AnimationOptions& options, bool section)
{
    // The minimum keeps the subtraction from wrapping below zero for names shorter than three
    // characters.
    std::string compactName(name.substr(0, name.size() - std::min<size_t>(name.size(), 3)));
    compactName += "anm";
    if (const DataStreamPtr file = ArchiveOpen(compactName, "rb"))
    {
        if (auto animation = MakeShared(ParseAnmFile(file->Bytes(), options)))
            return animation;
        ReportError("Error in Animation file %s\n", compactName.c_str());
    }

    const std::string fullName(name);
    const DataStreamPtr file = ArchiveOpen(name, "rb");
    if (!file)
    {
        ReportError("CDirect3D::LoadAnimation - YA FOOL IT ISNT THERE!!!!!!!!!! : %s\n", fullName.c_str());
        return nullptr;
    }
    // Compared in capitals, so that the case of the name does not matter. Only the section parser
    // is told of it.
    const bool lowered = InCapitals(name).find("_MTRI") != std::string::npos;
    auto animation = MakeShared(
        section ? Parse3daSection(file->Bytes(), options, lowered) : Parse3daFile(file->Bytes(), options));
    if (!animation)
        ReportError("CDirect3D::LoadAnimation - Unable to load animation file : %s\n", fullName.c_str());
    return animation;
}
} // namespace

SharedMesh CDirect3D::LoadMeshRecord(std::string_view name, float textureWidth, float textureHeight)
{
    // Halved before the key is made, so a mesh asked for at 256 by 128 is then kept under 128 by
    // 64, apart from the full-size one.
    if (g_DetailOptions.halfSizeSprites)
    {
        textureWidth /= 2;
        textureHeight /= 2;
    }
    return Share(m_Meshes, {InSmallLetters(name), textureWidth, textureHeight},
        [&]
        {
            const DataStreamPtr file = ArchiveOpen(name, "rb");
            SharedMesh mesh =
                file ? MakeShared(ParseWhyFile(file->Bytes(), name, textureWidth, textureHeight)) : nullptr;
            if (!mesh)
                ReportError("Unable to load mesh file %s", std::string(name).c_str());
            return mesh;
        });
}

SharedAnimation CDirect3D::LoadAnimation(std::string_view name, const AnimationOptions& options)
{
    // The false in the key keeps whole files apart from sections of the same name, which
    // LoadSectionAnimation stores in the same map with true.
    return Share(m_Animations, {InSmallLetters(name), false, options},
        [&] { return ReadAnimation(name, options, false); });
}

SharedAnimation CDirect3D::LoadSectionAnimation(std::string_view name, const AnimationOptions& options)
{
    return Share(m_Animations, {InSmallLetters(name), true, options},
        [&] { return ReadAnimation(name, options, true); });
}

SharedGun CDirect3D::LoadGunWhyFile(int gun)
{
    if (gun <= 0 || gun >= GUN_MODELS)
        return nullptr;
    const std::string name = std::string("Data/Models/Holdable Items/") + GUN_FILES[gun].name + ".why";
    const DataStreamPtr stream = ArchiveOpen(name, "rb");
    const std::optional<MeshFile> file = stream ? ReadMeshFile(stream->Bytes()) : std::nullopt;
    if (!file)
    {
        ReportError("CDirect3D::LoadGunWhyFile - Unable to load gun why file\n");
        return nullptr;
    }

    // Height is negated below, which mirrors the model and turns its faces round. Swapping the
    // first two corners of each face turns them back.
    GunRecord record{gun, GUN_FILES[gun].muzzleOffset, {}, {}};
    for (const MeshFileVertex& vertex : file->vertices)
        record.vertices.push_back({static_cast<float>(vertex.x) * MODEL_FILE_UNIT,
            static_cast<float>(vertex.y) * -MODEL_FILE_UNIT, static_cast<float>(vertex.z) * MODEL_FILE_UNIT});
    // Guns take one colour, the first texel of whoever holds them, and always shine in their own flash.
    for (const MeshFileFace& face : file->faces)
        record.faces.push_back({{face.corners[1], face.corners[0], face.corners[2]}, {}, {}, true});
    return std::make_shared<const GunRecord>(std::move(record));
}

// Old textures are dropped first, so an empty name, or a series without a base, leaves the
// instance with none.
void CDirect3D::SetInstanceTexture(int instance, std::string_view name)
{
    ModelInstance& model = Instance(instance);
    model.textures = {};
    model.textureCount = 0;
    model.currentTexture = 0;
    if (name.empty())
        return;

    TextureSeries series;
    if (!ParseSeries(name, series))
    {
        SetInstanceTextureSlot(instance, 0, LoadTexture(std::string(name)));
        return;
    }
    if (series.base.empty())
        return;
    // The difference is taken in 64 bits, as two extreme numbers would overflow an int. Both ends
    // count: 1-8 fills eight slots, while a last number below the first fills none.
    for (int slot = 0; slot < TEXTURE_SLOTS && slot <= int64_t{series.last} - series.first; slot++)
    {
        const int number = series.first + slot;
        // Numbers of one digit get a leading zero: 9 gives "09" and 10 stays "10".
        const std::string digits = (number >= 0 && number < 10 ? "0" : "") + std::to_string(number);
        SetInstanceTextureSlot(instance, slot, LoadTexture(series.base + digits));
    }
}

// The count reaches to the highest slot set, so a null texture or a gap below it still takes its
// turn in StepTextures. Only SetInstanceTexture brings the count down again.
void CDirect3D::SetInstanceTextureSlot(int instance, int slot, SharedFrame texture)
{
    ModelInstance& model = Instance(instance);
    if (!model.inUse || slot < 0 || slot >= TEXTURE_SLOTS)
        return;
    model.textures[slot] = std::move(texture);
    model.textureCount = std::max(model.textureCount, slot + 1);
}

// With a delay of 3 the texture changes on every third call, with 1 or less on each. After the
// last slot, or with no textures, it goes back to 0.
void CDirect3D::StepTextures(int instance)
{
    ModelInstance& model = Instance(instance);
    if (--model.textureCountdown > 0)
        return;
    model.textureCountdown = model.textureDelay;
    if (++model.currentTexture >= model.textureCount)
        model.currentTexture = 0;
}
