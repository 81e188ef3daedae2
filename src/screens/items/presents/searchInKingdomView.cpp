#include "screens/items/presents/searchInKingdomView.h"

#include "base/constants/lordDef.h"
#include "base/records/items.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/object/value.h"
#include "screens/alliance/members/allianceMemberSingle.h"
#include "screens/items/presents/memberOrder.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(searchInKingdomView)

searchInKingdomView::searchInKingdomView()
    : basePanel("allianceInviteView"),
      aid_(VeskDGetCtrl<allianceMgr>().getOwnAid()),
      more_(list_, child<engine::Text>("Text_notice"), {}, [this] {
          goesOn_ = true;
          requestPage(nextIndex_.value_or(1));
      }) {
    setTitleText(i18n("item_name_501901"));
    engine::setEmptyNotice(list_, i18n("common_text_963"));
    child("Node_chooseList").setVisible(false);
    widenSearch();
    child("Button_announce").remove();
    engine::Node& footer = child("Image_footer");
    footer.setVisible(false);
    list_.setSize({list_.size().w, list_.size().h + footer.size().h});
    list_.setSource(
        {.count = [this] { return int(entries_.size()); },
         .id = [this](int index) { return uint64_t(entries_[size_t(index)].card.uid); },
         .measure = [](int) { return allianceMemberSingle::size; },
         .make = makeCell<allianceMemberSingle>,
         .fill = [this](engine::Node& cell, int index) { fill(cell.attach<allianceMemberSingle>(), entries_[size_t(index)]); }});
    onPress(child<engine::Button>("Button_search"), [this] { search(); });
    searchBox_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Return) search();
    });
}

/// The words may take the place of the menu, which others have beside them.
void searchInKingdomView::widenSearch() {
    constexpr float menu = 155;
    for (engine::Node* field : {&child("Image_search"), static_cast<engine::Node*>(&searchBox_)}) {
        field->setSize({field->size().w + menu, field->size().h});
        field->setPosition(field->position() + engine::Vec2{VeskDFIsRA() ? menu / 2 : -menu / 2, 0});
    }
}

void searchInKingdomView::open(const engine::Value& record) {
    if (record.value("abbr", false)) showAbbr(true);
    initData(record.value("name", ""));
}

void searchInKingdomView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_LORD_SEARCH_BACK>(this, [this](auto& answer) { updateSearch(answer.data); });
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS>(this, [this](auto&) { updateMembers(); });
}

void searchInKingdomView::setTitleText(std::string_view name) { widget<commonFramTitle>("Top_CCS_commonFramTitle_invite").setTitle(name); }

/// For the cards that are filled from now on.
void searchInKingdomView::showAbbr(bool isShow) { isAbbr_ = isShow; }

void searchInKingdomView::initData(const std::string& name) {
    searchBox_.setText(name);
    if (name.empty() && aid_) {
        return VeskDAskForPage(list_, [aid = aid_] { VeskDGetCtrl<allianceQuery>().reqMemberList(aid); });
    }
    key_ = name;
    requestPage(1);
}

/// Without a name it leads back from those who were found to the allies.
void searchInKingdomView::search() {
    const std::string name = searchBox_.text();
    if (name.empty() && !key_) return;
    goesOn_ = false;
    if (name.empty()) {
        aid_ = VeskDGetCtrl<allianceMgr>().getOwnAid();
        key_.reset();
        entries_.clear();
        more_.setMore(false);
        list_.refresh(engine::ScrollView::Hold::Start);
    }
    initData(name);
}

void searchInKingdomView::requestPage(int64_t index) {
    VeskDAskForPage(
        list_,
        [key = key_.value_or(""), index] { VeskDGetCtrl<lordInfoCtrl>().searchLordInKingdomReq(key, index, lordSearchType::PIGEON); },
        index == 1);
}

/// Once, and only as long as nobody was looked for.
void searchInKingdomView::updateMembers() {
    if (!key_ && entries_.empty()) add(membersInOrder(VeskDGetCtrl<allianceMgr>().getMemberList(aid_)));
    list_.refresh();
}

/// Nobody gives himself a present.
void searchInKingdomView::add(const std::vector<AllianceMember>& lords) {
    const Uid own = VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid;
    std::ranges::copy_if(lords, std::back_inserter(entries_), [=](const AllianceMember& lord) { return lord.card.uid != own; });
}

void searchInKingdomView::updateSearch(const PlayerPage& page) {
    if (!key_) return;  // he has gone back to the allies meanwhile
    const bool goesOn = std::exchange(goesOn_, false);
    nextIndex_ = page.nextindex;
    aid_ = 0;
    if (!goesOn) entries_.clear();
    std::vector<AllianceMember> found;
    for (const PlayerCard& player : page.uinfolist) found.push_back({.card = player});
    add(found);
    more_.setMore(nextIndex_.has_value());
    list_.refresh(goesOn ? engine::ScrollView::Hold::Top : engine::ScrollView::Hold::Start);
}

void searchInKingdomView::fill(allianceMemberSingle& card, const AllianceMember& member) {
    card.setHandle([this](allianceMemberSingle&, const PlayerCard& player) { pick(player); });
    card.showAbbr(isAbbr_);
    card.initData({}, member, aid_, {.showStatusType = allianceMemberSingle::present});
}

void searchInKingdomView::pick(const PlayerCard& player) {
    const auto own = aid_ ? VeskDGetCtrl<allianceMgr>().getAlliance(aid_) : std::nullopt;
    VeskDSendMessage(
        MESSAGE_MAIL_UI_GIVE_PRESENT_PEOPLE_SELECTED{player.nickName, own ? own->abbr : player.allianceAbbr, player.uid, player.iconID});
    closePanel();
}
