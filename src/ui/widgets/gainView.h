#pragma once
#include "engine/text/text.h"
#include "ui/baseView.h"

/// What the player gained: the number rolls up, stands for a moment and rises away.
class gainView : public baseView {
public:
    explicit gainView(std::string_view icon);
    void open(const engine::Value& record) override;
    void playAct(int64_t change);

private:
    void riseTo(float height);
    void giveWay();
    float risen_ = 0;
    engine::Text& number_ = child<engine::Text>("Text_number");
};

class Node_powerup : public gainView {
public:
    Node_powerup() : gainView("icon_power") {}
};
class Node_EXPUp : public gainView {
public:
    Node_EXPUp() : gainView("icon_exp") {}
};
