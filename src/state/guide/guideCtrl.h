#pragma once
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "state/ctrl.h"

namespace engine {
class Cells;
}

/// What a step of the tutorial points at. The table has a name that the panel knows, "drag:" and such a name, or in the city "build:BID",
/// "site:BID", "ring:OPERATION" or "ui:BUTTON".
struct GuideTarget {
    enum Kind {
        Nothing,  // a tap anywhere goes on
        InPanel,
        Dragged,  // the panel's own finger shows it, and the panel says when that is done
        Building,
        Site,  // a free place for a building
        Ring,
        Interface
    } kind = Nothing;
    std::string name;  // for the panel, of the operation, of the button
    int64_t bid = 0;
};

/// One step of the tutorial: what the guide says, and the one thing that can be tapped meanwhile.
struct GuideStep {
    int step = 0;       // module x 1000 + its own number
    std::string panel;  // that must be on top; none: the city
    GuideTarget target;
    bool passing = false;                            // it only speaks, and nothing waits for it
    int next = 0;                                    // 0: the module ends
    float lasts = 0;                                 // seconds, after which the next one comes by itself
    std::vector<std::pair<int64_t, int64_t>> build;  // levels of buildings without which that lesson has nothing to show
    void read(const engine::Cells& cells);
};

/// How far the player is with the tutorial. Its modules are those of gGuideModule.
class guideCtrl : public Ctrl {
public:
    static const GuideStep* getStep(int step);  // null for one that does not exist
    /// True when the module's guide starts now. MESSAGE_SERVER_GUIDE_START_BY_STEP.
    /// What `comesUnasked` waits until the adviser has introduced herself: who skipped the opening isn't taught it.
    bool updateGuideModule(std::string_view module, bool comesUnasked = false);
    bool isGuideNotCompleted(std::string_view module) const;
    /// The step that leads him now, in the dark; none while the adviser only speaks by the way, or a lesson was left or is out of sight.
    std::optional<int> getCurForceGuideStep() const { return leadingStep_ ? leadingStep_() : std::nullopt; }
    /// By the view that shows it, which alone knows.
    void setLeadingStep(std::function<std::optional<int>()> leadingStep) { leadingStep_ = std::move(leadingStep); }
    /// Marks the module of a gGuideStep as done; false when it was so before.
    bool testCompleteGuide(std::string_view step);
    void CompleteGuideStep(int step);  // ends that step, MESSAGE_SERVER_GUIDE_STEP_END
    void setSkipFirstFight(bool over);
    bool isFirstFightOver() const;

    bool isStepDue(int step) const;  // its module is not finished
    void stepDone(int step);         // its module is: he isn't taught it again
    /// Lessons that began while something covered what they point at. They are remembered until their module is done.
    void keepWaiting(int firstStep);
    const std::set<int>& waitingLessons() const;

private:
    std::function<std::optional<int>()> leadingStep_;
};
