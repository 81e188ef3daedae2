#pragma once
#include "engine/animation/animation.h"
#include "engine/widget/widgets.h"

// Films over the screen.

/// Plays one film. The music waits while it runs.
class VideoPlayer : public engine::Node {
public:
    enum class State { Ready, Playing, Paused, Stopped, Skipped, Completed };
    VideoPlayer(std::string_view videoFile, engine::Size size);
    void play() { run(State::Playing); }
    void pause() { run(State::Paused); }
    void resume() { run(State::Playing); }
    void stop() { run(State::Stopped); }
    void addSkipButton();
    void removeSkipButton();
    bool isAddBtn() const { return skip_ != nullptr; }
    State state() const { return state_; }
    void onState(engine::Fn<State> fn) { changed_ = std::move(fn); }

protected:
    void onExit() override;

private:
    void run(State state);
    engine::Ref<engine::Movie> film_;
    engine::Ref<engine::Button> skip_;
    State state_ = State::Ready;
    engine::Fn<State> changed_;
};

struct VideoOptions {
    std::string videoFile;
    engine::Fn<VideoPlayer&> onCompleteFun, onPanelClick, onStopfunc, onSkipfunc;  // onPanelClick: a tap beside the film
    engine::Node* parent = nullptr;                                                // default: the running scene
    bool needRemove = true;                                                        // when it has come to its end
    std::optional<engine::Size> displaySize;                                       // default: the whole screen
};
/// Sets a film up; the caller plays it. Null without a file.
engine::Ref<VideoPlayer> VeskDCreateVideoPlayerSingle(const VideoOptions& options);
/// The same over the running scene, in place of one that is there.
engine::Ref<VideoPlayer> VeskDCreateVideoPlayer(const std::string& videoFile, engine::Fn<VideoPlayer&> onCompleteFun = {},
                                                engine::Fn<VideoPlayer&> onPanelClick = {}, engine::Fn<VideoPlayer&> onStopfunc = {});
