// Measures and renders single characters with FreeType.
#include "engine/lettering.h"

#include <SDL.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "engine/atlas.h"
#include "engine/fault.h"

namespace {
// The faces are shared, changeable state: FT_Set_Char_Size and FT_Load_Glyph overwrite a face's
// size and its one glyph slot. Code must therefore load a glyph right before it reads the slot.
struct Fonts {
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
    FT_Face brush, plain, title;  // the three typefaces; null if a file is missing

    Fonts() {
        FT_Init_FreeType(&library);
        FT_Stroker_New(library, &stroker);
        brush = open("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Bold.ttf", 0);
        title = open("/usr/share/fonts/truetype/arphic/ukai.ttc", 0);
        plain = open("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2);
    }
    FT_Face open(const char* file, int index) {
        FT_Face face;
        if (FT_New_Face(library, file, index, &face) == 0) return face;
        reportFault(file, "the font can't be read");
        return nullptr;
    }

    // Returns the fonts for a character; the first one that contains it is used. Latin letters and digits don't use the
    // brush font, in which "9" and "a" look alike: amounts such as "4.9a" contain both.
    std::array<FT_Face, 2> choicesFor(char32_t sign, Typeface face) const {
        if (face == Typeface::Title) return {title, plain};
        if (sign > ' ' && sign < 0x7f) return {plain, brush};
        return {brush, plain};
    }
};

Fonts& fonts() {
    static auto* fonts = new Fonts;
    return *fonts;
}

struct Sign {
    FT_Face face = nullptr;  // the font that contains the character; null if no font could be read
    FT_UInt index = 0;
    double width = 1;
};

// Looks a character up once per typeface and keeps the result, even if no font was found. The
// reference stays valid, because an unordered_map doesn't move its elements when it grows.
const Sign& signOf(char32_t code, Typeface typeface = Typeface::Text) {
    static std::unordered_map<char32_t, Sign> known[2];
    auto [place, isNew] = known[size_t(typeface)].try_emplace(code);
    Sign& sign = place->second;
    if (!isNew) return sign;
    for (FT_Face face : fonts().choicesFor(code, typeface)) {
        // The first readable font is taken even if it lacks the character; a later one replaces it
        // only if it has the character. If neither has it, the first font stays with index 0,
        // FreeType's missing glyph.
        if (!face || (sign.face && !FT_Get_Char_Index(face, code))) continue;
        sign.face = face;
        sign.index = FT_Get_Char_Index(face, code);
        if (sign.index) break;
    }
    // FT_LOAD_NO_SCALE gives the advance in the font's own units, so no size has to be set: 500 of
    // 1000 units per em become a width of 0.5.
    if (sign.face && FT_Load_Glyph(sign.face, sign.index, FT_LOAD_NO_SCALE) == 0)
        sign.width = double(sign.face->glyph->metrics.horiAdvance) / sign.face->units_per_EM;
    return sign;
}

// Returns the character's shape, filled in white; null for spaces.
SDL_Surface* surfaceOf(const FT_Bitmap& bitmap) {
    if (!bitmap.width || !bitmap.rows) return nullptr;
    auto surface = SDL_CreateRGBSurfaceWithFormat(0, int(bitmap.width), int(bitmap.rows), 32, SDL_PIXELFORMAT_RGBA32);
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        auto row = static_cast<uint8_t*>(surface->pixels) + size_t(surface->pitch) * y;
        for (unsigned x = 0; x < bitmap.width; ++x) {
            memset(row + x * 4, 255, 3);
            // The grey value, 0 to 255, becomes alpha, so smooth edges are partly transparent
            // white.
            row[x * 4 + 3] = bitmap.buffer[ptrdiff_t(y) * bitmap.pitch + x];
        }
    }
    return surface;
}

struct Offset {
    int left = 0, bottom = 0;
    bool blank = true;
};

// Renders a character into the atlas and returns its offset from the pen.
Offset renderSign(std::string_view key, const Sign& sign, double pixels, double edge) {
    if (!sign.face) return {};
    FT_Glyph glyph;
    // FreeType counts sizes in 64ths of a point, and at 72 dpi a point is a pixel: 20.25 pixels
    // become 1296.
    FT_Set_Char_Size(sign.face, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72);
    if (FT_Load_Glyph(sign.face, sign.index, FT_LOAD_NO_HINTING) || FT_Get_Glyph(sign.face->glyph, &glyph)) return {};
    if (edge > 0) {
        FT_Stroker_Set(fonts().stroker, FT_Fixed(std::lround(edge * 64)), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes only the outer border, which when filled is the character grown by `edge`, not a
        // ring. The last argument frees the old outline.
        FT_Glyph_StrokeBorder(&glyph, fonts().stroker, false, true);
    }
    Offset offset;
    // On success the outline is freed and `glyph` is a bitmap glyph, which makes the cast below
    // valid. On failure it is still the outline; FT_Done_Glyph frees either.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        auto picture = reinterpret_cast<FT_BitmapGlyph>(glyph);
        // `top` counts upwards from the base line, so top 10 with 14 rows puts the lower edge at
        // -4.
        offset = {picture->left, picture->top - int(picture->bitmap.rows)};
        if (auto surface = surfaceOf(picture->bitmap)) {
            offset.blank = false;
            atlas().add(key, surface);
            SDL_FreeSurface(surface);
        }
    }
    FT_Done_Glyph(glyph);
    return offset;
}
}  // namespace

