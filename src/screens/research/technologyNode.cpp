/*
 * Draws one technology's icon, ground, name and level, and colours them by a state worked out anew
 * at each refresh. initData stores the id and calls updateView; after that, technology messages
 * call it. updateView reads the record, then the details for its current level, and derives the
 * state from both. The derived class takes part twice: canStudy helps to decide the state, and
 * showState receives the result.
 */
#include "screens/research/technologyNode.h"

#include "base/text/colours.h"
#include "engine/input/touch.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/research/technologyCtrl.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"

// The body is furnished in the base first, so that the child lookups after it find the layout. The
// look is kept by reference and must outlive the node.
technologyNode::technologyNode(engine::Body body, const Look& look)
    : baseView(furnished(std::move(body), look.layout)),
      btnBg(child<engine::Button>(look.button)),
      ground_(child<engine::Image>(look.ground)),
      look_(look) {
    btnBg.onClick([this] { tapped(); });
}

void technologyNode::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto&) { updateView(); });
}

void technologyNode::initData(int64_t technologyID) {
    if (!technologyltCtrl::technology(technologyID)) return;
    tid_ = technologyID;
    updateView();
}

void technologyNode::updateView() {
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    const auto record = research.getTechnoDataByID(tid_);
    if (!record) return;
    // Must come before stateOf: that reads details_ itself and through canStudy.
    details_ = research.getTechnologyDetails(tid_, record->currentLevel);
    const State state = stateOf(*record);

    icon_.setFrame(collegeDesRead::getIcon(tid_));
    ground_.setFrame(collegeDesRead::getBg(tid_));
    icon_.setGrey(state == State::Closed);
    ground_.setGrey(state == State::Closed);
    name_.setText(collegeDesRead::getName(tid_));
    name_.setColour(colourOf(state, look_.name));
    level_.setText(std::to_string(record->currentLevel) + "/" + std::to_string(record->maxLevel));
    level_.setColour(colourOf(state, look_.level));
    showState(state);
}

// The order decides: a technology at level 5 of 5 is Maxed before its costs are looked at, and one
// being researched is never Blocked.
technologyNode::State technologyNode::stateOf(const Technology& record) const {
    if (!record.isOpened) return State::Closed;
    if (record.currentLevel >= record.maxLevel) return State::Maxed;
    if (details_.upgradeIngTechnology) return State::Studying;
    return canStudy() ? State::Ready : State::Blocked;
}

engine::Colour technologyNode::colourOf(State state, engine::Colour usual) const {
    constexpr engine::Colour grey{145, 145, 145};
    if (state == State::Closed) return grey;
    if (state == State::Maxed) return colours::good;
    return state == State::Blocked ? colours::missing : usual;
}

bool technologyNode::canPayResources() const {
    // A cost counts as met by either flag, and an empty list of costs as payable.
    return std::ranges::all_of(details_.resources, [](const auto& cost) { return cost.isContentmented || cost.isLuckyContentmented; });
}

void technologyNode::tapped() {
    // Without a technology yet, or at the end of a drag, the tap does nothing.
    if (!tid_ || engine::lastTouch(btnBg).dragged()) return;
    VeskDPlaySound();
    // An upgrade that waits in the queue gets the panel for cancelling instead of the details.
    const bool waits = VeskDGetCtrl<waitQueueCtrl>().checkIsWaiting(gQueueTypeDef::technology_upgrade_queue, tid_);
    VeskDOpenPanel(waits ? "collegeWaitCancelView" : "collegeDetailsView", {{"tid", tid_}});
}
