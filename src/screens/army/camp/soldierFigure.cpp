/*
 * Shows one entry in one of three ways: a looping figure in the holder, a still portrait, or a
 * floating trap with an effect. initData stops the portrait's old actions, picks the way and greys
 * what cannot be trained. Portrait and holder take turns being visible, and positions are computed
 * from the places stored at construction, so repeated calls do not add up. The first one shown
 * also gets an entrance.
 */
#include "screens/army/camp/soldierFigure.h"

#include "base/constants/armyDef.h"
#include "base/constants/factionDef.h"
#include "screens/army/camp/eliteSoldiersDef.h"
#include "state/army/armyltCtrl.h"
#include "state/army/troopIds.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"

REGISTER_VIEW(soldierFigure)

using engine::Vec2;

soldierFigure::soldierFigure(engine::Body body) : baseView(furnished(std::move(body), "soldierFigure")) { holder_.setVisible(false); }

void soldierFigure::initData(const armyLogic::Trainable& entry) {
    entry_ = entry;
    const bool shines = entry.isStarArmy && entry.iscantrain;
    // Elite soldiers move even before they can be trained; star soldiers need to be trainable as
    // well.
    const bool moves = armyltCtrl::getSoldierType(entry.armyid) == gSoldierType::SOLDIER_TYPE_ELITE || shines;
    // The light is made once, when first needed, and afterwards is just shown or hidden.
    if (shines && star_.children().empty())
        if (const auto light = VeskDCreatAnimation("animationArmyStarBase")) star_.add(light);
    star_.setVisible(shines);
    // A trap floats forever, so its movement must end here before the portrait is placed for the
    // next entry.
    portrait_.stopActions();
    if (serviceFunctions::isTrapID(entry.armyid)) showTrap();
    else if (moves) showMoving();
    else showPortrait();
    // Either of the two may be the visible one, so both get the same state.
    portrait_.setGrey(!entry.iscantrain);
    holder_.setGrey(!entry.iscantrain);
}

// --- Who moves

void soldierFigure::showMoving() {
    // The same soldier is already in the holder: showing it again keeps the animation running
    // instead of loading and restarting it.
    if (held_ == entry_.armyid) {
        portrait_.setVisible(false);
        holder_.setVisible(true);
        return;
    }
    const auto spine = eliteSoldiersDef::getSpineOf(entry_.armyid);
    // No row in the table, so the portrait stands in. held_ is left alone, since the holder still
    // contains the earlier figure.
    if (!spine.figure) return showPortrait();
    held_ = entry_.armyid;
    portrait_.setVisible(false);
    // Hidden until the delayed call below, so that the figure is not seen during its first 0.05
    // seconds.
    holder_.setVisible(false);
    holder_.removeChildren();
    holder_.setScale(spine.scale);
    holder_.add(spine.figure);
    spine.figure->play("animation", true);
    // Drops a delayed call still waiting for the previous figure. It holds a bare pointer to it,
    // and that figure has just been taken out of the holder.
    holder_.stopActions();
    holder_.run(engine::sequence({engine::delay(0.05f), engine::call([this, figure = spine.figure.get()] {
                                      holder_.setVisible(true);
                                      soldierEnterAct(*figure);
                                  })}));
}

// --- Who stands

void soldierFigure::showPortrait() {
    holder_.stopActions();
    holder_.setVisible(false);
    portrait_.setVisible(true);
    portrait_.setFrame(armyDesRead::getPortrait(entry_.armyid));
    // Scale and offset belong to the building and level, with a separate pair for the Byzantine
    // faction.
    const auto suit = armyDesRead::getArmySuitConfig(armyDesRead::getBuildID(entry_.armyid), armyLogic::getArmyLV(entry_.armyid));
    const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
    portrait_.setScale(byzantine ? suit.scale_bzt : suit.scale);
    portrait_.setPosition(home_ + (byzantine ? suit.offset_bzt : suit.offset));
    // Puts the pedestal back, since a trap raises it by 40.
    base_.setPosition(basePlace_);
    soldierEnterAct(portrait_);
}

