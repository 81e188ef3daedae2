#include "screens/alliance/science/allianceScienceView.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/alliance/menuFeature.h"
#include "screens/alliance/science/allianceScienceSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/science/allianceScience.h"
#include "ui/login.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceScienceView)

namespace {
const AllianceMenuFeature scienceEntry(ALLIANCE_MAIN_MENU_TYPE::SCIENCE,
                                       {.count = [] { return VeskDGetCtrl<allianceScience>().getProsperityRewardsCount(); }});

/// Which categories are unfolded, by their places. It outlives the screen.
bool& isLaunched(size_t place) {
    static std::deque<bool> launched{true, false};
    while (launched.size() <= place) launched.push_back(false);
    return launched[place];
}

std::vector<ScienceCategory> readCategories() {
    using enum ScienceCategory::Kind;
    const auto& science = VeskDGetCtrl<allianceScience>();
    std::vector<ScienceCategory> categories{{.kind = Recommend, .data = science.getRecommendList()}};
    for (const auto& [group, sciences] : science.getScienceGroup()) categories.push_back({Open, group, sciences});
    const auto next = science.getNextGroupSciIDList();
    if (next.ids.empty()) return categories;
    ScienceCategory& locked =
        categories.emplace_back(ScienceCategory{.kind = Lock, .index = categories.back().index + 1, .needLv = next.needLv});
    for (const int64_t id : next.ids) locked.data.push_back({.id = id});
    return categories;
}
}  // namespace

allianceScienceView::allianceScienceView()
    : basePanel("allianceScienceView"),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_science"),
            {.headHeight = allianceScienceMenuSingle::height,
             .makeHead = [] { return makeCell<allianceScienceMenuSingle>(); },
             .makeRow = [] { return makeCell<allianceScienceSingle>(); },
             .fillHead =
                 [this](engine::Node& head, int place) {
                     auto& single = head.attach<allianceScienceMenuSingle>();
                     single.initData(categories_[size_t(place)], isLaunched(size_t(place)));
                     single.setClickCallBack([this, place] { fold(place); });
                 },
             .fillRow =
                 [this](engine::Node& row, int place, int number) {
                     const ScienceCategory& category = categories_[size_t(place)];
                     auto& single = row.attach<allianceScienceSingle>();
                     single.setScroll(child("Top_Size_ScrollView_science"));
                     single.initData({category.data[size_t(number)], category.isOpened()});
                 }}),
      tabs_(widget<commonTabBtn>("CCS_commonTabBtn_btns")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_sciencs").setTitle(i18n("common_text_191"));
    updateData();
    const auto chosen = [this](int tag, const std::string&) { btn_onClick_btns(tag); };
    tabs_.initView({.tabsetArray = {{i18n("alliance_prosperity_text_23"), 1, chosen}, {i18n("alliance_prosperity_text_12"), 2, chosen}}});
    greenPointUpdate();
}

void allianceScienceView::open(const engine::Value& record) {
    if (const int64_t science = record.value("tech", int64_t{0})) jumpToSicence(science);
}

void allianceScienceView::onMessageListener() {
    const auto refresh = [this](auto&) { updateData(); };
    VeskDAddMessage<MESSAGE_ALLIACNE_DONATE_SUCCESS, MESSAGE_ALLIANCE_SCIENCE_ADD_RECOMMEND_SUCCESS,
                    MESSAGE_ALLIANCE_SCIENCE_REMOVE_RECOMMEND_SUCCESS, MESSAGE_ALLIANCE_SCIENCE_DATA_BACK,
                    MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, refresh);
    VeskDAddMessage<MESSAGE_ALLIANCE_STUDY_BACK>(this, refresh);     // no other one is ready meanwhile
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, refresh);  // his rank
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE_BYTYPE>(this, [this](auto& news) {
        if (news.type == ALLIANCE_MAIN_MENU_TYPE::SCIENCE) greenPointUpdate();
    });
}

void allianceScienceView::endShow() {
    if (allianceDesRead::isPlayerMigrated()) node().remove();
}

void allianceScienceView::updateData() {
    categories_ = readCategories();
    honour_.setText(formatnumberthousands(VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).playerHonor));
    score_.setText(formatnumberthousands(VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).bonus));
    VeskDToCenter(child("Node_point"), 10, VeskDFIsRA());
    VeskDToCenter(child("Node_score"), 10, VeskDFIsRA());
    total_.setText(i18n("common_text_2474", {{"lv", VeskDGetCtrl<allianceScience>().getCurSciTotalLv()}}));
    updateScrollView();
}

void allianceScienceView::updateScrollView() {
    std::vector<FoldingList::Section> sections;
    for (const ScienceCategory& category : categories_)
        sections.push_back({isLaunched(sections.size()), int(category.data.size()), allianceScienceSingle::height});
    list_.show(std::move(sections));
}

void allianceScienceView::fold(int place) {
    const std::vector<Science>& sciences = categories_[size_t(place)].data;
    if (!sciences.empty() && !allianceDesRead::isScience(sciences.front().id))
        return VeskDUpdateDownload({.showBox = true, .canClose = true});
    isLaunched(size_t(place)) = !isLaunched(size_t(place));
    updateScrollView();
}

void allianceScienceView::jumpToSicence(int64_t science) {
    const int group = int(allianceltCtrl::scienceAttr(science, gAScienceInfo::GROUP));
    for (size_t place = 0; place < categories_.size(); ++place) isLaunched(place) = categories_[place].index == group;
    updateScrollView();
    if (!findIn(categories_, group, &ScienceCategory::index))  // only the next group is announced
        VeskDShowMsgTip(i18n("alliance_text_scienceOpens", {{"name", allianceDesRead::getScienceName(science)},
                                                            {"need", allianceltCtrl::levelsToOpen(group)},
                                                            {"cur", VeskDGetCtrl<allianceScience>().getCurSciTotalLv()}}));
    for (int place = 0; const ScienceCategory& category : categories_) {
        const auto found = std::ranges::find(category.data, science, &Science::id);
        if (category.index == group && found != category.data.end()) list_.showRow(place, int(found - category.data.begin()));
        ++place;
    }
}

/// One with priority, if any takes donations, since those stand first.
engine::Node* allianceScienceView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "science") return basePanel::gameGuide_getTarget(itemName);
    for (size_t place = 0; place < categories_.size(); ++place) {
        const std::vector<Science>& sciences = categories_[place].data;
        const auto next = std::ranges::find_if(
            sciences, [](const Science& science) { return VeskDGetCtrl<allianceScience>().takesDonations(science.id); });
        if (next == sciences.end()) continue;
        isLaunched(place) = true;
        updateScrollView();
        engine::Node* row = list_.showRow(int(place), int(next - sciences.begin()));
        return row ? row->find("Text_name") : nullptr;  // beside it a hand hides no other row
    }
    return nullptr;
}

void allianceScienceView::btn_onClick_btns(int tag) {
    if (tag != 2) return;
    if (!VeskDGetCtrl<allianceScience>().isProsperityUnlock()) {
        VeskDShowMsgTip(i18n("alliance_prosperity_text_21"));
        return tabs_.clickByIndex(1);
    }
    VeskDRemoveAllAfterPanelFromManager(this);
    VeskDOpenPanel("allianceProsperityView");
}

void allianceScienceView::greenPointUpdate() { tabs_.setRedPointState(2, VeskDGetCtrl<allianceScience>().getProsperityRewardsCount() > 0); }
