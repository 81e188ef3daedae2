#include "screens/chat/commonChatBg.h"

#include "base/records/chat.h"
#include "engine/action/action.h"
#include "engine/widget/widgets.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonChatBg)

commonChatBg::commonChatBg(engine::Body body) : baseView(furnished(std::move(body), "commonChatBg")) {
    starShine();
    updateTheme();
}

void commonChatBg::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_THEME_CHANGED>(this, [this](auto&) { updateTheme(); });
}

static bool isNight() { return gChatMgrs().getMgr<chatThemeMgr>().getCurChatTheme() != gChatTheme::normal; }

void commonChatBg::updateTheme() { night_.setVisible(isNight()); }

void readOnChatBg(const baseView& view, std::vector<engine::Text*> words, engine::Panel* veil) {
    const auto paint = [words = std::move(words), veil] {
        constexpr engine::Colour brown{90, 36, 16}, cream{255, 243, 214}, sand{241, 207, 159}, dusk{41, 32, 81};
        for (engine::Text* each : words) each->setColour(isNight() ? cream : brown);
        if (veil) veil->setBackground(isNight() ? dusk : sand, veil->backgroundOpacity());
    };
    paint();
    VeskDAddMessage<MESSAGE_CHAT_THEME_CHANGED>(&view, [paint](auto&) { paint(); });
}

void commonChatBg::fitToScreen() {
    constexpr float highest = 1200;  // that the picture fills by itself
    const engine::Size screen = engine::screenSize();
    engine::Node& sky = child("Image_ChatBg_Night");
    sky.setScale(engine::Vec2(screen.h > highest ? screen.h / sky.size().h : 1));
    for (engine::Node* layer : {&child("Size_Tile_Bg_3"), &child("Size_night")}) layer->setSize(screen);
}

void commonChatBg::starShine() {
    constexpr float aTurn = 10;
    struct Beat {
        float seconds, scale;
    };
    const std::pair<const char*, std::vector<Beat>> pulses[] = {
        {"Sprite_smallToBig", {{0.83f, 0.5f}, {0.68f, 1}, {0.96f, 0.6f}, {0.7f, 1}}},
        {"Sprite_smallerToBig", {{0.52f, 0.6f}, {0.8f, 0.2f}, {0.87f, 0.5f}, {0.72f, 0.3f}, {0.67f, 0.55f}, {1.08f, 0.3f}}},
        {"Sprite_smallToBig_0",
         {{0.68f, 0.6f}, {0.53f, 0.2f}, {0.67f, 0.5f}, {0.82f, 0.3f}, {0.6f, 0.55f}, {0.53f, 0.3f}, {0.48f, 0.65f}, {0.32f, 0.3f}}}};
    for (const char* star : {"Sprite_clockWise", "Sprite_clockWise_0"}) child(star).run(engine::forever(engine::rotateBy(aTurn, 360)));
    for (const char* star : {"Sprite_small", "Sprite_counterClock"}) child(star).run(engine::forever(engine::rotateBy(aTurn, -360)));
    for (const auto& [star, beats] : pulses) {
        std::vector<engine::Action> steps;
        for (const Beat& beat : beats) steps.push_back(engine::scaleTo(beat.seconds, beat.scale));
        child(star).run(engine::forever(engine::sequence(std::move(steps))));
    }
}
