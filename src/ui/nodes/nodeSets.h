#pragma once
#include <map>
#include <string>
#include <string_view>

#include "base/text/format.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/arrange.h"

namespace engine {
class ScrollView;
class Shapes;
}  // namespace engine

// Finding nodes, fitting them to the screen, greying them, and what else screens do to many of them at once.

using NamedNodes = std::map<std::string, engine::Node*, std::less<>>;
/// The root and all below it by name; of two with one name the last.
NamedNodes VeskDGetAllChildFromWidget(engine::Node& root);
/// Its direct children by name, or by the name that `customMapping` gives them.
NamedNodes VeskDGetAllChildren(const engine::Node& root, const std::map<std::string, std::string, std::less<>>& customMapping = {});
/// Follows the names, one level each. Null when a step is missing.
engine::Node* VeskDGetChildByFullPath(engine::Node* root, std::initializer_list<std::string_view> names);

struct NodeGroup {
    std::string_view name;
    int groupId = 0;
};
/// Children that are drawn in layers of the whole scene: the higher the group, the later.
void VeskDSetGroup(engine::Node& node, std::initializer_list<NodeGroup> params);

// --- Texts in boxes

/// The title wraps and shrinks inside that size; default: the button's, or the button less 20 points of width.
void VeskDAutoSizeButtonText(engine::Button& button, std::optional<engine::Size> size = {});
void VeskDAutoSizeButtonTextByContent(engine::Button& button);  // leaves a margin of 10 points on both sides
/// The text shrinks until it fits.
engine::Text& VeskDSetTextWidthHeight(engine::Text& text, engine::Size size);
struct FieldOptions {
    engine::EditBox::Kind inputMode = engine::EditBox::Kind::Any;
    engine::Fn<engine::EditBox::Event> func;
    std::optional<std::string> text;
};
/// Sets up a field that the player types in.
engine::EditBox& VeskDChangeToEditBox(engine::EditBox& field, FieldOptions options = {});

// --- Fitting to screens that are not 960 high

float VeskDGetDeltaFitHeight();  // how much higher the screen is than 960
/// Makes it higher by what the screen is higher than 960, or by `delta`; the other way with `isInverse`.
void VeskDAdjustFitHeight(engine::Node& node, bool isInverse = false, std::optional<float> delta = {});
void VeskDAdjustFitPos(engine::Node& node, bool isInverse = false, std::optional<float> delta = {});      // moves it up by that
void VeskDAdjustFitHeightArray(NodeList nodes, bool isInverse = false, std::optional<float> delta = {});  // makes several higher
void VeskDAdjustFitPosArray(NodeList nodes, bool isInverse = false, std::optional<float> delta = {});     // moves several up
/// As the parts of its name say: Size grows, Top and Center keep their places, Tile repeats its picture.
void VeskDNodeFitOffset(engine::Node& node);
void VeskDNodeRootFitOffset(engine::Node& root);  // the same for all children

// --- Looks

/// Greys a picture or button, not what stands in it.
void VeskDSetNodeGray(engine::Node& node, bool isGray);
void VeskDSetArrayGray(NodeList nodes, bool isGray);  // the same for several
/// The same, remembered: a second time does nothing. `cascaded`: and all below it whose own state differs.
void VeskDSetGray(engine::Node& node, bool isGray, bool cascaded = false);
void VeskDSetNodeArrayVisible(NodeList nodes, bool visible);  // shows or hides several
/// Pictures that add their light to what is behind.
void VeskDSetNodeArrayAdditive(NodeList nodes);
/// Whether particles off the screen rest.
void VeskDSetParticleAutoCull(NodeList nodes, bool autoCull);

// --- Motion and the rest

/// A part of the timeline of the layout that the node came from.
void VeskDPlayNodeAni(engine::Node& node, std::string_view aniName, int from, int to, bool isLoop);
/// Goes to the top; the content slides the last points into place.
void VeskDActJumpToTop(engine::ScrollView& scroll, float offsetY = 100, float time = 0.3f);
/// The picture in the player's language, if it exists in that, else in English. The pattern has one "%s".
std::string VeskDGetImageNameByLang(std::string_view imageName, std::initializer_list<std::string_view> supportLangs = {"ar", "en"});
inline int64_t VeskDFloor(double number) { return serviceFunctions::getIntPart(number); }
/// Development: draws the outline of a box, over a node if one is given.
engine::Ref<engine::Shapes> VeskDDrawBorderArea(engine::Size size, const engine::Node* target = nullptr, float zOrder = 99);

/// The stars of a remains-war team: three, of which some are lit; none: nothing shows.
class remainsWarStars : public engine::Node {
public:
    remainsWarStars();
    void updateStar(int star);

private:
    std::array<engine::Node*, 3> dark_, lit_;
};
struct StarOptions {
    engine::Node* parent = nullptr;
    engine::Vec2 pos{0};
    float scale = 1;
};
engine::Ref<remainsWarStars> VeskDGetRemainsWarStartNode(int star = 0, const StarOptions& options = {});  // so many of three stars lit
/// As VeskDGetRemainsWarStartNode().
inline engine::Ref<remainsWarStars> VeskDGetRemainsWarStartNodeEx(int star = 0, const StarOptions& options = {}) {
    return VeskDGetRemainsWarStartNode(star, options);
}
