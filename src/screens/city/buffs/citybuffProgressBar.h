#pragma once
#include <variant>

#include "base/records/city.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class timerLabel;
class intetiorTrickSkill;
struct AtlantisBoost;
struct UsedAtlantisSkill;

/// A running boost: what it gives, how long it lasts, and a bar that empties meanwhile.
class citybuffProgressBar : public basePanel {
public:
    explicit citybuffProgressBar(engine::Body body = "citybuffProgressBar");
    void open(const engine::Value& record) override;  // {effect, value, seconds}: one of the remains war

    // One for each source.
    void initData(const Buff& buff);
    void initKingBattleData();
    struct Span {
        int64_t finishTime = 0, totalTime = 0;  // server time; s
    };
    void initLegendMData(const Span& span);
    struct RemainsWarBuff {
        int64_t effect = 0;                                // gBuffEffect
        std::variant<std::monostate, bool, double> value;  // a number in tenths of a per cent
        std::optional<int64_t> beginTime, endTime;
    };
    void initRemainsWarBuff(const RemainsWarBuff& buff);
    void initTrickData(const intetiorTrickSkill& skill);
    void initAtlantisOutWarBuff(const UsedAtlantisSkill& skill);
    void initAtlantisInWarBuff(const AtlantisBoost& boost);

    /// Shows or hides all its parts; the widget itself stays as it is.
    void setVisible(bool visible);
    void setValueVisible(bool visible) { value_.setVisible(visible); }
    void setMeSize(float wider);
    void setMeHeightSize(float higher);
    /// Only the remains war's tell their end.
    void setTimeEndListener(engine::Fn<> ended) { ended_ = std::move(ended); }

private:
    void run(std::function<double()> secondsLeft, int64_t total, engine::Fn<> ended = {});
    void runUntil(int64_t finishTime, int64_t total, engine::Fn<> ended = {});

    engine::Fn<> ended_;
    engine::Image& ground_ = child<engine::Image>("Image_bg");
    engine::Image& frame_ = child<engine::Image>("Image_frm");
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_progress");
    engine::Text& value_ = child<engine::Text>("Text_int");
    engine::Text& time_ = child<engine::Text>("Text_time");
    timerLabel& countdown_;
};
