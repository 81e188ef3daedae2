#include "screens/trade/friendTreasure/faceTreasureView.h"

#include <fmt/format.h>

#include "base/constants/errDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/texture/texture.h"
#include "screens/trade/friendTreasure/faceTreasureHistory.h"
#include "screens/trade/friendTreasure/faceTreasureInviteView.h"
#include "state/kingdom/lords.h"
#include "state/trade/fbTreasureCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/phone/gameService.h"
#include "ui/phone/sideServices.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(faceTreasureView)
REGISTER_VIEW(faceTreasurePlayer)
REGISTER_VIEW(faceTreasureMask)

static std::string aboutNetwork(const char* key) { return i18n(key, {{"platform", "Facebook"}}); }

/// For developers: any account can be helped.
static void askWhomToHelp() {
    VeskDInputBox({.title = "sendHelp", .maxLength = 20, .handler = [](const std::string& uid) {
                       VeskDGetCtrl<fbTreasureCtrl>().sendHelp(std::strtoll(uid.c_str(), nullptr, 10));
                   }});
}

faceTreasureView::faceTreasureView() : basePanel("faceTreasureView"), coolsFor_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_faceTitle");
    title.setTitle(i18n("ring_op_OpFaceBookTreasure"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        VeskDOpenPanel("faceTreasureMask");
    });
    child<engine::Text>("Text_next").setText(i18n("common_text_2252"));
    child<engine::Text>("Text_tip").setText(aboutNetwork("common_text_2240"));
    connect_.setTitle(aboutNetwork("common_text_2240"));
    call_.setTitle(i18n("common_text_2245"));
    history_.setTitle(i18n("common_text_836"));
    VeskDCreateFireEffectNode(child("Image_laceLeft"), child("Image_laceRight"));
    connect_.onClick([this] { connect(); });
    call_.onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("faceTreasureInviteView");
    });
    history_.onClick([this] { openHistory(); });
    chestButton_.onClick([this] { openChest(); });
    for (engine::Node* control : std::initializer_list<engine::Node*>{&history_, &connectTip_, &connect_, &call_, &cooling_, &shine_})
        control->setVisible(false);
    if (const auto button = VeskDTestButton(node(), askWhomToHelp)) {
        button->setScale(0.5f);
        followScreen(*button, [place = button.get()] { place->setPosition({VeskDFPosX(24), 22}); });
    }
    load();
}

void faceTreasureView::onMessageListener() {
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_MSGARRIVED>(this, [this](auto& answer) { friendsArrived(answer.redata); });
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_OPENVIEWDATA>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.retdate) chest_ = answer.retdate;
        chooseMode();
        draw();
    });
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_REFRESHVIEWDATA>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (!answer.retdate) return;
        chest_ = answer.retdate;
        if (answer.getReward) showReward(*answer.getReward);  // the chest stays open meanwhile
        else draw();
    });
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_TREASUREERROR>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        tellError(answer.err);
        showHelpMarks();
    });
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_TREASUREREAUTHORIZE>(this, [this](auto&) { load(); });
}

/// The chest stands on the hall's floor, and is as large as the hall allows.
void faceTreasureView::fitToScreen() {
    constexpr float height = 480, largest = 1.08f, floor = 0.2f, air = 200, slowly = 700, largestHoard = 1.45f;
    const engine::Node& hall = child("Size_Image_hall");
    engine::Node& chest = child("Node_chest");
    const float scale = std::min(largest, hall.size().h / height), room = hall.size().h - height * scale;
    chest.setScale(scale);
    chest.setPosition({chest.position().x, hall.position().y + std::min(room / 2, floor * hall.size().h) + height * scale / 2});
    // The chest itself grows further than the words below it, and lifts those above.
    constexpr float hoardHeight = 270, levelHome = 206, coolingHome = 166;
    const float growth = std::clamp(1 + (room - air) / slowly, 1.f, largestHoard), lift = hoardHeight * (growth - 1);
    hoard_.setScale(growth);
    child("Node_level").setPosition({0, levelHome + lift});
    cooling_.setPosition({0, coolingHome + lift});
}

// --- Who the friends are

/// A network that doesn't answer counts as failed; the chest shows all the same.
void faceTreasureView::load() {
    constexpr float patience = 10;
    row_.content().removeChildren();
    friendSlots_.clear();
    addSlots({}, 5);
    facebookFriendModule::getJoinedFriends();
    VeskDShowLoading(&node());
    VeskDDelayCallOnce(
        id(), "friends", [this] { friendsArrived({.flag = FACETREASUREVIEW_FBFAILD}); }, patience);
}

