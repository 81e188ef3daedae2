#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class allianceLogSingle;
class allianceLogTimeSingle;
class timerLabel;

/// An entry of the alliance's menu: the newest line of the log, or a feature with its badge. A grey one says why it leads nowhere.
class allianceMenuSingle : public baseView {
public:
    explicit allianceMenuSingle(engine::Body body = "allianceMenuSingle");
    void onMessageListener() override;

    void initData(int type);  // ALLIANCE_MAIN_MENU_TYPE
    /// For LOG only. `isLast`: cut to one line.
    void updateLogData(const AllianceLog& log, std::string_view time, bool isLast);
    void setTouchEventCallBack(engine::Fn<int> handle) { handle_ = std::move(handle); }
    void showGuideMail(bool shown);
    float getSingleW() const { return nodeTouch.size().w; }
    float getSingleH() const { return nodeTouch.size().h; }

    int singleType = 0;
    engine::Node& nodeTouch = child("Panel_touch");

private:
    void showNoticeAsLog();
    void recount();
    void setBright(bool on);
    void showBadge(bool shown, const std::string& number);
    void setSecondLine(const std::string& line);
    void setCoolingStatus(int64_t left);
    void tapped();
    std::string refusal() const;

    engine::Fn<int> handle_;
    bool isBright_ = true;
    allianceLogSingle* logSingle_ = nullptr;
    allianceLogTimeSingle* logTimeSingle_ = nullptr;

    engine::Node& normal_ = child("Node_normal");
    engine::Image& plate_ = child<engine::Image>("Image_1");
    engine::Image& icon_ = child<engine::Image>("frame_alliance_menu");
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Text& des_ = child<engine::Text>("Text_des");
    engine::Node& badge_ = child("Sprite_green");
    engine::Text& badgeNumber_ = child<engine::Text>("Text_num");
    engine::Node& active_ = child("Node_active");
    engine::Node& cooling_ = child("Node_time");
    timerLabel& countdown_;
    const engine::Vec2 titlePlace_ = title_.position();  // above a second line
};
