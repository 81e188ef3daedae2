/*
 * Lists items or troops five to a page and opens the grant panel for the row that is pressed.
 * initData chooses the ids by style and keeps them in searched_; showList takes over a list and
 * goes to its first page, and initScroll draws the current page. A search starts from searched_
 * again, not from the last result, and compares against names_, which is read on the next frame or
 * by the first search, whichever comes first.
 */
#include "screens/developer/cheatItemWindow.h"

#include <fmt/format.h>

#include "base/constants/buildDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/otherLanguage.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "engine/text/unicode.h"
#include "screens/developer/textPattern.h"
#include "state/army/armyLogic.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/developer/cheatCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(cheatItemWindow)

namespace {
constexpr int onceLoad = 5;  // rows on a page

// Keeps the order of the bag and the first of equal ids: 7, 3, 7 gives 7, 3.
std::vector<ItemId> itemsInBag() {
    std::vector<ItemId> ids;
    const Backpack bag = VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS);
    for (const BagItem& item : bag.getClassifyList(gItemClassifyType::ALL))
        if (std::ranges::find(ids, item.id) == ids.end()) ids.push_back(item.id);  // copies that end at different times
    return ids;
}

// The order of the camps here is the order of the rows.
std::vector<ItemId> trainableTroops() {
    using namespace BUILDID;
    std::vector<ItemId> ids;
    for (const int64_t camp : {STABLES, RANGE, CHARIOT_PLANT, BARRACKS, FORTRESS, ELITE_PALACE})
        for (const armyLogic::Trainable& troop : armyLogic::getCanTrainList(camp).list)
            if (troop.iscantrain) ids.push_back(troop.armyid);
    return ids;
}

std::string nameWithLevel(ItemId troop) {
    // Integer division makes this the ids 800 to 899: 812 / 100 is 8, but 1812 / 100 is 18.
    const bool isTrap = troop / 100 == 8;
    const int level = isTrap ? armyLogic::getTrapLV(troop) : armyLogic::getArmyLV(troop), warLevel = armyDesRead::getWarLv(troop);
    const std::string name = fmt::format("Lv.{}{}", level, armyDesRead::getName(troop));
    // Level 4 with war level 2 reads "战2 Lv.4" and the name; with war level 0 the first part is
    // left out.
    return warLevel > 0 ? fmt::format("战{} {}", warLevel, name) : name;
}
}  // namespace

cheatItemWindow::cheatItemWindow() : touchBaseView("cheatItemWindow") {
    frame_.hideTitle();
    for (const auto& [name, text] : {std::pair("Text_icon", "道具图标"), {"Text_name", "道具名字"}, {"Text_id", "道具ID"}})
        child<engine::Text>(name).setText(text);
    search_.setTitle("搜一搜");
    search_.onClick([this] { btnSearchClick(); });
    child<engine::Button>("Button_pre").onClick([this] { turnPage(-1); });
    child<engine::Button>("Button_next").onClick([this] { turnPage(1); });
    list_.setSingleCreate([this] { return shownCopy(template_); });
}

void cheatItemWindow::open(const engine::Value& record) { initData(record.value("style", int(All))); }
bool cheatItemWindow::judgeShowPanelPower() const { return cheatCtrl::mayCheat() && touchBaseView::judgeShowPanelPower(); }

void cheatItemWindow::initData(int style) {
    style_ = style;
    // Troops have no search, so their names are not read into names_ below either.
    field_.setVisible(style != Troops);
    search_.setVisible(style != Troops);
    typed_.setPlaceholder("输入道具中文");
    // A style that is neither Troops nor Bag lists all items.
    searched_ = style == Troops ? trainableTroops() : style == Bag ? itemsInBag() : backpackltCtrl::allItems();
    // readNames does nothing while names_ has entries, so names left from an earlier style would
    // stay in use.
    names_.clear();
    if (style != Troops) VeskDCallOnNextFrame(node(), [this] { readNames(); });  // so the first search is as fast as the others
    showList(searched_);
}

