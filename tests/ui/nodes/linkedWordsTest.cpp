/*
 * Taps beside linked words to see how far their touch area reaches beyond the letters. Distances
 * are taken from the right end of the words, so short and long texts are tried alike.
 */
#include "ui/nodes/linkedWords.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"

TEST(LinkedWords, AThumbMeetsLowWordsWhereverTheyEnd) {
    engine::Stage stage(960, "en");
    auto& text = stage.root().add(engine::create<engine::Text>());
    text.setPosition({320, 480});
    int taps = 0;
    makeLink(text, [&] { ++taps; });
    const auto tapBeside = [&](float beside, float above) {
        const engine::Rect words = text.letters();
        const engine::Vec2 at = text.toWorld({words.x + words.w + beside, words.y + words.h / 2 + above});
        engine::input::press(at), engine::input::lift(at);
        // Hands back the taps and sets the count to 0, so the next tap is judged by itself.
        return std::exchange(taps, 0);
    };
    for (const char* words : {"7", "X:1 Y:2", "Pinnacle League"}) {
        text.setText(words);
        EXPECT_EQ(tapBeside(8, 0), 1) << words;
        EXPECT_EQ(tapBeside(-2, 30), 1) << words;
        EXPECT_EQ(tapBeside(40, 0), 0) << words;
    }
}
