/*
 * Shows the state of one message as a sign in the middle of a square, with a dot when it is
 * unread. init turns the record's network status into a look, and the setters can change the sign
 * or the dot later without a new init. A button node over the sign takes the taps; it is visible
 * only for the warning look, so that handle_ answers to failures alone.
 */
#include "screens/chat/rows/chatStatusNode.h"

#include "engine/action/action.h"
#include "engine/input/keyboard.h"
#include "screens/chat/rows/chatNodeFactory.h"

using engine::Sprite, engine::Vec2;

static const chatNodeClass state = chatNodeClass::of<chatStatusNode>({gChatNodeType::status});

chatStatusNode::chatStatusNode()
    : icon_(add(engine::create<Sprite>())),
      dot_(add(engine::create<Sprite>("icon_liaotian_dot.png"))),
      button_(add(engine::create<engine::Node>(), 1)) {
    constexpr engine::Colour red{255, 0, 0};
    // measureSize doesn't look at its record, so an empty reference will do.
    setSize(measureSize({}));
    const Vec2 middle{size().w / 2, size().h / 2};
    icon_.setPosition(middle);
    dot_.setPosition(middle);
    dot_.setColour(red);
    button_.name = "Button_status";
    button_.setSize(size());
    engine::onTap(button_, [this](engine::Touch&) { handle_(); });
    engine::setTouch(button_, engine::Touch::Pass);
    engine::observeTouch(button_, [](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began) engine::input::honourPress(touch);  // he may still be writing
    });
}

void chatStatusNode::init(const ChatRecordRef& data) {
    // Has to be set before setReadStatus, which places the dot by it.
    direction_ = data->direction;
    setNetStaus(data->netStatus);
    setReadStatus(data->readStatus);
    outline(*data);
}

void chatStatusNode::setNetStaus(int netStatus) {
    constexpr float turn = 360, perFrame = 0.25f;
    const int look = gChatNetStatus2NodeStatus(netStatus);
    // The look before may have left an endless action running, which would go on turning or
    // swapping the new sign. A stopped turn also leaves the icon at the angle it had reached,
    // hence the rotation back to 0.
    icon_.stopActions();
    icon_.setRotation(0);
    icon_.setVisible(look != gChatNodeStatus::normal);
    button_.setVisible(look == gChatNodeStatus::warning);
    if (look == gChatNodeStatus::loading) {
        icon_.setFrame("icon_circle_small.png");
        icon_.run(engine::forever(engine::rotateBy(1, turn)));
    } else if (look == gChatNodeStatus::warning) {
        icon_.setFrame("icon_warning_small.png");
    } else if (look == gChatNodeStatus::translating) {
        icon_.setFrame("icon_translation_ar.png");
        // The first frame is already set, so one round is 0.25 on it and 0.25 on the other, ending
        // on the frame where the next round begins.
        icon_.run(engine::forever(
            engine::sequence({engine::delay(perFrame), engine::call([&icon = icon_] { icon.setFrame("icon_translation_en.png"); }),
                              engine::delay(perFrame), engine::call([&icon = icon_] { icon.setFrame("icon_translation_ar.png"); })})));
    }
}

/// At the side where the message is.
void chatStatusNode::setReadStatus(int readStatus) {
    const float half = dot_.size().w / 2;
    dot_.setVisible(readStatus == gChatReadStatus::unread);
    // A dot 10 wide is centred at 65 - 5 = 60 for a message on the right, and at 5 otherwise.
    dot_.setPosition({direction_ == gChatDirection::right ? size().w - half : half, size().h / 2});
}
