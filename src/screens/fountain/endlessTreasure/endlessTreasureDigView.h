#pragma once
#include "engine/widget/widgets.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "ui/touchBaseView.h"

/// One treasure: what it may give, and all that can be done with it and with the running dig.
class endlessTreasureDigView : public touchBaseView {
public:
    endlessTreasureDigView();
    void open(const engine::Value& record) override;
    void initData(int index, const EndlessTreasure& data);
    void onMessageListener() override;

private:
    void updateData(bool isReward = false);
    void suitView();
    void initView();
    void showAwards();
    void showReady();
    void showQueueSection(bool joins, std::string_view description, const std::string& waiting);
    void showDig(std::string_view text, std::string_view time, std::string_view bar, const std::string& name);

    void btnDigClick();
    void btnJoinClick();
    void btnStopClick();
    void btnDeleteClick();
    void btnSpeedClick();
    void btnChooseClick(int choice);
    bool isLong() const;
    int status() const { return data_.status; }
    engine::Text& text(std::string_view name) { return child<engine::Text>(name); }

    int index_ = 1;
    EndlessTreasure data_;
    bool isUnableDig_ = false, isUnableQueue_ = false;
    bool isSelected_ = false;  // a reward, as long as the view stands
    int selectIndex_ = 1;
    bool isJoin_ = true;  // else its button takes the waiting treasure out
    engine::Button& dig_ = child<engine::Button>("Button_dig");
    engine::Button& join_ = child<engine::Button>("Button_join");
    engine::Node& select_ = child("Image_select");
};
