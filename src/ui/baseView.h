#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/gameMessageManager.h"
#include "engine/scene/node.h"

namespace engine {
class SheetLease;
class Value;
}  // namespace engine

/// Root of every view. It owns the subscriptions, timers and sheets that it makes and gives them up when it leaves the scene.
class baseView : public engine::Behaviour {
public:
    explicit baseView(engine::Body body);
    /// A new container in the middle of the screen that lets no touch through.
    explicit baseView(engine::Size size);
    ~baseView() override;

    /// The name of its class and module.
    virtual std::string_view className() const;
    /// Fills it from plain data; an empty record shows an example.
    virtual void open(const engine::Value&) {}
    /// Its record was none that it can show: it doesn't open.
    bool hasRefusedRecord() const { return hasRefusedRecord_; }

    virtual void onMessageListener() {}
    virtual void onEnterOther() {}
    virtual void onExitOther() {}
    /// The back key. True: the view has closed something of its own, such as a menu, or bars the way back; nobody behind it is asked.
    virtual bool takesBack() { return false; }

    void finishCreation() override;
    /// Has fitToScreen() run, unless it ran for this height.
    void refit();

    void setBackGround(float opacity, engine::Colour colour = {0, 0, 0});
    void openTestType() { setBackGround(204, {100, 100, 100}); }  // for developers: its bounds
    float backGroundOpacity() const { return backGround_; }
    /// The screen's height without the strip of an advert.
    float getPanelOffsetHeight() const;

    /// Sends what `request` asks for. If that is refused, `refused` puts right what the view has shown in advance, unless it has gone.
    void askOr(const engine::Fn<>& request, engine::Fn<> refused);

    /// Sheets of pictures that it needs; `loaded` comes when all of this call are there, unless the view has gone.
    void loadImages(const std::vector<std::string>& sheets, engine::Fn<> loaded = {});
    bool isImageLoad(std::string_view sheet) const { return sheets_.contains(sheet); }  // asked for, perhaps not there yet
    /// Lets go of them; the others that show them keep them.
    void freeImages();
    bool freeImagesOnExit = true;  // else when the view itself goes: another one shows them too

    struct Advert {
        int ADType = 0, menuID = 0;
    };  // 0 none, 1 wanted, 2 placed
    Advert isADShow;

protected:
    /// What a view measures by the screen's height it measures here and nowhere else: this runs once the view is made, and again after
    /// each resize. By then the children of a panel have moved as their names say.
    virtual void fitToScreen() {}

    /// For open(): tells the player that it can't be shown, and the log why.
    void refuseRecord(std::string_view why);
    /// For a widget that a layout only names: an empty node gets what stands in the widget's own layout.
    static engine::Body furnished(engine::Body body, const char* layout);
    /// The child of that name and class. A missing one is named in the log, and a hidden stand-in takes its place.
    template <class T = engine::Node>
    T& child(std::string_view name) {
        if (T* found = node().find<T>(name)) return bound(*found);
        reportMissing(name);
        auto standIn = engine::create<T>();
        standIn->setVisible(false);
        return bound(*standIn);
    }
    /// The shared widget on the child of that name ("CCS_" + its class + "_" + a name), made if it has none yet.
    template <class W>
    W& widget(std::string_view name) {
        return *static_cast<W*>(widgetNamed(messageBus::nameOf<W>(), name));
    }

private:
    void onEnter() final;
    void onExit() final;
    template <class T>
    T& bound(T& node) {
        keep(node);
        return node;
    }
    void keep(engine::Node& node);
    void reportMissing(std::string_view name) const;
    void* widgetNamed(std::string_view className, std::string_view name);

    float backGround_ = 0;
    float fittedTo_ = 0;  // the height of the screen
    bool hasRefusedRecord_ = false;
    std::map<std::string, engine::Ref<engine::SheetLease>, std::less<>> sheets_;
    std::vector<engine::Ref<engine::Node>> bound_;  // as long as their view, also when they were removed
};

/// A view in a container of its own, whose child "ccsView" is the layout. Around a node that stands already it adds nothing.
class ccsView : public baseView {
public:
    explicit ccsView(engine::Body body);
    engine::Node* layoutRoot() const { return layoutRoot_; }

private:
    engine::Node* layoutRoot_;
};