// --- Traps

void soldierFigure::showTrap() {
    constexpr float height = 20, seconds = 5;
    holder_.setVisible(false);
    portrait_.setVisible(true);
    portrait_.setFrame(armyDesRead::getPortrait(entry_.armyid));
    portrait_.setScale(0.9f);
    portrait_.setAnchor({0.5f, 0.3f});  // its feet touch the pedestal
    portrait_.setPosition(home_ + Vec2(-10, 100));
    base_.setPosition(basePlace_ + Vec2(0, 40));
    addTrapEffectByArmyType();
    soldierEnterAct(portrait_);
    // Up 20 in five seconds and down 20 in the next five: each round ends where it began, so the
    // trap does not drift.
    portrait_.run(engine::forever(engine::sequence({engine::moveBy(seconds, {0, height}), engine::moveBy(seconds, {0, -height})})));
}

void soldierFigure::addTrapEffectByArmyType() {
    struct Effect {
        int kind;
        std::string_view plist;
        struct {
            Vec2 scale, pos;
        } levels[5];
    };
    static constexpr Effect effects[] = {
        {gSoldierType::TRAP_TYPE_WOOD,
         "et_gunmu_display_01.plist",
         {{{1, 1}, {0, -65}}, {{1.5f, 1.5f}, {0, -60}}, {{2, 1.6f}, {0, -65}}, {{2, 2}, {-20, -45}}, {{2.3f, 2.3f}, {0, -40}}}},
        {gSoldierType::TRAP_TYPE_ARROW,
         "et_huojian_display_01.plist",
         {{{1, 1}, {58, -30}}, {{1.2f, 1.2f}, {50, -30}}, {{1.5f, 1.5f}, {50, -32}}, {{1.8f, 1.8f}, {50, -40}}, {{2, 2}, {50, -40}}}},
        {gSoldierType::TRAP_TYPE_STONE,
         "et_luoshi_display_01.plist",
         {{{1.8f, 1}, {-10, -85}}, {{2, 1.5f}, {0, -75}}, {{2, 2}, {0, -60}}, {{2.5f, 2}, {-10, -55}}, {{3, 2}, {0, -60}}}},
    };
    constexpr std::string_view name = "parNode_trap";
    // The effect hangs on the portrait, which is reused, so the previous one must go or they would
    // pile up.
    if (auto* before = portrait_.find(name, true)) before->remove();
    const auto* found = std::ranges::find(effects, armyLogic::getArmyTypeByID(entry_.armyid), &Effect::kind);
    // The last digit of the id is the level: an id ending in 3 takes levels[2]. A 0, or anything
    // above 5, gets no effect.
    const auto level = size_t(entry_.armyid % 10);
    if (found == std::end(effects) || level < 1 || level > std::size(found->levels)) return;
    const auto& [scale, pos] = found->levels[level - 1];
    const auto effect = VeskDCreateEffectNode({{.plist = found->plist, .pos = pos, .scale = scale}});
    effect->name = name;
    effect->setPosition({portrait_.size().w / 2, portrait_.size().h / 2});
    portrait_.add(effect, 2);
}

/// The first one comes in a little larger, and comes to rest as it would have as a later one.
void soldierFigure::soldierEnterAct(engine::Node& target) {
    // The flag is cleared as it is read, so later calls return here.
    if (!std::exchange(isOpen_, false)) return;
    constexpr float seconds = 0.3f;
    // The current scale is taken as the final one, so callers must set it beforehand. A trap at
    // 0.9 starts at 1.1 and shrinks back.
    const Vec2 rest = target.scale();
    target.setScale(rest + Vec2(0.2f));
    target.run(engine::scaleTo(seconds, rest));
    base_.stopActions();
    base_.setScale(1.1f);
    base_.run(engine::scaleTo(seconds, 1));
}
