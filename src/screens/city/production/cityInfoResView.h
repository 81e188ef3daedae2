#pragma once
#include "base/records/city.h"
#include "base/records/ids.h"
#include "ui/basePanel.h"

std::string outputPerHour(double amount);  // "23,625/h"
/// Hears of boosts, looks, research and levels, which all change what the city yields.
void onOutputChange(baseView& listener, const engine::Fn<>& changed);

/// Where a resource comes from: the sum with its bonuses, and below it each building that yields some.
class cityInfoResView : public basePanel {
public:
    cityInfoResView();
    void onMessageListener() override;
    void initData(ItemId resid);
    void open(const engine::Value& record) override;

private:
    ItemId resid_ = 0;
};

/// A bonus, and its share of all.
class cityinfoResProgressBar : public baseView {
public:
    struct Bar {
        std::string title;
        double max = 0, curval = 0;
    };
    explicit cityinfoResProgressBar(engine::Body body = "cityinfoResProgressBar");
    void initData(const Bar& bar);
};

/// The sum of a resource's output, split by what adds to it.
class cityinfoResHead : public baseView {
public:
    struct Sum {
        ItemId resid = 0;
        double base = 0, total = 0, extra = 0;  // an hour; extra: what neither the base nor a bar tells
    };
    explicit cityinfoResHead(engine::Body body = "cityinfoResHead");
    void initData(const Sum& sum);
    void initProgressBar(const std::vector<cityinfoResProgressBar::Bar>& bars);
};

/// One building and its output, or what is being done to it. A tap leads to it in the city.
class cityinfoResSingle : public baseView {
public:
    struct Building {
        int64_t bid = 0, iid = 0;
        int level = 0;
        double curval = 0, addition = 0, times = 1;  // base, bonus, multiplier
        int updating = 0;                            // BUILD_STATE
    };
    explicit cityinfoResSingle(engine::Body body = "cityinfoResSingle");
    void initData(const Building& building);

private:
    void showOutput(const Building& building);
    void showWork(const std::string& text, std::string_view mark);
    void addDoubleTeXiao();
};
