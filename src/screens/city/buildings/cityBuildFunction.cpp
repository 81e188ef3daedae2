/*
 * Places the pieces of buildings and bubbles, tests touches against their diamond, and remembers
 * the city's camera between visits. A piece goes below its owner, into the raised signs, or into a
 * group shared with other buildings. Pieces in groups are listed with their offsets, because they
 * don't move with the owner's node and must be set anew when basePos changes.
 */
#include "screens/city/buildings/cityBuildFunction.h"

#include "base/constants/cityBuildConstDef.h"
#include "base/lists.h"
#include "engine/dev/log.h"
#include "screens/city/buildings/cityBuildNodeCreator.h"

using engine::Node;
using engine::Ref;
using engine::Vec2;

piecedView::piecedView() : baseView(Ref<Node>(engine::create<Node>())) {}

Node* piecedView::getNode(std::string_view nodeName) const { return valueIn(pieces, nodeName).get(); }

Node& piecedView::placeOf(std::string_view nodeName) {
    // Until raiseSigns() has set the layer, all names lead to the building's own node.
    if (above && nodeName == "buildZ") return *above;
    const bool ofLevel = nodeName == "imgUpgrade" || nodeName == "buildLvBg" || nodeName == "textLv";
    return above && ofLevel ? *above->children().front() : node();
}

void piecedView::raiseSigns(Node& layer, Vec2 levelOffset) {
    above = &layer.add(engine::create<Node>(), node().z());
    above->name = node().name + "_signs";
    above->setPosition(node().position());
    constexpr float levelScale = 0.72f;  // a plate fits on the wall of the smallest building
    // Must stay the first child, since placeOf() finds the place of the level through
    // children().front().
    Node& level = above->add(engine::create<Node>());
    level.setPosition(levelOffset);
    level.setScale(levelScale);
    // Moves only pieces whose place has changed; the others stay where they are.
    for (const auto& [name, piece] : pieces)
        if (Node& place = placeOf(name); &place != &node()) place.add(piece->detach(), piece->z());
}

void piecedView::udpateViewWithBasePos() { cityBuildFunction::updateViewWithBasePos(*this); }

void piecedView::removeNodeRelyOn() {
    // The list is taken over whole and its references keep the nodes alive, so a name can still be
    // read while its entry leaves pieces.
    for (const Relied& entry : std::exchange(tblNodeRelyOn, {})) {
        pieces.erase(entry.node->name);
        entry.node->remove();
    }
}

void piecedView::removeFromCity() {
    // The signs hang in another layer and wouldn't go with the node. Pieces in shared groups are
    // the task of removeNodeRelyOn().
    if (Node* signs = std::exchange(above, nullptr)) signs->remove();
    node().remove();
}

namespace {
constexpr Vec2 noPlace{-1, -1};
constexpr float firstScale = 0.9f;
struct Remembered {
    Vec2 mainCityPos = noPlace;
    float mainCityScale = firstScale;
    bool isFirstLogin = true;
} remembered;

Node* groupOf(const piecedView& owner, const ViewItem& item) {
    // The item's own group comes first, then "default"; null if the view was given neither.
    for (const std::string_view key : {std::string_view(item.batchKey), std::string_view("default")})
        if (const auto found = owner.viewNodes.find(key); found != owner.viewNodes.end()) return found->second;
    return nullptr;
}
float cross(Vec2 u, Vec2 v) { return u.x * v.y - u.y * v.x; }
}  // namespace

