#include "screens/alliance/joining/allianceJoinView.h"

#include "base/constants/errDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/text/language.h"
#include "screens/alliance/joining/allianceFirstJoinView.h"
#include "screens/alliance/joining/allianceListSingle.h"
#include "screens/alliance/joining/foundingPrice.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/rules/recruiting.h"
#include "state/kingdom/names.h"
#include "ui/guide/hand.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceJoinView)

allianceJoinView::allianceJoinView()
    : basePanel("allianceJoinView"),
      seeksOne_(!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()),
      more_(list_, child<engine::Text>("Text_notice"), {},
            [this] { VeskDGetCtrl<allianceQuery>().reqAllianceListByIndex(int(allianceListData_.size()) + 1); }) {
    isHideCurrentSceneView = true;
    list_.setSource(
        {.count = [this] { return int(allianceListData_.size()); },
         .measure = [](int) { return allianceListSingle::size; },
         .make = makeCell<allianceListSingle>,
         .fill = [this](engine::Node& row, int i) { row.attach<allianceListSingle>().initData(allianceListData_[size_t(i)]); }});
    onPress(searchButton_, [this] { search(); });
    onPress(optionsButton_, [] { VeskDOpenPanel("allianceOptionsView"); });
    onPress(child<engine::Button>("Button_create"), [] { VeskDOpenPanel("allianceCreateView"); });
    searchBox_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Return) search();
    });
    compatibleTwoGame();

    requestAll();
    if (const auto own = VeskDGetCtrl<memberMgr>().getOwnMember(); own && own->isfirstjoin)
        greeting_ = &node().add(engine::create<allianceFirstJoinView>(), 3).node();
    if (seeksOne_) untilSeen_ = VeskdCreateTimer(id(), [this](float) { pointAtOpenOne(); });
}

/// Without the filter, the search takes its room.
void allianceJoinView::compatibleTwoGame() {
    if (!IsArClient()) return;
    const float room = std::abs(searchButton_.position().x - optionsButton_.position().x);
    optionsButton_.setVisible(false);
    searchButton_.setPosition(optionsButton_.position());
    for (engine::Node* field : std::array<engine::Node*, 2>{&searchBox_, &child("Image_search")})
        field->setSize({field->size().w + room, field->size().h});
}

void allianceJoinView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_ALLIANCE_LIST_SUCCESS>(this, [this](auto& reply) { initData(reply.err == gErrDef::Err_None); });
    VeskDAddMessage<MESSAGE_ALLIACNE_SEARCH_ALLIANCE_LIST_SUCCESS>(this, [this](auto&) { initSearchData(); });
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { updateCreateBtn(); });
}

bool allianceJoinView::hasFoundOne() const { return seeksOne_ && VeskDGetCtrl<allianceMgr>().hasJoinAlliance(); }

void allianceJoinView::onIntoPanel() {
    if (hasFoundOne()) closePanel();
}

/// The way back leads to the page of the alliance that he has found.
void allianceJoinView::closePanel() {
    basePanel::closePanel();
    if (hasFoundOne()) VeskDOpenPanel("allianceMainView");
}

void allianceJoinView::initData(bool isFresh) {
    if (isFresh) allianceListData_.clear();
    auto [alliances, hasMore] = VeskDGetCtrl<allianceQuery>().getAllianceList(int(allianceListData_.size()) + 1);
    std::ranges::move(alliances, std::back_inserter(allianceListData_));
    showList(hasMore, isFresh ? engine::ScrollView::Hold::Start : engine::ScrollView::Hold::Top);
}

void allianceJoinView::requestAll() {
    hasSearched_ = false;
    VeskDAskForPage(list_, [] { VeskDGetCtrl<allianceQuery>().reqAllianceList(gLanguage::ALL); });
}

void allianceJoinView::initSearchData() {
    allianceListData_ = VeskDGetCtrl<allianceQuery>().getQueryAllianceResult();
    showList(false, engine::ScrollView::Hold::Start);
}

void allianceJoinView::showList(bool hasMore, engine::ScrollView::Hold hold) {
    more_.setMore(hasMore_ = hasMore);
    list_.refresh(hold);
    VeskDCloseLoading(&list_);
}

/// As soon as he sees the list, at the first one in sight that he can join without asking, if possible where his language is spoken.
void allianceJoinView::pointAtOpenOne() {
    if (greeting_.get() || allianceListData_.empty() || VeskDCurrentTopPanelFromManager() != this) return;
    VeskDManagerRemoveTimer(id(), untilSeen_);
    const auto rowOf = [this](const Alliance& each) { return list_.cell(int(&each - allianceListData_.data())); };
    const auto fits = [&](const Alliance& each) {
        const Realm& realm = Realm::seen();
        const engine::Node* row = rowOf(each);
        const bool isOpen = each.recruitType != std::string_view(gARecruit::private_) || holdsInvitationFor(realm, each.aid, realm.uid());
        const bool isInSight = row && placeOf(row->find("Text_name"));
        const bool mayJoin = isInSight && isOpen && !checkAdmission(realm, realm.uid(), each.aid);
        return mayJoin ? 1 + (each.language == languageOfCode(engine::language())) : 0;
    };
    const auto best = std::ranges::max_element(allianceListData_, {}, fits);
    if (fits(*best)) mildGuideManager::drawFingerToTarget(engine::part(*rowOf(*best), "Text_name"));
}

void allianceJoinView::updateCreateBtn() {
    constexpr float aboveList = 170;
    const bool isMember = VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
    title_.setTitle(i18n(isMember ? "common_text_235" : "common_text_167"));
    createBar_.setVisible(!isMember);
    list_.setSize({640, engine::screenSize().h - aboveList - (isMember ? 0 : createBar_.size().h)});
    if (!isMember) showFoundingPrice(condition_);
}

/// Without a name it leads back from what was found to all alliances.
void allianceJoinView::search() {
    if (searchBox_.text().empty()) {
        if (hasSearched_) requestAll();
        return;
    }
    hasSearched_ = true;
    VeskDGetCtrl<allianceQuery>().reqAllianceByName(searchBox_.text());
    VeskDShowLoading(&list_);
}
