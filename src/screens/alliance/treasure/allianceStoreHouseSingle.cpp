/*
 * Fills one cell for a treasure chest: the box with its light or the owner's head, the rewards, a
 * line about the time and a button. initData copies the record into record_, from which the show
 * methods read, so a cell can be filled again for another chest. Their order matters: showChest
 * hides the helper that showTip may show again, and showTip starts the countdown to which
 * showButton ties a falling price. The two actions at the end only move the card and its flashes
 * and change no data.
 */
#include "screens/alliance/treasure/allianceStoreHouseSingle.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/wholeDefine.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "state/alliance/treasure/allianceTreasureltCtrl.h"
#include "state/alliance/treasure/digs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/rewardTiles.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceStoreHouseSingle)

namespace {
// The pieces of top go into Node_effect_box_t, those of bottom into Node_effect_box_b; either may
// be empty.
struct ChestLight {
    std::vector<EffectPiece> top, bottom;
};
// Null for a quality without lights. The map is static, so the pointer stays valid after the
// return.
const ChestLight* lightOf(int quality) {
    using namespace gQualityDef;
    static const std::map<int, ChestLight> lights = {
        {WHITE, {{{.plist = "et_whitebx_01.plist", .pos = {-11, 7}}}, {}}},
        {GREEN,
         {{{.plist = "et_greenbx_03.plist", .pos = {-8, 0}, .scale = engine::Vec2(1.2f), .rotate = 1.92f}},
          {{.plist = "et_greenbx_01.plist", .pos = {-8, -2}, .scale = engine::Vec2(2.354f)},
           {.plist = "et_greenbx_02.plist", .pos = {-13, 6}, .scale = engine::Vec2(2.05f), .rotate = 104.91f}}}},
        {BLUE,
         {{{.plist = "et_bluebx_03.plist", .pos = {-8, 8}, .scale = engine::Vec2(1.2f), .rotate = -179.81f},
           {.plist = "et_bluebx_04.plist", .pos = {-7, 10}, .scale = engine::Vec2(1.2f)}},
          {{.plist = "et_bluebx_01.plist", .pos = {-1, -2}, .scale = {2.745f, 2.7f}},
           {.plist = "et_bluebx_02.plist", .pos = {1, -7}, .scale = engine::Vec2(2.554f)}}}},
        {PURPLE,
         {{{.plist = "et_purpsebx_03.plist", .pos = {-3, 3}, .scale = {1.214f, 1.266f}},
           {.plist = "et_purpsebx_04.plist", .pos = {-11, 2}, .scale = engine::Vec2(1.105f)}},
          {{.plist = "et_purpsebx_01.plist", .pos = {0, 4}, .scale = engine::Vec2(2.154f)},
           {.plist = "et_purpsebx_02.plist", .pos = {0, -4}, .scale = engine::Vec2(3.09f)}}}},
        {ORANGE,
         {{{.plist = "et_orangebx_04.plist", .pos = {-28, -1}, .scale = {0.91f, 0.94f}, .rotate = 68.38f},
           {.plist = "et_orangebx_05.plist", .pos = {-3, 11}},
           {.plist = "et_orangebx_06.plist", .pos = {-26, -6}, .scale = {-0.613f, 0.869f}, .rotate = 19.03f}},
          {{.plist = "et_orangebx_01.plist", .pos = {0, 2}, .scale = engine::Vec2(2.3f)},
           {.plist = "et_orangebx_02.plist", .pos = {-10, 5}, .scale = {1.91f, 1.95f}},
           {.plist = "et_orangebx_03.plist", .pos = {-6, 2}, .scale = engine::Vec2(1.26f)}}}},
        {GOLD,
         {{{.plist = "et_yellowbx_02.plist", .pos = {-31, 3}, .scale = {2.48f, 0.706f}, .rotate = 27.11f},
           {.plist = "et_jlbox_05.plist", .pos = {-26, 3}, .scale = engine::Vec2(0.66f)},
           {.plist = "et_yellowbx_04.plist", .pos = {1, -5}}},
          {{.plist = "et_yellowbx_01.plist", .pos = {-2, -11}, .scale = engine::Vec2(2.6965f)},
           {.plist = "et_orangebx_02.plist", .pos = {-4, 0}, .scale = engine::Vec2(2.25f)}}}}};
    const auto found = lights.find(quality);
    return found == lights.end() ? nullptr : &found->second;
}

// Times below are counted in frames of a sixtieth of a second: 20 of them last a third of a
// second.
constexpr float frame = 1.f / 60;
}  // namespace

allianceStoreHouseSingle::allianceStoreHouseSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceStoreHouseSingle")),
      countdown_(VeskDCreateTimerLabel(tip_)),
      head_(widget<commonHead>("CCS_commonHead_head")) {
    VeskDAutoSizeButtonText(button_, engine::Size{150, 60});
    onPress(button_, [this] {
        const TreasureChest chest = record_.data;  // the answer may fill this cell anew
        record_.handle(chest);
    });
}

