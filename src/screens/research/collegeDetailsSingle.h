#pragma once
#include <memory>

#include "base/constants/queueTypeDef.h"
#include "base/records/research.h"
#include "engine/widget/widgets.h"
#include "ui/dialogs/resourceBuyView.h"

class timerLabel;

/// One requirement of a research, with a tick or a cross and, while it is unmet, a button that leads to where it is met. It knows
/// nothing of the pop-up that lists it, so the statue's crafts use it too.
class collegeDetailsSingle : public baseView {
public:
    static constexpr float height = 66;
    /// What all resource rows of one list need together: the resource shop closes when he has it.
    using ResNeedList = std::shared_ptr<std::vector<resourceBuyView::ResNeed>>;

    collegeDetailsSingle();
    // One for each TECHNOLOGY_SINGLE_TYPE.
    void initData(const TechnologyDetails::Building& need, int singleType);  // BUILD or STAR
    void initData(const TechnologyDetails::Tech& need, int64_t queueType);
    void initData(const TechnologyDetails::Resource& cost, int singleType, ResNeedList resNeedList = {});  // RES or WAR
    void initRunning(int64_t technologyID, int64_t queueType = gQueueTypeDef::technology_upgrade_queue);   // QUEUE

    void setTechHandle(engine::Fn<int64_t> handle) { techHandle_ = std::move(handle); }
    /// Shows a resource's cost after the lucky blessing, or no longer. Gives the cost that applies.
    int64_t luckyBlessOpen(bool open);
    /// Shows the tick or the cross. False: the record says otherwise, and all screens of research read theirs again.
    bool updateState(bool met);

private:
    engine::Text& begin(const char* part, bool isMet, const char* caption, engine::Fn<> jump);
    void showIcon(std::string_view frame);
    void showMet(bool met);
    void showResource();
    void checkResource();
    int64_t costThatApplies() const;

    bool isContentmented_ = false;
    TechnologyDetails::Resource cost_;
    ResNeedList resNeedList_;
    engine::Fn<int64_t> techHandle_;
    engine::Node* part_ = nullptr;  // the one that shows
    engine::Text* text_ = nullptr;  // in it, what takes the colour of the state
    engine::Button& jump_ = child<engine::Button>("Button_jump");
    engine::Image& state_ = child<engine::Image>("Image_state");
    engine::Text& total_ = child<engine::Text>("Text_total");
    engine::Text& need_ = child<engine::Text>("Text_need");
    engine::Text& lucky_ = child<engine::Text>("Text_lucky");
    engine::Node& strike_ = child("Image_luckLine");
};
