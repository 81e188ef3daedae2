#pragma once
#include <string>

#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class collegeScrollSingle;
class commonProgressBar;

/// The war research under way, at the foot of a screen; hidden while there is none. Its buttons open the details.
class warResearchBlock : public baseView {
public:
    explicit warResearchBlock(engine::Body body = "warResearchBlock");
    /// Only a research of that type, with the button "Details"; without a type any, with "Speed Up".
    void follow(std::string type = {});
    void onMessageListener() override;

private:
    void refresh();
    void tick();

    std::string type_;
    int64_t tid_ = 0;
    engine::TimerId countdown_ = 0;
    engine::Text& time_ = child<engine::Text>("Text_leftTime");
    collegeScrollSingle& badge_;
    commonProgressBar& bar_;
};
