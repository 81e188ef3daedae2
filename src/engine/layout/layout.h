#pragma once
#include "engine/object/fn.h"
#include "engine/scene/node.h"

namespace engine {
/// Builds res/layouts/**/NAME.xml with its timeline, which does not play yet. Layouts are authored right to left; for other languages
/// everything is mirrored on the way. An unknown layout gives null and one line in the log.
Ref<Node> loadLayout(std::string_view name);
bool hasLayout(std::string_view name);
/// Turns the keys that layouts name into texts. What it does not know it gives back as it is.
void setTextLookup(std::function<std::string(std::string_view key)> lookup);
/// Reads every file anew when it is next asked for.
void forgetLayouts();

/// Keyed motion of named children, 60 frames a second from frame 0. It drives whatever tree it is given, clones too.
class Timeline : public Object {
public:
    /// Becomes the timeline of `root`; null when the layout has none.
    static Ref<Timeline> load(std::string_view layout, Node& root);
    ~Timeline() override;
    /// The same for another tree, at rest.
    Ref<Timeline> copyFor(Node& root) const;
    void play(bool loop = false, int from = 0, int to = -1);  // -1: the last frame
    void playByItself(bool loop);                             // the whole, now and in every copy
    void holdAt(int frame);
    void setPaused(bool paused);
    void setSpeed(float speed);
    int frame() const;
    void onEvent(Fn<const std::string&> fn);
    void onEnd(Fn<> fn);
    /// For the node that it drives: false when it rests.
    bool advance(float dt);

private:
    Timeline();
    template <class T, class... A>
    friend Ref<T> create(A&&... args);
    struct State;
    std::unique_ptr<State> state_;
};
}  // namespace engine
