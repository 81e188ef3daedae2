#pragma once
#include "screens/items/gainLines.h"
#include "ui/touchBaseView.h"

namespace engine {
class Text;
}
class commonItems;
class commonPopBox;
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
    void onMessageListener() override;
    /// Hands the chosen count to `handler` instead of using the item.
    void setHandle(UseHandler handler) { useHandler_ = std::move(handler); }
    /// Fills the line that else says how much the player will have.
    void setLabelHandle(engine::Fn<engine::Text&, int64_t> handler) { labelHandler_ = std::move(handler); }
    /// How much of each resource is needed: the count follows what is still missing.
    void setNeedResCount(std::map<ItemId, int64_t> needed);
    void setBtnTitle(std::string_view title);

private:
    void countChanged(int64_t count);
    void showLines(int64_t count);
    void coverNeed();
    void use();

    Item item_;
    std::optional<std::string> notice_;
    UseHandler useHandler_;
    engine::Fn<engine::Text&, int64_t> labelHandler_;
    commonPopBox& box_;
    commonItems& picture_;
    commonSlider& slider_;
    engine::Button& useButton_ = child<engine::Button>("Button_use");
    engine::Text& mostText_ = child<engine::Text>("Text_denominator");
    engine::Text& noticeText_ = child<engine::Text>("Text_notice");
    GainLines lines_{child("Node_lines")};
};
