#pragma once
#include "engine/scene/node.h"

namespace engine {
/// A whole engine without a window, its clock moved by hand.
class Stage {
public:
    explicit Stage(float height = 960, std::string language = "ar");
    ~Stage();
    void steps(int count = 1);
    void tap(Node& node);
    void drag(Vec2 from, Vec2 to, float seconds = 0.2f);
    void type(std::string_view text);
    Node& root();
    std::vector<std::string> texts() const;  // what stands on the screen, in drawing order
    bool screenshot(std::string_view file);
};
}  // namespace engine
