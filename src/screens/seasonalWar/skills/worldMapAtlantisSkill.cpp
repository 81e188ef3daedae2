#include "screens/seasonalWar/skills/worldMapAtlantisSkill.h"

#include <algorithm>

#include "base/constants/atlantisWarDef.h"
#include "base/lists.h"
#include "engine/input/touch.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "screens/seasonalWar/skills/worldMapAtlantisSkillSingle.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(worldMapAtlantisSkill)

/// Skills that wait to be used, the latest first.
static std::vector<AtlantisBoost> skillsOfBosses() {
    auto boosts = VeskDGetCtrl<atlantisWarCtrl>().getPlayerBuffList();
    std::erase_if(boosts, [](const AtlantisBoost& boost) { return !ATLANTIS_WAR_BOSS_ACTIVE_BUFF(boost.effect); });
    std::ranges::sort(boosts, std::greater(), [](const AtlantisBoost& boost) { return std::pair(boost.beginTime, boost.id); });
    return boosts;
}

worldMapAtlantisSkill::worldMapAtlantisSkill(engine::Body body) : basePanel(std::move(body)) {
    engine::setTouch(node(), engine::Touch::Off);  // around the bar the map is touched, not beneath it
    engine::setTouch(ground_, engine::Touch::Swallow);
    onPress(open_, [] { VeskDOpenPanel("atlantisSkillView"); });
    list_.onMoved([this] { shrinkLeaving(); });
}

engine::Ref<worldMapAtlantisSkillSingle> worldMapAtlantisSkill::makeSingle() {
    const auto single = engine::create<worldMapAtlantisSkillSingle>();
    single->setScroll(list_);
    single->node().setAnchor({0.5f, 0.5f});
    list_.content().add(single);
    return single;
}

void worldMapAtlantisSkill::initData() {
    for (const auto& single : singles_) single->node().remove();
    singles_.clear();
    buffIdList_.clear();
    for (const AtlantisBoost& boost : skillsOfBosses()) {
        buffIdList_.push_back(boost.id);
        singles_.push_back(makeSingle());
        singles_.back()->initInWarData(boost);
    }
    for (int index = 1; index <= skillSlots; ++index) {
        singles_.push_back(makeSingle());
        refreshOutWarSingle(index);
    }
    arrange();
}

void worldMapAtlantisSkill::setStateShow(bool isShow) {
    constexpr float wide = 470, narrow = 67;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&open_, &list_, &line_}) part->setVisible(isShow);
    ground_.setSize({isShow ? wide : narrow, ground_.size().h});
    arrow_.setFlip(arrowFlip_ == isShow, false);
}

void worldMapAtlantisSkill::refreshOutWarSingle(int index) {
    const size_t place = buffIdList_.size() + size_t(index) - 1;
    if (index < 1 || place >= singles_.size()) return;
    singles_[place]->initOutWarData(
        {index, VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().isPrivilegeLock, skillLooks::heldIn(index)});
}

void worldMapAtlantisSkill::refreshInWarSingle(int64_t buffId) {
    const auto place = std::ranges::find(buffIdList_, buffId);
    const auto boosts = skillsOfBosses();
    const auto* boost = findIn(boosts, buffId, &AtlantisBoost::id);
    if (place != buffIdList_.end() && boost) singles_[size_t(place - buffIdList_.begin())]->initInWarData(*boost);
}

void worldMapAtlantisSkill::addInWarSingle(int64_t buffId) {
    if (std::ranges::count(buffIdList_, buffId)) return;
    buffIdList_.insert(buffIdList_.begin(), buffId);
    singles_.insert(singles_.begin(), makeSingle());
    refreshInWarSingle(buffId);
    arrange();
}

void worldMapAtlantisSkill::removeInWarSingle(int64_t buffId) {
    const auto id = std::ranges::find(buffIdList_, buffId);
    if (id == buffIdList_.end()) return;
    const auto single = singles_.begin() + (id - buffIdList_.begin());
    (*single)->node().remove();
    singles_.erase(single);
    buffIdList_.erase(id);
    arrange();
}

void worldMapAtlantisSkill::arrange() {
    constexpr float pitch = 95, above = 60;  // the fourth is cut, and says that there are more
    const engine::Size view = list_.size();
    const float width = std::max(pitch * float(singles_.size()), view.w);
    list_.setContentSize({width, view.h});
    for (size_t place = 0; place < singles_.size(); ++place) {
        const float fromStart = pitch * (float(place) + 0.5f);
        singles_[place]->node().setPosition({VeskDFIsRA() ? width - fromStart : fromStart, above});
    }
    list_.scrollTo(VeskDFIsRA() ? engine::ScrollView::Edge::Right : engine::ScrollView::Edge::Left);
    shrinkLeaving();
}

/// What leaves by the left edge gets a little smaller.
void worldMapAtlantisSkill::shrinkLeaving() {
    constexpr float near = 44, least = 0.89f;
    for (const auto& single : singles_) {
        const float past = std::abs(single->node().position().x + list_.offset().x);
        single->node().setScale(past < near ? std::min(1.f, least + (1 - least) * past / near) : 1);
    }
}
