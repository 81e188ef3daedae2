#include "screens/daily/login/rewardDetailView.h"

#include "base/constants/gameIDDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/descriptions/publicRead.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(rewardDetailView)

rewardDetailView::rewardDetailView() : touchBaseView("rewardDetailView") {
    setBackGround(255 / 2.f);
    enableTouchCloseSelf = true;
    pattern_.remove();
    receive_.setVisible(false);
}

void rewardDetailView::open(const engine::Value& record) {
    std::vector<int64_t> list;
    const engine::Value given = record["list"];
    for (const engine::Value& number : given.items()) list.push_back(number.whole().value_or(0));
    initData(list.empty() ? std::vector<int64_t>{gIDDef::GOLD, 100, gIDDef::FOOD, 50000} : list);
    if (const int status = record.value("status", 0); status >= noReach && status <= canReceive) {
        setHandle([] {});
        setBtnStatus(Status(status));
    }
}

void rewardDetailView::initData(const std::vector<int64_t>& list) {
    constexpr float rowHeight = 80, buttonRoom = 85, edge = 14;
    rows_.removeChildren();
    if (list.size() % 2) return engine::log(engine::LogLevel::Warning, "rewards", "a list of rewards ends in an id without a count");
    const float width = band_.size().w, height = rowHeight * float(list.size() / 2);
    band_.setSize({width, height + buttonRoom});
    engine::Node& ground = child("Image_ground");
    ground.setSize({ground.size().w, height + 2 * edge});
    for (size_t pair = 0; pair < list.size() / 2; ++pair) {
        const ItemId id = list[2 * pair];
        engine::Node& row = rows_.add(pattern_.clone());
        row.setPosition({pattern_.position().x, height - rowHeight * float(pair + 1)});
        engine::part<engine::Image>(row, "Image_quality").setFrame(publicRead::getBg(id));
        engine::part<engine::Image>(row, "Image_item").setFrame(publicRead::getIcon(id));
        engine::part<engine::Text>(row, "Text_name").setText(publicRead::getName(id));
        engine::part<engine::Text>(row, "Text_count").setText(timesText(list[2 * pair + 1]));
        engine::part(row, "Image_line").setVisible(2 * pair + 2 < list.size());
    }
}

void rewardDetailView::setHandle(engine::Fn<> claimed) {
    enableTouchCloseSelf = false;
    receive_.setVisible(true);
    receive_.onClick([this, claimed = std::move(claimed)] {
        VeskDPlaySound();
        claimed();
        closePanel();
    });
}

void rewardDetailView::setBtnStatus(Status status) {
    receive_.setTitle(i18n(status == received ? "common_text_1892" : "common_text_1146"));
    setUsable(receive_, status == canReceive);
}
