// What is announced over the battlefield: the war area opens, a boss comes.
#include "app/common/helpers/activities/atlantisWarUtil.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/animations.h"
#include "app/common/nodes/nodeSets.h"
#include "app/common/nodes/refit.h"
#include "app/common/text/i18n.h"
#include "app/constdef/mapDef.h"
#include "app/game/commonView/touchBaseView.h"
#include "app/game/viewClass.h"
#include "engine/animation/animation.h"
#include "engine/scene/part.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/worldmap/worldMapDefine.h"

using engine::Text;

namespace {
/// The button of an announcement: leads to its place on the map.
void leadTo(engine::Button& go, engine::Fn<> jump) {
    go.setTitle(i18n("common_text_477"));
    VeskDAutoSizeButtonText(go);
    // The jump comes before the panels are removed, because it may still read a member of its
    // panel, as the boss announcement does with boss_.
    go.onClick([jump = std::move(jump)] {
        VeskDPlaySound();
        jump();
        VeskDRemoveAllPanelFromManager();
    });
}
}  // namespace

/// Clouds gather over the battlefield and part: the war area is open. At the end it calls to the attack, unless it was touched away.
class atlantisBattleAreaOpen : public touchBaseView {
public:
    // Two animations run together: the clouds, and the motion of the layout, whose events set the
    // pace. At "hideFrame" the clouds play their second stretch, at "closeFrame" the panel gives
    // way to the call to attack. Without that motion no event comes, and the panel stays until it
    // is touched.
    atlantisBattleAreaOpen() : touchBaseView("atlantisBattleAreaOpen") {
        enableTouchCloseSelf = isCantCloseByReturn = true;
        setBackGround(0);
        child<Text>("Text_tip").setText(i18n("atlantiswar_text_0173"));
        // Only frames 0 to 64 play here. The node is kept in clouds_ so that the event can play
        // frames 108 to 172 on the same clouds.
        clouds_ = VeskDCreatAnimationEx(cloudMotion, {.loop = false, .startIndex = 0, .endIndex = 64});
        child("Node_cloud").add(clouds_);
        const auto motion = VeskDCreatAnimation("atlantisBattleAreaOpen", *layoutRoot(), false);
        if (!motion) return;
        motion->onEvent([this](const std::string& event) {
            if (event == "hideFrame") VeskDCreatAnimationEx(cloudMotion, *clouds_, {.loop = false, .startIndex = 108, .endIndex = 172});
            // A panel that was touched away may still get its "closeFrame". Without the check of
            // isLeaving_ it would close twice and open the call to attack after all.
            if (event != "closeFrame" || isLeaving_) return;
            closePanel();
            VeskDOpenPanel("atlantisBattleAreaAttack");
        });
    }
    void closePanel() override {
        // Set before the base class closes, so that an event arriving during the closing already
        // finds it.
        isLeaving_ = true;
        touchBaseView::closePanel();
    }

private:
    static constexpr std::string_view cloudMotion = "animationEpicWarCloud";
    engine::Ref<engine::Node> clouds_;
    bool isLeaving_ = false;
};

/// Calls to the palace.
class atlantisBattleAreaAttack : public touchBaseView {
public:
    atlantisBattleAreaAttack() : touchBaseView("atlantisBattleAreaAttack") {
        VeskDCreatAnimation("atlantisBattleAreaAttack", *layoutRoot(), false);
        child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_qzzc_%s.png"));
        child<Text>("Text_tip").setText(i18n("atlantiswar_text_0175"));
        auto& go = child<engine::Button>("Button_go");
        // One film plays in its own node, the other on the button itself, where additive blending
        // lets it brighten the picture below instead of covering it.
        addFilm(child("Node_effect"), "sp_zdtc_001.usm");
        addFilm(go, "G_sp_zdtc_002.usm").setBlend(engine::Blend::Additive);
        leadTo(go, [] { atlantisWarUtil::jumpToBuild(atlantisMap::palace); });
    }

private:
    static engine::Movie& addFilm(engine::Node& place, std::string_view name) {
        const auto film = engine::Movie::load(name, true);
        // The film is centred in its place, so the place needs its size before this is called. The
        // caller gets a reference to go on with, good as long as the place keeps the film.
        film->setPosition({place.size().w / 2, place.size().h / 2});
        place.add(film);
        film->play();
        return *film;
    }
};

/// A boss is coming, and then is there.
class atlantisBossAppear : public touchBaseView {
public:
    atlantisBossAppear() : touchBaseView("atlantisBossAppear") {
        enableTouchCloseSelf = isCantCloseByReturn = true;
        setBackGround(0);
        // The boss is read at the click, not here, so the button can be set up before initData()
        // has told which boss it is.
        leadTo(go_, [this] { atlantisWarUtil::jumpToBoss(boss_); });
    }
    void open(const engine::Value& record) override {
        // A record without these fields announces the atlantisWarWlyn boss as still coming.
        initData(record.value("bossClassID", gBossType::atlantisWarWlyn), record.value("isAppear", false));
    }

    void initData(int bossClassID, bool isAppear) {
        // The effect is reckoned at 60 frames a second, so frame 245 is reached after about 4.1
        // seconds. Change appearedAt and both the delay and the starting frame follow.
        constexpr float untilThere = appearedAt / 60.f;
        boss_ = bossClassID;
        // boss_ has to be set by now, since the effect and the texts both depend on it. A boss
        // already there starts at frame 245 with its button; one still coming starts at 0 and gets
        // text and button from the timer.
        showEffect(isAppear ? appearedAt : 0);
        if (isAppear) return showAppeared();
        showText("atlantiswar_text_0166", "atlantiswar_text_0171");
        go_.setVisible(false);
        VeskDCreateDelayTimer(
            id(), [this] { showAppeared(); }, untilThere);
    }

private:
    static constexpr int appearedAt = 245;  // frame of the effect

    void showEffect(int from) {
        constexpr std::string_view motion = "atlantis_lrcx";
        engine::Node& place = child("Node_effect");
        // A second initData() replaces the effect instead of laying another over it.
        place.removeChildren();
        const auto effect = VeskDCreateCSBNode(motion);
        const std::string picture = worldMapDefine::getWorldBossShow(boss_).image;
        for (const char* name : {"banshenxiang_1", "banshenxiang_2"}) engine::part<engine::Sprite>(*effect, name).setFrame(picture);
        engine::Node& shade = engine::part(*effect, "Panel_black");
        followScreen(shade, [&shade] { shade.setSize(engine::screenSize()); });
        place.add(effect);
        // Frame 0 needs no jump, as the animation was just created from its start. A missing
        // timeline leaves the effect standing still.
        if (const auto timeline = VeskDCreatAnimation(motion, *effect, false); timeline && from) timeline->play(false, from);
    }
    void showAppeared() {
        showText("atlantiswar_text_0167", "atlantiswar_text_0172");
        go_.setVisible(true);
    }
    /// Of another boss it says nothing.
    void showText(const char* ofDragon, const char* ofCrab) {
        if (boss_ == gBossType::atlantisWarWlyn) child<Text>("Text_tip").setText(i18n(ofDragon));
        if (boss_ == gBossType::atlantisWarSd) child<Text>("Text_tip").setText(i18n(ofCrab));
    }

    int boss_ = 0;
    engine::Button& go_ = child<engine::Button>("Button_go");
};

REGISTER_VIEW(atlantisBattleAreaOpen)
REGISTER_VIEW(atlantisBattleAreaAttack)
REGISTER_VIEW(atlantisBossAppear)
