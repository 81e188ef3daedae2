/*
 * Decides which pop-ups are due after events in the game and queues them by key. The functions
 * test their conditions now, at their turn or both, and VeskDQueuePanel() creates the screen only
 * when the queue reaches it. Chapters and level gifts keep their progress in the player's
 * settings: it is written before the screen is queued or opened, and later calls read it to see
 * what is still due.
 */
#include "ui/panels/autoPopups.h"

#include "base/constants/buildDef.h"
#include "base/settings.h"
#include "state/activities/activityAnswers.h"
#include "state/city/cityCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "ui/basePanel.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/viewClass.h"

using engine::Value;
using namespace uiDequeTypeTab;

void VeskDQueuePanel(std::optional<int> key, std::string_view screen, const Value& record, std::function<bool()> applies,
                     engine::Fn<> shown) {
    if (!findView(screen)) return;  // nobody is interrupted by a screen that this client doesn't have
    // The name is copied into a string, because the text behind the string_view may be gone when
    // the turn comes.
    VeskDAddPopupWindow(
        [=, screen = std::string(screen)](int) {
            const auto view = !applies || applies() ? VeskDCreatePanel(screen) : nullptr;
            auto* panel = dynamic_cast<basePanel*>(view.get());
            if (view) view->open(record);
            if (panel) panel->isAddToPopManager = true;
            // A lapsed condition, a view that is no basePanel and a refused show() all end in the
            // else branch, which gives up the turn; otherwise the queue would wait for a panel
            // that isn't there.
            if (panel && panel->show()) shown();
            else VeskDDeleteTopWindow();
        },
        key);
}

// --- Chapters

namespace {
/// How far the player has seen the opening of a chapter.
enum Seen { Known = 0, Opened = 1, Finished = 2 };

// The order of the fields matters: `seen` is looked up in `records` under `id`, so both must be
// initialised before it.
struct Chapter {
    int64_t id = VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID();
    Value records = VeskDConfigGet(Config::newPlayerTask_chapterID).value_or(Value{});
    int seen = records.value(std::to_string(id), int{Known});

    Chapter() {
        if (records[std::to_string(id)].isNothing()) save(Known);
    }
    // Writes the whole table back, so the entries of other chapters stay. `seen` keeps the value
    // from construction.
    void save(Seen now) {
        records.set(std::to_string(id), int{now});
        VeskDConfigSet(Config::newPlayerTask_chapterID, records);
    }
    bool castleSuffices() const { return newPlayerTaskRead::getCastleLevelByChapterID(id) <= VeskDGetCastleLv(); }
};
}  // namespace

bool VeskDShowNewChapterTaskView() {
    Chapter chapter;
    if (chapter.seen != Known || !chapter.id || VeskDIsGameGuide()) return false;
    // With a castle still too low the result is true as well, but nothing is saved or queued, so a
    // later call can still open the chapter.
    if (chapter.castleSuffices()) {
        chapter.save(Opened);
        VeskDQueuePanel(OPENCHAPTER, "chapterTaskShowView", {{"id", chapter.id}});
    }
    return true;
}

bool VeskDNewChapterOpen(bool isFromLogin) {
    Chapter chapter;
    // A chapter with seen = 1 (Opened) is due again from the login, but not during the game, where
    // only 0 (Known) counts.
    const bool isDue = chapter.id && (isFromLogin ? chapter.seen != Finished : chapter.seen == Known);
    if (!isDue || !chapter.castleSuffices()) return false;
    // Saved before the screen opens, so that the next call during the game doesn't show it twice.
    chapter.save(Opened);
    const Value record{
        {"chapterID", chapter.id}, {"msg", newPlayerTaskRead::getNPCNoticeByCID(chapter.id)}, {"next", "chapterTaskShowView"}};
    if (isFromLogin) VeskDQueuePanel(OPENCHAPTER, "gameIdleGuideView", record);
    else VeskDOpenPanel("gameIdleGuideView", record);
    return true;
}

// --- New levels