void cheatItemWindow::showList(std::vector<ItemId> ids) {
    itemIDList_ = std::move(ids);
    // Rounds up: 12 ids give 16 / 5 = 3 pages, 10 give 14 / 5 = 2, and none give 4 / 5 = 0.
    totalPage_ = int(itemIDList_.size() + onceLoad - 1) / onceLoad;
    curPage_ = std::min(1, totalPage_);
    initScroll();
}

void cheatItemWindow::initScroll() {
    // Page 3 of 12 ids covers 10 up to, but not including, 12, as the end is cut to the size. On
    // page 0 both ends are 0, so the list is drawn empty.
    const size_t first = size_t(std::max(0, curPage_ - 1)) * onceLoad, last = std::min(first + onceLoad, itemIDList_.size());
    list_.updateScrollView({540, 100}, std::vector(itemIDList_.begin() + int64_t(first), itemIDList_.begin() + int64_t(last)),
                           [this](engine::Node& row, ItemId id) { fillRow(row, id); });
    page_.setText(fmt::format("{}/{}", curPage_, totalPage_));
}

void cheatItemWindow::fillRow(engine::Node& row, ItemId id) {
    const bool isTroop = style_ == Troops;
    engine::part<engine::Text>(row, "Text_name").setText(isTroop ? nameWithLevel(id) : publicRead::getName(id));
    engine::part<engine::Text>(row, "Text_ID").setText(std::to_string(id));
    engine::part<engine::Image>(row, "Image_item_bg").setFrame(isTroop ? "frame_item_base_04.png" : publicRead::getBg(id));
    engine::part<engine::Image>(row, "Image_item").setFrame(isTroop ? armyDesRead::getIcon(id) : publicRead::getIcon(id));
    onPress(engine::part<engine::Button>(row, "Button_row"), [this, id] { cheatGet(id); });
}

void cheatItemWindow::cheatGet(ItemId id) {
    VeskDPlaySound();
    // The panel is opened by its registered name and reads "id" in its open().
    VeskDOpenPanel("cheatItemGetView", {{"id", id}});
}

void cheatItemWindow::turnPage(int by) {
    VeskDPlaySound();
    // Wraps round at both ends: with 3 pages, 4 becomes 1 and 0 becomes 3. With no pages both
    // buttons lead back to 0, since the upper limit is also 0.
    curPage_ += by;
    if (curPage_ < 1) curPage_ = totalPage_;
    if (curPage_ > totalPage_) curPage_ = std::min(1, totalPage_);
    initScroll();
}

/// In all languages that players have, as a tester knows an item by either.
void cheatItemWindow::readNames() {
    if (!names_.empty()) return;
    for (const char* language : {"ar", "en"}) {
        // Not used by name, but it has to live through the inner loop, where the names are read in
        // its language.
        const InLanguage texts(language);
        // Gives each id two names, the Arabic one and then the English one, as UTF-32, so that one
        // element is one code point.
        for (const ItemId each : searched_) names_[each].push_back(engine::toUtf32(publicRead::getName(each)));
    }
}

/// Among all items nothing typed keeps what is listed.
void cheatItemWindow::btnSearchClick() {
    VeskDPlaySound();
    // With an empty field in style All this list is shown again, from its first page.
    std::vector<ItemId> found = itemIDList_;
    if (style_ != All || !typed_.text().empty()) {
        readNames();
        const TextPattern pattern(typed_.text());
        found = searched_;
        // An id stays if the pattern is in at least one of its names.
        std::erase_if(found, [&](ItemId id) {
            return std::ranges::none_of(names_[id], [&](const std::u32string& name) { return pattern.isIn(name); });
        });
    }
    showList(std::move(found));
    // Looks at itemIDList_, because found has been moved away by now.
    if (itemIDList_.empty()) VeskDShowMsgTip("抱歉没有搜索到相关物品");
}
