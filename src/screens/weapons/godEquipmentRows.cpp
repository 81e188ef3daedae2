#include "screens/weapons/godEquipmentRows.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/descriptions/buffDesRead.h"
#include "state/weapons/miraculousWeaponCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"

using engine::part;
using engine::Text;

namespace {
std::string attributeName(int64_t effect) { return buffDesRead::getTitleBase(effect).value_or(""); }

/// Without a sign.
std::string attributeAmount(int64_t effect, int64_t value) {
    const std::string text = buffDesRead::getTitleValueWithValue(effect, std::abs(value));
    return text.starts_with('+') || text.starts_with('-') ? text.substr(1) : text;
}

void showSigned(Text& label, int64_t change, const std::string& amount, std::string_view unchanged) {
    label.setText(change ? (change > 0 ? "+" : "-") + amount : std::string(unchanged));
    label.setColour(change > 0 ? colours::good : change < 0 ? colours::missing : colours::cream);
}
}  // namespace

void showPowerChange(Text& label, int64_t change, std::string_view unchanged) {
    showSigned(label, change, formatnumberthousands(std::abs(change)), unchanged);
}

/// A value that doesn't change stands in the middle of its bar.
void godEquipmentAttrSingle::showValue(int64_t buffID, double value, bool changes) {
    part<Text>(node(), "Text_attr").setText(attributeName(buffID));
    value_.setText(attributeAmount(buffID, std::llround(value)));
    value_.setAnchor(changes ? valueAnchor_ : engine::Vec2(0.5f));
    value_.setPosition(changes ? valueAt_ : smaller_.position());
    change_.setVisible(changes);
}

/// The blue bar shows the smaller of the two values, and the one behind it the larger.
void godEquipmentAttrSingle::initData(int64_t buffID, double curValue, double preValue, double maxValue) {
    const int64_t now = std::llround(curValue), then = std::llround(preValue);
    if (now == then && double(now) == maxValue) return limitShow(buffID, maxValue);
    showValue(buffID, curValue, now != then);
    smaller_.setFrame("bar_blue");
    smaller_.setPercent(float(100 * double(std::min(now, then)) / maxValue));
    larger_.setFrame(then > now ? "bar_green" : "bar_red");
    larger_.setPercent(float(100 * double(std::max(now, then)) / maxValue));
    larger_.setVisible(now != then);
    showSigned(change_, then - now, attributeAmount(buffID, then - now), "");
}

void godEquipmentAttrSingle::limitShow(int64_t buffID, double value) {
    showValue(buffID, value, false);
    smaller_.setFrame("bar_amber");
    smaller_.setPercent(100);
}

void godEquipmentAwakeSingle::initData(const Candidate& candidate) {
    part(node(), "btn_cmd").setVisible(candidate.isCmd);
    showPowerChange(part<Text>(node(), "Text_power_value"), candidate.prePower - candidate.oriPower, "0");
    int number = 0;
    for (const auto& [effect, value, cur] : candidate.attributes) {
        engine::Node& line = part(node(), "Node_attr_" + std::to_string(++number));
        const int64_t change = std::llround(value) - std::llround(cur);
        const bool isFull = std::llround(cur) == miraculousWeaponltCtrl::getWeaponMaxBuffValue(candidate.weaponID, effect);
        part<Text>(line, "Text_attr").setText(attributeName(effect));
        showSigned(part<Text>(line, "Text_attr_value"), change, attributeAmount(effect, change), isFull ? i18n("common_text_max") : "0%");
    }
    // A recycled row is filled from an older record: the controller knows what was ticked since.
    tick_.setChecked(VeskDGetCtrl<miraculousWeaponCtrl>().getSelectedKeyTab(candidate.weaponID).contains(candidate.key));
    tick_.onChange([weaponID = candidate.weaponID, key = candidate.key](bool isSelected) {
        VeskDPlaySound();
        VeskDGetCtrl<miraculousWeaponCtrl>().changeSelectedStatus(weaponID, key, isSelected);
        VeskDSendMessage(MESSAGE_UI_GODEQUIP_SELECTATTR_UPDATE{});
    });
}

void godEquipmentGadSingle::initData(const miraculousWeaponltCtrl::PowerBonus& bonus) {
    const auto write = [&](std::string_view name, const std::string& text, engine::Colour reached) {
        auto& label = part<Text>(node(), name);
        label.setText(text);
        label.setColour(bonus.isReach ? reached : COLOR3::GREE);
    };
    write("Text_attr", attributeName(bonus.effect), colours::cream);
    write("Text_attr_value", buffDesRead::getTitleValueWithValue(bonus.effect, bonus.value), colours::good);
    write("Text_power", i18n("weapon_text_13"), colours::cream);
    write("Text_power_value", formatnumberthousands(bonus.power), colours::good);
    part<engine::Image>(node(), "icon_attr").setFrame("icon_weapon_bonus_" + std::to_string(bonus.effect));
    part(node(), "Image_base").setVisible(bonus.index % 2 == 1);
    part(node(), "Node_icon").setGrey(!bonus.isReach, true);
    part(node(), "icon_fight_block").setVisible(!bonus.isReach);
}
