/*
 * Turns paths and letters into pixel coverage with FreeType. fillPath() and fillLetters() gather
 * their points in a Curves, in 64ths of a pixel with y upward, and pass its outline to render(),
 * which fills it or a stroke along it and gives back just the rows asked for. The library and the
 * font are made once for a thread and kept, so threads share no FreeType object.
 */
#include "engine/texture/outline.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H

#include "engine/dev/log.h"
#include "engine/texture/curves.h"

namespace engine {
namespace {
FT_Library library() {  // each thread has its own
    thread_local const FT_Library made = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return made;
}

Curves readPath(const std::string& text, Rect box) {
    Curves path;
    const char* at = text.c_str();
    Vec2 pen(0);
    char command = 'M';
    const auto number = [&] {
        while (*at == ' ' || *at == ',') ++at;
        char* end = nullptr;
        const float value = std::strtof(at, &end);
        // Moving on by one character keeps the reader from standing still; the number counts as 0.
        if (end == at && *at) ++at;  // a letter that means nothing here
        else at = end;
        return value;
    };
    const auto point = [&] {
        // Read in a statement of its own, as the order in which arguments are worked out is not
        // fixed.
        const float x = number();
        return Vec2(x, number());
    };
    // From 0 to 100 with y down to 64ths of a pixel with y up: x = 50 in a box at 10 that is 200
    // wide becomes (10 + 100) * 64 = 7040.
    const auto put = [&](Vec2 p, int tag) { path.add((box.x + p.x / 100 * box.w) * 64, (box.y + (1 - p.y / 100) * box.h) * 64, tag); };
    while (true) {
        while (*at == ' ' || *at == ',' || *at == '\n') ++at;
        if (!*at) break;
        // Without a new letter the last command goes on, so "L 1 1 2 2" is two lines. After M that
        // is L, and after Z it is M.
        if (std::isalpha(uint8_t(*at))) command = *at++;
        switch (command) {
            case 'M':
                path.close();
                pen = point();
                put(pen, FT_CURVE_TAG_ON);
                command = 'L';
                break;
            case 'L':
                pen = point();
                put(pen, FT_CURVE_TAG_ON);
                break;
            case 'H':
                pen.x = number();
                put(pen, FT_CURVE_TAG_ON);
                break;
            case 'V':
                pen.y = number();
                put(pen, FT_CURVE_TAG_ON);
                break;
            case 'Q':
                put(point(), FT_CURVE_TAG_CONIC);
                pen = point();
                put(pen, FT_CURVE_TAG_ON);
                break;
            case 'C':
                put(point(), FT_CURVE_TAG_CUBIC);
                put(point(), FT_CURVE_TAG_CUBIC);
                pen = point();
                put(pen, FT_CURVE_TAG_ON);
                break;
            case 'Z':
                path.close();
                command = 'M';
                break;
            default:
                logOnce(LogLevel::Warning, "art", "path: no command " + std::string(1, command));
                return path;
        }
    }
    path.close();
    return path;
}

Coverage render(FT_Outline outline, Rows rows) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    // FT_Pos counts 64ths here; the shift rounds down below zero too, where a division would round
    // up.
    const auto floor = [](FT_Pos v) { return int(v >> 6); };
    Coverage made{floor(box.xMin), floor(box.yMin), floor(box.xMax) + 1 - floor(box.xMin), floor(box.yMax) + 1 - floor(box.yMin)};
    const int end = std::min(made.y + made.height, rows.end);
    made.y = std::max(made.y, rows.from), made.height = end - made.y;
    if (made.width <= 0 || made.height <= 0 || made.width > 4096 || made.height > 4096) return {};
    // This moves the caller's points as well, since the copied FT_Outline still points to them.
    FT_Outline_Translate(&outline, -made.x * 64, -made.y * 64);
    made.grey.resize(size_t(made.width) * made.height);
    FT_Bitmap bitmap{};
    bitmap.width = unsigned(made.width), bitmap.rows = unsigned(made.height), bitmap.pitch = -made.width;  // upward
    bitmap.buffer = made.grey.data(), bitmap.num_grays = 256, bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(library(), &outline, &bitmap);
    return made;
}

Coverage render(FT_Outline outline, float line, Rows rows) {
    if (line == 0) return render(outline, rows);
    if (line < 0) {
        // The edge has to come before the whole: filling moves the points of `outline`, while
        // stroking leaves them alone. The product keeps what both cover, so the outer half of the
        // line falls away; 200 and 128 give 100.
        Coverage edge = render(outline, -line, rows);
        const Coverage whole = render(outline, rows);
        for (int y = 0; y < edge.height; ++y)
            for (int x = 0; x < edge.width; ++x) {
                const int column = x + edge.x - whole.x, row = y + edge.y - whole.y;
                const bool isIn = column >= 0 && column < whole.width && row >= 0 && row < whole.height;
                uint8_t& grey = edge.grey[size_t(y * edge.width + x)];
                grey = isIn ? uint8_t(grey * whole.grey[size_t(row * whole.width + column)] / 255) : 0;
            }
        return edge;
    }
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(library(), &stroker);
    FT_Stroker_Set(stroker, FT_Fixed(line * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_UInt points = 0, contours = 0;
    Coverage made;
    FT_Outline stroked;
    if (FT_Stroker_ParseOutline(stroker, &outline, false) == 0 && FT_Stroker_GetCounts(stroker, &points, &contours) == 0 &&
        FT_Outline_New(library(), points, int(contours), &stroked) == 0) {
        // FT_Stroker_Export() appends, so the counts that FT_Outline_New() set go back to 0; the
        // arrays keep their room.
        stroked.n_points = 0, stroked.n_contours = 0;
        FT_Stroker_Export(stroker, &stroked);
        made = render(stroked, rows);
        FT_Outline_Done(library(), &stroked);
    }
    FT_Stroker_Done(stroker);
    return made;
}
}  // namespace

Coverage fillPath(const std::string& text, Rect box, float line, Rows rows) {
    Curves path = readPath(text, box);
    return path.ends.empty() ? Coverage{} : render(path.outline(), line, rows);
}

Coverage fillLetters(const std::string& letters, Rect box, float line, Rows rows) {
    // If the font does not open, this stays null and the thread gets no letters from then on.
    thread_local const FT_Face face = [] {
        FT_Face made = nullptr;
        if (FT_New_Face(library(), "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf", 0, &made) != 0) made = nullptr;
        return made;
    }();
    if (!face || letters.empty() || box.h < 2) return {};
    constexpr float capitals = 0.714f;  // their height, in parts of the size
    const auto widthAt = [&](float size) {
        FT_Set_Char_Size(face, 0, FT_F26Dot6(size * 64), 72, 72);
        float width = 0;
        for (const char letter : letters)
            if (FT_Load_Char(face, FT_ULong(uint8_t(letter)), FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) == 0)
                width += float(face->glyph->advance.x) / 64;
        return width;
    };
    // First as high as the box, then smaller if too wide. Unhinted widths grow evenly with the
    // size, so one correction is enough: a box 50 high and 100 wide starts at 70, and letters 140
    // wide bring that to 50.
    float size = box.h / capitals;
    size *= std::min(1.f, box.w / std::max(1.f, widthAt(size)));
    Curves path;
    // This widthAt() also leaves the face at its final size, which the loading below relies on.
    float x = box.x + (box.w - widthAt(size)) / 2;
    const float y = box.y + (box.h - size * capitals) / 2;
    for (const char letter : letters) {
        if (FT_Load_Char(face, FT_ULong(uint8_t(letter)), FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) continue;
        const FT_Outline& outline = face->glyph->outline;
        // Contour ends count from the letter's own first point, so they are moved by the points
        // already there.
        const auto first = short(path.points.size());
        for (int i = 0; i < outline.n_points; ++i) {
            path.points.push_back({outline.points[i].x + FT_Pos(x * 64), outline.points[i].y + FT_Pos(y * 64)});
            path.tags.push_back(outline.tags[i]);
        }
        for (int i = 0; i < outline.n_contours; ++i) path.ends.push_back(outline.contours[i] + first);
        x += float(face->glyph->advance.x) / 64;
    }
    return path.ends.empty() ? Coverage{} : render(path.outline(), line, rows);
}
}  // namespace engine
