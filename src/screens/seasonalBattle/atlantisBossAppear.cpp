/*
 * Announces a boss on its way and then its arrival, within one effect. initData either begins at
 * the arrival, or at the start with the button hidden and a delayed check. The arrival text and
 * button then come from that check or from a stage message, as soon as one of them finds that the
 * stage before the boss's own is over. A stage message also closes the panel when the boss's stage
 * has passed.
 */
#include "base/constants/atlantisWarDef.h"
#include "base/constants/mapDef.h"
#include "base/records/seasonalWar.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/seasonalBattle/battleNews.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/refit.h"
#include "ui/panels/panels.h"
#include "ui/timers.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"

using engine::Text;

/// A boss is coming, and then is there.
class atlantisBossAppear : public touchBaseView {
public:
    atlantisBossAppear() : touchBaseView("atlantisBossAppear") {
        enableTouchCloseSelf = isCantCloseByReturn = true;
        setBackGround(0);
        leadTo(go_, [this] { atlantisWarUtil::jumpToBoss(boss_); });
    }
    void open(const engine::Value& record) override {
        // Without values in the record it shows atlantisWarWlyn as still coming.
        initData(record.value("bossClassID", gBossType::atlantisWarWlyn), record.value("isAppear", false));
    }

    void initData(int bossClassID, bool isAppear) {
        // Frame 245 at 60 frames a second is about 4.08 seconds.
        constexpr float untilThere = appearedAt / 60.f;
        // Must be set first, since the effect's picture, the texts and the stage checks depend on
        // it.
        boss_ = bossClassID;
        showEffect(isAppear ? appearedAt : 0);
        if (isAppear) return showAppeared();
        showText("atlantiswar_text_0166", "atlantiswar_text_0171");
        go_.setVisible(false);
        VeskDCreateDelayTimer(
            id(),
            [this] {
                // If the stage is still awaited here, nothing happens; the next stage message
                // takes over.
                if (!isAwaited()) showAppeared();
            },
            untilThere);
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) {
            if (isOver()) return closePanel();
            // The hidden button stands for a boss that has not appeared yet, so later messages
            // don't show the arrival again.
            if (!go_.visible() && !isAwaited()) showAppeared();
        });
    }

private:
    static constexpr int appearedAt = 245;  // frame of the effect

    /// The stage before its own still runs.
    bool isAwaited() const {
        using namespace gAtlantisWarStageType;
        // Only this one stage counts as waiting; another one, earlier or later, gives false.
        // Bosses other than atlantisWarWlyn go by the sd stages.
        return VeskDGetCtrl<atlantisWarCtrl>().getWarStage().stage == (boss_ == gBossType::atlantisWarWlyn ? wlynReady : sdReady);
    }
    bool isOver() const {
        using namespace gAtlantisWarStageType;
        // Comparing by size relies on the stage values rising in the order in which the stages
        // run.
        return VeskDGetCtrl<atlantisWarCtrl>().getWarStage().stage > (boss_ == gBossType::atlantisWarWlyn ? wlynIng : sdIng);
    }
    void showEffect(int from) {
        constexpr std::string_view motion = "atlantis_lrcx";
        engine::Node& place = child("Node_effect");
        // Emptied first, so that another initData replaces the effect instead of adding a second.
        place.removeChildren();
        const auto effect = VeskDCreateCSBNode(motion);
        const std::string picture = worldMapDefine::getWorldBossShow(boss_).image;
        for (const char* name : {"banshenxiang_1", "banshenxiang_2"}) engine::part<engine::Sprite>(*effect, name).setFrame(picture);
        engine::Node& shade = engine::part(*effect, "Panel_black");
        followScreen(shade, [&shade] { shade.setSize(engine::screenSize()); });
        place.add(effect);
        // From frame 0 the motion runs on as it was created; only a later start needs play.
        if (const auto timeline = VeskDCreatAnimation(motion, *effect, false); timeline && from) timeline->play(false, from);
    }
    void showAppeared() {
        showText("atlantiswar_text_0167", "atlantiswar_text_0172");
        go_.setVisible(true);
    }
    /// It says nothing of another boss.
    void showText(const char* ofDragon, const char* ofCrab) {
        if (boss_ == gBossType::atlantisWarWlyn) child<Text>("Text_tip").setText(i18n(ofDragon));
        if (boss_ == gBossType::atlantisWarSd) child<Text>("Text_tip").setText(i18n(ofCrab));
    }

    int boss_ = 0;
    engine::Button& go_ = child<engine::Button>("Button_go");
};

REGISTER_VIEW(atlantisBossAppear)
