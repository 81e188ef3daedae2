/*
 * Shows one weapon's page: its chips while they are being unlocked, or the finished figure once it
 * is merged. Messages drive it. updateChips() reads each chip's state from miraculousWeaponCtrl,
 * and setChipStatus() turns the change into colours, marks and animations. One timer follows the
 * running unlock between messages. A tap zooms a chip in, which zoomed_ records until
 * backNormalView() or the merge clears it; isRun blocks taps while the offer to unlock is pending.
 * A chip's image carries its number, from 1, as its tag, and lookups go by that.
 */
#include "screens/weapons/godEquipmentChipsView.h"

#include <random>

#include "base/constants/buildDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/prices.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/weapons/godEquipmentView.h"
#include "state/city/buildLogic.h"
#include "state/queues/queueCtrl.h"
#include "state/weapons/miraculousWeaponCtrl.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/animations.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"

namespace {
constexpr float chipZoomSeconds = 0.3f;
constexpr int unlockChoiceTag = 1;

engine::Ref<engine::Node> markChip(engine::Node& chip, engine::Ref<engine::Node> mark) {
    mark->setPosition({chip.size().w / 2, chip.size().h / 2});
    mark->setScale(0.8f);
    chip.add(mark);
    return mark;
}

void showRing(engine::Node& mark, float percent) {
    engine::part<engine::RadialBar>(mark, "Ring_progress").setPercent(percent);
    // A full circle is 100 percent, so 25 percent turns the effect by 90 degrees, to the end of
    // the arc.
    engine::part(mark, "Node_effect").setRotation(percent * 3.6f);
}

float percentDone(const Queue& queue) {
    // The queue's ottime, where set, goes before its totaltime, and at least 1 prevents a division
    // by zero. With a total of 200 and 50 remaining, the result is 75.
    const int64_t total = std::max<int64_t>(1, queue.ottime.value_or(queue.totaltime));
    return float(total - queue.remaining()) * 100 / float(total);
}

/// A war level with its progress: 3, or 3~50%.
std::string warLevelText(int castleLevel) {
    const auto war = buildLogic::isBuildWarLv(castleLevel);
    return std::to_string(war.level) + (war.progress > 0 ? "~" + std::to_string(std::lround(war.progress * 100)) + "%" : "");
}
}  // namespace

godEquipmentChipsView::godEquipmentChipsView() : baseView("godEquipmentChips") {
    int number = 0;
    for (Chip& chip : chipsArray) {
        chip.image = &child<engine::Image>("Image_chip_" + std::to_string(++number));
        chip.image->tag = number;
        // Taken before the floating starts, since the image moves from then on; floating, zooming
        // and returning all reckon from this place.
        chip.rest = chip.image->position();
        engine::onTap(*chip.image, [this, &chip](engine::Touch&) { btnChipCallBack(chip); });
        engine::setTouch(*chip.image, engine::Touch::Pass);
        startFloating(chip, 0);
    }
    figure_.setVisible(false);
}

void godEquipmentChipsView::initData(int64_t weapon) {
    weaponID = weapon;
    updateSource();
    // A merged weapon needs no chip states, so neither the timer nor the notice about unlocked
    // chips is started here.
    if (!VeskDGetCtrl<miraculousWeaponCtrl>().isWeaponMerged(weaponID)) return updateChips(false);
    chips_.setVisible(false);
    figure_.setVisible(true);
    VeskDCreatAnimation("gEAction", figure_);
}

void godEquipmentChipsView::updateSource() {
    for (const Chip& chip : chipsArray) chip.image->setFrame(miraculousWeaponltCtrl::getChipsInfo(weaponID, int(chip.image->tag)).icon);
    if (const auto* info = miraculousWeaponltCtrl::getWeaponInfo(weaponID))
        engine::part<engine::Image>(figure_, "Image_equipment").setFrame(info->icon);
}

void godEquipmentChipsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_GODEQUIP_CHIPS_UPDATE>(this, [this](auto& page) {
        if (page.index == index) backNormalView();
    });
    // Updates that come by message pass true, which allows the animations for a change; initData()
    // passes false, so a page that is just being filled shows its state at once.
    VeskDAddMessage<MESSAGE_SERVER_GODEQUIP_UNLOCK_UPDATE>(this, [this](auto& change) {
        if (change.weaponID == weaponID) updateChips(true);
    });
    // This message is matched by the type of queue and not by weapon, so every listening page
    // reads its chips again.
    VeskDAddMessage<MESSAGE_ITEM_SPEED_UP_BACK>(this, [this](auto& shortened) {
        if (gQueueTypeDef::miraculous_weapon_unlock == shortened.qtype) updateChips(true);
    });
    // Not filtered by weapon, because the merge of another one may be what this weapon waits for.
    VeskDAddMessage<MESSAGE_SERVER_GODEQUIP_MERGE_BACK>(this, [this](auto& merged) { mergeBack(merged.weaponID); });
}

void godEquipmentChipsView::checkAllChipsUnlock() const {
    // Sent with false as well as true, so a listener hears of both cases.
    const bool all = std::ranges::count(chipsArray, gWeaponChipStatus::UNLOCKED, &Chip::status) == gWeaponChipNum;
    VeskDSendMessage(MESSAGE_UI_GODEQUIP_NOTIFY_UNLOCK{weaponID, all});
}

engine::Node* godEquipmentChipsView::getChip(int64_t weapon, int chipIndex) const {
    // Numbers start at 1, so chip 1 is chipsArray[0]. Another weapon or a number out of range
    // gives null.
    return weapon == weaponID && chipIndex >= 1 && chipIndex <= gWeaponChipNum ? chipsArray[size_t(chipIndex - 1)].image : nullptr;
}

// --- The chips' states

void godEquipmentChipsView::updateChips(bool byMessage) {
    VeskDManagerRemoveTimer(id(), std::exchange(unlockTimer_, 0));  // the chip that is unlocking starts it anew
    for (Chip& chip : chipsArray) {
        const auto known = VeskDGetCtrl<miraculousWeaponCtrl>().getWeaponChipsInfo(weaponID, int(chip.image->tag));
        chip.unlockLevel = known.cityLevel;
        setChipStatus(chip, known.status, byMessage);
    }
    // Must follow the loop, since it counts the statuses just stored.
    checkAllChipsUnlock();
}

void godEquipmentChipsView::setChipStatus(Chip& chip, int status, bool byMessage) {
    using namespace gWeaponChipStatus;
    // The former status is kept to tell a real change from a repeated update.
    const int before = std::exchange(chip.status, status);
    chip.image->setColour(status == LOCKED ? engine::Colour{100, 100, 100} : engine::Colour{255, 255, 255});
    // This mark is made once and then only hidden or shown, whereas the ring for UNLOCKING is
    // removed and built anew.
    if (status == BEUNLOCK && !chip.unlockable) chip.unlockable = markChip(*chip.image, VeskDCreatAnimation("petLock"));
    if (chip.unlockable) chip.unlockable->setVisible(status == BEUNLOCK);
    if (status == UNLOCKING) showUnlocking(chip, byMessage);
    else if (chip.unlocking) std::exchange(chip.unlocking, nullptr)->remove();
    // Needs both a message and a step from one of these two, so chips that were already open when
    // the page was filled don't play it. BEUNLOCK counts too, for a chip that opens without a
    // stage of waiting.
    if (status == UNLOCKED && byMessage && (before == UNLOCKING || before == BEUNLOCK)) showOpening(chip);
    if (&chip == zoomed_) VeskDSendMessage(MESSAGE_UI_GODEQUIP_PANELTOUCH_UPDATE{true, status});
}

/// After a speed-up the ring runs to its new place before it follows the clock again.
void godEquipmentChipsView::showUnlocking(Chip& chip, bool byMessage) {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::miraculous_weapon_unlock);
    if (!queue) return;
    if (!chip.unlocking) chip.unlocking = markChip(*chip.image, engine::loadLayout("godEquipmentChipRing"));
    engine::Node& mark = *chip.unlocking;
    // Read before anything is redrawn, as the start of the run: a ring at 20 with the queue at 60
    // moves from 20 to 60 within a second.
    const float shown = engine::part<engine::RadialBar>(mark, "Ring_progress").percent(), done = percentDone(*queue);
    // Ends a run still under way, which would go on setting the ring to its older values.
    mark.stopActions();
    if (byMessage && done > shown) mark.run(engine::tween(1, shown, done, [&mark](float percent) { showRing(mark, percent); }));
    else showRing(mark, done);
    unlockTimer_ = VeskdCreateTimer(id(), [this, &chip](float) { followUnlock(chip); });
}

