#pragma once
#include "app/play/flaws.h"

class basePanel;

namespace play {
/// Compares what an icon is called with the title of the screen that it opens: a thing has one name. Words on a plate say what a button
/// does, and may differ.
class Naming {
public:
    void tapped(engine::Vec2 at);
    void cameOnTop(const basePanel& panel);
    /// What is wrong with the name of the panel that came last, once.
    std::vector<Flaw> flaws();

private:
    std::string button_, name_;
    std::vector<std::string> seen_;  // all texts where he tapped: the title may name something else there, as the building of a ring
    uint64_t tappedAt_ = 0;          // step
    engine::WeakRef<engine::Node> opened_;
    std::set<engine::OwnerId> known_;
};
/// Whether one of them is the other's short form: "Settings" and "Alliance Settings".
bool isSameName(std::string_view one, std::string_view other);
}  // namespace play
