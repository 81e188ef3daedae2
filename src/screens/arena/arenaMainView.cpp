/*
 * Draws one arena and keeps it in step with the server. req4init fixes the arena's type and sends
 * the request; the answer comes as a message, from which initData stores opponents and leader
 * before redraw paints everything. The player's own data in myInfo_ is a copy taken from
 * arenaCtrl, so initHeadData has to run before a change there can be seen. Buttons open other
 * views or send requests, whose answers arrive in onMessageListener too.
 */
#include "screens/arena/arenaMainView.h"

#include "base/constants/activityDef.h"
#include "base/constants/arenaDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/army.h"
#include "base/records/guide.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaArmyInfoView.h"
#include "screens/arena/arenaParts.h"
#include "screens/arena/arenaPriceShowView.h"
#include "screens/arena/arenaPriceView.h"
#include "screens/arena/arenaRankView.h"
#include "screens/arena/arenaReadyView.h"
#include "screens/arena/arenaRecordView.h"
#include "screens/arena/arenaResultView.h"
#include "screens/arena/arenaSelectView.h"
#include "screens/arena/arenaTeamSetView.h"
#include "screens/arena/forceBlessingPopView.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "state/guide/guideCtrl.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(arenaMainView)

using engine::Button;
using engine::part;
using engine::Text;

namespace {
constexpr float enemyPitch = 110, armyPitch = 110;
// refreshEnemys gives this name to the last row, and gameGuide_getTarget finds the row by it.
const char* const guidedRow = "fight_select_single";

/// He chose among opponents who are elsewhere now.
bool isOutOfDate(ErrCode err) {
    using namespace gErrDef;
    return err == Err_ARENA_RANK_CHANGE || err == Err_ARENA_NOT_FIND_PLAYER || err == Err_ARENA_DATA_CHANGED;
}
// A null result means that the refusal is passed over without a tip.
const char* errTip(ErrCode err) {
    return isOutOfDate(err) ? "arena_text_22" : err == gErrDef::Err_ARENA_CHALLENGE_TIMES_NOT_ENOUGH ? "arena_text_24" : nullptr;
}
}  // namespace

arenaMainView::arenaMainView() : basePanel("arenaMainView") {
    isHideCurrentSceneView = true;
    child<Text>("Text_noSetArmyTip").setText(i18n("arena_text_08"));
    child<Text>("Text_more").setText("•••");
    child<Text>("Top_Text_noArmy").setText(i18n("arena_text_31"));
    child<Text>("Text_desTip").setText(i18n("common_text_978"));
    child<Text>("Text_recordTip").setText(i18n("arena_title_02"));
    child<Text>("Text_rankTip").setText(i18n("common_text_851"));
    child<Button>("Button_set").setTitle(i18n("arena_btn_02"));
    child<Button>("Button_refresh").setTitle(i18n("arena_btn_03"));
    child<Button>("Button_select").setTitle(i18n("arena_text_37"));
    openDoors();
}

void arenaMainView::open(const engine::Value& record) {
    const int battleType = record.value("battleType", gArenaBattleType::ARENA_LOCAL);
    const auto* section = arenaltCtrl::sectionGraded(VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType).arenaGroup);
    // This goes before initBeforeView, whose title depends on battleType_.
    req4init(battleType);
    initBeforeView(section ? section->index : 1);
}

void arenaMainView::req4init(int battleType) {
    battleType_ = battleType;
    enterConfirm();
    VeskDAskForPage(node(), [battleType] { VeskDGetCtrl<arenaCtrl>().req4battleInfo(battleType); });
}

void arenaMainView::enterConfirm() const {
    constexpr int64_t localMark = 2, globalMark = 1;
    const int64_t log = VeskDConfigGet(Config::ArenaReadyView_enterLog).value_or(0);
    // Each kind of arena has its own bit, and the OR keeps the other's: a stored 1 becomes 3 once
    // the local arena is entered.
    VeskDConfigSet(Config::ArenaReadyView_enterLog, log | (battleType_ == gArenaBattleType::ARENA_LOCAL ? localMark : globalMark));
}

void arenaMainView::initBeforeView(int index) {
    const auto* section = arenaltCtrl::getSubSectionList(index);
    // An unknown index leaves the title, index_ and blockID_ as they were.
    if (!section) return;
    index_ = index;
    blockID_ = section->grading;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_arenaMain")
        .setTitle(
            i18n(battleType_ == gArenaBattleType::ARENA_LOCAL ? "arena_title_03" : "arena_title_04", {{"group", i18n(section->name)}}));
}

