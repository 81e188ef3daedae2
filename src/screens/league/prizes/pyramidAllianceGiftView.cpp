/*
 * Shows the gift packs that go with the leading places of the playoffs and lets a placed alliance
 * hand out its own. Each row is filled by PyramidAllianceGiftSingle::initData; its post button
 * leads through choosePlayers and a question to give, which sends the request. How many packs are
 * gone and who has one is asked of pyramidWarCtrl each time, so the picker and the rows can be
 * brought up to date after an answer without counting here.
 */
#include "screens/league/prizes/pyramidAllianceGiftView.h"

#include "base/calendar.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/realm/answers.h"
#include "ui/dialogs/lordSelectView.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonItemTips.h"

REGISTER_VIEW(pyramidAllianceGiftView)

using engine::Text;

namespace {
const pyramidWarCtrl& playoffs() { return VeskDGetCtrl<pyramidWarCtrl>(); }
// With 20 packs and 5 sent, 15 are left. The controller has one count for the player's own
// alliance, so this fits only the row of its place.
int giftsLeft(int sendMax) { return sendMax - playoffs().postSeasonGiftSendCount(); }

/// To whoever has no pack yet.
void offer(lordSelectView& picker, std::set<Uid> served, int left) {
    picker.setShieldMap(std::move(served));
    picker.setMaxCount(left);
    picker.applyData();
}

/// With packs left the picker stays, for others than those who have one now.
void give(const std::vector<Uid>& lords, int sendMax, lordSelectView* picker) {
    // The picker may be gone by the time the question is answered. The request is sent all the
    // same, just without a loading sign.
    if (picker) VeskDShowLoading(&picker->node());
    requestAndHear([&] { VeskDGetCtrl<pyramidWarCtrl>().sendPostSeasonGiftReq(lords); },
                   [sendMax, waiting = engine::WeakRef(picker)](bool accepted) {
                       // Held weakly, as the picker may be closed before the server answers.
                       lordSelectView* open = waiting.get();
                       if (!open || !accepted) return;
                       VeskDCloseLoading(&open->node());
                       // The count is read anew after the answer. With 20 packs and 18 sent, the
                       // picker is offered again for 2; with all 20 sent it closes.
                       if (giftsLeft(sendMax) > 0) offer(*open, playoffs().postSeasonGiftSendRecord(), giftsLeft(sendMax));
                       else open->closePanel();
                   });
}

void choosePlayers(int sendMax) {
    if (!allianceDesRead::checkRank(gAllianceRank::R5, true)) return;
    const auto picker = engine::create<lordSelectView>();
    picker->setLimitCasteLV(CASTLE_LV6_LIMITED);
    picker->setSearchType(lordSearchType::ALLIANCE);
    picker->initData(gSearchStyle::LORD_KINGDOM, giftsLeft(sendMax), i18n("common_text_1441"));
    picker->setTitleText(i18n("common_text_2234"));
    picker->setOwnSelect(true);
    picker->setCloseSelfType(false);
    // The maximum goes along by value, so the choice doesn't depend on the row that was pressed,
    // which a refresh may fill anew in the meantime.
    picker->setHandle([sendMax](const std::vector<Uid>& lords, int, lordSelectView& chooser) {
        VeskDShowMsgBox(i18n("common_text_4007", {{"count", giftsLeft(sendMax)}, {"name", i18n("common_text_4017")}}),
                        i18n("common_text_204"), "", [=, waiting = engine::WeakRef(&chooser)](int answer, commonPromptBox&) {
                            if (answer == MSGBOX_CALLBACK_YES) give(lords, sendMax, waiting.get());
                        });
    });
    // Those who got a pack earlier are shielded from the start, just as offer does after each
    // further round.
    picker->setShieldMap(playoffs().postSeasonGiftSendRecord());
    picker->show();
}
}  // namespace

pyramidAllianceGiftView::pyramidAllianceGiftView()
    : basePanel("pyramidAllianceGiftView"),
      tiers_(allianceWarltCtrl::getAlliancewarAllianceReward(gPostSeasonAllianceReward::ALLIANCE_GIFTBAG)),
      isSending_(playoffs().isGiftTime()),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_gift")),
      tip_(list_, 120) {
    constexpr size_t places = 3;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_allianceTitle").setTitle(i18n("common_text_4017"));
    // This can only shorten the list. Resizing straight to three would add empty tiers if there
    // were fewer.
    tiers_.resize(std::min(tiers_.size(), places));
    template_.setVisible(false);
    // The hidden template is only measured and copied. isSending_ was read when the view was
    // built, so refilled rows go by the state at its opening.
    list_.setSource({.count = [this] { return int(tiers_.size()); },
                     .measure = [this](int) { return template_.size(); },
                     .make = [this](int) { return shownCopy(template_); },
                     .fill =
                         [this](engine::Node& node, int index) {
                             auto& row = node.attach<PyramidAllianceGiftSingle>();
                             row.markFirst(index == 0);
                             row.initData(tiers_[size_t(index)], isSending_, tip_);
                         }});
    list_.refresh();
}

void pyramidAllianceGiftView::onMessageListener() {
    // Refilling the rows reads the sent packs again, which updates the count and hides the post
    // button once none are left.
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDPOSTSEASON_POSTSEASONGIFT>(this, [this](auto&) { list_.refresh(); });
}

PyramidAllianceGiftSingle::PyramidAllianceGiftSingle(engine::Body body) : baseView(std::move(body)) {
    auto& post = child<engine::Button>("Button_post");
    post.setTitle(i18n("common_text_1441"));
    // sendMax_ is read at the press and so belongs to the tier with which initData last filled the
    // row.
    post.onClick([this] { choosePlayers(sendMax_); });
    auto& record = child<engine::Button>("Button_record");
    record.setTitle(i18n("common_text_836"));
    record.setVisible(false);
}

void PyramidAllianceGiftSingle::initData(const allianceWarltCtrl::RewardTier& tier, bool isSending, leaguePrizeTip& tip) {
    // In these tiers the lower bound is a place in the playoffs, not a number of points.
    const int place = int(tier.point[0]);
    sendMax_ = allianceWarltCtrl::getAlliancewarAllianceRewardSendMax(place);
    const bool isOwn = playoffs().getPostSeasonTop3Rank(VeskDGetCtrl<allianceMgr>().getOwnAid()) == place;
    // Other alliances' rows show the full stock, as their sent packs aren't counted here. With 5
    // of 20 sent, the own row has 15 left and the others 20.
    const int left = isOwn ? giftsLeft(sendMax_) : sendMax_;
    child<Text>("Text_place").setText(i18n("common_text_617", {{"num", place}}));
    child<Text>("Text_count").setText(i18n("common_text_1289", {{"send", left}, {"total", sendMax_}}));
    // The rank isn't asked here: members below R5 see the button too, and choosePlayers stops them
    // at the press.
    child("Button_post").setVisible(isOwn && isSending && left > 0);
    // Items stand 116 apart, starting 232 from the middle, so five of them lie at 232, 116, 0,
    // -116 and -232 before VeskDFSign sets the direction.
    const auto at = [middle = node().size().w / 2](int index) { return engine::Vec2(middle + VeskDFSign(232 - float(index) * 116), 144); };
    showPrizeItems(child("Node_item"), tier.reward, {.place = at, .tip = &tip});
}
