#pragma once
#include "engine/scene/node.h"

namespace engine {
/// An emitter from res/particles/ or res/tables/emitters.csv.
/// It begins when it enters the scene.
class Particles : public Node {
public:
    enum class Follow { Free, Relative, Grouped };  // living particles stay in the world, follow the emitter's parent, or the emitter
    static Ref<Particles> load(std::string_view name);
    Particles();
    ~Particles() override;
    void restart();
    void stop();  // the living ones end by themselves
    void setFollow(Follow follow);
    void setTotal(int total);  // how many live at most
    int total() const;
    void setRemoveWhenDone(bool remove);
    void setPicture(std::string_view frame);
    /// Seconds, points and degrees: duration (below 0: without end), rate (a second; 0: as many as keep the total alive), life, speed,
    /// angle, x, y, gravityX, gravityY, radial, tangential, startSize, endSize, startSpin, endSpin, and from 0 to 1 startRed, startGreen,
    /// startBlue, startAlpha, endRed, endGreen, endBlue, endAlpha. Each particle differs from `value` by at most `spread`.
    void set(std::string_view property, float value, float spread = 0);
    int living() const;
    /// Where the living ones are, in this node's space.
    std::vector<Vec2> places() const;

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