/// The level that was reached is kept until its gift was shown; without a gift it is forgotten.
static void showLevelUp(int key, std::string_view screen, const Setting<Value>& setting, std::optional<int64_t> gift) {
    const Value reached = VeskDConfigGet(setting).value_or(Value{});
    if (reached["lv"].isNothing() || reached["rid"].isNothing()) return;
    // The castle passes no gift, so the stored rid counts: with {lv 5, rid 12} gift 12 is looked
    // up. The wall passes its own id, which goes before the stored one.
    if (privilegeGiftRead::getRechargeGiftByID(gift.value_or(reached.value("rid", int64_t{0})))) VeskDQueuePanel(key, screen);
    else VeskDConfigSet(setting, Value{});
}

void VeskDShowLordUPView() { VeskDQueuePanel(LORDLVUP, "lordLevelUpView"); }
void VeskDShowCastleUPView() { showLevelUp(CASTLELVUP, "castleLevelUpView", Config::CastleLvUpView_castleLvList, {}); }
void VeskDShowWallUPView(int64_t rid) { showLevelUp(WALLLVUP, "wallLevelUpView", Config::WallLvUpView_wallLvList, rid); }

void VeskDAnnounceLevelGift(const MESSAGE_SERVER_LEVEL_GIFT& gift) {
    const bool castle = gift.bid == BUILDID::CASTLE;
    // Stored first, since the calls below read the level back from this setting. Whatever isn't
    // the castle is treated as the wall.
    VeskDConfigSet(castle ? Config::CastleLvUpView_castleLvList : Config::WallLvUpView_wallLvList, {{"lv", gift.lv}, {"rid", gift.rid}});
    if (castle) VeskDShowCastleUPView();
    else VeskDShowWallUPView(gift.rid);
}

void VeskDShowCastleUnlockView() {
    constexpr int unlockSuccess = 2;
    const auto unlocks = [] {
        return VeskDGetCtrl<cityCtrl>().getCastleUpgradePopStatus() &&
               !maincityDesRead::getUnlockInfoByLv(VeskDGetCastleLv(), true).empty();
    };
    // The test reads the castle level afresh at its turn, while the record is fixed now.
    if (unlocks()) VeskDQueuePanel(BUILDUNLOCK, "cityUpgradeUnlockView", {{"mode", unlockSuccess}}, unlocks);
}

// --- Offers and occasions

void VeskDShowNewWeekcardView() {
    VeskDQueuePanel(NEWWEEKCARD, "newWeekcardPopView", {}, [] { return VeskDGetCtrl<rechargeActivityCtrl>().checkCanbuyNewWeekcard(); });
}
void VeskDShowRateStarView() {
    constexpr std::string_view screen = "evaluationOfStarsView";
    // The activity is asked now; at its turn only a copy of the screen that is already open holds
    // it back.
    if (activityAnswers::holds("evaluationCtrl.getIsPopFrame"))
        VeskDQueuePanel(RATESTAR, screen, {}, [] { return !VeskDSearchPanelFromManagerByName(screen); });
}
void VeskDShowRamadanCeremony() {
    if (!activityAnswers::holds("ramadanCeremonyCtrl.getIsPopRamadanCeremonView")) return;
    VeskDQueuePanel(RAMADANCEREMONY, "ramadanCeremonyPopVew");
}
bool VeskDShowSinbadTreasure() {
    if (!activityAnswers::holds("sinbadTreasureCtrl.getIsPopSinbadTreasureView")) return false;
    VeskDQueuePanel(SINBADTREASURE, "sinbadTreasurePopVew");
    return true;
}

// --- Consent to notices

void VeskDShowPopUpView() {
    if (!VeskDIsGameGuide() && !VeskDCurrentTopPanelFromManager() && VeskDCurrentSceneShowView("mainCityView")) VeskDShowNoticeApplyView();
}
void VeskDShowNoticeApplyView() {
    // A missing time counts as 0. Nothing is stored here, so the message is sent again on each
    // call until a time is set.
    if (!VeskDConfigGet(Config::IOSNoticePush_saveTime).value_or(0)) VeskDSendMessage(MESSAGE_MAIN_AGREEMENT_BOX{.showPush = true});
}
