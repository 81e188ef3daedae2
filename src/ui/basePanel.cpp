#include "ui/basePanel.h"

#include "base/constants/gameDefines.h"
#include "base/constants/rechargeDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/phone/phone.h"
#include "engine/render/fading.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"
#include "state/purchases/rechargeADRead.h"
#include "ui/mainScene.h"
#include "ui/nodes/refit.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"

using engine::Node;

basePanel::basePanel(engine::Body body) : ccsView(std::move(body)) {
    if (const auto advert = rechargeADRead::isADOpen(node().name)) isADShow = {advert->ADType, advert->menuID};
    deviceFitOffset();
}

/// Names say what moves and grows when the height that a layout has becomes another: "Top_...", "Center_...", "..._Size_...".
static void fitByName(Node& child, float before, float now) {
    const auto parts = VeskDStringSplit(child.name, "_");
    const auto says = [&](std::string_view word) { return std::ranges::count(parts, word) > 0; };
    const bool growsUp = says("Size"), growsAcross = says("ySize");
    if (growsUp || growsAcross || child.name == "Image_bg") {  // of all others the size isn't asked: a text would lay itself out
        engine::Size size = child.size();
        if (growsUp) size.h += now - before;
        if (growsAcross) size.w += now - before;
        if (child.name == "Image_bg") size = engine::screenSize();
        if (size != child.size()) child.setSize(size);
    }
    if (auto* image = dynamic_cast<engine::Image*>(&child); image && says("Tile")) image->setTiled(true);

    const engine::Vec2 at = child.position();
    if (child.name.starts_with("Center_")) child.setPosition({at.x, at.y * now / before});
    if (child.name.starts_with("Top_")) child.setPosition({at.x, at.y + now - before});
}

/// Layouts of whole screens are authored 960 or 1136 high; others only stay in the middle.
void basePanel::deviceFitOffset() {
    if (layoutRoot() == &node()) return;
    followScreen(node(), [this, middle = node().position()]() mutable {
        if (node().position() != middle) return;  // whoever holds it has placed it, as the row of a list
        node().setPosition(middle = {engine::screenSize().w / 2, engine::screenSize().h / 2});
    });
    const float authored = node().size().h;
    if (authored != 960 && authored != 1136) return;
    followScreen(node(), [this, before = authored]() mutable {
        node().setSize(engine::screenSize());
        layoutRoot()->setSize(engine::screenSize());
        for (const engine::Ref<Node>& child : std::vector(layoutRoot()->children())) fitByName(*child, before, getPanelOffsetHeight());
        before = getPanelOffsetHeight();
    });
    if (isADShow.ADType == 1) makeRoomForAdvert();
}

/// The title bar stands in a group at the top, or is one itself.
static Node* titleBarOf(const Node& layout) {
    for (const engine::Ref<Node>& group : layout.children()) {
        if (group->name.starts_with("Top_CCS_commonFramTitle")) return group.get();
        if (!group->name.starts_with("Top_")) continue;
        for (const engine::Ref<Node>& inner : group->children())
            if (inner->name.starts_with("CCS_commonFramTitle")) return inner.get();
    }
    return nullptr;
}

/// An advert stands between the title bar, which stays at the edge of the screen, and all the rest.
void basePanel::makeRoomForAdvert() {
    Node* titleBar = titleBarOf(*layoutRoot());
    if (!titleBar) return;
    titleBar->setPosition(titleBar->position() + engine::Vec2(0, RECHARGE_AD_HEIGHT));
    addRechargeADNode(*titleBar);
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
    else if (isHidePrePanel && node().inScene()) engine::fadeOver(node());
    endShow();
    return this;
}

void basePanel::close(Node*, engine::Phase phase) {
    if (phase == engine::Phase::Ended) closePanel();
}

void basePanel::closePanel() {
    engine::fadeOut(node(), isHideCurrentSceneView);
    node().remove();
}

void basePanel::bindBtnClose() {
    closeButton = node().find<engine::Button>("Button_close");
    if (!closeButton) return;
    closeButton->onClick([this] {
        VeskDPlaySound("uicontrol", 1);
        VeskDCloseLoading();  // who leaves waits no longer
        close(closeButton);
    });
}

void basePanel::onlyWhile(std::function<bool()> lasts, std::string_view ended) { endWith({std::move(lasts), std::string(ended)}); }

void basePanel::onlyDuring(std::function<bool()> event) {
    if (event()) endWith({std::move(event), "mail_text_118", true});  // else it is opened as an example
}

void basePanel::endWith(Subject subject) {
    constexpr float often = 0.2f;
    if (subjects_.empty())
        VeskDCreateTimerEx(
            id(), [this](float) { closesAsEnded(); }, often);
    subjects_.push_back(std::move(subject));
}

void basePanel::closeWithAsker() {
    const auto stands = [](const basePanel* panel) { return VeskDSearchPanelFromManager(panel) && !panel->isLeaving(); };
    const auto follow = [this, stands] {
        basePanel* asker = nullptr;
        for (const engine::Ref<basePanel>& panel : VeskDPanelManager()) {
            if (panel == this) break;
            if (stands(panel.get())) asker = panel.get();
        }
        if (asker) onlyWhile([=, asker = engine::WeakRef(asker)] { return stands(asker.get()); });
    };
    VeskDDelayCallOnce(id(), "asker", follow);  // by then he is leaving, if he does
}

bool basePanel::closesAsEnded() {
    const auto* found = findIf(subjects_, [](const Subject& subject) { return !subject.lasts(); });
    if (!found) return false;
    const Subject over = *found;
    subjects_.clear();
    if (!over.ended.empty()) VeskDShowMsgTip(i18n(over.ended));
    if (over.takesAllOpened) closeWithAllOpened();
    else close(&node());
    return true;
}

void basePanel::closeWithAllOpened() {
    if (VeskDSearchPanelFromManager(this)) VeskDRemoveAllOpenedFromManager(this);
    else closePanel();
}

void basePanel::panelFadeIn() {
    node().setOpacity(0);
    node().run(engine::fadeTo(*fadeInDelay, 255));
}

/// What is as wide as the screen would leave it at the sides, and its close button before it.
static bool mayOvershoot(const Node& content) {
    constexpr float furthest = 1.1f, closeButton = 46;
    return (content.size().w + closeButton) * furthest <= engine::screenSize().w;
}

void basePanel::panelScaleAct() {
    if (!scaleActTarget) return;
    scaleActTarget->setScale(0);
    scaleActTarget->run(engine::scaleTo(0.3f, 1).ease(mayOvershoot(*scaleActTarget) ? engine::Ease::BackOut : engine::Ease::CubicOut));
}

void basePanel::panelScaleActBack() {
    if (!scaleActTarget) return;
    const engine::Ease ease = mayOvershoot(*scaleActTarget) ? engine::Ease::BackIn : engine::Ease::CubicIn;
    scaleActTarget->setScale(1);
    scaleActTarget->run(engine::sequence({engine::scaleTo(0.3f, 0).ease(ease), engine::call([this] { node().remove(); })}));
}

void basePanel::onEnterOther() { onEnterPanel(); }

void basePanel::onExitOther() {
    onExitPanel();
    VeskDRemovePanelFromManager(this);
    if (needCallBack2SDK) userSDKManager::needCallBack2SDK(className());
    if (isAddToPopManager) VeskDLeaveTopWindow();
    autoCheckTexMemary();
}

void basePanel::autoCheckTexMemary() const {
    if (std::ranges::find(commonMemCheckPanel, className()) != std::end(commonMemCheckPanel)) engine::forgetPictures();
}