double glyphWidth(char32_t sign, Typeface face) { return signOf(sign, face).width; }

GlyphPicture glyphPicture(char32_t sign, Typeface face, double pixels, double edge) {
    // Font sizes are rounded to quarters of a pixel, because smaller differences aren't visible.
    struct Key {
        char32_t sign;  // the character, with the typeface in the highest bits
        // In quarters of a pixel: 12.3 is stored as 49 and rendered at 12.25. With `sign` the
        // fields fill 8 bytes without padding, which matters because the raw bytes serve as the
        // atlas name.
        uint16_t pixels, edge;
        auto operator<=>(const Key&) const = default;
        bool operator==(const Key&) const = default;
    } key{sign | char32_t(face) << 24, uint16_t(std::lround(pixels * 4)), uint16_t(std::lround(edge * 4))};
    struct Hash {
        size_t operator()(const Key& key) const {
            return std::hash<uint64_t>()(uint64_t(key.sign) << 32 | uint64_t(key.pixels) << 16 | key.edge);
        }
    };
    static std::unordered_map<Key, Offset, Hash> offsets;

    std::string_view name(reinterpret_cast<const char*>(&key), sizeof key);
    auto known = offsets.find(key);
    const Region* region = atlas().find(name);
    // The atlas can lack a picture whose offset is known, so both are checked. Blank characters
    // have no region; without the test for them they would be rendered on each call.
    if (known == offsets.end() || (!region && !known->second.blank)) {
        known =
            offsets.insert_or_assign(key, renderSign(name, signOf(sign, face), key.pixels / 4., key.edge / 4.)).first;
        region = atlas().find(name);
    }
    return {region ? *region : Region{}, known->second.left, known->second.bottom};
}

std::u32string signsOf(std::string_view text) {
    std::u32string signs;
    for (size_t i = 0; i < text.size();) {
        auto first = uint8_t(text[i++]);
        // The leading bits give the number of bytes that follow: 110 one, 1110 two, 11110 three.
        // Other high bytes give -1 and become U+FFFD by themselves.
        int more = first < 0x80 ? 0 : first >> 5 == 6 ? 1 : first >> 4 == 14 ? 2 : first >> 3 == 30 ? 3 : -1;
        char32_t sign = more <= 0 ? first : first & (0x3f >> more);
        // Each following byte adds six bits: C3 A9 gives 3 << 6 | 0x29 = 0xE9. A byte that doesn't
        // belong ends the loop and starts the next character; the cut-off sequence gives one
        // U+FFFD.
        for (; more > 0 && i < text.size() && (text[i] & 0xc0) == 0x80; --more) sign = sign << 6 | (text[i++] & 0x3f);
        signs += more == 0 ? sign : U'\ufffd';
    }
    return signs;
}