namespace cityBuildFunction {
void loadNodeForParent(piecedView& parent, Ref<Node> node, const ViewItem& item) {
    // Handled before the null check, because a motion comes without a node.
    if (item.nodeType == "ownAction") {
        if (const auto& anchor = item.more["anchor"]; !anchor.isNothing())
            parent.node().setAnchor({float(anchor.value("x", 0.0)), float(anchor.value("y", 0.0))});
        if (const auto action = cityBuildNodeCreator::createAction(item.more.value("actionKey", ""))) parent.node().run(*action);
        return;
    }
    if (!node) return;
    node->name = item.nodeName;
    parent.pieces[item.nodeName] = node;
    if (!cityBuildViewDef::isCanAddToBatchNode(item.nodeType) || item.alone) {
        parent.placeOf(item.nodeName).add(node, node->z());
        return;
    }
    // Read before the node is moved. The list keeps this offset and not the final position, so
    // later updates don't add up.
    const Vec2 offset = node->position();
    Node* group = groupOf(parent, item);
    if (!group) return engine::log(engine::LogLevel::Warning, "city", item.nodeName + ": no group of pieces to stand in");
    addToRelyOnTable(parent.tblNodeRelyOn, node, offset);
    group->add(node, node->z());
    const bool staysThere = parent.uiType == cityBuildConstDef::uiType::UI_TYPE_ALONE && item.nodeType == "animation";
    // With basePos (300, 200) and offset (10, -5) the piece stands at (310, 195). Animations of a
    // building that stands alone keep the bare offset.
    node->setPosition(staysThere ? offset : parent.basePos + offset);
}

void updateViewWithBasePos(piecedView& parent) {
    for (const auto& [node, offset] : parent.tblNodeRelyOn) node->setPosition(parent.basePos + offset);
}

void addToRelyOnTable(std::vector<piecedView::Relied>& list, Ref<Node> node, Vec2 offset) {
    // A node is listed once; adding it again only replaces its offset.
    auto* known = findIn(list, node, &piecedView::Relied::node);
    if (known) known->offset = offset;
    else list.push_back({std::move(node), offset});
}
void removeFromRelyOnTable(std::vector<piecedView::Relied>& list, const Node* node) {
    const auto known = std::ranges::find_if(list, [&](const auto& entry) { return entry.node.get() == node; });
    if (known != list.end()) list.erase(known);
}

bool isPointInPolygon(Vec2 p, Vec2 l, Vec2 t, Vec2 r, Vec2 b) {
    // The first corner is repeated to close the fourth edge.
    const Vec2 corners[] = {l, t, r, b, l};
    for (int i = 0; i < 4; ++i)
        if (cross(p - corners[i], corners[i + 1] - corners[i]) <= 0) return false;
    return true;
}
bool isTouchPointInBuildTile(Vec2 touchPoint, const Node& btn) {
    const auto [w, h] = btn.size();
    // In a node of 100 by 60 the corners are (50, 0), (0, 30), (50, 60) and (100, 30). The centre
    // (50, 30) gives 1500 at the first edge and passes; (0, 0) gives -1500 and fails.
    return isPointInPolygon(btn.toLocal(touchPoint), {w / 2, 0}, {0, h / 2}, {w / 2, h}, {w, h / 2});
}

void setCurrentMainCityPos(Vec2 pos, float viewScale) { remembered.mainCityPos = pos, remembered.mainCityScale = viewScale; }
Camera getCurrentMainCityPos(Vec2 defaultPos) {
    // Taken before the default is stored, since the return below still needs the old answer. The
    // default is kept, so a later call with another one gets the first.
    const bool known = remembered.mainCityPos != noPlace;
    if (!known) remembered.mainCityPos = defaultPos;
    return {remembered.mainCityPos, known ? remembered.isFirstLogin : std::exchange(remembered.isFirstLogin, false),
            remembered.mainCityScale};
}
void setIsFirstLogin(bool value) { remembered.isFirstLogin = value; }
// Keeps a point in place when the scale changes: (100, 50) at 0.5 becomes (200, 100) at 1.
// curScale must not be zero.
Vec2 getTransformedPos(Vec2 curPos, float curScale, float targetScale) { return curPos * (targetScale / curScale); }
// Brings back the initial values: no position, scale 0.9 and isFirstLogin true.
void removeAll() { remembered = {}; }
}  // namespace cityBuildFunction
