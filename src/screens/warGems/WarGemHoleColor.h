#pragma once
#include "screens/warGems/gemParts.h"
#include "ui/touchBaseView.h"

/// Gives a hole another colour, for gold.
class WarGemHoleColor : public touchBaseView {
public:
    WarGemHoleColor();
    void open(const engine::Value& record) override;  // {lv, idx}
    void onMessageListener() override;

private:
    void initData();
    void choose(int colour);

    GemHoleRecord hole_;
    int colour_ = 0;
    std::map<int, engine::Node*> choices_;
    engine::Node& row_ = child("Node_colours");
    engine::Button& change_ = child<engine::Button>("Button_ok");
};
