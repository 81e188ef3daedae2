#pragma once
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "ui/basePanel.h"

/// The guide speaks, line by line; a tap finishes a line, the next one goes on.
class gameIdleGuideView : public basePanel {
public:
    gameIdleGuideView();
    void open(const engine::Value& record) override;  // {chapterID, msg, next: the screen that follows}
    void onEnterPanel() override;
    void initNewUI(int) {}  // there is one look
    void setMsg(const std::string& text) { setMsgs({text}); }
    void setMsgs(std::vector<std::string> lines);
    void setChapterID(int64_t id) { chapter_ = id; }
    void setEndCallBack(engine::Fn<> ended) { ended_ = std::move(ended); }

private:
    void appear();
    void speak();
    void tapped();

    std::vector<std::string> lines_;
    size_t line_ = 0;
    engine::TimerId flight_ = 0;  // until it is over
    bool speaking_ = false;
    int64_t chapter_ = 0;
    engine::Fn<> ended_;
    engine::Text& text_ = child<engine::Text>("Text_msg");
    engine::Text& next_ = child<engine::Text>("Text_next");
};
