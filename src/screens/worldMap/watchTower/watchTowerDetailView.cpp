/*
 * Fills a panel with what the watch tower reveals of one march: sender, places, troops or goods,
 * arrival time and skills. req4info, open and the tower's messages lead to afterInitData, which
 * keeps the filtered march in march_ and lets the show methods read it from there, so it can run
 * again when the march changes. myQueueID names the march that is awaited or shown, and messages
 * are compared with it. MarchKind chooses the title, the aim and the troop section. The red alert
 * button changes the tower's record and then tells the other screens by message.
 */
#include "screens/worldMap/watchTower/watchTowerDetailView.h"

#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/object/value.h"
#include "screens/worldMap/watchTower/marchKind.h"
#include "screens/worldMap/watchTower/watchTowerDetailArmyItem.h"
#include "screens/worldMap/watchTower/watchTowerDetailRes.h"
#include "screens/worldMap/watchTower/watchTowerDetailScience.h"
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/watchTower.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(watchTowerDetailView)

using engine::Node, engine::Ref, engine::Text;
using namespace gMapMoveLineStatusType;

static WatchTower& detailTower() { return mapCtrl().getWatchTowerQueue(); }

watchTowerDetailView::watchTowerDetailView() {
    hide_.onClick([this] { btnHideClick(); });
    back_.onClick([this] {
        VeskDPlaySound();
        // Taken away before the request goes out, so that a second tap can't send another. The
        // second function given to askOr brings it back.
        showBack(false);
        askOr([this] { mapCtrl().reqBackQueueById(march_.id); }, [this] { showBack(true); });
    });
}

void watchTowerDetailView::open(const engine::Value& record) {
    const int64_t id = record.value("id", int64_t{0});
    // Without an id the panel shows an example attack. An id that the tower doesn't list is
    // refused.
    if (!id) return afterInitData(getFilterDataByWatchTower(exampleAttack()));
    const March* march = detailTower().getWatchTowerData(id);
    if (march) afterInitData(getFilterDataByWatchTower(*march));
    else refuseRecord("no such march");
}

void watchTowerDetailView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_DETAILBACK>(this, [this](auto& answer) {
        if (answer.data && answer.data->id != myQueueID) return;  // for another screen
        // An answer without data names no march. As long as the tower lists this one, the answer
        // is not taken as its end; otherwise the panel closes.
        if (!answer.data && detailTower().getWatchTowerData(myQueueID)) return;
        VeskDCloseLoading(&node());
        if (answer.data) afterInitData(getFilterDataByWatchTower(*answer.data));
        else closePanel();
    });
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_REMOVEINFO>(this, [this](auto& gone) {
        if (gone.indexID == myQueueID) VeskDRemoveAllPrePanelFromManager(this);
    });
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_EDITINFO>(this, [this](auto& changed) {
        if (isOf(changed.indexID)) afterInitData(getFilterDataByWatchTower(changed.data));
    });
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_REFRESHALL>(this, [this](auto&) { VeskDRemoveAllPrePanelFromManager(this); });
}

void watchTowerDetailView::req4info(int64_t id) {
    VeskDShowLoading(&node());
    // Set before the request, because the answer's id is compared with it.
    myQueueID = id;
    const auto march = mapCtrl().getQueue(id);
    if (!march) return closePanel();
    const int64_t ownAid = mapCtrl().getQueueRootByWar().getOwnTeamID();
    // A march of the own team is shown straight from the map's queue. Others are requested, and
    // the loading sign stays until the answer comes. Without the test for 0, a player without a
    // team would take a march whose aid is 0 for one of his own.
    if (!ownAid || march->from.aid != ownAid) return mapCtrl().reqQueueWatchTowerData({id});
    afterInitData(getFilterDataByWatchTower(*march));
    VeskDCloseLoading(&node());
}

void watchTowerDetailView::afterInitData(const WatchView& march) {
    // Comes first: the methods called below read march_, not the argument.
    keep(march);
    myQueueID = march.id;
    checkIgnoreBtn();
    showHead();
    if (const MarchKind* kind = MarchKind::of(march)) class2Load(*kind);
    showSkills();
}

void watchTowerDetailView::showHead() {
    using namespace gArmyFromType;
    child<Text>("Text_level").setText(i18n("common_text_2485", {{"lv", march_.level ? std::to_string(*march_.level) : "???"}}));
    showSender(march_, child<Text>("Text_name"), child<engine::Sprite>("Image_head"));
    // A sender who is no lord shows no level. The range bars set here can still be changed by
    // class2Load, which runs later and sets them to 1 for a friendly kind.
    if (!senderOf(march_).isLord()) {
        child<Text>("Text_level").setText("");
        rangeBars(march_.armyFromType == ruinsWar ? 0 : 1);
    }
    showPlaces();
}

