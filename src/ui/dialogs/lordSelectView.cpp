#include "ui/dialogs/lordSelectView.h"

#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonCastleLvStarLv.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(lordSelectView)

lordSelectView::lordSelectView() : basePanel("lordSelectView") {
    setTitleText(i18n("lord_text_select"));
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
    list_.list().onMore([this] {
        if (!nextPage_) return;
        goesOn_ = true;
        askPage(*nextPage_);
    });
    name_.setPlaceholder(i18n("lord_text_search"));
    name_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Return) search();
    });
    auto& searchButton = child<engine::Button>("Button_search");
    searchButton.setTitle(i18n("common_text_166"));
    searchButton.onClick([this] { search(); });
    confirm_.setTitle(i18n("common_text_204"));
    confirm_.onClick([this] { confirm(); });
}

void lordSelectView::open(const engine::Value&) {
    offersOwn_ = true;
    initData(gSearchStyle::LORD_KINGDOM, 3);
}

void lordSelectView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_LORD_SEARCH_BACK>(this, [this](auto& answer) {
        if (!std::exchange(goesOn_, false)) found_.clear();
        found_.insert(found_.end(), answer.data.uinfolist.begin(), answer.data.uinfolist.end());
        nextPage_ = answer.data.nextindex;
        applyData();
        list_.list().setMore(nextPage_.has_value());
    });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto&) { list_.list().setMore(nextPage_.has_value()); });
}

void lordSelectView::initData(int, int max, std::string_view confirmText) {
    max_ = max;
    if (!confirmText.empty()) confirm_.setTitle(confirmText);
    search();
}

void lordSelectView::setTitleText(std::string_view text) { widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(text); }

void lordSelectView::setStyleAtlantisSettingZero(ZeroStyle style) {
    setTitleText(style.title);
    setShieldMap(std::move(style.shieldUidMap));
    setHandle(std::move(style.handle));
    constexpr float roomOfSearch = 72;
    searchBar_.setVisible(false);
    list_.node().setSize({list_.node().size().w, list_.node().size().h + roomOfSearch});
    found_ = std::move(style.players);
    applyData();
}

void lordSelectView::search() {
    key_ = name_.text();
    goesOn_ = false;
    nextPage_.reset();
    found_.clear();
    applyData();
    askPage(1);
}

void lordSelectView::askPage(int64_t index) {
    const auto request = [this, index] { VeskDGetCtrl<lordInfoCtrl>().searchLordInKingdomReq(key_, index, searchType_); };
    VeskDAskForPage(list_.node(), request, index == 1);
}

void lordSelectView::applyData() {
    std::erase_if(chosen_, [&](Uid lord) { return shielded_.contains(lord); });
    const Uid own = VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid;
    std::vector<PlayerCard> offered;
    std::ranges::copy_if(found_, std::back_inserter(offered),
                         [&](const PlayerCard& lord) { return !shielded_.contains(lord.uid) && (offersOwn_ || lord.uid != own); });
    if (sortsPower_) std::ranges::stable_sort(offered, std::greater{}, &PlayerCard::totalFc);
    list_.updateScrollView({620, 108}, std::move(offered), [this](engine::Node& row, const PlayerCard& lord) { fill(row, lord); });
    showCount();
}

void lordSelectView::fill(engine::Node& row, const PlayerCard& lord) {
    auto& head = engine::part(row, "CCS_commonHead_head").attach<commonHead>();
    head.setHeadSprite(lord.iconID, lord.avatar);
    head.setTouchEnabled(false);
    engine::part<engine::Text>(row, "Text_name").setText(showsAbbr_ ? formatPlayerName(lord.allianceAbbr, lord.nickName) : lord.nickName);
    engine::part<engine::Text>(row, "Text_power").setText(i18n("common_text_128", {{"power", lord.totalFc}}));
    engine::part(row, "CCS_commonCastleLvStarLv_castle").attach<commonCastleLvStarLv>().initData(lord.cityLevel, lord.starLv);
    engine::part<engine::CheckBox>(row, "CheckBox_choose").setChecked(std::ranges::count(chosen_, lord.uid));
    row.setGrey(lord.cityLevel < leastCastle_, true);
    engine::onTap(row, [this, lord](engine::Touch&) { tapped(lord); });
}

void lordSelectView::tapped(const PlayerCard& lord) {
    VeskDPlaySound();
    if (lord.cityLevel < leastCastle_)
        return VeskDShowMsgTip(limitTip_.empty() ? i18n("lord_text_tooLow", {{"level", leastCastle_}}) : i18n(limitTip_));
    if (std::erase(chosen_, lord.uid) == 0) {
        if (int(chosen_.size()) >= max_) chosen_.erase(chosen_.begin());  // the newest choice counts
        if (max_ > 0) chosen_.push_back(lord.uid);
    }
    list_.refreshScroll();
    showCount();
}

void lordSelectView::showCount() {
    count_.setText(i18n("lord_text_selected", {{"count", int64_t(chosen_.size())}, {"max", max_}}));
    setUsable(confirm_, !chosen_.empty());
}

void lordSelectView::confirm() {
    VeskDPlaySound();
    const auto pick = [this, picked = chosen_] { picked_(picked, int(picked.size()), *this); };
    if (!closesAfterPick_) return pick();
    picking_.ask(pick, [this](bool accepted) {
        if (accepted) closePanel();
    });
    if (!picking_.isOpen()) closePanel();  // nothing had to be asked for
}
