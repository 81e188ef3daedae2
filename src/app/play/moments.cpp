#include "app/play/command.h"
#include "app/play/steps.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"

// What lasts too short a time to be looked at: pictures of it, side by side.

namespace play {
namespace {
/// Each pixel is the middle of those that it stands for.
engine::Snapshot smaller(const engine::Snapshot& picture) {
    constexpr int times = 3;
    engine::Snapshot small{picture.width / times, picture.height / times};
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x)
            for (int tone = 0; tone < 3; ++tone) {
                int sum = 0;
                for (int i = 0; i < times * times; ++i)
                    sum += picture.pixels[size_t(((y * times + i / times) * picture.width + x * times + i % times) * 3 + tone)];
                small.pixels.push_back(uint8_t(sum / (times * times)));
            }
    return small;
}

/// In the order of reading, with a line between them.
engine::Snapshot sheetOf(const std::vector<engine::Snapshot>& pictures) {
    constexpr int across = 6, line = 4;
    const int wide = pictures.front().width + line, high = pictures.front().height + line;
    engine::Snapshot sheet{across * wide, (int(pictures.size()) + across - 1) / across * high};
    sheet.pixels.resize(size_t(sheet.width * sheet.height * 3), 255);
    for (int i = 0; i < std::ssize(pictures); ++i)
        for (int row = 0; row < high - line; ++row) {
            const int bytes = (wide - line) * 3, to = (i / across * high + row) * sheet.width + i % across * wide;
            std::copy_n(&pictures[size_t(i)].pixels[size_t(row * bytes)], bytes, &sheet.pixels[size_t(to * 3)]);
        }
    return sheet;
}

const Command moment("moment", "FILE SECONDS COMMAND", [](Words& words) {
    constexpr double longest = 60;
    constexpr int stepsApart = 3;  // 50 ms
    const auto file = placeToWrite(words.word());
    const auto seconds = words.number();
    if (!file || !seconds || *seconds > longest || words.isEmpty()) return misused();
    onlooker().beforeAction();
    std::vector<engine::Snapshot> pictures{smaller(engine::snapshotOfScreen())};
    if (const Answer answer = command(words.rest()); !answer.ok) return answer;
    for (int passed = 0; passed < int(*seconds * engine::stepsInSecond); ++passed) {
        if (passed % stepsApart == 0) pictures.push_back(smaller(engine::snapshotOfScreen()));
        else engine::drawFrame();  // what a frame asks for is painted for the next
        step();
    }
    return engine::saveSnapshot(sheetOf(pictures), *file) ? Answer() : error("not written: " + *file);
});
}  // namespace
}  // namespace play
