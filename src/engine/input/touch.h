#pragma once
#include "engine/input/phase.h"
#include "engine/object/fn.h"
#include "engine/scene/node.h"

namespace engine {
/// One finger (or the mouse) from its press to its end.
class Touch {
public:
    enum Mode {
        Off,
        Pass,     // what stands behind hears the touch too
        Swallow,  // nothing behind does
        Watch,    // passes, and hears a touch to its end although another captured it
        Around,   // swallows, and takes part in every touch on what stands in it: scroll views
    };
    enum Reason { Lifted, Outside, Captured, Removed };
    Vec2 start{0}, previous{0}, point{0};
    Reason reason = Lifted;
    int finger = 0;
    /// Whether it ever was farther from the press than that.
    bool dragged(float slop = 8) const { return farthest > slop; }
    /// Keeps the touch for this node; all others that hear it get it cancelled. The first to ask wins.
    void capture(Node& by);

    float farthest = 0;
};

struct TapOptions {
    float slop = 8;    // farthest way from the press that still counts
    float repeat = 0;  // seconds between calls while held, after the first half second; 0 = never
};

/// A node has one handler of each kind, replaced by the next. Binding one makes a node that was off swallow touches.
void setTouch(Node& node, Touch::Mode mode);
/// Below 0 it hears a touch before all that stands in the scene, above 0 after it; the lowest first.
void setTouchPriority(Node& node, int priority);
Touch::Mode touchMode(const Node& node);
void onTouch(Node& node, std::function<bool(Touch&, Phase)> fn);  // false on Began: refused, what stands behind is asked
/// Sees every event of the node before its listener does.
void observeTouch(Node& node, Fn<Touch&, Phase> fn);
void onTap(Node& node, Fn<Touch&> fn, TapOptions options = {});
void onHold(Node& node, float seconds, Fn<Touch&> held, Fn<> released = {});
/// A touch that begins on the node is one at that point, and moves from there on as the finger does.
void leadTouches(Node& node, std::function<Vec2()> to);
/// The mouse wheel over the node or what stands in it, in notches; false: the next one behind is asked.
void onWheel(Node& node, std::function<bool(Vec2 by)> fn);
void dropTouchHandlers(Node& node);
void cancelTouches(Node& node);            // it left or was switched off
void setFreeTaps(bool on);                 // on: a tap also counts when the finger leaves beside the list in which its node stands
const Touch& lastTouch(const Node& node);  // readable after its end
void onBack(std::function<bool()> fn);     // Escape or the phone's back key; true: handled
void onTilt(OwnerId owner, Fn<Vec3> fn);
void onShake(OwnerId owner, Fn<> fn);

/// What the window, the stage and play scripts feed in. Points are on the screen; `finger` tells several touches apart.
namespace input {
void press(Vec2 at, int finger = 0);
void move(Vec2 to, int finger = 0);
void lift(Vec2 at, int finger = 0);
void tapForPlayer(Vec2 at);  // by no finger of his
/// Asked about each press of his. A hasty one does nothing, but he may drag something from there.
void judgePresses(std::function<bool(Vec2 at)> isHasty);
/// Where his last finger left the screen. That of a hasty press doesn't count.
struct Lift {
    Vec2 at{0};
    uint64_t step = 0;
    bool isTap = false;  // also one with a slip
};
std::optional<Lift> lastLift();
/// Since the player last gave a sign of himself, by the device's clock, which goes on while it sleeps.
double secondsWithoutPlayer();
/// He has given one within two minutes. What is shown only once waits for him.
bool isPlayerThere();
void notePresence();  // he starts the game, touches it, moves the mouse over it or brings it to the front
void letGo();         // cancels all touches
void wheel(Vec2 at, Vec2 by);
void back();
void type(std::string_view text);
enum class Key { Backspace, Delete, Left, Right, Home, End, Return };
void key(Key key);
void tilt(Vec3 acceleration);
/// What a press at that point would reach, in the order in which it would hear it; first what leads it elsewhere.
std::vector<Node*> nodesAt(Vec2 point);
/// All that is in sight there and could hear a press, also behind the dark ground of a pop-up, which takes it.
std::vector<Node*> inSightAt(Vec2 point);
/// For an open text entry: gets what is typed until it gives the keyboard back with null.
struct Keyboard {
    Fn<std::string_view> typed;
    Fn<Key> pressed;
    Fn<> pressedElsewhere;
};
void giveKeyboard(Node* entry, Keyboard keyboard = {});
}  // namespace input
}  // namespace engine
