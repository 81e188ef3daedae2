#include "ui/dialogs/commonSourceGuideView.h"

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/navigation.h"
#include "ui/nodes/copies.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(commonSourceGuideView)

commonSourceGuideView::commonSourceGuideView() : touchBaseView("commonSourceGuideView") {
    box_.setTitleName(i18n("source_text_title"));
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
}

void commonSourceGuideView::open(const engine::Value& record) {
    const ItemId itemID = record.value("itemID", ItemId{300103});
    if (record["ways"].isNothing()) return initWithItemID(itemID);
    std::vector<Way> ways;
    for (const engine::Value& way : record["ways"].items())
        ways.push_back({.des = way.value("des", ""), .icon = way.value("icon", ""), .obstacle = "", .go = [way] {
                            VeskDOpenPanel(way.value("panel", ""), way["record"]);
                        }});
    box_.setTitleName(record.value("title", i18n("source_text_title")));
    showItem(itemID);
    show(std::move(ways));
}

void commonSourceGuideView::initWithItemID(ItemId itemID) {
    showItem(itemID);
    show(jumpDesRead::getSources(itemID));
}

void commonSourceGuideView::showItem(ItemId itemID) {
    item_.initData({itemID, VeskDGetCtrl<backpackCtrl>().getItemCount(itemID)});
    name_.setText(publicRead::getName(itemID));
}

void commonSourceGuideView::init(const std::vector<int64_t>& sourceIds) {
    item_.node().setVisible(false);
    std::vector<jumpDesRead::Source> sources;
    for (const int64_t id : sourceIds)
        if (const auto* source = jumpDesRead::getGuide(id)) sources.push_back(*source);
    show(sources);
}

void commonSourceGuideView::show(const std::vector<jumpDesRead::Source>& sources) {
    std::vector<Way> ways;
    for (const auto& source : sources)
        ways.push_back({i18n(source.des), source.icon, VeskDWhyNotToSource(source), [source] { VeskDJumpBySource(source); }});
    show(std::move(ways));
}

void commonSourceGuideView::show(std::vector<Way> ways) {
    constexpr engine::Size row{500, 92};
    const engine::Node& view = list_.list();
    constexpr float most = 4, notice = 2;  // rows
    const float rows = ways.empty() ? notice : std::min(float(ways.size()), most);
    stretchAt(view.position().y + 1, row.h * rows - view.size().h);
    list_.updateScrollView(row, std::move(ways), [this](engine::Node& row, const Way& way) { fill(row, way); });
    list_.setEnabledFollowHeight();
}

void commonSourceGuideView::fill(engine::Node& row, const Way& way) {
    engine::part<engine::Image>(row, "Image_icon").setFrame(way.icon);
    engine::part<engine::Text>(row, "Text_des").setText(way.des);
    auto& why = engine::part<engine::Text>(row, "Text_why");
    why.setText(way.obstacle);
    why.setVisible(!way.obstacle.empty());
    auto& button = engine::part<engine::Button>(row, "Button_go");
    button.setTitle(i18n("common_text_477"));
    button.setVisible(way.obstacle.empty());
    button.onClick([this, go = way.go] {
        VeskDPlaySound();
        closePanel();
        go();
    });
    row.setGrey(!way.obstacle.empty(), true);
}
