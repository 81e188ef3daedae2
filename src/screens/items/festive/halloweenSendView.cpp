#include "screens/items/festive/halloweenSendView.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/lordDef.h"
#include "base/records/alliance.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "base/text/util_utf8.h"
#include "engine/layout/styles.h"
#include "engine/object/value.h"
#include "screens/items/presents/memberOrder.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/festive/pranks.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/panels/asking.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(halloweenSendView)

static std::string withoutMargins(const std::string& text) {
    constexpr const char* blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

halloweenSendView::halloweenSendView()
    : basePanel("halloweenSendView"),
      aid_(VeskDGetCtrl<allianceMgr>().getOwnAid()),
      more_(list_, child<engine::Text>("Text_notice"), {}, [this] {
          fromLoadText_ = true;
          reqSearch(nextIndex_.value_or(1));
      }) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_invite").setTitle(i18n("common_text_2234"));
    list_.setSource(
        {.count = [this] { return int(memberListData_.size()); },
         .id = [this](int index) { return uint64_t(memberListData_[size_t(index)].uid); },
         .measure = [](int) { return halloweenSendSingle::size; },
         .make = makeCell<halloweenSendSingle>,
         .fill = [this](engine::Node& cell, int index) { fill(cell.attach<halloweenSendSingle>(), memberListData_[size_t(index)]); }});
    onPress(child<engine::Button>("Button_search"), [this] { btnSearchClickCallBack(); });
    onPress(choose_, [this] { btnChooseClickCallBack(); });
    onPress(byName_, [this] { btnItemClickCallBack(false); });
    onPress(byUid_, [this] { btnItemClickCallBack(true); });
    onPress(send_, [this] { btnSendClickCallBack(); });
    searchBox_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Return) btnSearchClickCallBack();
    });
    updateBtn();
    listAllies();
}

void halloweenSendView::open(const engine::Value& record) {
    constexpr ItemId candy = 827901;
    const ItemId id = record.value("id", candy);
    const PrankItem* prank = findPrankItem(id);
    if (!prank) return refuseRecord("no prank is played with item " + std::to_string(id));
    setOwnSelect(prank->own);
    initData(id, {prank->castle});
}

void halloweenSendView::initData(ItemId itemID, const halloweenSendSingle::Condition& otherCon) {
    const int64_t held = VeskDGetCtrl<backpackCtrl>().getItemCount(itemID);
    const PrankItem* prank = findPrankItem(itemID);
    itemData_ = {itemID, std::min(held, backpackltCtrl::getUseMax(itemID).value_or(held))};
    if (prank && prank->most) itemData_.count = std::min<int64_t>(itemData_.count, prank->most);
    otherCon_ = otherCon;
}

void halloweenSendView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS>(this, [this](auto&) { updateMembers(); });
    VeskDAddMessage<MESSAGE_ITEM_LORD_SEARCH_BACK>(this, [this](auto& answer) { updateData(answer.data); });
}

bool halloweenSendView::takesBack() {
    if (!isMenuOpen_) return false;
    btnChooseClickCallBack();
    return true;
}

// --- Who is listed

void halloweenSendView::listAllies() {
    keyname_.reset();
    more_.setMore(false);
    listChosen();
    if (!aid_) engine::setEmptyNotice(list_, i18n("common_text_961"));
    list_.refresh(engine::ScrollView::Hold::Start);
    if (aid_) VeskDAskForPage(list_, [aid = aid_] { VeskDGetCtrl<allianceQuery>().reqMemberList(aid); });
}

void halloweenSendView::listChosen() {
    memberListData_.clear();
    for (const auto& [uid, player] : selectData_) memberListData_.push_back(player);
}

/// Only as long as nobody was looked for.
void halloweenSendView::updateMembers() {
    if (!keyname_) {
        std::vector<PlayerCard> players;
        for (const AllianceMember& member : membersInOrder(VeskDGetCtrl<allianceMgr>().getMemberList(aid_))) players.push_back(member.card);
        add(players);
        engine::setEmptyNotice(list_, i18n("common_text_961"));  // who has no allies yet may look for others
    }
    list_.refresh();
}

