#pragma once
#include "engine/time/clock.h"
#include "screens/city/buildings/cityBuildFunction.h"

/// The sign over a building that something waits there. Its type (cityBuildConstDef::topType) says of which pieces it is made; whoever
/// shows it binds their touches.
class cityBuildTop : public piecedView {
public:
    void initWithTopType(int type, const ViewNodes& groups, engine::Vec2 at = {}, bool autoDelete = false);
    struct BuildInfo {
        int64_t bid = 0, bIndex = 0;
    };
    void setBuildInfo(BuildInfo info) { buildInfo = info; }
    void setBasePos(engine::Vec2 at);
    void setTipText(std::string_view text);
    /// Stretched to `size`, when one is given.
    void setIcon(std::string_view frame, std::optional<engine::Size> size = {}, std::optional<engine::Vec2> at = {});
    void setImgBg(std::string_view frame);
    void setAutoDelete();  // goes after 9 s
    /// After `delay` seconds the townsman's reward is gone.
    void setAutoNpcRemove(float delay, engine::Fn<> callback = {});
    void startTimer();
    void stopTimer();
    virtual void updateTime() {}
    void onExitOther() override { stopTimer(); }

    int topType = 0;
    BuildInfo buildInfo;

private:
    void loadViewByTopType();
    engine::TimerId timerKey = 0;
};
