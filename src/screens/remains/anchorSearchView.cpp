#include "screens/remains/anchorSearchView.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/remainsWarDef.h"
#include "base/records/marchTip.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "screens/remains/anchorSearchBase.h"
#include "screens/remains/anchorTeamInfo.h"
#include "screens/remains/anchorUtil.h"
#include "state/remains/anchorCtrl.h"
#include "state/remains/remainsWarCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(anchorSelectTip)
REGISTER_VIEW(anchorSearchView)
REGISTER_VIEW(anchorSearchSingle)

using engine::CheckBox;
using engine::Text;

// --- The way there

anchorSelectTip::anchorSelectTip(engine::Body body) : basePanel(std::move(body)) {
    engine::setTouch(node(), engine::Touch::Off);  // around it the map is touched
    child<Text>("Text_match_title").setText(i18n("Anchor_btn_06"));
    child<engine::Button>("Button_match").onClick([] { engine::create<anchorSearchView>()->show(); });
}

/// On low screens the card of a chosen march reaches up to it.
void anchorSelectTip::onMessageListener() {
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED>(this, [this](auto& tip) { node().setVisible(!tip.isOpen); });
}

// --- The search

/// Whether any player can be called so.
static bool canBeName(std::string_view name) {
    const size_t letters = serviceFunctions::convertStringToArray(name).size();
    return 1 <= letters && letters <= MAX_NICKNAME_LEN && !name.starts_with('(') && name.find_first_of("%*^$[]+-?#&\n\r ") == name.npos;
}

anchorSearchView::anchorSearchView()
    : basePanel("anchorSearchView"), list_(child("Top_Size_ScrollView_approval").attach<commonAutoScrollList>()) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("Anchor_btn_06"));
    VeskDChangeToEditBox(name_, {.func = [this](engine::EditBox::Event event) {
                             if (event == engine::EditBox::Event::Changed) setRefresh(false);
                         }});
    onPress(searches_[Name].button, [this] { searchName(); });
    onPress(searches_[Segment].button, [this] { beginSearch(); });
    list_.setScrollBottomFun([this] {
        if (count_ > std::ssize(rooms_)) requestPage();
    });
    changeTab(Segment);
    initSegments();
}

void anchorSearchView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_ANCHOR_ROOMS>(this, [this](auto& page) {
        if (page.query != query_) return;
        const bool isNext = page.query.idx == std::ssize(rooms_) + 1;  // asked for twice, it comes twice
        if (!page.err && isNext) takePage(page);
    });
}

void anchorSearchView::changeTab(int tab) {
    tabs_.choose(tab);
    for (const Search& search : searches_) search.content.setVisible(&search == &current());
    resetView();
}

void anchorSearchView::resetView() {
    showNone("Anchor_text_howTo");
    setRefresh(false, true);
}

/// What was found or is still awaited belongs to another search.
void anchorSearchView::showNone(const char* why) {
    rooms_.clear();
    query_ = {}, count_ = 0;
    list_.recyclingAll();
    engine::setEmptyNotice(list_.list(), why ? i18n(why) : "");
}

/// What the button offers once the answer stands below it: the same search again.
void anchorSearchView::setRefresh(bool isRefresh, bool isForced) {
    if (isRefresh_ == isRefresh && !isForced) return;
    isRefresh_ = isRefresh;
    current().button.setTitle(i18n(isRefresh ? "common_text_911" : "common_text_166"));
}

void anchorSearchView::initSegments() {
    using namespace RUINS_WAR_SEGMENT;
    constexpr int offered[] = {RUINS_WAR_SEGMENT_6, RUINS_WAR_SEGMENT_8, RUINS_WAR_SEGMENT_7};
    for (size_t place = 0; place < segments_.size(); ++place) {
        const int segment = offered[place];
        engine::Node& choice = *segments_[place];
        auto& box = engine::part<CheckBox>(choice, "CheckBox_segment");
        choice.tag = box.tag = segment;
        engine::part<Text>(choice, "Text_segment").setText(remainsWarRead::getDanName(segment));
        box.onChange([this, segment](bool) {
            VeskDPlaySound();
            selectSegment(segment);
        });
    }
    selectSegment(offered[std::size(offered) - 1]);
}

void anchorSearchView::selectSegment(int segment) {
    segment_ = segment;
    for (engine::Node* choice : segments_) engine::part<CheckBox>(*choice, "CheckBox_segment").setChecked(choice->tag == segment);
    setRefresh(false);
}

void anchorSearchView::searchName() {
    const bool isLongEnough = serviceFunctions::convertStringToArray(name_.text()).size() >= SEARCH_MIN_LEN;
    if (isLongEnough && canBeName(name_.text())) return beginSearch();
    VeskDShowMsgTip(i18n(isLongEnough ? "notice_0071" : "common_text_365"));
    resetView();
}

void anchorSearchView::beginSearch() {
    showNone(nullptr);
    if (tabs_.chosen() == Name) query_.nickname = name_.text();
    else query_.segment = segment_;
    requestPage();
    setRefresh(true);
}

void anchorSearchView::requestPage() {
    query_.idx = int(rooms_.size()) + 1;
    VeskDAskForPage(
        node(), [this] { VeskDGetCtrl<anchorCtrl>().reqAnchorRooms(query_); }, rooms_.empty());
}

void anchorSearchView::takePage(const MESSAGE_SERVER_REMAINS_ANCHOR_ROOMS& page) {
    constexpr engine::Size row{640, 245};
    count_ = page.count;
    rooms_.insert(rooms_.end(), page.roomList.begin(), page.roomList.end());
    if (!rooms_.empty()) return list_.updateScrollView<anchorSearchSingle>(row, rooms_);
    showNone(query_.nickname ? "Anchor_text_09" : "Anchor_text_06");
    setRefresh(false);
}

// --- A battle

anchorSearchSingle::anchorSearchSingle(engine::Body body) : baseView(std::move(body)) {
    auto& details = child<engine::Button>("Button_detail");
    details.setTitle(i18n("common_text_059"));
    onPress(details, [this] {
        const auto teams = engine::create<anchorTeamInfo>();
        teams->initView(room_);
        teams->show();
    });
    onPress(child<engine::Button>("Button_look"), [this] {
        if (room_.mapId > 0) anchorUtil::selectWatchMap(room_.mapId);
    });
}

void anchorSearchSingle::open(const engine::Value&) { initData({.isAccurateSearch = true}); }

void anchorSearchSingle::initData(const AnchorRoom& room) {
    room_ = room;
    score_.updateAnchorData(room);
    accurate_.setVisible(room.isAccurateSearch);
}