// Chooses the troop section by kind.army. "rally" leaves before arrival_ is filled, since
// showRally works out its own times. "one" shows a single army with its total. The rest start with
// a total of 0, and "goods" adds the resources if there are any.
void watchTowerDetailView::class2Load(const MarchKind& kind) {
    const std::string aim = i18n(kind.aim);
    title_.setTitle(aim);
    kind.showAim(child<Text>("Text_aim"), aim);
    if (kind.isFriendly) rangeBars(1);
    child<Text>("Text_army").setText(i18n(kind.army == "goods" ? "common_text_123" : "common_text_1507"));
    showBack(kind.canSendBack);
    if (kind.army == "rally") return showRally();

    arrival_.initData(getStatusRemainTime(march_), double(march_.statusTotalTime));
    const bool isOfTheRuins =
        march_.queueType == gMapMoveLineServerType::moveLineTypeNpcAttack && march_.armyFromType == gArmyFromType::ruinsWar;
    if (isOfTheRuins) return showTotalArmy("", "");
    if (kind.army == "one") {
        showTotalArmy(march_.totalNum);
        return showSingleArmy();
    }
    showTotalArmy(0);
    if (march_.queueType == gMapMoveLineServerType::moveLineTypeScout) engine::setEmptyNotice(section(0), i18n("watchtower_text_scout"));
    if (kind.army != "goods" || march_.resources.empty()) return;
    const auto goods = engine::create<watchTowerDetailRes>();
    goods->initData(march_.resources, march_.taxRate);
    fillArmy({{Ref<Node>(&goods->node()), goods->returnHeigh()}}, 0, false);
}

/// The leader's troops, then each member's. The sum leaves out who hides his.
void watchTowerDetailView::showRally() {
    const auto left = getStatusRemainTime(march_);
    const double way = double(march_.moveTotalTime), gathering = double(march_.statusTotalTime);
    // Stops an earlier countdown, since a status other than the two below starts no new one.
    arrival_.endTime();
    // While the rally gathers, the whole way still lies ahead, so it is added to both times: 100 s
    // left of 300 s gathering and a way of 120 s give 220 of 420. An unknown rest stays unknown
    // instead of turning into the way alone.
    if (march_.status == moveLineStatusTypeRally) arrival_.initData(left ? std::optional(*left + way) : std::nullopt, gathering + way);
    else if (march_.status == moveLineStatusTypeMoving) arrival_.initData(left, way);

    std::vector<WatchView> parties{march_};
    for (const March& member : mapCtrl().getSlaveQueueMap(march_.id)) parties.push_back(getFilterDataByWatchTower(member));
    // Starts with the leader's total, which is why the loop skips him. If his is hidden, the sum
    // stays unknown, whatever the members reveal.
    std::optional<int64_t> sum = march_.totalNum;
    std::vector<Slot> all;
    for (const WatchView& party : parties) {
        if (sum && &party != &parties.front()) *sum += party.totalNum.value_or(0);
        const auto head = engine::create<watchTowerDetailArmySingle>();
        head->initData(party);
        constexpr float afterTroops = 5;
        std::vector<Slot> slots = slotsOf(party);
        // The gap goes into the last slot before the heights are added up, so that the background
        // covers it too.
        if (party.army && !slots.empty()) slots.back().height += afterTroops;
        float height = watchTowerDetailArmySingle::height;
        for (const Slot& slot : slots) height += slot.height;
        head->setBgImageHeigh(height);
        // This slot is only as high as the head itself, though the background set above also spans
        // the party's slots that follow.
        all.push_back({Ref<Node>(&head->node()), watchTowerDetailArmySingle::height});
        all.insert(all.end(), slots.begin(), slots.end());
    }
    fillArmy(all, 0, false);
    showTotalArmy(sum);
}

/// Once: they don't change while the march is on its way.
void watchTowerDetailView::showSkills() {
    const auto show = [this](size_t number, const char* name, const engine::Ref<watchTowerDetailScience>& pad, const auto& skills) {
        engine::ScrollView& view = section(number);
        // The pad's name marks the section as filled. afterInitData comes through here at every
        // refresh and would otherwise add another pad.
        if (view.find(name)) return;
        if (skills) pad->initData(*skills);
        else pad->unlock();
        pad->node().name = name;
        // The height is set before the pad is placed, because the pad hangs from the top of the
        // content and its position is read from contentSize.
        setHeight(number, pad->returnHeigh());
        pad->node().setAnchor({0.5f, 1});
        pad->node().setPosition({view.size().w / 2, view.contentSize().h});
        view.content().add(Ref<Node>(&pad->node()));
    };
    show(1, "Panel_science_pad", engine::create<watchTowerDetailScience>(), march_.technology);
    show(2, "Panel_talent_pad", engine::create<watchTowerDetailTalent>(), march_.ability);
}

// --- The red alert

void watchTowerDetailView::checkIgnoreBtn() {
    // A march that can't raise the alert has the button switched off, with its title left as it
    // is.
    if (!WatchTower::judgeCouldWarning(march_.id)) return setIgnoreButton(false, hide_.title().text());
    const bool isListed = detailTower().getWatchTowerData(march_.id) != nullptr;
    setIgnoreButton(isListed, i18n(isListed && detailTower().isRedFrmIgnore(march_.id) ? "common_text_3389" : "common_text_1267"));
}

void watchTowerDetailView::btnHideClick() {
    VeskDPlaySound();
    // Tested again at the tap, since the march may have left the tower after the button was set.
    if (!WatchTower::judgeCouldWarning(march_.id) || !detailTower().getWatchTowerData(march_.id)) return;
    const IgnoreMark mark = detailTower().isRedFrmIgnore(march_.id) ? IgnoreMark::sub : IgnoreMark::add;
    // The record changes first, because checkIgnoreBtn reads it. The message about this one march
    // goes before the general one: the list changes its row's mark on the first and checks its
    // ignore-all button on the second.
    detailTower().controlRecordQ(march_.id, mark);
    VeskDSendMessage(MESSAGE_CLIENT_WATCHTOWER_INGORECONTROLONE{mark, march_.id});
    VeskDSendMessage(MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL{});
    checkIgnoreBtn();
}
