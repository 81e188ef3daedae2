#pragma once
#include "ui/touchBaseView.h"

/// The categories of looks, by gSkinFilterType.
namespace skinFilters {
/// A category's caption.
std::string captionOf(int filter);
/// Whether a look of that gSkinQuality belongs to it.
bool passes(int quality, int filter);
}  // namespace skinFilters

/// Chooses the category by which a list of looks is filtered.
class castleFilterView : public touchBaseView {
public:
    struct Choice {
        std::vector<int> filterArray;  // in the order shown
        std::optional<int> curFilterType;
        engine::Fn<int> selHandler;  // hears of another category than that one, when it is confirmed
    };
    castleFilterView();
    void init(Choice data);
    void open(const engine::Value& record) override;

private:
    void fill(engine::Node& row, int place, int filter);
    void mark(engine::Node& row);
    void confirm();

    int selFilterType_ = 0, oriFilterType_ = 0;
    engine::Fn<int> selHandler_;
    engine::Node* curSel_ = nullptr;
    engine::Node& rows_ = child("Node_rows");
    engine::Node& single_ = child("panel_single");
};