/// Players who are chosen stay, in front.
void halloweenSendView::updateData(const PlayerPage& page) {
    if (!keyname_) return;  // he has gone back to the allies meanwhile
    const bool goesOn = std::exchange(fromLoadText_, false);
    nextIndex_ = page.nextindex;
    if (!goesOn) listChosen();
    add(page.uinfolist);
    engine::setEmptyNotice(list_, i18n("common_text_963"));
    if (!goesOn && page.uinfolist.empty() && !memberListData_.empty())
        VeskDShowMsgTip(i18n("common_text_963"));  // those were chosen before
    more_.setMore(nextIndex_.has_value());
    list_.refresh(goesOn ? engine::ScrollView::Hold::Top : engine::ScrollView::Hold::Start);
}

void halloweenSendView::add(const std::vector<PlayerCard>& players) {
    const Uid own = VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid;
    std::set<Uid> listed;
    for (const PlayerCard& player : memberListData_) listed.insert(player.uid);
    for (const PlayerCard& player : players)
        if ((canSelectOwn_ || player.uid != own) && listed.insert(player.uid).second) memberListData_.push_back(player);
}

void halloweenSendView::fill(halloweenSendSingle& card, const PlayerCard& player) {
    card.initData(player);
    card.setHandle([this](halloweenSendSingle&, bool isSelect, const PlayerCard& tapped) { clickMemberBack(isSelect, tapped); });
    card.setlimitCon(otherCon_);
    card.lockSingle(isLock_);
    card.setCheck(selectData_.contains(player.uid));
}

// --- Looking for others

void halloweenSendView::btnChooseClickCallBack() {
    isMenuOpen_ = !isMenuOpen_;
    arrow_.setRotation(isMenuOpen_ ? 90 : 0);
    byName_.setVisible(isMenuOpen_);
    byUid_.setVisible(isMenuOpen_);
    border_.setVisible(isMenuOpen_);
}

void halloweenSendView::btnItemClickCallBack(bool byUID) {
    searchByUID_ = byUID;
    choose_.setTitle((byUID ? byUid_ : byName_).title().text());
    searchBox_.setPlaceholder(byUID ? choose_.title().text() : i18n("lord_text_search"));
    btnChooseClickCallBack();
}

/// Without a name it leads back from those who were found to the allies.
void halloweenSendView::btnSearchClickCallBack() {
    const std::string key = withoutMargins(searchBox_.text());
    if (key.empty() && keyname_) return listAllies();
    if (SubStringGetTotalIndex(key) < size_t(SEARCH_MIN_LEN))
        return void(VeskDShowMsgBox(i18n("common_text_961"), i18n("common_text_054")));
    keyname_ = key;
    isUIDKey_ = searchByUID_;
    fromLoadText_ = false;
    reqSearch(1);
}

void halloweenSendView::reqSearch(int64_t page) {
    const std::string key = keyname_.value_or("");
    const std::optional<Uid> uid = isUIDKey_ ? std::optional(wholeNumber(key).value_or(0)) : std::nullopt;
    VeskDAskForPage(
        list_,
        [uid, key, page] {
            VeskDGetCtrl<lordInfoCtrl>().searchLordInThisKingdomsReq(uid ? "" : key, gametop::getKingdomID(), uid, lordSearchType::PIGEON,
                                                                     page);
        },
        page == 1);
}

// --- Choosing and sending

void halloweenSendView::clickMemberBack(bool isSelect, const PlayerCard& player) {
    if (isSelect) selectData_.insert_or_assign(player.uid, player);
    else selectData_.erase(player.uid);
    isLock_ = itemData_.count <= std::ssize(selectData_);
    VeskDSendMessage(MESSAGE_HALLOWEEN_LOCK{isLock_});
    updateBtn();
}

void halloweenSendView::updateBtn() { setUsable(send_, !selectData_.empty()); }

void halloweenSendView::btnSendClickCallBack() {
    ItemUse use;
    for (const auto& [uid, player] : selectData_) use.targets.push_back(uid);
    VeskDTellWhenAccepted([item = itemData_.id, use] { VeskDGetCtrl<backpackCtrl>().reqUseItem(item, std::ssize(use.targets), use); },
                          "present_text_prank");
    closePanel();
}
