#include "engine/ui/Font.h"

#include "engine/core/Log.h"
#include "engine/ui/GlyphAtlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ft.h>
#include <hb.h>

#include <filesystem>
#include <map>
#include <stdexcept>

namespace {

constexpr float Unit = 64.0f * Font::PixelSize; // the libraries count in 64ths of a pixel
constexpr FT_Pos Thickening = 96;               // of scripts that have no bold face

FT_Library Library()
{
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0)
            throw std::runtime_error("the font library doesn't start");
        return made;
    }();
    return library;
}

std::string FindFile(std::string_view name)
{
    const std::string system = "/usr/share/fonts/truetype/";
    for (const std::string& folder : {std::string("assets/fonts"), system + "open-sans", system + "noto",
                                      system + "dejavu", system + "wqy"})
        for (const char* extension : {".ttf", ".ttc"}) {
            const std::filesystem::path path =
                std::filesystem::path(folder) / (std::string(name) + extension);
            if (std::filesystem::exists(path))
                return path;
        }
    throw std::runtime_error("there is no font " + std::string(name));
}

// For letters that the game's own typeface lacks: Arabic, Thai, Hindi, Hebrew, and those of East Asia.
const std::vector<std::unique_ptr<Font>>& OtherScripts()
{
    static const std::vector<std::unique_ptr<Font>> fonts = [] {
        std::vector<std::unique_ptr<Font>> found;
        for (const char* name : {"NotoSansArabicUI-Bold", "NotoSansThaiUI-Bold", "NotoSansDevanagariUI-Bold",
                                 "DejaVuSans-Bold", "wqy-microhei"})
            try {
                found.push_back(
                    std::make_unique<Font>(FindFile(name), !std::string_view(name).ends_with("Bold")));
            } catch (const std::runtime_error& error) {
                Log::Warning("Some letters can't be shown: {}", error.what());
            }
        return found;
    }();
    return fonts;
}

}

struct Font::Face {
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();

    ~Face()
    {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        FT_Done_Face(face);
    }
};

Font::Font(const std::string& path, bool thickens)
    : name(std::filesystem::path(path).stem()), face(std::make_unique<Face>()), isThickened(thickens)
{
    if (FT_New_Face(Library(), path.c_str(), 0, &face->face) != 0)
        throw std::runtime_error(path + " is no font");
    FT_Set_Pixel_Sizes(face->face, 0, PixelSize);
    face->shaper = hb_ft_font_create_referenced(face->face);
    hb_ft_font_set_load_flags(face->shaper, FT_LOAD_NO_HINTING);
    const FT_Size_Metrics& metrics = face->face->size->metrics;
    ascent = float(metrics.ascender) / Unit;
    descent = -float(metrics.descender) / Unit;
    lineHeight = float(metrics.height) / Unit;
}

Font::~Font() = default;

const std::shared_ptr<Font>& Font::Named(std::string_view name)
{
    static std::map<std::string, std::shared_ptr<Font>, std::less<>> fonts;
    const auto known = fonts.find(name);
    if (known != fonts.end())
        return known->second;
    std::shared_ptr<Font> font;
    try {
        font = std::make_shared<Font>(FindFile(name));
    } catch (const std::runtime_error& error) {
        if (name == "OpenSans-Semibold")
            throw;
        Log::Error("{}", error.what());
        font = Default();
    }
    return fonts.emplace(name, std::move(font)).first->second;
}

const std::shared_ptr<Font>& Font::Default()
{
    return Named("OpenSans-Semibold");
}

const std::shared_ptr<Font>& Font::Bold() const
{
    return Named(name.find("Bold") != name.npos ? name : name.substr(0, name.find('-')) + "-Bold");
}

bool Font::Has(char32_t character) const
{
    return FT_Get_Char_Index(face->face, character) != 0;
}

Font& Font::For(char32_t character)
{
    if (Has(character))
        return *this;
    for (const std::unique_ptr<Font>& other : OtherScripts())
        if (other->Has(character))
            return *other;
    return *this;
}

void Font::Shape(std::string_view utf8, std::vector<ShapedGlyph>& shaped, bool isRightToLeft) const
{
    hb_buffer_clear_contents(face->buffer);
    hb_buffer_add_utf8(face->buffer, utf8.data(), int(utf8.size()), 0, int(utf8.size()));
    hb_buffer_guess_segment_properties(face->buffer);
    hb_buffer_set_direction(face->buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_shape(face->shaper, face->buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(face->buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(face->buffer, &count);
    for (unsigned i = 0; i < count; ++i)
        shaped.push_back({infos[i].codepoint, infos[i].cluster,
                          Vec2(float(positions[i].x_offset), float(positions[i].y_offset)) / Unit,
                          float(positions[i].x_advance) / Unit});
}

const Glyph& Font::GlyphAt(uint32_t index)
{
    const auto known = glyphs.find(index);
    if (known != glyphs.end())
        return known->second;

    Glyph glyph;
    const FT_GlyphSlot slot = face->face->glyph;
    if (FT_Load_Glyph(face->face, index, FT_LOAD_NO_HINTING) == 0) {
        if (isThickened)
            FT_Outline_Embolden(&slot->outline, Thickening);
        FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL);
        GlyphBitmap bitmap{int(slot->bitmap.width), int(slot->bitmap.rows), {}};
        for (int y = 0; y < bitmap.height; ++y) {
            const uint8_t* row = slot->bitmap.buffer + ptrdiff_t(y) * slot->bitmap.pitch;
            bitmap.coverage.insert(bitmap.coverage.end(), row, row + bitmap.width);
        }
        if (bitmap.width > 0 && bitmap.height > 0) {
            const GlyphAtlas::Place place = GlyphAtlas::Add(MakeDistanceField(bitmap, Reach));
            glyph.uvMin = place.uvMin;
            glyph.uvMax = place.uvMax;
            glyph.min =
                Vec2(slot->bitmap_left - Reach, slot->bitmap_top - bitmap.height - Reach) / float(PixelSize);
            glyph.max =
                glyph.min + Vec2(bitmap.width + 2 * Reach, bitmap.height + 2 * Reach) / float(PixelSize);
        }
    }
    return glyphs.emplace(index, glyph).first->second;
}
