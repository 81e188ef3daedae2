#pragma once
#include "engine/scene/node.h"

namespace engine {
/// A solid figure on bones, put together and moved by the rules of res/art/solids/NAME.json. It stands on its position.
class Solid : public Node {
public:
    static Ref<Solid> load(std::string_view name);  // null and a line in the log without such rules
    Solid();
    ~Solid() override;

    void setTurn(Vec3 degrees);  // about x, y and z, in space; its children stay flat
    Vec3 turn() const;
    int frames() const;                        // of its animation, 30 a second; 0: it has none
    void play(int from, int to, float speed);  // again and again
    /// What stands in it follows the bone. Its x axis points where the z axis of the bone does after `turn`, and is as short as it looks
    /// from here. Null: there is no such bone.
    Node* attachNode(std::string_view bone, Vec3 turn = {});

protected:
    bool tick(float dt) override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    void follow();
    struct State;
    std::unique_ptr<State> state_;
};
}  // namespace engine