void faceTreasureView::friendsArrived(const SocialFriends& friends) {
    VeskDDelayCallOnce(id(), "friends", {});
    state_ = friends.flag ? friends.flag : FACETREASUREVIEW_FBFAILD;
    friends_ = friends.friendList;
    VeskDGetCtrl<fbTreasureCtrl>().sendOpenPage();
}

void faceTreasureView::chooseMode() {
    const bool isConnected = state_ == FACETREASUREVIEW_FBSUCCESS;
    if (!isConnected && state_ != FACETREASUREVIEW_FBNOTBIND && state_ != FACETREASUREVIEW_FBNOTLOGIN) return;
    connectTip_.setVisible(!isConnected);
    connect_.setVisible(!isConnected);
    call_.setVisible(isConnected);
    history_.setVisible(isConnected);
    if (!isConnected)
        return connect_.setTitle(aboutNetwork(state_ == FACETREASUREVIEW_FBNOTBIND ? "common_text_2241" : "common_text_2242"));
    row_.content().removeChildren();
    friendSlots_.clear();
    addSlots(friends_, std::max(1, 5 - int(friends_.size())));
}

void faceTreasureView::addSlots(const std::vector<SocialFriend>& friends, int empty) {
    constexpr float pitch = 120;
    const size_t count = friends.size() + size_t(empty);
    row_.setContentSize({std::max(float(count) * pitch, row_.size().w), row_.size().h});
    for (size_t place = 0; place < count; ++place) {
        const bool isFriend = place < friends.size();
        auto& slot = row_.content().add(engine::create<faceTreasurePlayer>());
        slot.setFarther(*this);
        slot.initData(isFriend ? friends[place] : SocialFriend{}, !isFriend);
        slot.node().setAnchor({0.5f, 0.5f});
        slot.node().setPosition({float(place) * pitch + pitch / 2, row_.size().h / 2});
        if (isFriend) friendSlots_.push_back(&slot);
    }
    row_.scrollTo(engine::ScrollView::Edge::Left);
}

// --- The chest

void faceTreasureView::draw() {
    if (!chest_) return;
    cooling_.setVisible(chest_->cdTime > 0);
    if (cooling_.visible()) {
        coolsFor_.beginTime(double(chest_->cdTime));
        VeskDToCenter(cooling_, 10, VeskDFIsRA());
    }
    child<engine::ProgressBar>("LoadingBar_help").setPercent(100.f * float(chest_->cur) / float(std::max(1, chest_->total)));
    child<engine::Text>("Text_help").setText(i18n("common_text_1641", {{"total", chest_->total}, {"cur", chest_->cur}}));
    child<engine::Text>("Text_level").setText(i18n("common_text_600", {{"level", chest_->lv}}));
    const int missing = chest_->total - chest_->cur;
    child<engine::Text>("Text_state").setText(missing > 0 ? i18n("common_text_2244", {{"num", missing}}) : i18n("common_text_2253"));
    showChest(missing <= 0);
    showHelpMarks();
}

void faceTreasureView::showChest(bool opens) {
    if (std::exchange(isOpen_, opens) == opens) return;
    chestButton_.stopActions();
    chestButton_.setFrames("fbchest_01.png");
    shine_.setVisible(false);
    if (opens) openFurther(2);
}

/// Each next picture waits until it is painted: the chest's place is never empty.
void faceTreasureView::openFurther(int stage) {
    constexpr float apart = 0.07f;
    constexpr int last = 3;
    const auto open = [this, stage] {
        const std::string frame = fmt::format("fbchest_{:02}.png", stage);
        if (!engine::prepareFrame(frame, chestButton_.size(), child("Node_chest").scale().x * hoard_.scale().x)) return openFurther(stage);
        chestButton_.setFrames(frame, frame);
        if (stage < last) return openFurther(stage + 1);
        shine_.setVisible(true);
        VeskDResetEffectNode(shine_);
    };
    chestButton_.run(engine::sequence({engine::delay(apart), engine::call(open)}));
}

/// Whoever was helped today bears no mark.
void faceTreasureView::showHelpMarks() {
    if (!chest_) return;
    for (faceTreasurePlayer* slot : friendSlots_) slot->setWarning(!std::ranges::count(chest_->help, slot->returnFID()));
}

