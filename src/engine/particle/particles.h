#pragma once
#include "engine/scene/node.h"

namespace engine {
/// An emitter from res/particles/; a name without a file gets a modest effect drawn from its name.
class Particles : public Node {
public:
    enum class Follow { Free, Relative, Grouped };  // living particles stay in the world, follow the emitter's parent, or the emitter
    static Ref<Particles> load(std::string_view name);
    ~Particles() override;
    void restart();
    void stop();  // the living ones end by themselves
    void setFollow(Follow follow);
    void setTotal(int total);
    void setRemoveWhenDone(bool remove);
    void set(std::string_view property, float value, float spread = 0);
    int living() const;

protected:
    bool tick(float dt) override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    struct State;
    std::unique_ptr<State> state_;
};
void restartParticles(Node& root);  // of its direct children
void stopParticles(Node& root);
}  // namespace engine
