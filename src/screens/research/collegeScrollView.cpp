#include "screens/research/collegeScrollView.h"

#include <unordered_map>

#include "screens/research/collegeScrollSingle.h"
#include "screens/research/warTechnologyScrollLine.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/research/technologyltCtrl.h"
#include "ui/nodes/nodes.h"

collegeScrollView::collegeScrollView(const std::string& layout) : baseView(layout) {
    VeskDDeviceFitOffset(node());
    scroll_.scrollTo(engine::ScrollView::Edge::Top);
    scroll_.onMoved([this] { updateLiveWindow(); });
}

engine::Ref<technologyNode> collegeScrollView::makeNode() const { return engine::create<collegeScrollSingle>(); }

void collegeScrollView::initData(std::string_view category) {
    const std::vector<int64_t> tree = collegeDesRead::getTree(category);
    std::vector<Branch> branches;
    for (const engine::Node* placeholder : scroll_.content().findSeries("CCS_collegeScrollSingle_", 1, int(tree.size()))) {
        Branch& branch = branches.emplace_back(Branch{tree[branches.size()], placeholder->position()});
        if (const auto* first = technologyltCtrl::level(branch.tid, 1))
            for (const auto& [prerequisite, level] : first->tech) branch.prerequisites.push_back(prerequisite);
    }
    grow(branches);
}

void collegeScrollView::grow(const std::vector<Branch>& branches) {
    constexpr float greyZ = -3, litZ = -2, lineZ = -1;
    engine::Node& content = scroll_.content();
    auto& greyLayer = content.add(engine::create<engine::Shapes>(), greyZ);
    auto& litLayer = content.add(engine::create<engine::Shapes>(), litZ);
    std::unordered_map<int64_t, engine::Vec2> places;
    for (const Branch& branch : branches) {
        for (const int64_t prerequisite : branch.prerequisites)
            if (const auto earlier = places.find(prerequisite); earlier != places.end())
                content.add(engine::create<warTechnologyScrollLine>(), lineZ)
                    .initData({prerequisite, branch.place, earlier->second}, greyLayer, litLayer, hasStraightLines());
        places[branch.tid] = branch.place;
        entries_.push_back({branch.tid, branch.place});
    }
    hangsFrom_ = scroll_.contentSize().h;
    updateLiveWindow();
}

/// A tree that is shorter than the view stays at its top.
void collegeScrollView::fitToScreen() {
    if (entries_.empty()) return;
    const float top = scroll_.contentSize().h;
    const engine::Vec2 raised{0, top - std::exchange(hangsFrom_, top)};
    for (Entry& entry : entries_) {
        entry.place += raised;
        if (entry.live) entry.live->node().setPosition(entry.place);
    }
    updateLiveWindow();
}

/// Half a view below and above what is seen. All that leave are put aside first, so that a jump makes no more nodes than a scroll.
void collegeScrollView::updateLiveWindow() {
    const float offset = -scroll_.offset().y, view = scroll_.size().h;
    const float low = std::max(0.f, offset - 0.5f * view), high = offset + 1.5f * view;
    const auto isInside = [=](const Entry& entry) { return low <= entry.place.y && entry.place.y <= high; };
    for (Entry& entry : entries_) {
        if (!entry.live || isInside(entry)) continue;
        entry.live->node().setVisible(false);
        spare_.push_back(std::exchange(entry.live, {}));
    }
    for (size_t index = 0; index < entries_.size(); ++index)
        if (!entries_[index].live && isInside(entries_[index])) wake(index);
}

void collegeScrollView::wake(size_t index) {
    Entry& entry = entries_[index];
    if (spare_.empty()) {
        scroll_.content().add(entry.live = makeNode());
    } else {
        entry.live = spare_.back();
        spare_.pop_back();
    }
    entry.live->initData(entry.tid);
    engine::Node& shown = entry.live->node();
    shown.name = "technology_" + std::to_string(entry.tid);
    shown.setPosition(entry.place);
    shown.setZ(float(index + 1));
    shown.setVisible(true);
}

int collegeScrollView::jumpToTechnologyByID(int64_t technologyID, std::optional<float> targetHeight) {
    constexpr float aboveBottom = 0.6f;
    const auto found = std::ranges::find(entries_, technologyID, &Entry::tid);
    if (found == entries_.end()) return 1;
    scroll_.setOffset({0, aboveBottom * scroll_.size().h - targetHeight.value_or(found->place.y)});
    updateLiveWindow();
    return int(found - entries_.begin()) + 1;
}

technologyNode* collegeScrollView::getCollegeSingleById(int64_t technologyID, std::optional<float> targetHeight) {
    const size_t index = size_t(jumpToTechnologyByID(technologyID, targetHeight) - 1);
    return index < entries_.size() ? entries_[index].live.get() : nullptr;
}
