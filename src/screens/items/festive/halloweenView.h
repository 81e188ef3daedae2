#pragma once
#include "base/records/items.h"
#include "engine/widget/widgets.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

/// A joke that the player is told, may vote on once, and may copy.
class halloweenView : public touchBaseView {
public:
    halloweenView();
    void open(const engine::Value& record) override;
    void initData(const Joke& jokeData);
    void onEnterPanel() override;

private:
    void copy();
    void vote(bool isGood);
    void letVote(bool may);
    void counted(bool isGood);
    void showCounts(const Joke& joke);

    Joke joke_;
    Asking vote_;
    engine::Text& des_ = child<engine::Text>("Text_des");
    engine::Text& num_ = child<engine::Text>("Text_num");
    engine::Button& good_ = child<engine::Button>("Button_good");
    engine::Button& bad_ = child<engine::Button>("Button_bad");
    engine::Button& copy_ = child<engine::Button>("Button_copy");
};
