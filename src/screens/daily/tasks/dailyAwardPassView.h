#pragma once
#include "ui/touchBaseView.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

/// Asks before a task is finished with fast passes, or with gold for those that are missing.
class dailyAwardPassView : public touchBaseView {
public:
    static constexpr const char* passIcon = "5105.png";
    static constexpr float titleSize = 16;  // of a button with a price in passes
    struct Param {
        int64_t gold = 0;  // the amount: passes or gold
        std::string title = "common_text_204", icon;
        bool checkGold = false;
        int taskType = 0;
    };

    dailyAwardPassView();
    void open(const engine::Value& record) override;  // {taskType}
    /// Words the question by what the bag holds.
    void askFor(int taskType, int64_t needNum);
    void initData(const std::string& message, const Param& param, bool isEnough = false);

private:
    void confirm();

    Param param_;
    bool isEnough_ = false;
    commonGoldNormalBtn& use_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_use");
};
