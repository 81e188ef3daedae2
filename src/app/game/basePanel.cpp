#include "app/game/basePanel.h"

#include "app/common/helpers/gamePopupWindowManager.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/common/phone/userSDKManager.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/rechargeDef.h"
#include "app/game/mainScene.h"
#include "engine/action/action.h"
#include "engine/phone/phone.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"

using engine::Node;

basePanel::basePanel(engine::Body body) : ccsView(std::move(body)) {
    if (const auto advert = engine::ask("rechargeADRead", "isADOpen", {{"name", node().name}}))
        isADShow = {advert->value("ADType", 0), advert->value("menuID", 0)};
    deviceFitOffset();
}

/// What stands between two "_" of a node's name.
static std::vector<std::string_view> partsOf(std::string_view name) {
    std::vector<std::string_view> parts;
    for (size_t from = 0; from <= name.size();) {
        const size_t to = std::min(name.find('_', from), name.size());
        parts.push_back(name.substr(from, to - from));
        from = to + 1;
    }
    return parts;
}

/// Layouts are authored for screens 960 or 1136 high. Names say what moves with the screen: "Top_...", "Center_...", "..._Size_...".
void basePanel::deviceFitOffset() {
    constexpr std::string_view titleBar = "commonFramTitle";
    Node* root = node().find("ccsView", true);
    const float authored = node().size().h, usable = getPanelOffsetHeight();
    if (!root || (authored != 960 && authored != 1136)) return;
    const engine::Size screen = engine::screenSize();
    root->setSize(screen);
    node().setSize(screen);
    for (const engine::Ref<Node>& each : std::vector(root->children())) {
        const auto parts = partsOf(each->name);
        engine::Size size = each->size();
        size.h += (usable - authored) * float(std::ranges::count(parts, "Size"));
        size.w += (usable - authored) * float(std::ranges::count(parts, "ySize"));
        if (each->name == "Image_bg") size = screen;
        if (size != each->size()) each->setSize(size);
        if (auto* image = dynamic_cast<engine::Image*>(each.get()); image && std::ranges::count(parts, "Tile")) image->setTiled(true);

        const engine::Vec2 at = each->position();
        if (parts[0] == "Center") each->setPosition({at.x, at.y * usable / authored});
        if (parts[0] != "Top") continue;
        // An advert stands between the title bar, which stays at the edge of the screen, and all the rest.
        const bool isTitleBar = isADShow.ADType == 1 && parts.size() > 2 && parts[2] == titleBar;
        each->setPosition({at.x, (isTitleBar ? screen.h : usable) - (authored - at.y)});
        if (isTitleBar) addRechargeADNode(*each);
        if (isADShow.ADType != 1) continue;
        for (const engine::Ref<Node>& inner : each->children()) {
            const auto innerParts = partsOf(inner->name);
            if (innerParts.size() < 2 || innerParts[1] != titleBar) continue;
            inner->setPosition(inner->position() + engine::Vec2(0, screen.h - usable));
            addRechargeADNode(*inner);
            break;
        }
    }
}

Node* basePanel::addRechargeADNode(Node& titleBar) {
    Node* advert = node().find("rechargeTinyPageNode");
    const auto made = advert ? nullptr : VeskDCreatePanel("rechargeTinyPageNode");
    if (made) {
        if (isADShow.menuID) made->open({{"menuID", isADShow.menuID}});
        advert = &titleBar.add(made, -1).node();
    }
    if (!advert) return nullptr;  // its strip stays free
    isADShow.ADType = 2;
    advert->setPosition({0, RECHARGE_AD_OFFSET_Y});
    return advert;
}

bool basePanel::judgeShowPanelPower() const {
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    const int power = top ? top->showPanelPowerValue : 1;
    if (power < showPanelPowerValue) VeskDRemoveAllPanelFromManager();
    return power <= showPanelPowerValue;
}

basePanel* basePanel::show(Node* parent, float zOrder) {
    const engine::Ref<basePanel> self = this;
    if (!parent) parent = MainScene::panelLayer();
    if (hasRefusedRecord() || !judgeShowPanelPower()) return nullptr;
    if (parent) {
        parent->add(self, zOrder);
        if (!node().inScene() && parent->inScene()) return nullptr;  // closed itself as it entered
        VeskDAddPanelToManager(this);
    }
    if (fadeInDelay) panelFadeIn();
    endShow();
    return this;
}

void basePanel::close(Node*, engine::Phase phase) {
    if (phase == engine::Phase::Ended) closePanel();
}

void basePanel::closePanel() { node().remove(); }

void basePanel::bindBtnClose() {
    closeButton = node().find<engine::Button>("Button_close");
    if (!closeButton) return;
    closeButton->onClick([this] {
        VeskDPlaySound("uicontrol", 1);
        close(closeButton);
    });
}

void basePanel::panelFadeIn() {
    if (Node* root = node().find("ccsView", true)) {
        root->setOpacity(0);
        root->run(engine::fadeTo(*fadeInDelay, 255));
    }
}

void basePanel::panelScaleAct() {
    if (!scaleActTarget) return;
    scaleActTarget->setScale(0);
    scaleActTarget->run(engine::scaleTo(0.3f, 1).ease(engine::Ease::BackOut));
}

void basePanel::panelScaleActBack() {
    if (!scaleActTarget) return;
    scaleActTarget->setScale(1);
    scaleActTarget->run(engine::sequence({engine::scaleTo(0.3f, 0).ease(engine::Ease::BackIn), engine::call([this] { node().remove(); })}));
}

void basePanel::onEnterOther() { onEnterPanel(); }

void basePanel::onExitOther() {
    onExitPanel();
    VeskDRemovePanelFromManager(this);
    if (needCallBack2SDK) userSDKManager::needCallBack2SDK(className());
    if (isAddToPopManager) VeskDDeleteTopWindow();
    autoCheckTexMemary();
}

void basePanel::autoCheckTexMemary() const {
    if (std::ranges::find(commonMemCheckPanel, className()) != std::end(commonMemCheckPanel)) engine::forgetPictures();
}
