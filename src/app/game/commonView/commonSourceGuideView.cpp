#include "app/game/commonView/commonSourceGuideView.h"

#include "app/common/helpers/navigation.h"
#include "app/common/helpers/sound.h"
#include "app/common/text/i18n.h"
#include "app/game/commonUIWidget/commonItems.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/viewClass.h"
#include "engine/scene/part.h"
#include "state/items/backpackCtrl.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(commonSourceGuideView)

commonSourceGuideView::commonSourceGuideView() : touchBaseView("commonSourceGuideView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("source_text_title"));
    single_.setVisible(false);
    list_.setSingleCreate([this] {
        auto row = single_.clone();
        row->setVisible(true);
        return row;
    });
}

void commonSourceGuideView::open(const engine::Value& record) { initWithItemID(record.value("itemID", ItemId{300103})); }

void commonSourceGuideView::initWithItemID(ItemId itemID) {
    item_.initData({itemID, VeskDGetCtrl<backpackCtrl>().getItemCount(itemID)});
    name_.setText(publicRead::getName(itemID));
    show(jumpDesRead::getSources(itemID));
}

void commonSourceGuideView::init(const std::vector<int64_t>& sourceIds) {
    item_.node().setVisible(false);
    std::vector<jumpDesRead::Source> sources;
    for (const int64_t id : sourceIds)
        if (const auto* source = jumpDesRead::getGuide(id)) sources.push_back(*source);
    show(std::move(sources));
}

void commonSourceGuideView::show(std::vector<jumpDesRead::Source> sources) {
    list_.updateScrollView({500, 92}, std::move(sources),
                           [this](engine::Node& row, const jumpDesRead::Source& source) { fill(row, source); });
    list_.setEnabledFollowHeight();
}

void commonSourceGuideView::fill(engine::Node& row, const jumpDesRead::Source& source) {
    const std::string obstacle = VeskDWhyNotToSource(source);
    engine::part<engine::Image>(row, "Image_icon").setFrame(source.icon);
    engine::part<engine::Text>(row, "Text_des").setText(i18n(source.des));
    auto& why = engine::part<engine::Text>(row, "Text_why");
    why.setText(obstacle);
    why.setVisible(!obstacle.empty());
    auto& button = engine::part<engine::Button>(row, "Button_go");
    button.setTitle(i18n("common_text_477"));
    button.setVisible(obstacle.empty());
    button.onClick([this, source] {
        const engine::Ref<commonSourceGuideView> self = this;
        VeskDPlaySound();
        closePanel();
        VeskDJumpBySource(source);
    });
    row.setGrey(!obstacle.empty(), true);
}