void faceTreasureView::tellError(ErrCode err) {
    using namespace gErrDef;
    if (err == Err_FB_TREASURE_STATUS_ERROR) VeskDShowMsgTip(i18n("common_text_046"));
    else if (err == Err_BACKPACK_IS_FULL) VeskDShowMsgTip(i18n("notice_0119"));
    else if (err == Err_FB_TREASURE_QAMRID_ERROR) VeskDShowMsgTip("could not find the user");
    else if (err == Err_FB_TREASURE_HELPED) VeskDShowMsgTip(i18n("common_text_2247"));
}

void faceTreasureView::showReward(const std::vector<ItemStack>& reward) {
    std::vector<ItemStack> summed;
    for (const ItemStack& each : reward) {
        auto* same = findIn(summed, each.id, &ItemStack::id);
        if (!same) summed.push_back(each);
        else same->count += each.count;
    }
    VeskDPlaySound("innercontrol", 7);
    VeskDOpenGiftView(summed);
}

void faceTreasureView::openChest() {
    VeskDPlaySound();
    if (!chest_) return;
    if (chest_->state == 1) {
        VeskDShowLoading(&node());
        return VeskDGetCtrl<fbTreasureCtrl>().sendGetReward();
    }
    VeskDShowMsgTip(chest_->state == 2 ? i18n("common_text_046") : i18n("common_text_2244", {{"num", chest_->total - chest_->cur}}));
}

void faceTreasureView::connect() {
    VeskDPlaySound();
    if (state_ == FACETREASUREVIEW_FBNOTLOGIN) return facebookFriendModule::authorize4FB();
    if (state_ != FACETREASUREVIEW_FBNOTBIND) return;
    userSDKManager::showUserCenter();
    recordFriendTreasure(1);
}

void faceTreasureView::openHistory() {
    VeskDPlaySound();
    const auto history = engine::create<faceTreasureHistory>();
    history->initData(chest_ ? chest_->history : std::vector<FriendChest::Help>());
    history->show();
}

// --- A place in the row

faceTreasurePlayer::faceTreasurePlayer(engine::Body body) : baseView(furnished(std::move(body), "faceTreasurePlayer")) {
    invite_.setTitle(i18n("common_text_189"));
    invite_.onClick([this] { invite(); });
    head_.onClick([this] { help(); });
    for (engine::Button* button : {&invite_, &head_}) engine::setTouch(*button, engine::Touch::Pass);
}

void faceTreasurePlayer::initData(const SocialFriend& info, bool isEmpty) {
    friend_ = info;
    invite_.setVisible(isEmpty);
    head_.setVisible(!isEmpty);
    child<engine::Text>("Text_name").setText(info.fName);
    setWarning(!isEmpty);
    if (isEmpty || std::exchange(isPictureAsked_, true)) return;
    if (!info.fHead.empty()) return VeskDGetHTTPPic(info.fHead, "FaceBookAvatar_" + info.fID, &picture_, picture_.size());
    const PlayerCard lord = cardOf(Realm::seen(), info.fUserID);
    VeskDGetHeadFromManager(picture_, lord.iconID, lord.avatar);
}

void faceTreasurePlayer::setWarning(bool show) {
    isHelped_ = !show;
    child("Image_help").setVisible(show);
}

void faceTreasurePlayer::invite() {
    VeskDPlaySound();
    const int state = view_ ? view_->getState() : 0;
    if (state == faceTreasureView::FACETREASUREVIEW_FBSUCCESS) VeskDOpenPanel("faceTreasureInviteView");
    if (state == faceTreasureView::FACETREASUREVIEW_FBNOTBIND) VeskDShowMsgTip(aboutNetwork("common_text_2240"));
    if (state == faceTreasureView::FACETREASUREVIEW_FBNOTLOGIN) VeskDShowMsgTip(aboutNetwork("common_text_2243"));
    if (state == faceTreasureView::FACETREASUREVIEW_FBFAILD) VeskDShowMsgTip(aboutNetwork("friend_text_unreachable"));
}

void faceTreasurePlayer::help() {
    VeskDPlaySound();
    if (isHelped_) return VeskDShowMsgTip(i18n("common_text_2247"));
    if (!friend_.fUserID) return;
    if (view_) VeskDShowLoading(&view_->node());
    VeskDGetCtrl<fbTreasureCtrl>().sendHelp(friend_.fUserID);
}

// --- What it is about

faceTreasureMask::faceTreasureMask() : touchBaseView("faceTreasureMask") {
    setBackGround(127.5f);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("ring_op_OpFaceBookTreasure"));
    child<engine::Text>("Text_load").setText(i18n("common_text_2249"));
    child<engine::Text>("Text_help").setText(i18n("common_text_2250"));
    child<engine::Text>("Text_friend").setText(i18n("common_text_2251"));
}
