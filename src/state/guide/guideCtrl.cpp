#include "state/guide/guideCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/guideDef.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "engine/store/table.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"

namespace {
const engine::Table<GuideStep> steps("guideSteps");

/// The modules of the tutorial that a player has behind him.
struct GuideState {
    static constexpr std::string_view name = "guide";
    std::set<int> done, waiting;
    bool fightOver = false;
    KEPT(done, waiting, fightOver)
};

int numberOf(std::string_view text) { return std::atoi(std::string(text).c_str()); }
const GuideStep* firstStep(int module) {
    const auto first =
        std::ranges::find_if(steps.rows(), [&](const GuideStep& step) { return step.step / 1000 == module && !step.passing; });
    return first == steps.rows().end() ? nullptr : &*first;
}
}  // namespace

static GuideTarget targetIn(const engine::Cells& cells, const std::string& text, bool isInPanel) {
    if (text.empty()) return {};
    const size_t colon = std::min(text.find(':'), text.size());
    const std::string kind = text.substr(0, colon), name = text.substr(std::min(colon + 1, text.size()));
    if (isInPanel) return {kind == "drag" ? GuideTarget::Dragged : GuideTarget::InPanel, text};
    if (kind == "ring") return {GuideTarget::Ring, name};
    if (kind == "ui") return {GuideTarget::Interface, name};
    if (kind != "site" && kind != "build") cells.fault("no target is called " + text);
    return {kind == "site" ? GuideTarget::Site : GuideTarget::Building, name, numberOf(name)};
}

void GuideStep::read(const engine::Cells& cells) {
    std::string pointsAt;
    cells(NAMED(step, panel, passing, next, lasts, build)), cells("target", pointsAt);
    target = targetIn(cells, pointsAt, !panel.empty());
}

const GuideStep* guideCtrl::getStep(int step) { return steps.find(step); }

bool guideCtrl::updateGuideModule(std::string_view module, bool comesUnasked) {
    if (getCurForceGuideStep() || !isGuideNotCompleted(module) || (comesUnasked && !isFirstFightOver())) return false;
    const GuideStep& first = existing(firstStep(numberOf(module)));
    const Realm& realm = Realm::seen();
    for (const auto& [bid, level] : first.build)
        if (buildingLevelOf(realm, realm.uid(), bid) < level) return false;
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{first.step});
    return true;
}

/// The hints of module 60 are done one by one, other modules as a whole.
static int unitOf(int step) { return step / 1000 == 60 ? step : step / 1000; }

static const Cheat tutorials("tutorials", "[MODULE]", "puts all tutorials behind him, or that one",
                             [](Realm& realm, std::optional<int> module) {
                                 for (const GuideStep& step : steps.rows())
                                     if (!module || step.step / 1000 == *module) realm.player<GuideState>().done.insert(unitOf(step.step));
                                 realm.post(MESSAGE_MAINCITYVIEW_UPDATE_MARKET_VIEW{});  // they no longer point at a lesson
                                 realm.post(MESSAGE_MAINCITYVIEW_UPDATE_DRILL_VIEW{});
                                 return Cheat::done;
                             });

bool guideCtrl::isStepDue(int step) const { return getStep(step) && !player<GuideState>().done.contains(unitOf(step)); }

/// A module without steps has nothing to complete: whoever waited for it would wait for ever.
bool guideCtrl::isGuideNotCompleted(std::string_view module) const {
    const int number = numberOf(module);
    return Realm::running().uid() && firstStep(number) && !player<GuideState>().done.contains(number);
}

bool guideCtrl::testCompleteGuide(std::string_view step) {
    const int module = numberOf(step) / 10000;
    if (player<GuideState>().done.contains(module)) return false;
    stepDone(module * 1000);
    return true;
}

void guideCtrl::CompleteGuideStep(int step) {
    stepDone(step);
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{step});
}

void guideCtrl::stepDone(int step) {
    Realm::running().perform("stepDone", [=](Realm& realm) -> ErrCode {
        auto& state = realm.player<GuideState>();
        state.done.insert(unitOf(step));
        std::erase_if(state.waiting, [=](int waiting) { return unitOf(waiting) == unitOf(step); });
        if (unitOf(step) == numberOf(gGuideModule::AUCTION)) realm.post(MESSAGE_MARKET_UPDATE_GUIDE{});
        if (unitOf(step) == numberOf(gGuideModule::ARENA)) realm.post(MESSAGE_MAINCITYVIEW_UPDATE_DRILL_VIEW{});
        return gErrDef::Err_None;
    });
}

void guideCtrl::keepWaiting(int firstStep) {
    if (!waitingLessons().contains(firstStep))
        Realm::running().perform("keepWaiting", [=](Realm& realm) -> ErrCode {
            realm.player<GuideState>().waiting.insert(firstStep);
            return gErrDef::Err_None;
        });
}
const std::set<int>& guideCtrl::waitingLessons() const { return player<GuideState>().waiting; }

void guideCtrl::setSkipFirstFight(bool over) {
    Realm::running().perform("setSkipFirstFight", [=](Realm& realm) -> ErrCode {
        realm.player<GuideState>().fightOver = over;
        return gErrDef::Err_None;
    });
}
bool guideCtrl::isFirstFightOver() const { return player<GuideState>().fightOver; }
