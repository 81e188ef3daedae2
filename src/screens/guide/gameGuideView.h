#pragma once
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "state/guide/guideCtrl.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

class LessonTarget;

/// Walks through the tutorial: dims the screen, leaves one thing open to the touch and waits until it was tapped.
class gameGuideView : public baseView {
public:
    static constexpr std::string_view darkness = "guideDarkness";  // its four sides
    gameGuideView();
    void startGuideWithStep(int step, std::vector<TextParameter> ofItsWords = {});
    void show();
    static gameGuideView* running();
    /// The step that he sees in the dark, or that is about to begin: whoever asks whether he is led hears this.
    std::optional<int> getLeadingStep() const;

    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override;
    bool takesBack() override;

private:
    /// How far the player is with a step.
    enum class State {
        Shown,    // he can tap what it points at
        Touched,  // his finger is on it
        Awaited,  // he has tapped it, and its answer is to come
        Admired,  // the city shows for a moment what his tap has brought
        Free,     // he has left the lesson; the hand stays until he goes elsewhere, and nothing follows
    };
    void enter(State state);
    void begin(int number);
    void follow(float seconds);
    void pointOut(float seconds);
    void awaitScreen(float seconds);
    void await();
    void passOver();
    void ended(int step);
    void finish();
    bool touched(engine::Touch& touch, engine::Phase phase);
    void tapFor(engine::Touch& touch, const LessonTarget& target);
    void tappedInTheDark(engine::Vec2 at);
    void setFree();

    bool isDark() const { return step_ && !step_->passing && state_ != State::Free; }
    void draw(const LessonTarget& target);
    void darkenAround(const engine::Rect& open);
    void frame(const engine::Rect& open);
    void lookAt(const engine::Rect& open);
    void speakBeside(const engine::Rect& open);

    std::optional<int> wanted_;  // begins in the next frame: screens ask for steps while they are asked for targets
    std::vector<TextParameter> ofItsWords_;
    std::optional<GuideStep> step_;
    State state_ = State::Shown;
    Asking asked_;                              // by his tap
    float shown_ = 0, inState_ = 0, lost_ = 0;  // seconds of the step in sight, of its state, and without what it points at
    bool isSeen_ = false;                       // what of it is there, and not only its touches
    engine::Node *dark_[4], *watch_;
    std::optional<engine::Rect> pointed_;  // by the hand
    engine::Node* hand_;
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Node& speech_ = child("Node_speech");
    engine::Node& adviser_ = child("Node_guide");
    engine::Vec2 speechFor_{0};  // the foot of the target beside which it stands, and the screen's height
    engine::Text& text_ = child<engine::Text>("Text_msg");
};

/// Shows a step now, in the view that runs or in a new one.
void showGuideStep(int step, std::vector<TextParameter> ofItsWords = {});
