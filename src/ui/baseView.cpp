#include "ui/baseView.h"

#include "base/constants/rechargeDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/object/className.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"
#include "state/realm/answers.h"
#include "ui/nodes/refit.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

using engine::Node;

namespace {
engine::Ref<Node> container(engine::Size size) {
    auto made = engine::create<engine::Panel>();
    made->setSize(size);
    made->setAnchor({0.5f, 0.5f});
    made->setPosition({engine::screenSize().w / 2, engine::screenSize().h / 2});
    engine::setTouch(*made, engine::Touch::Swallow);
    return made;
}

/// A loaded layout or a new node gets a container; one that stands in the scene or in another layout is driven as it is.
engine::Body contained(const engine::Body& body) {
    const engine::Ref<Node>& root = body.node();
    if (root->parent()) return body;
    const engine::Ref<Node> outer = container(root->size());
    outer->name = root->name;
    root->name = "ccsView";
    root->setAnchor({0, 0});
    root->setPosition({0, 0});
    outer->add(root, 1);
    return outer;
}
}  // namespace

baseView::baseView(engine::Body body) : Behaviour(std::move(body)) {}
baseView::baseView(engine::Size size) : baseView(engine::Body(container(size))) {}

baseView::~baseView() {
    for (const auto& node : bound_) node->dropHandlers();
}

std::string_view baseView::className() const { return engine::className(*this); }

engine::Body baseView::furnished(engine::Body body, const char* layout) {
    Node& place = *body.node();
    if (!place.children().empty()) return body;
    if (const engine::Ref<Node> own = engine::loadLayout(layout)) {
        if (place.size().w == 0) place.setSize(own->size());
        for (const engine::Ref<Node>& each : std::vector(own->children())) place.add(each->detach(), each->z());
    }
    return body;
}

void baseView::setBackGround(float opacity, engine::Colour colour) {
    backGround_ = opacity;
    if (auto* panel = dynamic_cast<engine::Panel*>(&node())) panel->setBackground(colour, opacity);
}

float baseView::getPanelOffsetHeight() const { return engine::screenSize().h - (isADShow.ADType ? RECHARGE_AD_HEIGHT : 0); }

void baseView::askOr(const engine::Fn<>& request, engine::Fn<> refused) {
    requestAndHear(request, [self = engine::WeakRef(this), refused](bool accepted) {
        if (!accepted && self.get()) refused();
    });
}

void baseView::loadImages(const std::vector<std::string>& sheets, engine::Fn<> loaded) {
    if (sheets.empty()) return;
    const auto ready = [loaded = std::move(loaded), before = sheets_] { loaded(); };  // what is loaded again stays meanwhile
    const engine::Ref<engine::SheetLease> lease = engine::loadSheets(sheets, id(), ready);
    for (const std::string& sheet : sheets) sheets_.insert_or_assign(sheet, lease);
}

void baseView::finishCreation() {
    Behaviour::finishCreation();
    refit();
}

void baseView::refit() {
    if (std::exchange(fittedTo_, engine::screenSize().h) != engine::screenSize().h) fitToScreen();
}

void baseView::onEnter() {
    if (fittedTo_ != engine::screenSize().h) refitToScreen(node());  // it has missed a resize
    onMessageListener();
    onEnterOther();
}

void baseView::onExit() {
    VeskDRemoveMessageByTarget(id());
    VeskDManagerRemoveTimerByTarget(id());
    freeImages();
    onExitOther();
}

void baseView::freeImages() {
    if (freeImagesOnExit) sheets_.clear();
}

void baseView::keep(Node& node) {
    if (std::ranges::count(bound_, &node, &engine::Ref<Node>::get)) return;
    bound_.push_back(&node);
    if (!node.parent()) this->node().add(bound_.back());  // a stand-in: code may ask for its parent too
}

void baseView::refuseRecord(std::string_view why) {
    hasRefusedRecord_ = true;
    engine::log(engine::LogLevel::Warning, "view", std::string(className()) + " doesn't open: " + std::string(why));
    VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{.content = i18n("common_text_cantShow")});
}

void baseView::reportMissing(std::string_view name) const {
    engine::logOnce(engine::LogLevel::Error, "layout",
                    node().name + " has no child " + std::string(name) + " of the class that its view expects");
}

void* baseView::widgetNamed(std::string_view className, std::string_view name) {
    const ViewClass* view = findView(className);
    if (!view || !view->makeAround) {
        engine::log(engine::LogLevel::Error, "views", "not a widget: " + std::string(className));
        std::abort();  // the class lacks its REGISTER_VIEW
    }
    Node& on = child(name);
    for (engine::Behaviour* behaviour : on.behaviours())
        if (auto* made = dynamic_cast<baseView*>(behaviour))
            if (void* widget = view->cast(made)) return widget;
    return view->cast(view->makeAround(on).get());
}

ccsView::ccsView(engine::Body body) : baseView(contained(body)), layoutRoot_(node().find("ccsView", true)) {
    if (!layoutRoot_) layoutRoot_ = &node();
}
