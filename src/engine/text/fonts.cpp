#include "engine/text/fonts.h"

#include <fcntl.h>
#include <hb-ot.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/dev/log.h"
#include "engine/text/fontFiles.h"

namespace engine {
namespace {
struct File {
    const char* path;
    int index = 0;
};
constexpr std::string_view folder = "/usr/share/fonts/";
enum : FontId { Sans, SansBold, Arabic, ArabicBold, Kufi, Cjk, CjkBold, Emoji, firstOther };
constexpr std::array<File, firstOther> known{{{"truetype/noto/NotoSans-Regular.ttf"},
                                              {"truetype/noto/NotoSans-Bold.ttf"},
                                              {"truetype/noto/NotoSansArabic-Regular.ttf"},
                                              {"truetype/noto/NotoSansArabic-Bold.ttf"},
                                              {"truetype/noto/NotoKufiArabic-Bold.ttf"},
                                              {"opentype/noto/NotoSansCJK-Regular.ttc", 2},
                                              {"opentype/noto/NotoSansCJK-Bold.ttc", 2},
                                              {"truetype/noto/NotoColorEmoji.ttf"}}};
constexpr std::array<std::array<FontId, 3>, 3> families{{{Sans, Arabic, Cjk}, {SansBold, ArabicBold, CjkBold}, {SansBold, Kufi, CjkBold}}};
constexpr size_t mostWords = 20'000;
constexpr Rect square{-0.02f, -0.14f, 1.04f, 1.04f};  // within it stand all letters of the East

std::vector<std::span<char>>& mappedFonts() {
    static auto& all = *new std::vector<std::span<char>>;
    return all;
}

/// Its pages come when they are read, and can go again: see restFonts().
hb_blob_t* mapFont(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about {};
    const size_t size = file >= 0 && fstat(file, &about) == 0 ? size_t(about.st_size) : 0;
    void* const bytes = size > 0 ? mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
    if (file >= 0) ::close(file);
    if (bytes == MAP_FAILED) {
        logOnce(LogLevel::Error, "text", "font missing: " + path);
        return hb_blob_get_empty();
    }
    mappedFonts().emplace_back(static_cast<char*>(bytes), size);
    return hb_blob_create(static_cast<char*>(bytes), unsigned(size), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
}

FontFile open(const std::string& path, int index) {
    hb_blob_t* bytes = mapFont(path);
    hb_face_t* face = hb_face_create(bytes, unsigned(index));
    hb_font_t* font = hb_font_create(face);
    const auto perEm = float(hb_face_get_upem(face));
    hb_face_destroy(face);
    hb_blob_destroy(bytes);
    return {font, perEm};
}

std::vector<FontFile>& files() {
    static std::vector<FontFile>& files = *new std::vector<FontFile>(known.size());
    return files;
}

/// The other scripts that players write in: opened when the first such letter comes.
void openOthers() {
    if (files().size() > known.size()) return;
    std::vector<std::pair<bool, std::string>> paths;  // those without serifs first
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(std::string(folder) + "truetype/noto", none)) {
        const std::string name = entry.path().filename();
        if (name.ends_with("-Regular.ttf")) paths.push_back({!name.starts_with("NotoSans"), entry.path()});
    }
    std::sort(paths.begin(), paths.end());
    for (const auto& [serifs, path] : paths) files().push_back(open(path, 0));
}

FontId searchAll(char32_t letter, FontFamily family) {
    for (const FontId font : families[size_t(family)])
        if (fontHas(font, letter)) return font;
    if (fontHas(Emoji, letter)) return Emoji;
    openOthers();
    for (FontId font = firstOther; font < files().size(); ++font)
        if (fontHas(font, letter)) return font;
    return families[size_t(family)][0];
}

/// Their real edges stand among their curves: twenty megabytes that are read only for those that are painted.
bool standsInSquare(FontId font, char32_t letter) {
    static constexpr std::pair<char32_t, char32_t> all[] = {
        {0x3001, 0x3020}, {0x3400, 0x9fff}, {0xac00, 0xd7a3}, {0xff01, 0xff60}, {0x20000, 0x3ffff}};
    return (font == Cjk || font == CjkBold) &&
           std::ranges::any_of(all, [letter](const auto& range) { return letter >= range.first && letter <= range.second; });
}

std::unordered_map<uint32_t, Rect>& knownInks() {
    static auto& all = *new std::unordered_map<uint32_t, Rect>;
    return all;
}
uint32_t inkKey(FontId font, uint32_t glyph) { return uint32_t(font) << 16 | glyph; }  // no font has more than 65,536

/// No neighbour changes them, so that the font's rules aren't needed, which take a while to read.
std::shared_ptr<const ShapedWord> shapeSquares(FontId font, std::u32string_view word) {
    const FontFile& file = fontFile(font);
    auto shaped = std::make_shared<ShapedWord>();
    shaped->rise = square.y + square.h, shaped->depth = -square.y;
    for (uint32_t i = 0; i < word.size(); ++i) {
        hb_codepoint_t glyph = 0;
        hb_font_get_nominal_glyph(file.font, word[i], &glyph);
        const float advance = float(hb_font_get_glyph_h_advance(file.font, glyph)) / file.perEm;
        knownInks().emplace(inkKey(font, glyph), square);
        shaped->glyphs.push_back({glyph, i, shaped->width, 0, advance});
        shaped->width += advance;
    }
    return shaped;
}
}  // namespace

const FontFile& fontFile(FontId font) {
    FontFile& file = files()[font];
    if (!file.font) file = open(std::string(folder) + known[font].path, known[font].index);
    return file;
}

Rect glyphInk(FontId font, uint32_t glyph) {
    const auto [known, isNew] = knownInks().try_emplace(inkKey(font, glyph));
    const FontFile& file = fontFile(font);
    if (hb_glyph_extents_t ink; isNew && hb_font_get_glyph_extents(file.font, glyph, &ink))
        known->second = {float(ink.x_bearing) / file.perEm, float(ink.y_bearing + ink.height) / file.perEm, float(ink.width) / file.perEm,
                         float(-ink.height) / file.perEm};
    return known->second;
}

void restFonts() {
    for (const std::span<char> font : mappedFonts()) madvise(font.data(), font.size(), MADV_DONTNEED);
}

bool fontHas(FontId font, char32_t letter) {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(fontFile(font).font, letter, &glyph);
}

FontId emojiFont() { return Emoji; }

FontId fontFor(char32_t letter, FontFamily family) {
    static std::unordered_map<uint32_t, FontId>& found = *new std::unordered_map<uint32_t, FontId>;
    const auto [known, isNew] = found.try_emplace(uint32_t(letter) << 2 | uint32_t(family), 0);
    if (isNew) known->second = searchAll(letter, family);
    return known->second;
}

bool isEmoji(std::u32string_view letter) {
    constexpr char32_t asPicture = 0xfe0f, asText = 0xfe0e, keycap = 0x20e3;
    if (letter.find(asText) != letter.npos) return false;
    if (letter.find(asPicture) != letter.npos || letter.find(keycap) != letter.npos) return true;
    // Below the blocks made for them, these are pictures without being asked.
    static constexpr std::pair<char32_t, char32_t> pictures[] = {
        {0x231a, 0x231b}, {0x23e9, 0x23ec}, {0x23f0, 0x23f0}, {0x23f3, 0x23f3}, {0x25fd, 0x25fe}, {0x2614, 0x2615},  {0x2648, 0x2653},
        {0x267f, 0x267f}, {0x2693, 0x2693}, {0x26a1, 0x26a1}, {0x26aa, 0x26ab}, {0x26bd, 0x26be}, {0x26c4, 0x26c5},  {0x26ce, 0x26ce},
        {0x26d4, 0x26d4}, {0x26ea, 0x26ea}, {0x26f2, 0x26f3}, {0x26f5, 0x26f5}, {0x26fa, 0x26fa}, {0x26fd, 0x26fd},  {0x2705, 0x2705},
        {0x270a, 0x270b}, {0x2728, 0x2728}, {0x274c, 0x274c}, {0x274e, 0x274e}, {0x2753, 0x2755}, {0x2757, 0x2757},  {0x2795, 0x2797},
        {0x27b0, 0x27b0}, {0x27bf, 0x27bf}, {0x2b1b, 0x2b1c}, {0x2b50, 0x2b50}, {0x2b55, 0x2b55}, {0x1f000, 0x1faff}};
    const auto next = std::upper_bound(std::begin(pictures), std::end(pictures), letter[0],
                                       [](char32_t c, const auto& range) { return c < range.first; });
    return next != std::begin(pictures) && letter[0] <= std::prev(next)->second && fontHas(Emoji, letter[0]);
}

std::shared_ptr<const ShapedWord> shapeWord(FontId font, std::u32string_view word, bool rightToLeft, char32_t before, char32_t after) {
    static auto& words = *new std::unordered_map<std::u32string, std::shared_ptr<const ShapedWord>>;
    std::u32string key;
    key.reserve(word.size() + 3);
    key += before;
    key += word;
    key += after;
    key += char32_t(font << 1 | int(rightToLeft));
    if (const auto known = words.find(key); known != words.end()) return known->second;
    if (words.size() >= mostWords) words.clear();
    if (!rightToLeft && std::ranges::all_of(word, [font](char32_t letter) { return standsInSquare(font, letter); }))
        return words.emplace(std::move(key), shapeSquares(font, word)).first->second;

    const FontFile& file = fontFile(font);
    hb_buffer_t* buffer = hb_buffer_create();
    const int start = before ? 1 : 0, length = int(word.size());
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_GRAPHEMES);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(key.data()) + 1 - start, start + length + (after ? 1 : 0),
                        unsigned(start), length);
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string("und", -1));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(file.font, buffer, nullptr, 0);

    auto shaped = std::make_shared<ShapedWord>();
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float size = 1 / file.perEm * (font == Emoji ? emojiScale : 1);
    for (unsigned i = 0; i < count; ++i) {
        const float advance = float(places[i].x_advance) * size;
        shaped->glyphs.push_back({infos[i].codepoint, infos[i].cluster - unsigned(start), shaped->width + float(places[i].x_offset) * size,
                                  float(places[i].y_offset) * size, advance});
        shaped->width += advance;
        if (font == Emoji) continue;
        const Rect ink = glyphInk(font, infos[i].codepoint);
        const float y = float(places[i].y_offset) * size + ink.y;
        shaped->rise = std::max(shaped->rise, y + ink.h);
        shaped->depth = std::max(shaped->depth, -y);
    }
    hb_buffer_destroy(buffer);
    return words.emplace(std::move(key), std::move(shaped)).first->second;
}
}  // namespace engine