void godEquipmentChipsView::followUnlock(Chip& chip) {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::miraculous_weapon_unlock);
    if (queue && queue->remaining() > 0) return showRing(*chip.unlocking, percentDone(*queue));
    // Stopped before the ring is removed, since the next tick would use chip.unlocking. The status
    // stays UNLOCKING here until updateChips() reads a new one.
    VeskDManagerRemoveTimer(id(), std::exchange(unlockTimer_, 0));
    std::exchange(chip.unlocking, nullptr)->remove();
    showOpening(chip);
}

void godEquipmentChipsView::showOpening(Chip& chip) {
    // The opening can be started twice, by the clock running out and then by the message with the
    // new status; the second replaces the first.
    if (chip.opening) chip.opening->remove();
    chip.opening = markChip(*chip.image, VeskDCreatAnimation("petCarUnlock", false));
}

void godEquipmentChipsView::startFloating(const Chip& chip, float pause) {
    using namespace engine;
    static std::minstd_rand chance;
    const auto sway = [&chip](float by) { return moveTo(1, chip.rest + Vec2(0, by)); };
    // The random part, 0 to 1 second in hundredths, keeps the chips from swaying in step. It is
    // drawn once and belongs to the repeated sequence: a pause of 0.3 and a draw of 37 give 0.67
    // seconds before every round.
    chip.image->run(forever(sequence({delay(pause + float(chance() % 101) / 100), sway(5), sway(-5), sway(3), sway(-3)})));
}

// --- A tap on a chip

void godEquipmentChipsView::btnChipCallBack(Chip& chip) {
    if (isRun) return;
    VeskDPlaySound();
    // An unlocked chip gives no more than the sound; one that can be unlocked or is unlocking is
    // zoomed.
    if (chip.status == gWeaponChipStatus::LOCKED) explainLock(chip);
    else if (chip.status != gWeaponChipStatus::UNLOCKED) zoomOn(chip);
}

void godEquipmentChipsView::explainLock(const Chip& chip) const {
    // If the castle is high enough already, its level isn't what holds the chip back, so a tip and
    // a message take the place of the offer to upgrade.
    if (VeskDGetCastleLv() >= chip.unlockLevel) {
        VeskDShowMsgTip(i18n("weapon_text_21"), "", chipsArray[2].image);  // above all chips, since a hand will point at one
        return VeskDSendMessage(MESSAGE_UI_GODEQUIP_TO_BEUNLOCK_CHIP{});
    }
    VeskDShowMsgBox(i18n("weapon_text_01", {{"lv", warLevelText(chip.unlockLevel)}}), i18n("common_text_477"), {},
                    [](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        VeskDRemoveAllPanelFromManager();
                        mildGuideManager::starToUpgrade(BUILDID::CASTLE);
                    });
}

void godEquipmentChipsView::zoomOn(Chip& chip) {
    using namespace engine;
    constexpr float actMoveOffset = 30, faint = 51;
    zoomed_ = &chip;
    for (const Chip& each : chipsArray) {
        const bool isChosen = &each == &chip;
        // The others draw 30 towards the centre on both axes: a rest of (120, -80) becomes (90,
        // -50).
        const Vec2 inward{each.rest.x > 0 ? -actMoveOffset : actMoveOffset, each.rest.y > 0 ? -actMoveOffset : actMoveOffset};
        // The floating never ends by itself and would fight the move for the position.
        each.image->stopActions();
        each.image->setZ(isChosen ? 2 : 0);
        each.image->run(together({moveTo(chipZoomSeconds, isChosen ? Vec2(0) : each.rest + inward),
                                  scaleTo(chipZoomSeconds, isChosen ? 1.5f : 0.8f), fadeTo(chipZoomSeconds, isChosen ? 255 : faint)}));
    }
    VeskDSendMessage(MESSAGE_UI_GODEQUIP_PANELTOUCH_UPDATE{true, chip.status});
    if (chip.status != gWeaponChipStatus::BEUNLOCK) return;
    // Taps are ignored for the half second until the offer appears. The tag lets backNormalView()
    // cancel the wait, and it must then reset isRun itself, because the call that does so no
    // longer runs.
    isRun = true;
    node().run(sequence({delay(0.5f), call([this, chipIndex = int(chip.image->tag)] {
                             offerUnlock(chipIndex);
                             isRun = false;
                         })}),
               unlockChoiceTag);
}

