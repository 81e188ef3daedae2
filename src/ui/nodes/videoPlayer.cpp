/*
 * Plays a film fitted into a box and keeps the music paused while it runs. Each change of state
 * goes through run(), which drives the film, switches the music and then tells the listener of
 * onState(). The builders below put the player into a holder above a black panel and turn states
 * into the callbacks of their options. They hand back the player still in Ready, and a completed
 * film takes the holder away if needRemove is set.
 */
#include "ui/nodes/videoPlayer.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/sound/sound.h"

using engine::Node, engine::Ref, engine::Vec2;

static Vec2 middleOf(engine::Size size) { return Vec2(size.w, size.h) / 2.f; }

VideoPlayer::VideoPlayer(std::string_view videoFile, engine::Size size) : film_(engine::Movie::load(videoFile, false)) {
    setSize(size);
    setAnchor({0.5f, 0.5f});
    film_->setAnchor({0.5f, 0.5f});
    film_->setPosition(middleOf(size));
    // The smaller ratio keeps the whole film inside the box: 1280x720 in 1000x720 gives min(0.78,
    // 1) = 0.78, with bars above and below.
    film_->setScale(std::min(size.w / film_->size().w, size.h / film_->size().h));
    film_->onEnd([this] { run(State::Completed); });
    add(film_);
}

void VideoPlayer::run(State state) {
    const State before = std::exchange(state_, state);
    const bool plays = state == State::Playing;
    // Only a stop rewinds; after a pause this is left out.
    if (plays && before == State::Stopped) film_->setFrame(std::string(film_->frame()));  // again from its start
    if (plays) film_->play();
    else if (state != State::Completed) film_->setPaused(true);
    engine::pauseSounds(engine::SoundGroup::Music, plays);
    // Comes last, because the listener may remove the holder and this player with it.
    changed_(state);
}

// A film removed while it plays gets no further run() to let the music go on, so that happens
// here.
void VideoPlayer::onExit() {
    if (state_ == State::Playing) engine::pauseSounds(engine::SoundGroup::Music, false);
}

void VideoPlayer::addSkipButton() {
    if (skip_) return;
    skip_ = engine::create<engine::Button>();
    skip_->setFrames("btn_grey");
    skip_->setSize({130, 52});
    skip_->setTitle(i18n("common_text_1037"));
    skip_->setPosition({size().w - 80, size().h - 50});
    skip_->onClick([this] { run(State::Skipped); });
    add(skip_, 1);
}
void VideoPlayer::removeSkipButton() {
    if (skip_) std::exchange(skip_, {})->remove();
}

Ref<VideoPlayer> VeskDCreateVideoPlayerSingle(const VideoOptions& options) {
    if (options.videoFile.empty()) return nullptr;
    const engine::Size screen = engine::screenSize();
    auto holder = engine::create<Node>();
    holder->name = "videoNode";
    auto& dark = holder->add(engine::create<engine::Panel>(), 1);
    dark.name = "touchPanel";
    dark.setSize(screen);
    dark.setBackground({0, 0, 0}, 255);
    auto player = engine::create<VideoPlayer>(options.videoFile, options.displaySize.value_or(screen));
    player->name = "videoPlayer";
    player->setPosition(middleOf(screen));
    holder->add(player, 2);
    engine::onTap(dark, [raw = player.get(), tapped = options.onPanelClick](engine::Touch&) { tapped(*raw); }, {.slop = 10});
    // Raw pointers, since a Ref to the player in its own listener would keep it alive in a circle.
    player->onState([raw = player.get(), parts = holder.get(), options](VideoPlayer::State state) {
        if (state == VideoPlayer::State::Stopped) options.onStopfunc(*raw);
        if (state == VideoPlayer::State::Skipped) options.onSkipfunc(*raw);
        if (state != VideoPlayer::State::Completed) return;
        options.onCompleteFun(*raw);
        if (options.needRemove) parts->remove();
    });
    (options.parent ? *options.parent : engine::scene()).add(holder, 999);
    return player;
}

Ref<VideoPlayer> VeskDCreateVideoPlayer(const std::string& videoFile, engine::Fn<VideoPlayer&> onCompleteFun,
                                        engine::Fn<VideoPlayer&> onPanelClick, engine::Fn<VideoPlayer&> onStopfunc) {
    if (Node* old = engine::scene().find("videoNode", true)) {
        // Stopped before it is removed, so that the old film's onStopfunc is still called. This
        // happens even if the new file name is empty.
        if (auto* player = old->find<VideoPlayer>("videoPlayer")) player->stop();
        old->remove();
    }
    return VeskDCreateVideoPlayerSingle({.videoFile = videoFile,
                                         .onCompleteFun = std::move(onCompleteFun),
                                         .onPanelClick = std::move(onPanelClick),
                                         .onStopfunc = std::move(onStopfunc)});
}
