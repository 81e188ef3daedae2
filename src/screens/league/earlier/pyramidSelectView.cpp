#include "screens/league/earlier/pyramidSelectView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/records/league.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "engine/scene/part.h"
#include "engine/text/language.h"
#include "screens/league/playoffs/playoffScreens.h"
#include "screens/league/pyramidEye.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/meshEffects.h"
#include "ui/panels/panels.h"
#include "ui/phone/picturePacks.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(pyramidSelectView)

using engine::Node, engine::part, engine::Text;

namespace {
constexpr std::string_view seasonOver = "common_text_3310";

void showGlow(Node& card, bool isOn) {
    for (const char* name : {"dh_bg", "dh_top", "Particle_1", "Particle_2", "Particle_3", "Particle_4"})
        if (Node* glow = card.find(name)) glow->setVisible(isOn);
}

/// Above the countdown, or in the middle of both places.
void placeState(Text& state, bool hasCountdown) {
    constexpr float width = 160, line = 65;
    auto style = state.style();
    style.vertical = hasCountdown ? engine::VAlign::Bottom : engine::VAlign::Centre;
    state.setStyle(style);
    state.setSize({width, hasCountdown ? line : 2 * line});
}
}  // namespace

pyramidSelectView::pyramidSelectView()
    : touchBaseView("pyramidSelectView"),
      regularTime_(VeskDCreateTimerLabel(child<Text>("Text_newTime"))),
      playoffsTime_(VeskDCreateTimerLabel(playoffsState_)) {
    listen(regular_, [] { VeskDOpenPanel("pyramidBattleMainView"); });
    listen(playoffs_, playoffScreens::open);
    for (const auto& [banner, frame] : {std::pair{"Image_newBanner", "bg_JZT_gw01.png"}, {"Image_seasonBanner", "bg_JZT_gw02.png"}})
        if (VeskDIsFileExistByFileName(frame)) child<engine::Image>(banner).setFrame(frame);
    child<Text>("Text_newCount").setText(i18n("common_text_3300"));
    child<Text>("Text_seasonCount").setText(i18n("common_text_3301"));
    if (engine::language() != "ar") {
        child<engine::Sprite>("Sprite_newTitle").setFrame("icon_battlefield_pyamid_en_01.png");
        child<engine::Sprite>("Sprite_seasonTitle").setFrame("icon_battlefield_pyamid_en_02.png");
    }
    refresh();
    playOpening();
    VeskDTestButton(node(), [this] { dissolve(); });
}

pyramidSelectView::Card pyramidSelectView::cardOf(const char* name, const char* button) {
    Node& card = child(name);
    return {card, child(button), part(card, "Node_eyes"), part(card, "Sprite_eye_up"), part(card, "Sprite_eye_down")};
}

void pyramidSelectView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, [this](auto&) { refresh(); });
}

// --- What the cards say

void pyramidSelectView::refresh() {
    const int season = VeskDGetCtrl<pyramidWarCtrl>().getPyramidWarSeasonType();
    showRegularSeason();
    showPlayoffs();
    showGlow(regular_.node, season == gSeasonType::REGULAR_SEASON);
    showGlow(playoffs_.node, season == gSeasonType::PINNACLE_SEASON);
}

void pyramidSelectView::showRegularSeason() {
    const auto [key, _, seconds] = pyramidClientModule::getDesFromState();
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const bool isNow = league.getPyramidWarSeasonType() != gSeasonType::PINNACLE_SEASON;
    regularTime_.removeTime();
    regularTime_.node().setVisible(seconds.has_value());
    placeState(regularState_, seconds.has_value());
    const int state = league.regularSeasonState();
    const bool isOver = state == gRegularSeasonState::FINISH || (state == gRegularSeasonState::NOT_OPEN && !seconds);
    regularState_.setText(i18n(isOver ? seasonOver : std::string_view(key), {{"time", ""}}));
    regularState_.setVisible(isNow || seconds);
    if (seconds) {
        regularTime_.beginTime(double(*seconds));
        pyramidEye::open(regular_.eyes, regular_.upperLid, regular_.lowerLid);
    } else {
        pyramidEye::close(regular_.eyes, regular_.upperLid, regular_.lowerLid);
    }
}