void godEquipmentChipsView::offerUnlock(int chipIndex) const {
    const double seconds = double(miraculousWeaponltCtrl::getChipsInfo(weaponID, chipIndex).costTime);
    // Holds copies of the weapon and the chip's number, so the answer applies to what was offered
    // even if the page has changed by then.
    const auto unlock = [weapon = weaponID, chipIndex](int kind) {
        VeskDGetCtrl<miraculousWeaponCtrl>().reqUnlock(weapon, chipIndex, kind);
    };
    VeskDShowBuyBox({.msg = i18n("weapon_text_02"),
                     .gold = serviceFunctions::timeConvertToGold(seconds),
                     .title = i18n("weapon_btn_01"),
                     .costTime = seconds},
                    [unlock, page = index](int answer, bool) {
                        if (answer == MSGBOX_CALLBACK_YES) return unlock(gUnlockOpType::GOLD);
                        // Declining goes through messages: the first reaches backNormalView() on
                        // the page with this index, the second reports that the touch is over.
                        // After a yes the zoom stays, and the chip's new status arrives through
                        // setChipStatus().
                        VeskDSendMessage(MESSAGE_UI_GODEQUIP_CHIPS_UPDATE{page});
                        VeskDSendMessage(MESSAGE_UI_GODEQUIP_PANELTOUCH_UPDATE{false});
                    },
                    {.canBuy = true, .handleTool = [unlock](int) { unlock(gUnlockOpType::NORMAL); }, .tool = i18n("common_text_740")});
}

void godEquipmentChipsView::backNormalView() {
    using namespace engine;
    // Without a zoom nothing is done, so the floating isn't restarted needlessly.
    if (!std::exchange(zoomed_, nullptr)) return;
    for (const Chip& chip : chipsArray) {
        chip.image->stopActions();
        chip.image->setZ(0);
        chip.image->run(together({moveTo(chipZoomSeconds, chip.rest), scaleTo(chipZoomSeconds, 1.f), fadeTo(chipZoomSeconds, 255)}));
        // The pause lasts as long as the way back, so that the swaying starts when the chip has
        // reached its rest.
        startFloating(chip, chipZoomSeconds);
    }
    node().stop(unlockChoiceTag);
    isRun = false;
}

// --- The merge

void godEquipmentChipsView::mergeBack(int64_t merged) {
    const auto* info = miraculousWeaponltCtrl::getWeaponInfo(weaponID);
    if (merged == weaponID) showMerge();
    else if (info && merged == info->unlockCondition) VeskDSendMessage(MESSAGE_SERVER_GODEQUIP_UNLOCK_UPDATE{weaponID});
}

void godEquipmentChipsView::showMerge() {
    using namespace engine;
    // Clears the zoom without calling backNormalView(), whose moves back to rest would run against
    // the chips' gathering below.
    if (std::exchange(zoomed_, nullptr)) VeskDSendMessage(MESSAGE_UI_GODEQUIP_PANELTOUCH_UPDATE{false});
    for (const Chip& chip : chipsArray) {
        chip.image->stopActions();
        chip.image->run(together({moveTo(1, Vec2(0)), scaleTo(1, 0.f), fadeTo(1, 0)}));
    }
    figure_.setOpacity(0);
    figure_.setScale(0);
    figure_.setVisible(true);
    const auto chipsGone = [this] {
        chips_.setVisible(false);
        VeskDSendMessage(MESSAGE_UI_GODEQUIP_SHOWMODEL_UPDATE{});
    };
    // The delay of 1 second matches the time the chips take to shrink into the centre. Then they
    // are hidden, the model is announced, and the figure grows and fades in over another second
    // with three full turns.
    figure_.run(sequence({delay(1), call(chipsGone), together({scaleTo(1, 1.f), fadeTo(1, 255), rotateBy(1, 1080)})}));
    VeskDConfigSet(Config::godEquipmentView_index, index);
}