std::string textOf(std::u32string_view signs) {
    std::string text;
    for (char32_t c : signs) {
        // Each later byte carries six bits: U+20AC becomes E2 82 AC.
        if (c < 0x80) text += char(c);
        else if (c < 0x800) text += {char(0xc0 | c >> 6), char(0x80 | (c & 0x3f))};
        else if (c < 0x10000) text += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 0x3f)), char(0x80 | (c & 0x3f))};
        else
            text += {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 0x3f)), char(0x80 | (c >> 6 & 0x3f)),
                     char(0x80 | (c & 0x3f))};
    }
    return text;
}

namespace {
using LetterRange = std::pair<char32_t, char32_t>;

// Both ends belong to a range. The last range catches codes beyond Unicode, which signsOf can
// produce because four bytes carry 21 bits.
constexpr LetterRange INVISIBLE[] = {
    {0, 0x1f},        {0x7f, 0x9f},     {0xad, 0xad},     {0x34f, 0x34f},   {0x115f, 0x1160},   {0x17b4, 0x17b5},
    {0x180b, 0x180f}, {0x200b, 0x200f}, {0x2028, 0x202e}, {0x2060, 0x206f}, {0x3164, 0x3164},   {0xd800, 0xdfff},
    {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xfff0, 0xfffb}, {0xe0000, 0xe0fff}, {0x110000, 0x1fffff}};
constexpr LetterRange BLANK[] = {{' ', ' '},       {0xa0, 0xa0},     {0x1680, 0x1680}, {0x2000, 0x200a},
                                 {0x202f, 0x202f}, {0x205f, 0x205f}, {0x2800, 0x2800}, {0x3000, 0x3000}};

bool isIn(std::span<const LetterRange> ranges, char32_t sign) {
    return std::ranges::any_of(ranges, [&](auto& range) { return sign >= range.first && sign <= range.second; });
}
}  // namespace

bool isInvisible(char32_t sign) { return isIn(INVISIBLE, sign); }
bool isBlank(char32_t sign) { return isIn(BLANK, sign); }

// Divides unscaled outlines by the em size, so the path needs no font size; `width` is the sum of
// the advances.
Lettering letteringPath(std::string_view text) {
    struct Pen {
        std::string path;
        double x = 0, units = 1;
        void go(char command, std::initializer_list<const FT_Vector*> points) {
            path += command;
            for (auto point : points) {
                char place[48];
                // FreeType's y axis points up and SVG's down, hence the minus. With x = .5 and
                // 1000 units, the point 250,700 becomes 0.7500,-0.7000.
                std::snprintf(place, sizeof place, "%.4f,%.4f ", x + double(point->x) / units,
                              -double(point->y) / units);
                path += place;
            }
        }
    } pen;
    FT_Outline_Funcs steps{};
    // The comma makes each step return 0, which tells FT_Outline_Decompose to go on. FreeType
    // takes plain function pointers, so the pen comes as void* instead of a capture.
    steps.move_to = [](const FT_Vector* to, void* pen) { return static_cast<Pen*>(pen)->go('M', {to}), 0; };
    steps.line_to = [](const FT_Vector* to, void* pen) { return static_cast<Pen*>(pen)->go('L', {to}), 0; };
    steps.conic_to = [](const FT_Vector* by, const FT_Vector* to, void* pen) {
        return static_cast<Pen*>(pen)->go('Q', {by, to}), 0;
    };
    steps.cubic_to = [](const FT_Vector* by, const FT_Vector* and_, const FT_Vector* to, void* pen) {
        return static_cast<Pen*>(pen)->go('C', {by, and_, to}), 0;
    };
    for (char32_t code : signsOf(text)) {
        const Sign& sign = signOf(code);
        if (!sign.face) continue;
        pen.units = sign.face->units_per_EM;
        // The glyph must be loaded again even after signOf, because a known character comes from
        // its table and the slot may hold another glyph.
        if (FT_Load_Glyph(sign.face, sign.index, FT_LOAD_NO_SCALE) == 0)
            FT_Outline_Decompose(&sign.face->glyph->outline, &steps, &pen);
        pen.x += sign.width;
    }
    return {pen.path, pen.x};
}
