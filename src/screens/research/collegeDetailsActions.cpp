#include "base/constants/technologyDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "screens/research/collegeDetailsView.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/research/offerCtrls.h"
#include "state/research/technologyCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"

// What the buttons of a technology's details do.

namespace {
using WeakDetails = engine::WeakRef<collegeDetailsView>;

void requestResearch(int64_t tid, int condition) { VeskDGetCtrl<technologyCtrl>().research(tid, condition); }
void requestWaiting(int64_t tid, int condition) { VeskDGetCtrl<technologyCtrl>().addWaitQueue(tid, condition); }
void requestInstant(int64_t tid, int) { VeskDGetCtrl<technologyCtrl>().instantResearch(tid); }
}  // namespace

void collegeDetailsView::sendAndClose(Request request, int condition) {
    request(record_.technologyID, condition);
    closePanel();
}

void collegeDetailsView::closeAfter(int speedUpAnswer) {
    if (speedUpAnswer == MSGBOX_CALLBACK_SPEEDUP) closePanel();
}

bool collegeDetailsView::mayBuyBadges() const { return VeskDEnoughWarBadge(blockers_.needWarBadgeBuy, blockers_.needWarBadgeID); }

void collegeDetailsView::researchTapped() {
    VeskDPlaySound();
    updateView();
    if (mode_ != Mode::Requirements) return;
    if (blockers_.cantStudying == TECHNOLOGY_SINGLE_TYPE::QUEUE) {
        VeskDShowMsgBox(i18n("common_text_708"), i18n("common_text_204"));
        return;
    }
    if (!mayBuyBadges()) return;
    if (blockers_.cantStudying == TECHNOLOGY_SINGLE_TYPE::NONE) sendAndClose(requestResearch, UPGRADE_CONDITION::RESOURCES_ENOUGH);
    else checkEnoughResource(requestResearch);
}

void collegeDetailsView::waitTapped() {
    VeskDPlaySound();
    if (!VeskDGetCtrl<waitQueueCtrl>().checkWaitQueueFree(queueType_)) return VeskDShowMsgTip(i18n("privilege_text_86"));
    if (!mayBuyBadges()) return;
    if (getNeedResource().missing().retCostRes.empty()) sendAndClose(requestWaiting, UPGRADE_CONDITION::RESOURCES_ENOUGH);
    else checkEnoughResource(requestWaiting);
}

void collegeDetailsView::instantTapped() {
    VeskDPlaySound();
    updateView();
    if (mode_ == Mode::MaxLevel) return;
    if (mode_ == Mode::InProgress) return finishRunning();
    if (isFree_) return sendAndClose(requestInstant, UPGRADE_CONDITION::RESOURCES_ENOUGH);
    if (!mayBuyBadges()) return;
    const auto answered = [asker = WeakDetails(this)](int answer, bool) {
        collegeDetailsView* view = asker.get();
        if (answer == MSGBOX_CALLBACK_YES && view && view->mayBuyBadges() && VeskDEnoughGold(view->details_.cost))
            view->sendAndClose(requestInstant, UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH);
    };
    VeskDShowBuyBox({.msg = withPriceOfMissing(i18n("common_text_707"), getNeedResource().missing().resToGold),
                     .gold = details_.cost,
                     .title = i18n("common_text_335")},
                    answered)
        .onlyAt([asker = WeakDetails(this)] { return asker.get() ? asker.get()->details_.cost : 0; });
}

void collegeDetailsView::finishRunning() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(queueType_);
    if (!queue) return;
    if (isFree_) {
        VeskDGetCtrl<queueCtrl>().speedUpQueueReq(queueType_, SPEEDUP_TYPE::FREE);
        return closePanel();
    }
    const auto answered = [asker = WeakDetails(this)](int answer, int64_t) {
        if (collegeDetailsView* view = asker.get()) view->closeAfter(answer);
    };
    VeskDShowSpeedUpBox(*queue, answered, i18n("common_text_765"));
}

void collegeDetailsView::speedUpTapped() {
    VeskDPlaySound();
    openSpeedUpItems(queueType_, [asker = WeakDetails(this)](int answer) {
        if (collegeDetailsView* view = asker.get()) view->closeAfter(answer);
    });
}

// --- What is missing

/// By what he holds now: the resource shop may have been open since the last refresh.
WholeCosts collegeDetailsView::getNeedResource() const {
    const TechnologyDetails now = VeskDGetCtrl<technologyCtrl>().getTechnologyDetails(record_.technologyID, record_.currentLevel);
    WholeCosts costs;
    for (const auto& cost : now.resources)
        costs.resources.push_back(
            {cost.rid, luckyBlessIsOpen_ ? VeskDGetCtrl<luckyBlessCtrl>().getResult(cost.consumeResource) : cost.consumeResource});
    for (const auto& cost : now.wartool) {
        if (cost.isContentmented) continue;
        costs.others.retCostRes.push_back({cost.rid, cost.consumeResource - cost.currentResource});
        costs.others.resToGold += VeskDGetCtrl<badgeExchangeCtrl>().getCostGoldByCount(costs.others.retCostRes.back().count, cost.rid);
    }
    return costs;
}

void collegeDetailsView::checkEnoughResource(Request request) {
    const WholeCosts costs = getNeedResource();
    const std::vector<ItemStack> missing = costs.missing().retCostRes;
    if (std::ranges::any_of(missing, isNeverBoughtForResearch, &ItemStack::id)) return VeskDShowMsgTip(i18n("common_text_2512"));
    if (uiManager::offerQuickAdd(missing)) return;
    offerTopUp(costs, RESBUYVIEW_TYPE::STUDY_SCIENCE, [asker = WeakDetails(this), request] {
        if (collegeDetailsView* view = asker.get()) view->sendAndClose(request, UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH);
    }).onlyAt([asker = WeakDetails(this)] { return asker.get() ? asker.get()->getNeedResource() : WholeCosts{}; });
}
