#pragma once
#include "engine/widget/widgets.h"
#include "screens/alliance/logFeed.h"
#include "ui/baseView.h"
#include "ui/widgets/lists/LoadMoreLine.h"

class allianceLogSingle;
class allianceLogTimeSingle;
class allianceMenuSingle;

/// The body of the alliance's main screen: the menu of its features, or its log.
class allianceMainScroll : public baseView {
public:
    explicit allianceMainScroll(engine::Body body = "allianceMainScroll");
    ~allianceMainScroll() override;
    void onMessageListener() override;
    bool takesBack() override;

    /// Hears of each switch: true for the menu.
    void setHandle(engine::Fn<bool> handle) { handle_ = std::move(handle); }
    void showMenu();
    void showLog();
    /// Does what that entry does, shown or not.
    void menuCallBack(int type);

    std::vector<engine::Ref<allianceMenuSingle>> tableMainSingle;  // the log's entry first

private:
    void fitToScreen() override;
    void setMode(bool isMenu);
    void initMenuOnScroll();
    void showNewestEntry();
    void placeMenu();
    void removeEntriesFrom(size_t position);
    void initGuideMail();
    void openTreasure();

    engine::ListSource logSource();
    engine::Size measure(LogFeed::Item& item);
    void logArrived();
    void logChanged();
    void refreshLog(engine::ScrollView::Hold hold);
    void logCallBack(const AllianceLog& entry);

    bool isMainScrollShow_ = true;
    bool hasLog_ = false;  // its first answer may have been lost
    engine::Fn<bool> handle_;
    LogFeed feed_;
    engine::Ref<allianceLogSingle> measuredRow_;  // never shown
    engine::Ref<allianceLogTimeSingle> measuredHeader_;

    engine::ScrollView& menu_ = child<engine::ScrollView>("ScrollView_alliance");
    engine::VirtualList& log_ = child<engine::VirtualList>("ScrollView_log");
    engine::Button& closeLog_ = child<engine::Button>("Button_closeLog");
    LoadMoreLine more_;
};
