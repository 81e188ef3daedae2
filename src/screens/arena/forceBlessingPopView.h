#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// The player's blessings in one arena, what all who fight there gain, and a draw of new blessings.
class forceBlessingPopView : public touchBaseView {
public:
    forceBlessingPopView();
    void initData(std::optional<int> bType);
    void open(const engine::Value& record) override;  // {battleType}
    void onMessageListener() override;

private:
    int64_t price() const;
    void showPrice(int drawn);
    void showBlessings();
    void draw();
    void request();

    int bType_ = 0;
    bool wasFree_ = false;  // the last draw: whoever goes on tapping is asked before he pays
    engine::Button& button_ = child<engine::Button>("btnRefresh");
    engine::Node& priceGroup_ = child("node_gold");
};
