/*
 * Binds three cards of a layout and plays their turning. A click on a card's button runs pick,
 * which puts the first award on that card and starts timed actions; these lead to openOthers for
 * the other two and at last set isOver_, which the owner polls. Awards have to be set before a
 * click, since fill reads them only then.
 */
#include "screens/arena/arenaCards.h"

#include "base/text/format.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "ui/phone/picturePacks.h"
#include "ui/sound.h"

using engine::part;

ArenaCards::ArenaCards(engine::Node& screen) : screen_(screen) {
    constexpr size_t count = 3;
    for (size_t i = 0; i < count; ++i) {
        engine::Node& node = part(screen, "Node_card" + std::to_string(i + 1));
        cards_.push_back({part(node, "Node_item"), part(node, "Node_effect"), part<engine::Image>(node, "frame_kapai"),
                          part<engine::Sprite>(node, "Image_animation"), part<engine::Button>(node, "Button_choose")});
        cards_.back().choose.tag = int64_t(i + 1);
        // The handler keeps this, so the object has to stay at its address as long as the buttons
        // can be clicked.
        cards_.back().choose.onClick([this, i] { pick(i); });
    }
}

void ArenaCards::setEnabled(bool enabled) {
    // After a pick the cards stay disabled, even when the owner passes true.
    for (const Card& card : cards_) card.choose.setEnabled(enabled && !isPicked_);
}

void ArenaCards::fill(const Card& card, size_t award) const {
    // With fewer awards than cards, the rest show one piece of item 100301.
    const ItemStack item = award < awards_.size() ? awards_[award] : ItemStack{100301, 1};
    part<engine::Image>(card.face, "Image_itemBg").setFrame(publicRead::getBg(item.id));
    part<engine::Image>(card.face, "Image_itemIcon").setFrame(publicRead::getIcon(item.id));
    part<engine::Text>(card.face, "Text_figure").setText(itemDesRead::getNumByID(item.id));
    part<engine::Text>(card.face, "Text_itemCount").setText(formatnumberthousands(item.count));
}

/// The pictures of a turning card come in a pack; without it the back is squeezed twice.
void ArenaCards::pick(size_t picked) {
    using namespace engine;
    constexpr float frame = 0.1f;
    VeskDPlaySound();
    isPicked_ = true;
    setEnabled(false);
    const Card& card = cards_[picked];
    fill(card, 0);
    card.face.setVisible(false);
    float turned = 0;
    if (VeskDIsFileExistByKey("kapai")) {
        card.back.setVisible(false);
        card.flip.run(
            sequence({animate("image_kapai_%02d.png", 1, 9, frame), call([&card] { card.flip.setFrame("bg_transparent.png"); })}));
    } else {
        card.back.run(sequence({scaleXTo(0.3f, 0), scaleXTo(0.3f, 1), scaleXTo(0.2f, 0)}));
        turned = 0.8f;
    }
    card.face.run(
        sequence({delay(turned), show(), delay(1), scaleTo(0.6f, 1.2f).ease(Ease::BounceOut), scaleTo(0.6f, 1).ease(Ease::ExpoOut)}));
    // With the squeeze turned is 0.8, so the others open after 1.8 s and isOver_ follows at 2.8 s;
    // with the pack it's 1 s and 2 s.
    screen_.run(sequence({delay(turned + 1), call([this, picked] { openOthers(picked); }), delay(1), call([this] { isOver_ = true; })}));
}

void ArenaCards::openOthers(size_t picked) {
    // Awards are counted apart from cards: if the middle one was picked, the left card gets award
    // 1 and the right one award 2.
    for (size_t i = 0, award = 1; i < cards_.size(); ++i) {
        if (i == picked) continue;
        const Card& card = cards_[i];
        card.effect.setVisible(false);
        fill(card, award++);
        card.back.run(engine::sequence({engine::fadeTo(0.5f, 0), engine::call([&card] { card.face.setVisible(true); })}));
    }
}
