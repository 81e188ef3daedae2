#include "screens/seasonalWar/skills/skillLooks.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/i18n.h"
#include "engine/animation/animation.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/basePanel.h"

namespace skillLooks {
engine::Colour colourOf(int quality) {
    constexpr float white = 0.42f;
    const AtlantisQuality look = gAtlantisQualityConfig(quality);
    const auto lighter = [](uint8_t tone) { return uint8_t(float(tone) + white * float(255 - tone)); };
    return {lighter(look.r), lighter(look.g), lighter(look.b)};
}
std::string slotFrame(int quality) { return "framer_zcjn_jnk_0" + std::to_string(quality + 2) + ".png"; }

Face faceOf(const AtlantisSkill& skill) { return {skill.name, skill.img, skill.quality}; }

void show(engine::Node& holder, const Face& face) {
    auto& name = engine::part<engine::Text>(holder, "Text_name");
    name.setText(i18n(face.name));
    name.setColour(colourOf(face.quality));
    engine::part<engine::Image>(holder, "Image_icon").setFrame(face.icon);
    engine::part<engine::Image>(holder, "Image_quality").setFrame(gAtlantisQualityConfig(face.quality).qImage);
}
std::string typeOf(const AtlantisSkill& skill) { return i18n(gAtlantisQualityConfig(skill.sort).tName); }

std::optional<SkillSlot> heldIn(int slot) {
    const auto slots = VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().skillSlot;
    const auto held = slots.find(slot);
    return held == slots.end() ? std::nullopt : std::optional(held->second);
}

void closeWithLastFight(basePanel& panel) {
    const auto isOfUse = [] { return VeskDGetCtrl<atlantisActivityCtrl>().areSkillsOfUse(); };
    if (isOfUse()) panel.onlyWhile(isOfUse, "atlantiswar_text_0253");  // else it is opened as an example
}

engine::Node& playOnce(engine::Node& over, std::string_view film) {
    constexpr float above = 10;
    engine::Movie& movie = over.add(engine::Movie::load(film, false), above);
    movie.setAnchor({0.5f, 0.5f});
    movie.setPosition({over.size().w / 2, over.size().h / 2});
    movie.setBlend(engine::Blend::Additive);
    movie.onEnd([&movie] { movie.remove(); });
    movie.play();
    return movie;
}
}  // namespace skillLooks
