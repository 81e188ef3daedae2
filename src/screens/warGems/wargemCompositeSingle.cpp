#include "screens/warGems/wargemCompositeSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/warGems/gemParts.h"
#include "state/warGems/wargemResRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(wargemCompositeSingle)

wargemCompositeSingle::wargemCompositeSingle(engine::Body body) : baseView(furnished(std::move(body), "materialsCompoundSingle")) {
    for (engine::Node* upright : {&disc_, &tip_}) upright->setRotation(-node().rotation());
    if (const auto idle = VeskDCreatAnimation("nodeWargemStay")) idle_.add(idle);
    engine::observeTouch(child<engine::Button>("Button_bg"), [this](engine::Touch&, engine::Phase phase) { touch(phase); });
    VeskDSetGroup(node(), {{"Node_tip", 300}});
    tip_.setVisible(false);
    placeDisc();
    initData(0, Look::Locked);
}

void wargemCompositeSingle::initData(ItemId gem, Look look, std::optional<int64_t> held) {
    mid = gem;
    look_ = look;
    gem_.setVisible(look == Look::Filled);
    empty_.setVisible(look != Look::Filled);
    add_.setVisible(look == Look::Missing);
    lock_.setVisible(look == Look::Locked);
    child<engine::Button>("Button_bg").setEnabled(look != Look::Locked);
    setFreeEffectVisible(true);
    if (look != Look::Filled) return;
    child<engine::Image>("Sprite_icon").setFrame(wargemResRead::getIcon(gem));
    level_.setText(wargemResRead::levelText(warGemltCtrl::levelOf(gem)));
    child("Node_num").setVisible(held.has_value());
    number_.setText(formatnumberthousands(held.value_or(0)));
    child<engine::Text>("Text_tip_name").setText(wargemResRead::getName(gem));
    child<engine::Text>("Text_tip_lv").setText(wargemResRead::levelText(warGemltCtrl::levelOf(gem)));
    child<engine::Text>("Text_tip_attr").setText(wargemResRead::getAttrByID(gem));
}

/// The arm's inner end lies under the press, which stands in the middle: the disc comes nearer by half of what the arm loses.
void wargemCompositeSingle::setSingleW(float width) {
    const float shorter = getSingleW() - width;
    bar_.setSize({width - disc, bar_.size().h});
    reach_ -= shorter / 2;
    placeDisc();
}
void wargemCompositeSingle::placeDisc() {
    constexpr float underDisc = 45;
    const float y = bar_.position().y;
    bar_.setPosition({reach_ - underDisc - bar_.size().w, y});
    for (engine::Node* part : {&disc_, &tip_, &idle_}) part->setPosition({reach_, y});
}

void wargemCompositeSingle::setFreeEffectVisible(bool visible) { idle_.setVisible(visible && look_ != Look::Locked); }

/// The arm shoots out past its place and settles, while its disc turns into view.
void wargemCompositeSingle::enterAction(float delay) {
    constexpr float past = 5;
    const engine::Vec2 place = bar_.position();
    const float width = bar_.size().w;
    bar_.stopActions();
    disc_.stopActions();
    bar_.setPosition(place - engine::Vec2(width, 0));
    bar_.run(engine::sequence({engine::moveTo(0.5f * delay, place + engine::Vec2(past, 0)),
                               engine::moveTo(0.25f * delay, place - engine::Vec2(past, 0)), engine::moveTo(0.25f * delay, place)}));
    const float upright = -node().rotation();
    disc_.setRotation(upright - 180);
    disc_.setScale(0);
    disc_.setOpacity(0);
    disc_.run(engine::together({engine::rotateBy(0.5f * delay, 180), engine::scaleTo(0.5f * delay, 1), engine::fadeTo(delay, 255)}));
}

void wargemCompositeSingle::addMEffect_1() {
    if (look_ == Look::Locked) return;
    if (flash_) flash_->remove();
    flash_ = VeskDCreatAnimation("bshcSingle", false);
    if (flash_) disc_.add(flash_, 1);
}

void wargemCompositeSingle::toggleTipsPos() {
    engine::Node& plate = child("Panel_bg");
    plate.setPosition({-plate.position().x, plate.position().y});
}

void wargemCompositeSingle::touch(engine::Phase phase) {
    const bool ends = phase == engine::Phase::Ended || phase == engine::Phase::Cancelled;
    if (phase == engine::Phase::Began) tip_.setVisible(look_ == Look::Filled);
    if (ends) tip_.setVisible(false);
    if (phase != engine::Phase::Ended || look_ != Look::Missing) return;
    VeskDPlaySound();
    VeskDShowMsgBox(i18n("common_text_1404"), i18n("common_text_477"), {}, [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) gemParts::openGemShop();
    });
}