void allianceStoreHouseSingle::open(const engine::Value&) {
    CellData example{.btnStyle = ButtonLook::Title, .text = i18n("allitreas_btn_04")};
    // Takes the first chest of the list if there is one, and otherwise leaves the chest data at
    // its defaults.
    if (const auto chests = VeskDGetCtrl<allianceTreasureCtrl>().getTreasureList(); !chests.empty()) example.data = chests.front();
    initData(example);
}

void allianceStoreHouseSingle::initData(const CellData& record) {
    record_ = record;
    VeskDCreateTimerLabel(tip_);  // ends what counted there
    // The cell may be filled in the middle of an action or after doFilpAction, which ends at width
    // 0. Without the stop and the full scale the new chest would stay squeezed or go on shrinking.
    card_.stopActions();
    card_.setScale(1);
    box_.setVisible(record.style != Style::Ally);
    headPlace_.setVisible(record.style == Style::Ally);
    showChest();
    showEffects();
    showRewardTiles(child("Node_awards"), record_.data.award, {.fromStart = true, .oneLine = true, .screen = record_.view});
    showTip();
    showButton();
}

void allianceStoreHouseSingle::showChest() {
    const TreasureChest& chest = record_.data;
    // Only showTip shows it again, for the player's own chest that is being helped with, so a
    // reused cell does not keep the helper of the chest before.
    helper_.setVisible(false);
    name_.setText(allianceTreasureltCtrl::getTreasureName(chest.teasureID, chest.quality));
    // White for a quality that has no colour of its own.
    const auto [r, g, b] = gQualityTextColorDef(chest.quality).value_or(TextColour{255, 255, 255});
    name_.setColour({r, g, b});
    box_.setFrame(allianceTreasureltCtrl::getTreasureBox(chest.teasureID, chest.quality));
    // The head and the name of the member are filled for an ally alone; with other styles initData
    // hides the place of the head.
    if (record_.style != Style::Ally) return;
    head_.setPlayerID(chest.ownUid);
    head_.setHeadSprite(chest.iconID, chest.avatar);
    child<engine::Text>("Text_memberName").setText(chest.nickName);
}

/// The lights of a quality are made once and shine again when such a chest comes back.
void allianceStoreHouseSingle::showEffects() {
    const int quality = record_.data.quality;
    const bool shines = record_.style != Style::Ally;
    for (const auto& [of, nodes] : effects_)
        for (const auto& node : nodes) {
            // At most one quality shines at a time, and none in an ally's cell. The lights of the
            // others are stopped as well as hidden.
            const bool isShown = shines && of == quality;
            node->setVisible(isShown);
            if (isShown) VeskDResetEffectNode(*node);
            else VeskDStopEffectNode(*node);
        }
    // Null if the lights exist already, if the quality has none, or for an ally, whose cell thus
    // makes no lights that would not be seen.
    const ChestLight* light = shines && !effects_.contains(quality) ? lightOf(quality) : nullptr;
    if (!light) return;
    for (const auto& [layers, place] : {std::pair(&light->top, "Node_effect_box_t"), std::pair(&light->bottom, "Node_effect_box_b")}) {
        // White, for instance, has no bottom layer, so just one node is made for it.
        if (layers->empty()) continue;
        const auto made = VeskDCreateEffectNode(*layers);
        child(place).add(made);
        // Kept under the quality, which is how the loop above finds them the next time.
        effects_[quality].push_back(made);
    }
}

// --- The line that tells when it opens

void allianceStoreHouseSingle::showTip() {
    constexpr int64_t hour = 3600;
    const auto say = [this](const std::string& text, engine::Colour colour) {
        tip_.setText(text);
        tip_.setColour(colour);
    };
    // Rounded up to whole hours: 3600 seconds give 1, 3601 give 2, and 0 stays 0.
    const auto hoursToOpen = [&] { say(i18n("allitreas_text_20", {{"num", (record_.data.openTime + hour - 1) / hour}}), colours::cream); };
    // Captures by value, because the countdown keeps it until long after this method has returned.
    // hoursToOpen may use references, as it is called right here and not kept.
    const auto isOpen = [=] { say(i18n("allitreas_text_16"), colours::cream); };
    tip_.setVisible(true);
    if (record_.style == Style::Offer) return hoursToOpen();
    if (record_.style == Style::Own) {
        if (record_.status == gTreasureDigStatus::REWARD) return isOpen();
        const bool isHelped = record_.status == gTreasureDigStatus::BE_HELPED;
        // Set before the count begins, since countDown supplies just the words. While the chest is
        // being helped with, the line is cream and ends as open; otherwise it has the colour for
        // missing and vanishes at zero.
        tip_.setColour(isHelped ? colours::cream : colours::missing);
        helper_.setVisible(isHelped);
        helper_.setText(i18n("allitreas_columntext_01", {{"name", record_.data.assistNickName}}));
        if (isHelped) return countDown("allitreas_text_15", isOpen);
        return countDown("allitreas_text_14", [this] { tip_.setVisible(false); });
    }
    // What remains is an ally's chest. Its status is read by gTreasureHelpStatus, not by the
    // gTreasureDigStatus used for the player's own, so the two sets of values must not be mixed.
    if (record_.status == gTreasureHelpStatus::REWARD) return isOpen();
    if (record_.status != gTreasureHelpStatus::HELPED) return hoursToOpen();
    tip_.setColour(colours::missing);
    countDown("allitreas_text_15", isOpen);
}

