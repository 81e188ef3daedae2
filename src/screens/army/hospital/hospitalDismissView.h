#pragma once
#include "screens/army/hospital/hospitalSingle.h"
#include "ui/touchBaseView.h"

/// Sends wounded soldiers away for good.
class hospitalDismissView : public touchBaseView {
public:
    /// The best stay, and the player is told so.
    static bool mayDismiss(ItemId id);

    hospitalDismissView();
    void initData(const hospitalSingle::Wounded& wounded);
    void setTitle(std::string_view text) { child<engine::Text>("Text_title").setText(text); }
    void open(const engine::Value& record) override;  // those of the kind `id`

private:
    void choose(int64_t count);
    void ask();

    hospitalSingle::Wounded wounded_;
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_dismissslider");
    engine::Button& button_ = child<engine::Button>("Button_dismiss");
};
