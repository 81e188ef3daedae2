#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "base/records/seasonalWar.h"
#include "engine/scene/node.h"

struct AtlantisSkill;
class basePanel;

/// How skills of the seasonal war look, wherever they are shown.
namespace skillLooks {
/// A skill's quality, in a tone that can be read on dark ground.
engine::Colour colourOf(int quality);
std::string slotFrame(int quality);  // of a slot that holds it

struct Face {
    std::string name, icon;  // a key and a frame
    int quality = 1;
};
Face faceOf(const AtlantisSkill& skill);
/// On "Text_name", "Image_icon" and "Image_quality" of the holder.
void show(engine::Node& holder, const Face& face);
std::string typeOf(const AtlantisSkill& skill);  // in words

/// What the player has in that slot now.
std::optional<SkillSlot> heldIn(int slot);
inline constexpr int64_t cardsForDraw = 1;
/// Whether he has the card that a draw costs; else he is told where to get one.
bool checkCards();
/// After the season's last fight nothing can be drawn any more.
void closeWithLastFight(basePanel& panel);
/// A film that shines over the middle of a node, once.
engine::Node& playOnce(engine::Node& over, std::string_view film);
}  // namespace skillLooks
