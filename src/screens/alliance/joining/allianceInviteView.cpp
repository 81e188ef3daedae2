#include "screens/alliance/joining/allianceInviteView.h"

#include "base/constants/constValue.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/members/allianceMemberSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/descriptions/msgNotice.h"
#include "state/realm/answers.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceInviteView)

namespace {
/// Tells him when he may not.
bool mayRecruit() {
    if (allianceDesRead::checkRank(gAllianceRank::R4)) return true;
    allianceManners::refuse(i18n("common_text_203"));
    return false;
}
}  // namespace

allianceInviteView::allianceInviteView()
    : basePanel("allianceInviteView"),
      aid_(VeskDGetCtrl<allianceMgr>().getOwnAid()),
      more_(list_, child<engine::Text>("Text_notice"), {}, [this] {
          goesOn_ = true;
          requestPage(nextIndex_.value_or(1));
      }) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_invite").setTitle(i18n("common_text_202"));
    child<engine::Text>("Text_gold").setText(formatnumberthousands(gConstValue::ALLIANCE_NOTICEINVITEGOLD));
    list_.setSource({.count = [this] { return int(memberListData_.size()); },
                     .id = [this](int index) { return uint64_t(memberListData_[size_t(index)].uid); },
                     .measure = [](int) { return allianceMemberSingle::size; },
                     .make = makeCell<allianceMemberSingle>,
                     .fill =
                         [this](engine::Node& cell, int index) {
                             auto& card = cell.attach<allianceMemberSingle>();
                             card.initData(memberListData_[size_t(index)]);
                             card.setHandle([this](allianceMemberSingle&, const PlayerCard& lord) { inviteMemberBack(lord.uid); });
                         }});
    onPress(child<engine::Button>("Button_search"), [this] { search(); });
    onPress(choose_, [this] { setSwitcher(!switcher_); });
    onPress(byName_, [this] { choose(SearchBy::Name); });
    onPress(byUid_, [this] { choose(SearchBy::Uid); });
    announce_.onClick([this] { announce(); });
    searchBox_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Began) VeskDPlaySound();
        if (event == engine::EditBox::Event::Return) search();
    });
    choose(SearchBy::Name);
    requestPage(1);
}

void allianceInviteView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_INVITE_LIST_SUCCESS>(this, [this](auto& reply) { initData(reply.data); });
    VeskDAddMessage<MESSAGE_ALLIANCE_NOTICE_INVITE_SUCCESS>(this, [this](auto&) {
        VeskDCloseLoading(&announce_);
        VeskDShowMsgTip(i18n("alliance_society_noticeSent"));
    });
}

void allianceInviteView::endShow() {
    if (allianceDesRead::isPlayerMigrated()) closePanel();
}

void allianceInviteView::requestPage(int64_t index) {
    VeskDAskForPage(
        list_, [this, index] { VeskDGetCtrl<allianceQuery>().queryAllianceInviteList(aid_, index, keyName_, pid_); }, !goesOn_);
}

/// Unless it was asked for as a further page, it is the first of a new list.
void allianceInviteView::initData(const PlayerPage& page) {
    const bool isFirst = !std::exchange(goesOn_, false);
    engine::setEmptyNotice(list_, i18n("common_text_963"));
    nextIndex_ = page.nextindex;
    if (isFirst) memberListData_.clear();
    for (const PlayerCard& lord : page.uinfolist)
        if (!std::ranges::count(memberListData_, lord.uid, &PlayerCard::uid)) memberListData_.push_back(lord);
    more_.setMore(nextIndex_.has_value());
    list_.refresh(isFirst ? engine::ScrollView::Hold::Start : engine::ScrollView::Hold::Top);
}

/// Without a name it leads back from those who were found to all.
void allianceInviteView::search() {
    const bool isEmpty = searchBox_.text().empty();
    if (isEmpty && !keyName_ && !pid_) return;
    keyName_ = pid_ = std::nullopt;
    if (!isEmpty) (curSortType_ == SearchBy::Name ? keyName_ : pid_) = searchBox_.text();
    goesOn_ = false;
    nextIndex_.reset();
    memberListData_.clear();
    more_.setMore(false);
    list_.refresh(engine::ScrollView::Hold::Start);
    requestPage(1);
}

void allianceInviteView::choose(SearchBy by) {
    curSortType_ = by;
    choose_.setTitle((by == SearchBy::Name ? byName_ : byUid_).title().text());
    searchBox_.setPlaceholder(by == SearchBy::Name ? i18n("lord_text_search") : choose_.title().text());
    setSwitcher(false);
}

void allianceInviteView::setSwitcher(bool isOpen) {
    switcher_ = isOpen;
    byName_.setVisible(isOpen);
    closer_.setVisible(isOpen);
    byUid_.setVisible(isOpen);
    border_.setSize({150, isOpen ? 150.f : 60.f});
}

void allianceInviteView::inviteMemberBack(Uid uid) {
    if (!mayRecruit()) return;
    VeskDShowMsgBox(i18n("common_text_2301"), i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef<allianceInviteView>(this), uid](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES && self.get()) self.get()->invite(uid);
                    });
}

void allianceInviteView::invite(Uid uid) {
    requestAndHear([uid] { VeskDGetCtrl<allianceMgr>().reqInviteJoin(uid); },
                   [uid, self = engine::WeakRef(this)](bool accepted) {
                       allianceInviteView* open = self.get();
                       if (!open || !accepted) return;
                       std::erase_if(open->memberListData_, [uid](const PlayerCard& lord) { return lord.uid == uid; });
                       engine::setEmptyNotice(open->list_, i18n("alliance_society_invited"));  // it may have been the only one
                       open->list_.refresh();
                       VeskDShowMsgTip(i18n("alliance_society_invited"));
                   });
}

void allianceInviteView::announce() {
    VeskDPlaySound();
    if (!mayRecruit()) return;
    if (const ErrCode err = VeskDGetCtrl<allianceMgr>().whyNoNoticeInvite())
        return allianceManners::refuse(i18n(msgNotice::getTipCode(err)));
    if (!VeskDEnoughGold(gConstValue::ALLIANCE_NOTICEINVITEGOLD)) return;
    allianceManners::confirm(
        i18n("common_text_855"),
        [self = engine::WeakRef<allianceInviteView>(this)] {
            VeskDGetCtrl<allianceMgr>().reqNoticeInvite();
            if (self.get()) VeskDShowLoading(&self.get()->announce_);
        },
        "common_text_204");
}
