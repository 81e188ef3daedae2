#include "ui/animations/animationMailGainItems.h"

#include "base/text/format.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "ui/mainScene.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(animationMailGainItems)

animationMailGainItems::animationMailGainItems() : basePanel("animationMailGainItems") {
    isHidePrePanel = false;
    isNews = true;
    engine::setTouch(node(), engine::Touch::Off);
    template_.setVisible(false);
}

void animationMailGainItems::open(const engine::Value&) {
    std::vector<GainedItem> items;
    for (const ItemId id : {300101, 300102, 300103, 300201, 300202, 500301, 500501})
        items.push_back({id, id % 100 * 5, {}, id % 2 ? 1 : 2});
    initView(std::move(items));
}

std::vector<engine::Vec2> placesOfGained(size_t count) {
    constexpr float apart = 100, perRow = 4;
    const float lowest = engine::screenSize().h / 2 + 200, rows = std::ceil(float(count) / perRow);
    std::vector<engine::Vec2> places;
    for (size_t i = 0; i < count; ++i) {
        const float row = std::floor(float(i) / perRow), inRow = std::min(perRow, float(count) - row * perRow),
                    column = float(i) - row * perRow;
        places.push_back({(engine::screenSize().w - apart * inRow) / 2 + apart * (column + 0.5f), lowest + apart * (rows - 1 - row)});
    }
    return places;
}

engine::Ref<engine::Node> animationMailGainItems::makeTile(const GainedItem& item) const {
    const engine::Ref<engine::Node> tile = template_.clone();
    tile->setVisible(true);
    static_cast<engine::Image&>(*tile).setFrame(item.quality ? publicRead::getBgByQuality(*item.quality) : publicRead::getBg(item.iid));
    if (auto* picture = tile->find<engine::Image>("Image_item")) picture->setFrame(publicRead::getIcon(item.iid));
    if (auto* figure = tile->find<engine::Text>("Text_figure")) figure->setText(itemDesRead::getNumByID(item.iid));
    if (auto* count = tile->find<engine::Text>("Text_num")) count->setText(timesText(item.itemCount));
    if (auto* rate = tile->find<engine::Text>("text_rate")) rate->setText(timesText(item.rate)), rate->setVisible(item.rate > 1);
    return tile;
}

void animationMailGainItems::initView(std::vector<GainedItem> itemList, std::optional<engine::Vec2> outpos) {
    constexpr size_t most = 12;
    if (itemList.empty()) return closePanel();
    itemList.resize(std::min(itemList.size(), most));
    const auto places = placesOfGained(itemList.size());
    for (size_t i = 0; i < itemList.size(); ++i) {
        const engine::Ref<engine::Node> tile = makeTile(itemList[i]);
        tile->setPosition({engine::screenSize().w / 2, engine::screenSize().h / 2});
        tile->setScale(0.1f);
        template_.parent()->add(tile);
        scaleOut(*tile, places[i], outpos.value_or(engine::Vec2{VeskDFPosX(450), 30}));
    }
    VeskDPlaySound("uicontrol", 4);
}

/// By the back key, which is meant for what lies below.
void animationMailGainItems::close(engine::Node*, engine::Phase) {
    closePanel();
    if (MainScene* scene = MainScene::running()) scene->goBack();
}

/// Into its place, and on from there.
void animationMailGainItems::scaleOut(engine::Node& tile, engine::Vec2 place, engine::Vec2 out) {
    tile.run(engine::sequence({
        engine::together({engine::moveTo(0.5f, place).ease(engine::Ease::BackOut), engine::scaleTo(0.5f, 1).ease(engine::Ease::BackOut)}),
        engine::delay(0.55f),
        engine::call([this, &tile, out] { scaleIn(tile, out); }),
    }));
}

void animationMailGainItems::scaleIn(engine::Node& tile, engine::Vec2 out) {
    const engine::Vec2 place = tile.position(), aside{VeskDFSign(-50.f), 100}, far{VeskDFSign(-150.f), 0};
    tile.run(engine::sequence({
        engine::together({engine::bezierTo(0.5f, place + aside, place + far, out).rate(2),
                          engine::sequence({engine::delay(0.25f), engine::scaleTo(0.25f, 0.5f)})}),
        engine::call([this] { closePanel(); }),
    }));
}