void arenaMainView::onMessageListener() {
    const auto readAnew = [this](auto&) {
        VeskDCloseLoading(&node());
        initHeadData();
        refreshHead();
    };
    const auto stopWaiting = [this](auto&) { VeskDCloseLoading(&node()); };
    VeskDAddMessage<MESSAGE_SERVER_ARENA_BATTLEINFO>(this, [this](auto& info) {
        // Answers for the other kind of arena arrive here as well and must not replace what this
        // one shows.
        if (info.battleType == battleType_) initData(info.enemyInfo, info.topInfo);
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_REFRESHENEMY>(this, [this](auto& info) {
        if (info.battleType != battleType_) return;
        VeskDCloseLoading(&node());
        // Without a new list the old opponents stay, but they are drawn again, which also makes
        // refreshing possible again.
        if (info.enemyInfo) enemyInfo_ = *info.enemyInfo;
        refreshEnemys();
        refreshHead();
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_REFRESHTOPRANK>(this, [this](auto& info) {
        if (info.battleType != battleType_) return;
        if (info.rankinfo) topInfo_ = info.rankinfo;
        refreshPropAndKing();
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_MYINFOCHANGE, MESSAGE_SERVER_ARENA_SETARMYLIST>(this, readAnew);
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) {
        initHeadData();
        refreshHead();
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_REFRESH_BUFF>(this, [this](auto&) { redraw(); });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_TIPCHANGE>(this, [this](auto&) { changeTip(); });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_BUYSUCCESS>(this, [](auto&) { VeskDShowMsgTip(i18n("common_text_4293")); });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_FIGHTERR>(this, [this](auto& refusal) {
        if (const char* why = errTip(refusal.err)) VeskDShowMsgTip(i18n(why));
        // The opponents shown are stale after such an error, so others are requested without a
        // click.
        if (isOutOfDate(refusal.err)) askForOthers();
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_SEEARMYINFO>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        // Other panels ask for teams with the same message; only the answer to this panel's own
        // question opens a view here.
        if (answer.fromPanel == "ArenaMainView") arenaArmyInfoView::showFor(answer, battleType_);
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GLOBALCHANGE>(this, [this](auto&) { judgeGlobalChange(); });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GROUPCHANGE>(this, [this](auto&) { closeForGood("arena_text_07"); });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_CLOSELOADING>(this, stopWaiting);
    VeskDAddMessage<MESSAGE_SERVER_ARENA_RESULTBACK>(this, [this](auto& result) {
        VeskDCloseLoading(&node());
        // The outcome is told from here only while no arenaResultView is open.
        if (!VeskDSearchPanelFromManagerByName("arenaResultView")) arenaResultView::tellOutcome(result);
    });
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_END>(this, [this](auto&) {
        VeskDDelayCallOnce(
            id(), "guide", [this] { leadToChallenge(); }, 0.3f);  // once the lesson is marked as done
    });
}

void arenaMainView::initData(std::vector<ArenaPlayer> enemies, std::optional<ArenaPlayer> top) {
    enemyInfo_ = std::move(enemies);
    // A missing leader doesn't clear the one known before.
    if (top) topInfo_ = std::move(top);
    redraw();
}

void arenaMainView::redraw() {
    VeskDCloseLoading(&node());
    // Comes first, because the steps below read myInfo_.
    initHeadData();
    refreshHead();
    changeTip();
    refreshPropAndKing();
    refreshEnemys();
}

// --- The player

void arenaMainView::initHeadData() { myInfo_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType_); }

void arenaMainView::refreshHead() {
    // While no opponents are listed the count reads 0; its colour and the button for buying more
    // still follow remainTimes.
    const int left = enemyInfo_.empty() ? 0 : myInfo_.remainTimes;
    child<Text>("Text_force").setText(i18n("arena_columntext_02", {{"pow", myInfo_.fightCapacity}}));
    // Rank 0 stands for no rank and gets words in place of a number.
    child<Text>("Text_myRank")
        .setText(i18n("common_text_825", {{"rank", myInfo_.myRank ? formatnumberthousands(myInfo_.myRank) : i18n("common_text_827")}}));
    auto& count = child<Text>("Text_count");
    const std::string share = i18n("common_text_155", {{"member", left}, {"total", ARENA_DAY_SEND_COUNTS}});
    count.setText(i18n("arena_columntext_03", {{"num", share}}));
    count.setColour(myInfo_.remainTimes > 0 ? COLOR3::WHITE : COLOR3::RED);
    child("Button_addCount").setVisible(myInfo_.remainTimes <= 0);
    refreshArmy();
}

void arenaMainView::refreshArmy() {
    constexpr size_t shown = 3;
    // This sorts the copy in myInfo_, so showTeam later passes the troops on in the same order.
    sortArenaTroops(myInfo_.armyInfo);
    army_.content().removeChildren();
    const auto [width, height] = army_.size();
    // The content is never narrower than the view. Three troops in a view 300 wide give 330, with
    // centres at 275, 165 and 55 before VeskDFPosX: the first troop stands at the right end.
    const float inner = std::max(width, armyPitch * float(std::min(shown, myInfo_.armyInfo.size())));
    army_.setContentSize({inner, height});
    for (size_t i = 0; i < std::min(shown, myInfo_.armyInfo.size()); ++i) {
        const auto& [id, num] = myInfo_.armyInfo[i];
        engine::Node& cell = army_.content().add(shownCopy(armyTemplate_));
        cell.setAnchor({0.5f, 0});
        cell.setPosition({VeskDFPosX(inner - armyPitch * (float(i) + 0.5f), inner), 0});
        auto& troop = cell.attach<commonArmySingle>();
        troop.initData({.id = id, .num = num});
        troop.setStarVisible(arenaltCtrl::judgeIsStar(myInfo_.arenaBuff, id));
    }
    child("Text_noSetArmyTip").setVisible(myInfo_.armyInfo.empty());
    child("Button_more").setVisible(!myInfo_.armyInfo.empty());
}

void arenaMainView::refreshPropAndKing() {
    std::string bonuses;
    // Effects that getArmyBuff doesn't know are left out. Values are in tenths, so 125 is shown as
    // 12.5, and the separator goes before every entry but the first.
    for (const auto& [effect, value] : myInfo_.personalBuff)
        if (const auto* blessing = arenaltCtrl::getArmyBuff(effect))
            bonuses += (bonuses.empty() ? "" : i18n("realm_text_comma") + "\n") +
                       i18n("common_text_1298", {{"title", i18n(blessing->effectName) + " "}, {"value", numberText(double(value) / 10)}});
    child<Text>("Text_prop").setText(bonuses);
    engine::Node& plate = child("Image_topLordBg");
    plate.setVisible(topInfo_.has_value());
    engine::Node& own = child("Image_own");  // as wide as both while nobody leads
    // Measured from its centre, the wide plate spans 12 to 628 and the narrow one 312 to 628. The
    // right edge stays where it is, and Image_up moves by the same 300 as the left edge.
    own.setSize({topInfo_ ? 316.f : 616.f, own.size().h});
    own.setPosition({VeskDFPosX(topInfo_ ? 470 : 320), own.position().y});
    engine::Node& blessing = child("Image_up");
    blessing.setPosition({VeskDFPosX(topInfo_ ? 348 : 48), blessing.position().y});
    // Everything below reads the leader, so nothing may be moved above this check without one of
    // its own.
    if (!topInfo_) return;
    child<Text>("Text_kingName").setText(arenaltCtrl::specialCreateName(*topInfo_, true));
    child<Text>("Text_kingForce").setText(i18n("arena_columntext_04", {{"pow", topInfo_->fightCapacity}}));
    showArenaHead(child("Image_kingHead"), *topInfo_);
    // The tap reads topInfo_ when it happens, not when it is bound. That works because topInfo_ is
    // replaced but never emptied again.
    engine::onTap(plate, [this](engine::Touch&) {
        VeskDPlaySound();
        showTeam(*topInfo_);
    });
}

void arenaMainView::changeTip() {
    using namespace gArenaTipEnum;
    const auto holds = [this](int kind) { return VeskDGetCtrl<arenaCtrl>().getAllTipState(kind, battleType_); };
    // A fall in rank wins over a defence that held: if both are true, the arrow is shown.
    const bool fell = holds(rankFall), stood = holds(underAttackAndWin);
    child("Image_reportTip").setVisible(fell || stood);
    auto& state = child<engine::Image>("Image_reportState");
    state.setFrame(fell ? "icon_equip_arrow_01.png" : "icon_exclamation.png");
    // The negative height turns the arrow picture upside down.
    state.setScale(fell ? engine::Vec2(1.5f, -0.8f) : engine::Vec2(1));
    child("Node_particle").setVisible(holds(haveReward));
}

// --- The opponents

void arenaMainView::fitToScreen() {
    constexpr float fullOfOpponents = 1200;  // on a lower screen they reach the foot
    child("Bottom_Image_stands").setVisible(getPanelOffsetHeight() >= fullOfOpponents);
    // The places depend on the height of enemies_, so the rows have to be placed again when the
    // screen is fitted.
    for (size_t i = 0; i < rows_.size(); ++i) placeEnemy(*rows_[i], int(i));
    if (rows_.empty()) enemies_.setContentSize(enemies_.size());
    constexpr float below = 50;  // the middle, since a picture stands above the words
    engine::Node& nobody = child("Top_Text_noArmy");
    nobody.setPosition({nobody.position().x, enemies_.position().y - enemies_.size().h / 2 - below});
}

void arenaMainView::askForOthers() {
    // The type is copied into the request. If it is accepted, refreshing stays locked until
    // refreshEnemys has drawn opponents; otherwise the button works again at once.
    others_.ask([type = battleType_] { VeskDGetCtrl<arenaCtrl>().req2refreshEnemy(type); },
                [this](bool accepted) { canRefreshEnemys_ = !accepted; });
}

void arenaMainView::placeEnemy(engine::Node& row, int place) const {
    // Four rows in a view 400 high need 440, with centres at 385, 275, 165 and 55. Two rows keep
    // the full 400 and stand at 345 and 235, so a short list begins at the top. rows_ must be
    // complete by now, since its size sets the height.
    const float height = std::max(enemies_.size().h, enemyPitch * float(rows_.size()));
    if (enemies_.contentSize().h != height) enemies_.setContentSize({enemies_.size().w, height}, engine::ScrollView::Hold::Top);
    row.setPosition({enemies_.size().w / 2, height - enemyPitch * (float(place) + 0.5f)});
}

void arenaMainView::refreshEnemys() {
    using namespace engine;
    constexpr float turnAfter = 0.1f, turning = 0.2f, settled = 0.8f;
    // Rows are used again rather than made anew. They go in backwards and are taken from the end,
    // so A, B, C are stored as C, B, A and A comes out first: each place keeps its former row.
    spareRows_.insert(spareRows_.end(), rows_.rbegin(), rows_.rend());
    rows_.clear();
    child("Top_Text_noArmy").setVisible(enemyInfo_.empty());
    // The button looks dim only if refreshing is locked and there are no opponents; whether a
    // click counts is decided by canRefreshEnemys_ alone.
    child<Button>("Button_refresh").setBright(canRefreshEnemys_ || !enemyInfo_.empty());
    std::vector<bool> reused;
    for (size_t i = 0; i < enemyInfo_.size(); ++i) {
        // Noted before a new row is made, as only a row that was there before can turn over.
        reused.push_back(!spareRows_.empty());
        if (spareRows_.empty()) {
            spareRows_.push_back(&enemies_.content().add(enemyTemplate_.clone()));
            spareRows_.back()->setAnchor({0.5f, 0.5f});
        }
        rows_.push_back(spareRows_.back());
        spareRows_.pop_back();
    }
    // What is left over is hidden and kept for a longer list. Its actions must stop, or a pending
    // turn would show the row again.
    for (Node* row : spareRows_) {
        row->stopActions();
        row->setVisible(false);
    }
    for (size_t i = 0; i < rows_.size(); ++i) {
        Node& row = *rows_[i];
        row.stopActions();
        row.setZ(float(i + 1));
        row.name = i + 1 == rows_.size() ? guidedRow : "Node_single";
        // With a turn this runs later and reads enemyInfo_ then. The index still fits, because
        // each refresh stops the rows' actions before a new turn begins.
        const auto show = [this, &row, i] {
            row.setVisible(true);
            placeEnemy(row, int(i));
            fillEnemy(row, enemyInfo_[i]);
        };
        if (reused[i] && row.visible()) {
            part<Button>(row, "Button_challenge").setEnabled(false);  // it still shows whom he can't meet any more
            // The rows turn one after another: the first waits 0.1 s, folds in 0.2 s, is filled
            // while flat and unfolds by 0.5 s. The fourth is done at 0.8 s, just when refreshing
            // is allowed again.
            row.run(sequence({delay(turnAfter * float(i + 1)), scaleYTo(turning, 0), call(show), scaleYTo(turning, 1)}));
        } else {
            // A turn that was stopped halfway may have left the row squeezed.
            row.setScale(1);
            show();
        }
    }
    // An empty list doesn't unlock refreshing by itself.
    if (!enemyInfo_.empty())
        VeskDDelayCallOnce(
            id(), "refresh", [this] { canRefreshEnemys_ = true; }, settled);
}

void arenaMainView::fillEnemy(engine::Node& row, const ArenaPlayer& enemy) {
    part<Text>(row, "Text_name").setText(arenaltCtrl::specialCreateName(enemy, true));
    part<Text>(row, "Text_force").setText(i18n("arena_columntext_04", {{"pow", enemy.fightCapacity}}));
    showArenaHead(part(row, "Image_head"), enemy);
    showRankMark(part<engine::Sprite>(row, "Sprite_rank"), part<Text>(row, "Text_rank"), enemy.rank);
    engine::Node& plate = part(row, "Image_singleBg");
    constexpr float farthest = 5;  // a finger that went further scrolls
    // Both handlers hold a copy of the opponent. The row therefore keeps acting on the one it
    // shows, even when enemyInfo_ has been replaced and its turn is still to come.
    engine::onTap(plate,
                  [this, enemy](engine::Touch&) {
                      VeskDPlaySound();
                      showTeam(enemy);
                  },
                  {.slop = farthest});
    engine::setTouch(plate, engine::Touch::Pass);
    auto& button = part<Button>(row, "Button_challenge");
    button.setTitle(i18n("arena_btn_04"));
    // Undoes the lock that refreshEnemys puts on a row before it turns.
    button.setEnabled(true);
    button.onClick([this, enemy] { challenge(enemy); });
}

void arenaMainView::challenge(const ArenaPlayer& enemy) {
    VeskDPlaySound();
    // A missing defence is reported first, so nobody is asked to buy attempts that he couldn't use
    // yet.
    if (myInfo_.armyInfo.empty()) return VeskDShowMsgTip(i18n("arena_text_25"));
    if (myInfo_.remainTimes <= 0) return pop2BuyRemainTimes();
    const auto team = engine::create<arenaTeamSetView>();
    team->show();
    team->req4fight(battleType_, enemy, blockID_, this);
}

void arenaMainView::pop2BuyRemainTimes() {
    // Checked here too, since myInfo_ may have changed between drawing the button and the click.
    if (myInfo_.remainTimes > 0) return;
    // The box may outlive this view, so its callbacks hold weak references and test them before
    // use. The price depends on how often he has bought already.
    VeskDShowBuyBox({.msg = i18n("arena_text_21"), .gold = arenaltCtrl::getBuyCon(myInfo_.buyTimes), .title = i18n("common_text_282")},
                    [self = engine::WeakRef<arenaMainView>(this)](int answer, bool) {
                        arenaMainView* view = self.get();
                        if (!view || answer != MSGBOX_CALLBACK_YES) return;
                        VeskDShowLoading(&view->node());
                        VeskDGetCtrl<arenaCtrl>().req2buyCounts(view->battleType_);
                    })
        .onlyWhile([self = engine::WeakRef<arenaMainView>(this)] { return self.get() && self.get()->myInfo_.remainTimes <= 0; },
                   "notice_0026");
}

void arenaMainView::showTeam(const ArenaPlayer& player, bool isOwn) {
    const auto team = engine::create<arenaArmyInfoView>();
    // The bonuses handed over are the player's own, whoever's team is shown.
    team->initData(player, player.armyInfo, myInfo_.arenaBuff, battleType_, isOwn);
    team->show();
}

// --- Doors

void arenaMainView::openDoors() {
    // Binds a button that clicks audibly whenever it is pressed. Button_refresh is bound by
    // itself, because it has to stay silent while locked.
    const auto door = [this](const char* name, engine::Fn<> opened) {
        child<Button>(name).onClick([opened] {
            VeskDPlaySound();
            opened();
        });
    };
    door("Button_more", [this] { showTeam(myInfo_, true); });
    engine::onTap(army_.content(), [this](engine::Touch&) {
        // Button_more is hidden without a defence, but this area can still be tapped.
        if (myInfo_.armyInfo.empty()) return;
        VeskDPlaySound();
        showTeam(myInfo_, true);
    });
    door("Button_set", [this] {
        const auto team = engine::create<arenaTeamSetView>();
        // The callback can come after this view is gone, hence the weak reference.
        team->req4result(battleType_, [self = engine::WeakRef<arenaMainView>(this)] {
            if (arenaMainView* view = self.get()) view->judgeOpenGuide();
        });
        team->show();
    });
    door("Button_addCount", [this] { pop2BuyRemainTimes(); });
    child<Button>("Button_refresh").onClick([this] {
        // The first click takes the permission away in the same step, so a quick second one sends
        // no further request.
        if (!std::exchange(canRefreshEnemys_, false)) return;
        VeskDPlaySound();
        VeskDShowLoading(&node());
        askForOthers();
    });
    door("Button_select", [this] {
        const auto sections = engine::create<arenaSelectView>();
        sections->req4info(battleType_);
        sections->show();
        // Another section is chosen in a view that takes this one's place.
        closePanel();
    });
    door("Button_des", [this] {
        const auto prizes = engine::create<arenaPriceShowView>();
        const auto* section = arenaltCtrl::sectionGraded(blockID_);
        prizes->initData(battleType_, blockID_, section ? section->index : 1);
        prizes->show();
    });
    door("Button_reward", [this] {
        const auto rewards = engine::create<arenaPriceView>();
        rewards->req4info(battleType_, blockID_);
        rewards->show();
    });
    door("Button_record", [this] {
        const auto records = engine::create<arenaRecordView>();
        records->req4info(battleType_);
        records->show();
    });
    door("Button_rank", [this] {
        const auto ranking = engine::create<arenaRankView>();
        ranking->req4info(battleType_, blockID_, myInfo_);
        ranking->show();
    });
    door("Button_help", [this] {
        const bool isLocal = battleType_ == gArenaBattleType::ARENA_LOCAL;
        userSDKManager::showSingleFAQ(isLocal ? gSDKDef::FAQSingleType::LOCAL_ARENA : gSDKDef::FAQSingleType::GLOBAL_ARENA);
    });
    engine::onTap(child("Image_up"), [this](engine::Touch&) {
        const auto blessing = engine::create<forceBlessingPopView>();
        blessing->initData(battleType_);
        blessing->show();
    });
}

/// Its end closes the screen; in any other phase he has other opponents, or none.
void arenaMainView::judgeGlobalChange() {
    if (battleType_ != gArenaBattleType::AREAN_GLOBAL) return;
    // The status has to be read anew, as myInfo_ still holds the one from before the change.
    initHeadData();
    if (myInfo_.arenaStatus == gActivityState::CLOSE) return closeForGood("mail_text_118");
    VeskDGetCtrl<arenaCtrl>().req4battleInfo(battleType_);
}

void arenaMainView::closeForGood(const char* why) {
    VeskDShowMsgTip(i18n(why));
    // Views opened from here go as well, since they belong to an arena that can't be used any
    // more.
    closeWithAllOpened();
}

// --- Guide

engine::Node* arenaMainView::gameGuide_getTarget(std::string_view itemName) {
    // Names that this screen doesn't know are left to the base class.
    if (itemName != "fight_select_single_btn") return basePanel::gameGuide_getTarget(itemName);
    engine::Node* row = node().find(guidedRow);
    if (!row) return nullptr;
    // The guided row is the last, so on a long list it may be out of sight until scrolled to.
    enemies_.scrollTo(engine::ScrollView::Edge::Bottom);
    return row->find("Button_challenge");
}

void arenaMainView::leadToChallenge() {
    initHeadData();
    auto& guide = VeskDGetCtrl<guideCtrl>();
    // The guide moves on only if its first part is completed, a defence is set and there is
    // somebody to challenge.
    if (!guide.isGuideNotCompleted(gGuideModule::ARENA_INNER) && !myInfo_.armyInfo.empty() && !enemyInfo_.empty())
        guide.updateGuideModule(gGuideModule::ARENA_INNER_2);
}

void arenaMainView::judgeOpenGuide() {
    // Goes first, for it also takes myInfo_ anew, and the check for a missing defence below relies
    // on that.
    leadToChallenge();
    // An earlier finger is removed in any case, so it doesn't linger once a defence is set.
    mildGuideManager::clean();
    if (VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::ARENA_INNER) && myInfo_.armyInfo.empty())
        mildGuideManager::drawFingerToTarget(child("Button_set"));
}