void allianceStoreHouseSingle::countDown(std::string_view key, engine::Fn<> atZero) {
    // The key is copied into a string of its own, because the function is called later, when what
    // the view points to may be gone.
    countdown_.setTimeLast([key = std::string(key)](const std::string& time, double) { return i18n(key, {{"time", time}}); });
    countdown_.setTimeEndListener(std::move(atZero));
    // Begins only after both functions are set, so the count runs with the words and the ending of
    // this record and not those of an earlier one.
    countdown_.beginTime(double(record_.time));
}

// --- The button

void allianceStoreHouseSingle::showButton() {
    // A look other than these two and None leaves the button visible but not usable.
    const bool isOn = record_.btnStyle == ButtonLook::Title || record_.btnStyle == ButtonLook::Price;
    const bool hasPrice = record_.btnStyle == ButtonLook::Price;
    button_.setVisible(record_.btnStyle != ButtonLook::None);
    button_.setFrames(record_.isReward ? "btn_green_small_01.png" : "btn_yellow_small_01.png");
    setUsable(button_, isOn);
    // With a price the words go into Text_open beside it, so the button's own title is emptied and
    // they do not appear twice.
    button_.setTitle(hasPrice ? "" : record_.text);
    price_.setVisible(hasPrice);
    if (!hasPrice) return;
    child<engine::Text>("Text_open").setText(record_.text);
    if (!record_.timeData) return showPrice(record_.gold);
    // The price falls with the time that the line above it counts.
    const auto show = [this, timer = *record_.timeData](double left) {
        showPrice(left > 0 ? priceToHurry(int64_t(timer.gold), int64_t(left), int64_t(timer.totalTime)) : 0);
    };
    // Called once by hand, so that a price stands there before the countdown reports for the first
    // time.
    show(record_.timeData->curTime);
    countdown_.setTimeUpdateListener(show);
}

void allianceStoreHouseSingle::showPrice(int64_t gold) {
    gold_.setText(formatnumberthousands(gold));
    // After the text, whose width changes with the number of digits.
    VeskDToCenter(child("Node_gold"), 6, VeskDFIsRA());
}

// --- How the offer is renewed

void allianceStoreHouseSingle::doShowAction() {
    card_.stopActions();
    // Sets the full width again, which doFilpAction leaves at 0, and no height; the card then
    // unfolds to its full size within 20 frames.
    card_.setScale({1, 0});
    card_.run(engine::scaleTo(20 * frame, 1));
}

void allianceStoreHouseSingle::doFilpAction() {
    // Waits 8 frames, widens in spread frames while dimming to glow, then thins out in fade frames
    // until it is gone. The two flashes below take 8 + 11 + 8 = 27 and 8 + 10 + 12 = 30 frames, so
    // both end within the card's 50.
    const auto flash = [this](const char* name, float spread, engine::Vec2 wide, float glow, float fade, engine::Vec2 thin) {
        engine::Node& light = child(name);
        light.setVisible(true);
        // An earlier flash has left the light at opacity 0 and a thin scale, so both are put back
        // before it runs again.
        light.setOpacity(255);
        light.setScale(1);
        light.run(engine::sequence({engine::delay(8 * frame),
                                    engine::together({engine::scaleTo(spread * frame, wide), engine::fadeTo(spread * frame, glow)}),
                                    engine::together({engine::scaleTo(fade * frame, thin), engine::fadeTo(fade * frame, 0)})}));
    };
    flash("dh_lianmengbz_01", 11, {3, 1.685f}, 47, 8, {1.5f, 0.3135f});
    flash("dh_lianmengbz_02", 10, {8.5678f, 0.4943f}, 100, 12, {5, 0.2676f});
    card_.stopActions();
    // The card narrows to nothing and stays so; doShowAction or initData gives it its width again.
    // The delay keeps the sequence running for 30 more frames without changing the card.
    card_.run(engine::sequence({engine::scaleTo(20 * frame, engine::Vec2(1, 0)), engine::delay(30 * frame)}));
}
