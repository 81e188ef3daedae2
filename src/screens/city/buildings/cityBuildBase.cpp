#include "screens/city/buildings/cityBuildBase.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "engine/dev/log.h"
#include "engine/text/text.h"
#include "screens/city/buildings/cityBuildNodeCreator.h"

using engine::Node;
using engine::Vec2;
using namespace cityBuildConstDef::uiType;

static void complain(const std::string& what) { engine::log(engine::LogLevel::Warning, "city", what); }

void cityBuildBase::initWithUIType(int64_t ofBid, int type, const ViewNodes* groups, std::optional<Vec2> at) {
    uiType = type;
    if (type == UI_TYPE_ALONE) {
        const bool outerField = BUILDID::FARM <= ofBid && ofBid <= BUILDID::HOSTPITAL;
        viewNodes = {{outerField ? "mainCityOuter" : "default", &node().add(engine::create<Node>(), 0)}};
    } else if (type == UI_TYPE_RELYON) {
        if (!groups) return complain("building " + std::to_string(ofBid) + " got no groups to stand in");
        viewNodes = *groups;
        if (!at) complain("building " + std::to_string(ofBid) + " got no place");
        basePos = at.value_or(Vec2(0));
    }
}

void cityBuildBase::setBasePos(Vec2 place) {
    basePos = place;
    if (uiType == UI_TYPE_RELYON) udpateViewWithBasePos();
}

void cityBuildBase::updateNodeOffsetByName(std::string_view nodeName, Vec2 offset) {
    Node* piece = getNode(nodeName);
    if (!piece) return;
    for (Relied& entry : tblNodeRelyOn)
        if (entry.node.get() == piece) entry.offset = offset;
    piece->setPosition(uiType == UI_TYPE_RELYON ? basePos + offset : offset);
}

void cityBuildBase::loadBaseView() {
    if (const int64_t id = getBuildBid()) loadBaseViewByBid(id);
}

void cityBuildBase::loadBaseViewByBid(int64_t id) {
    tblNodeRelyOn.clear();
    viewCfg = cityBuildViewDef::getBuildViewCfg(id);
    if (!viewCfg || viewCfg->baseView.empty()) return complain("nothing says how building " + std::to_string(id) + " looks");
    if (viewNodes.empty()) return;
    const ViewItem& picture = viewCfg->baseView.front();
    for (const ViewItem& item : viewCfg->baseView) {
        if (&item == &picture && item.nodeName == "buildImg") {
            ViewItem own = item;
            own.nodeImg = pictureOf(item);
            place(own);
        } else {
            place(item);
        }
    }
}

Node* cityBuildBase::place(const ViewItem& item) {
    const auto made = cityBuildNodeCreator::createNode(item);
    cityBuildFunction::loadNodeForParent(*this, made, item);
    return made.get();
}

Node* cityBuildBase::loadNodeByName(std::string_view nodeName) {
    const ViewItem* item = getNode(nodeName) ? nullptr : getCfgItemByName(nodeName);
    return item ? place(*item) : nullptr;
}

void cityBuildBase::removeNodeByName(std::string_view nodeName) {
    const auto found = pieces.find(nodeName);
    if (found == pieces.end()) return;
    const engine::Ref<Node> piece = found->second;
    cityBuildFunction::removeFromRelyOnTable(tblNodeRelyOn, piece.get());
    pieces.erase(found);
    piece->remove();
}

Vec2 cityBuildBase::getNodePosition(std::string_view nodeName) const {
    const Node* piece = getNode(nodeName);
    return piece ? piece->position() : Vec2(0);
}

void cityBuildBase::setTextLv(std::string_view lv) {
    if (auto* text = getNode<engine::Text>("textLv")) text->setText(lv);
}

void cityBuildBase::setIsCanUpgrade(bool flag) { isCanUpgrade = flag, showUpgradeMark(); }
void cityBuildBase::setIsCanUpgradeStar(bool flag) { isCanUpgradeStar = flag, showUpgradeMark(); }
void cityBuildBase::showUpgradeMark() {
    if (Node* mark = getNode("imgUpgrade")) mark->setVisible(isCanUpgrade || isCanUpgradeStar);
}

void cityBuildBase::showZAnimation() {
    Node* sign = getNode("buildZ");
    const ViewItem* item = getCfgItemByName("buildZ");
    if (!sign || !item) return;
    const Vec2 origin = item->offset.value_or(Vec2(0));
    sign->stopActions();
    sign->setPosition(origin);
    sign->setVisible(true);
    sign->setAnchor({0.5f, 0});
    sign->run(cityBuildNodeCreator::createAction_zAction(origin));
}

void cityBuildBase::hideZAnimation() {
    if (Node* sign = getNode("buildZ")) sign->stopActions(), sign->setVisible(false);
}