void pyramidSelectView::showPlayoffs() {
    constexpr engine::Colour grey{175, 175, 175}, green{74, 255, 23};
    const auto [key, second, seconds] = pyramidClientModule::getDesFromPostSeasonState();
    const int state = pyramidClientModule::getPostSeasonShowState().state;
    const bool rests = state == 1, isAwaited = state <= 2, isOver = state == 6;
    playoffsTime_.removeTime();
    const std::string_view words = isAwaited ? "pyramid_text_01" : isOver ? seasonOver : std::string_view(key);
    playoffsState_.setText(words.empty() ? "" : i18n(words));
    playoffsState_.setColour(rests ? grey : green);
    if (rests) pyramidEye::close(playoffs_.eyes, playoffs_.upperLid, playoffs_.lowerLid);
    else pyramidEye::open(playoffs_.eyes, playoffs_.upperLid, playoffs_.lowerLid);
    if (!seconds) return;
    playoffsTime_.setTimeLast([key = key, second = second](const std::string& time, double) {
        const std::string left = "\n" + time;
        return second.empty() ? i18n(key, {{"time", left}}) : i18n(key) + "\n" + i18n(second, {{"time", left}});
    });
    playoffsTime_.beginTime(double(*seconds));
}

// --- How they move

/// From above the middle, each on its own side, while they grow.
void pyramidSelectView::playOpening() {
    constexpr float seconds = 0.4f;
    const float middle = scaleActTarget->size().h / 2;
    const auto fly = [&](const Card& card, float turn, float near, float to) {
        card.node.setScale(0.1f);
        card.node.setPosition({320, middle + 320});
        card.node.run(
            engine::sequence({engine::together({engine::bezierTo(seconds, {turn, middle + 220}, {near, middle + 120}, {to, middle}),
                                                engine::scaleTo(seconds, 1)}),
                              engine::call([this, card] { burst(card); })}));
    };
    fly(regular_, 35, 15, 170);
    fly(playoffs_, 605, 625, 470);
    VeskDPlaySound("pyramidBattle", 3);
}

void pyramidSelectView::listen(const Card& card, void (*open)()) {
    engine::onTouch(card.button, [this, card, open](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) {
            card.node.setScale(0.9f);
            burst(card);
        } else if (phase != engine::Phase::Moved) {
            card.node.setScale(1);
            VeskDPlaySound();
            if (phase == engine::Phase::Ended) open();
        }
        return true;
    });
}

void pyramidSelectView::burst(const Card& card) {
    const engine::Size size = card.button.size();
    const auto sparks = VeskDCreateEffectNode({{.plist = "et_shenglijiemian_04.plist", .scale = engine::Vec2(1.3f)},
                                               {.plist = "et_shenglijiemian_06.plist", .scale = engine::Vec2(2)},
                                               {.plist = "et_shenglijiemian_03.plist", .scale = engine::Vec2(8.4f)}},
                                              true);
    sparks->setPosition({size.w / 2, size.h / 2});
    card.button.add(sparks, 10);
}

/// For developers: the left card burns away.
void pyramidSelectView::dissolve() {
    constexpr engine::Vec4 wholePicture{1, 1, 0, 0};
    const auto picture = engine::create<engine::Capture>();
    picture->draw(regular_.node);
    const engine::Mesh square{.vertices = {{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}},
                              .uv = {{0, 0}, {1, 0}, {1, 1}, {0, 1}},
                              .triangles = {0, 1, 2, 0, 2, 3}};
    const auto burning = VeskDCreateMeshNode(square, {.fragment = "pyramidselect"},
                                             {{"_MainTex", picture->texture()},
                                              {"_Noise", engine::findPattern("anniu02")},
                                              {"_MainTex_ST", wholePicture},
                                              {"_Noise_ST", engine::Vec4{1, 1, 0.43f, 0}},
                                              {"_RJ_value", -1.0f},
                                              {"_Main_color", engine::Vec4(1)},
                                              {"_BK_value", 0.95f},
                                              {"_BK_qiangdu", 15.02f},
                                              {"_BK_color", engine::Vec4{0.125f, 0.08534484f, 0, 1}},
                                              {"_power", -0.3f}});
    burning->setPosition({400, 480});
    burning->setScale({640, 960});
    node().add(burning, 100);
    VeskDManagerRemoveTimer(id(), dissolving_);
    dissolving_ = VeskdCreateTimer(
        id(),
        [this, burning, burnt = -1.0f](float seconds) mutable {
            burnt += seconds;
            burning->set("_RJ_value", burnt);
            if (burnt > 0) VeskDManagerRemoveTimer(id(), dissolving_);
        },
        true);
}
