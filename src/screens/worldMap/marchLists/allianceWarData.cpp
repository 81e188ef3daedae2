/*
 * Keeps the index of one tab's war lines and decides where a new line goes. dataLinkAdd and
 * dataLinkUpdate pass a line on to each other depending on whether it is held, so either may be
 * called for both cases; the class is tested in dataLinkUpdate alone.
 */
#include "screens/worldMap/marchLists/allianceWarData.h"

// Both filtered sections carry the header's offset, as either may be the first that has rows; the
// base class counts it once.
allianceWarData::allianceWarData(int newClassType, float scrollH)
    : MarchRows({{.singleH = NODE_QUEUE_MASS_HEIGHT, .isMass = true},
                 {.singleH = NODE_QUEUE_HEIGHT},
                 {.singleH = NODE_QUEUE_MASS_HEIGHT, .offsetY = NODE_FILER_HEIGHT, .isMass = true, .isFilter = true},
                 {.singleH = NODE_QUEUE_HEIGHT, .offsetY = NODE_FILER_HEIGHT, .isFilter = true}},
                scrollH),
      newClassType_(newClassType) {}

static MarchTimes timesOf(const WarHall& entry) {
    if (entry.queues.empty()) return {};
    return std::pair(entry.queues.front().statusEndTime, entry.queues.front().initMoveTime);
}

/// Against monsters those that end first stand first, of equal ones the newest.
std::optional<size_t> allianceWarData::positionFor(const WarHall& entry) const {
    // No position means the end of the section.
    if (newClassType_ != gAllianceQueueClassType::pve || entry.queues.empty()) return {};
    const auto& section = getQueueByType(entry.isMass, entry.isFilter);
    // Pairs compare by end, then by start. With rows (100, 5) and (200, 7), a new (200, 7) goes to
    // index 1, before its equal, and a new (200, 9) to index 2, the end.
    const auto comesBehind = [&, added = timesOf(entry)](int64_t indexID) { return getRow(indexID)->data >= added; };
    return size_t(std::ranges::find_if(section, comesBehind) - section.begin());
}

void allianceWarData::dataLinkAdd(int64_t indexID, const WarHall& entry, bool noRefresh) {
    if (getRow(indexID)) return dataLinkUpdate(indexID, entry, noRefresh);
    add({indexID, timesOf(entry), entry.isFilter, entry.isMass}, positionFor(entry), noRefresh);
}

void allianceWarData::dataLinkUpdate(int64_t indexID, const WarHall& entry, bool noRefresh) {
    const bool isHeld = getRow(indexID), isOurs = entry.newClassType == newClassType_;
    if (isHeld && isOurs) update(indexID, timesOf(entry), entry.isFilter, noRefresh);
    else if (isHeld) dataLinkDelete(indexID);
    else if (isOurs) dataLinkAdd(indexID, entry, noRefresh);
}
