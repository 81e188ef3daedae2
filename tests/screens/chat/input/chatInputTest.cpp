#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/chatConst.h"
#include "engine/texture/texture.h"
#include "screens/chat/input/chatBottomView.h"
#include "state/chat/keywordsOfFastivalltCtrl.h"

using namespace chatConst::ChatInputType;

TEST(ChatInput, EachKindOfBarHasItsOwnControls) {
    const struct {
        int type;
        std::set<std::string> shown;
    } cases[] = {{Input_Text, {"Button_Send"}},
                 {Input_Text_Emo, {"Button_Send", "Button_Emotion"}},
                 {Input_Text_Emo_Horn, {"Button_Send", "Button_Emotion", "CheckBox_k_notice"}},
                 {Input_Text_Emo_Audio, {"Button_audio", "Button_Emotion"}},
                 {Input_Text_Audio, {"Button_audio"}},
                 {Input_Text_Horn, {"Button_Send", "CheckBox_k_notice"}},
                 {Input_Text_Emo_Quick, {"Button_Send", "Button_Emotion", "btn_quick_send"}}};
    for (const char* language : {"ar", "en"}) {
        TestClient client(language);
        const auto bar = engine::create<chatBottomView>();
        for (const auto& [type, shown] : cases) {
            bar->setChatInputType(type);
            bar->switchBtn(false);  // as when the emoticons close
            std::set<std::string> seen;
            std::vector<std::pair<float, float>> spans;
            for (const char* name :
                 {"Button_Send", "Button_Emotion", "Button_Keypad", "Button_audio", "CheckBox_k_notice", "btn_quick_send", "textBg"}) {
                const engine::Node& control = *bar->node().find(name);
                if (!control.visible()) continue;
                seen.insert(name);
                spans.emplace_back(control.box().x, control.box().x + control.box().w);
            }
            seen.erase("textBg");
            EXPECT_EQ(seen, shown) << type;
            std::ranges::sort(spans);
            EXPECT_GE(spans.front().first, 0) << type;
            EXPECT_LE(spans.back().second, 640) << type;
            for (size_t i = 1; i < spans.size(); ++i) EXPECT_GE(spans[i].first, spans[i - 1].second) << type;
        }
    }
}

TEST(ChatInput, EveryFestiveWordHasItsPicture) {
    TestClient client;
    std::set<int> effects;
    for (const char* words :
         {"A lantern for you", "Ramadan is near", "the crescent", "a rose",          "happy birthday!", "barbecue",       "steak",
          "chicken",           "I love it",       "a sheep",      "Excellent",       "bravo",           "Happy New Year", "good luck",
          "goodbye",           "coffee?",         "please",       "Merry Christmas", "to arms!",        "yuck",           "Halloween"}) {
        const auto effect = keywordsOfFastivalltCtrl::marchKewwords(words);
        ASSERT_TRUE(effect) << words;
        effects.insert(*effect);
        EXPECT_TRUE(engine::hasFrame(chatConst::getChatEffectPathByType(*effect))) << words;
    }
    EXPECT_EQ(effects.size(), 21u);
}
