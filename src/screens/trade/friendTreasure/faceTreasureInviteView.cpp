#include "screens/trade/friendTreasure/faceTreasureInviteView.h"

#include "base/text/folding.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "state/kingdom/lords.h"
#include "state/trade/fbTreasureCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/asking.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/phone/gameService.h"
#include "ui/phone/sideServices.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(faceTreasureInviteView)
REGISTER_VIEW(faceTreasureInviteHead)

faceTreasureInviteView::faceTreasureInviteView()
    : basePanel("faceTreasureInviteView"), grid_(child("Top_Size_ScrollView_friends").attach<commonAutoScrollList>()) {
    constexpr float pull = 100;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_faceInvite").setTitle(i18n("common_text_2245"));
    engine::TextStyle typed = entry_.style();
    typed.align = VeskDFLabelR();
    entry_.setStyle(typed);
    auto& search = child<engine::Button>("Button_search");
    auto& help = child<engine::Button>("Button_help");
    search.setTitle(i18n("common_text_166"));
    help.setTitle(i18n("common_text_2245"));
    toggle_.setTitle(i18n("common_text_2246"));
    search.onClick([this] { this->search(); });
    help.onClick([this] { callForHelp(); });
    toggle_.onClick([this] { toggleAll(); });
    setUsable(toggle_, false);
    VeskDCreateFireEffectNode(child("Image_laceLeft"), child("Image_laceRight"));

    grid_.setIsRight(!VeskDFIsRA());  // it fills from the right in every language
    grid_.list().onMore([this] { nextPage(); }, pull);
    grid_.list().onArmed([this](bool isArmed) { showTip(isArmed ? "common_text_084" : "common_text_074"); });
    showTip("common_text_074");
    facebookFriendModule::getFBAllFriends();
    VeskDShowLoading(&node());
}

void faceTreasureInviteView::showTip(std::string_view key) { tip_.setText(i18n(key)); }

void faceTreasureInviteView::onMessageListener() {
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_ALLFRIENDS>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.redata.flag) addPage(answer.redata);
    });
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_ALLNEXTFRIENDS>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.redata.flag) return addPage(answer.redata);
        showTip("common_text_2261");
        grid_.list().setMore(true);
    });
}

// --- Who is listed

/// Whoever stands there already is not listed again. What was searched for is forgotten.
void faceTreasureInviteView::addPage(const SocialFriends& page) {
    std::set<std::string_view> known;
    for (const Entry& entry : friends_) known.insert(entry.person.fID);
    std::vector<Entry> added;
    for (const SocialFriend& person : page.friendList)
        if (known.insert(person.fID).second) added.push_back({person});
    friends_.insert(friends_.end(), std::make_move_iterator(added.begin()), std::make_move_iterator(added.end()));
    setUsable(toggle_, !friends_.empty());
    filter("");
    grid_.list().setMore(true);
}

void faceTreasureInviteView::nextPage() {
    filter("");
    facebookFriendModule::getFBAllFriends(true);
    VeskDShowLoading(&node());
}

void faceTreasureInviteView::search() {
    VeskDPlaySound();
    const std::string text = entry_.text();
    entry_.setText("");
    filter(text);
}

void faceTreasureInviteView::filter(std::string_view text) {
    const std::string wanted = foldedText(text);
    for (Entry& entry : friends_) entry.isFiltered = foldedText(entry.person.fName).find(wanted) == std::string::npos;
    showTip("common_text_074");
    engine::setEmptyNotice(grid_.node(), text.empty() ? "" : i18n("friend_text_none"));
    showGrid();
}

void faceTreasureInviteView::showGrid() {
    constexpr int columns = 5;
    constexpr float height = 170;
    std::vector<size_t> shown;
    for (size_t place = 0; place < friends_.size(); ++place)
        if (!friends_[place].isFiltered) shown.push_back(place);
    grid_.setSingleCreate([] { return makeCell<faceTreasureInviteHead>(); });
    grid_.updateScrollView({grid_.node().size().w / columns, height}, std::move(shown),
                           [this](engine::Node& cell, size_t place) {
                               auto& head = cell.attach<faceTreasureInviteHead>();
                               head.initData(friends_[place].person);
                               head.setMeCheck(friends_[place].isChosen);
                               head.setFatherClickHandl([this, place](bool isChosen) {
                                   friends_[place].isChosen = isChosen;
                                   selectionChanged();
                               });
                           },
                           {.widthNum = columns});
}

// --- Who is called

void faceTreasureInviteView::toggleAll() {
    VeskDPlaySound();
    for (Entry& entry : friends_) entry.isChosen = !isAnyChosen_;
    grid_.refreshScroll();
    selectionChanged();
}

void faceTreasureInviteView::selectionChanged() {
    isAnyChosen_ = std::ranges::any_of(friends_, &Entry::isChosen);
    toggle_.setTitle(i18n(isAnyChosen_ ? "common_text_2246" : "common_text_404"));
}

void faceTreasureInviteView::callForHelp() {
    VeskDPlaySound();
    std::string ids;
    for (const Entry& entry : friends_)
        if (entry.isChosen && !entry.isFiltered) ids += (ids.empty() ? "" : ",") + entry.person.fID;
    if (ids.empty()) return VeskDShowMsgTip(i18n("common_text_2266"));
    const std::string message = i18n("common_text_2260", {{"game", i18n("common_text_1012")}});
    VeskDTellWhenAccepted([&] { facebookFriendModule::call4HelpFB(message, ids); }, "friend_text_called");
    recordFriendTreasure(2);
}

void recordFriendTreasure(int type) {
    const FriendChest chest = VeskDGetCtrl<fbTreasureCtrl>().getData();
    facebookFriendModule::recordInfo({{"type", type}, {"chestlv", chest.lv}, {"chestsc", chest.cur}, {"chestscMax", chest.total}});
}

// --- One of them

faceTreasureInviteHead::faceTreasureInviteHead(engine::Body body) : baseView(furnished(std::move(body), "faceTreasureInviteHead")) {
    check_.onChange([this](bool isChosen) { changed_(isChosen); });
}

void faceTreasureInviteHead::initData(const SocialFriend& person) {
    child<engine::Text>("Text_name").setText(person.fName);
    if (std::exchange(shown_, person.fID) == person.fID) return;
    picture_.removeChildren();  // of the friend who stood here before, also one that is still on its way
    const PlayerCard lord = cardOf(Realm::seen(), std::strtoll(person.fID.c_str(), nullptr, 10));
    VeskDGetHeadFromManager(picture_, lord.iconID, lord.avatar);
    if (person.fHead.empty()) return;
    auto& place = picture_.add(engine::create<engine::Node>());
    place.setSize(picture_.size());
    VeskDGetHTTPPic(person.fHead, "FaceBookAllAvatar_" + person.fID, &place, place.size());
}
