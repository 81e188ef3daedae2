#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"
#include "state/player/guideCtrl.h"

/// Walks through the tutorial: dims the screen, leaves one thing open to the touch and waits until it was tapped.
class gameGuideView : public baseView {
public:
    static constexpr std::string_view darkness = "guideDarkness";  // its four sides
    gameGuideView();
    struct GuideOptions {
        std::vector<std::pair<std::string, std::string>> noticeKey;
    };  // parameters of what is said
    void startGuideWithStep(int step, GuideOptions options = {});
    void show();
    static gameGuideView* running();

    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override;
    bool takesBack() override;

private:
    void begin(const GuideStep& step);
    void follow(float seconds);
    bool awaitsAnswer(float seconds);
    void ended(int step);
    void finish();
    void setShown(bool shown);
    void say(const std::string& text);
    struct Target {
        engine::Node* node = nullptr;
        int64_t site = 0;  // of the city, where it is a building or a free place
    };
    Target findTarget() const;
    void openAround(Target place);
    bool misses(engine::Vec2 at) const;
    void tapTarget();
    static void tapAt(engine::Vec2 at);
    void tappedInTheDark(engine::Vec2 at);
    void setFree();
    bool isDark() const;
    float quietHeight(engine::Vec2 low, engine::Vec2 high) const;

    std::optional<GuideStep> step_;
    std::optional<int> wanted_;  // begins in the next frame: screens ask for steps while they are asked for targets
    GuideOptions options_;
    std::optional<int> tapped_;                // this step's target, and its answer is to come
    bool isHeld_ = false;                      // a finger is on the open place
    bool missed_ = false;                      // the finger came down beside the target, on the open place
    bool isTapping_ = false;                   // for the finger that missed
    bool isFree_ = false;                      // the back key has taken the darkness away
    float lost_ = 0, shown_ = 0, waited_ = 0;  // seconds without a target, of this step, and for the answer
    float looksOn_ = 0;                        // s for which the city shows what his last tap has brought
    engine::Node *dark_[4], *watch_;
    engine::Ref<engine::Node> hand_;
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Node& speech_ = child("Node_speech");
    engine::Node& adviser_ = child("Node_guide");
    engine::Vec2 speechFor_{0};  // the target beside which it stands
    engine::Text& text_ = child<engine::Text>("Text_msg");
};

/// Shows a step now, in the view that runs or in a new one.
void showGuideStep(int step);
