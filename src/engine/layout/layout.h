#pragma once
#include "engine/object/fn.h"
#include "engine/scene/node.h"

namespace engine {
/// Builds res/layouts/**/NAME.xml with its timeline, which does not play yet. An unknown layout gives null and one line in the log.
Ref<Node> loadLayout(std::string_view name);
bool hasLayout(std::string_view name);

/// Keyed motion of named children, 60 frames a second from frame 0. It drives whatever tree it is given, clones too.
class Timeline : public Object {
public:
    static Ref<Timeline> load(std::string_view layout, Node& root);
    ~Timeline() override;
    void play(bool loop = false, int from = 0, int to = -1);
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
