#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/ids.h"

namespace engine { class Text; }
class commonSlider;

/// Pop-up in which the player chooses how many of one owned item to use.
class itemSingleUse : public touchBaseView {
public:
    struct Item {
        ItemId id = 0;
        int64_t count = 0;
        std::optional<int64_t> bestNum;
    };
    using UseHandler = engine::Fn<itemSingleUse&, ItemId, int64_t>;  // the chosen count

    itemSingleUse();
    void initData(const Item& item, std::optional<std::string> notice = {});
    void open(const engine::Value& record) override;
    /// Hands the chosen count to `handler` instead of using the item.
    void setHandle(UseHandler handler) { useHandler_ = std::move(handler); }

private:
    void countChanged(int64_t count);
    void use();

    Item item_;
    std::optional<std::string> notice_;
    UseHandler useHandler_;
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Button& useButton_ = child<engine::Button>("Button_use");
    engine::Text& noticeText_ = child<engine::Text>("Text_notice");
    engine::Text& mostText_ = child<engine::Text>("Text_denominator");
};
