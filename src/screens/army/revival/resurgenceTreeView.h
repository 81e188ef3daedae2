#pragma once
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class revivalCtrl;

/// What tells the tree's screens from those of the springs.
struct RevivalKind {
    revivalCtrl& (*ctrl)();
    const char *title, *about, *single, *quick, *closed;  // text keys
    int hours;                                            // that it stays open
    const char *icon, *noGiftIcon;                        // of tips
    std::vector<int64_t> gifts;                           // that hold its item, the first open one wins
    std::string_view guide, faq;
    const char *picture, *animation, *deadView;
    float iconScale;  // in the rows of the fallen
    bool showsDeadWhenClosed;

    static const RevivalKind& tree();
    static const RevivalKind& springs();
};

/// Revival of fallen soldiers while its time lasts: one by one, or many at once. The springs' screen is its twin.
class resurgenceTreeView : public basePanel {
public:
    resurgenceTreeView() : resurgenceTreeView(RevivalKind::tree()) {}
    void onMessageListener() override;
    void onEnterPanel() override;

protected:
    explicit resurgenceTreeView(const RevivalKind& kind);

private:
    void fitToScreen() override;
    void addEffects();
    void updateView();
    void showOpen();
    void showClosed();
    void showTime();
    void showProgress();
    void revive(bool isQuick);
    void jumpToGift() const;
    engine::Text& text(std::string_view name) { return child<engine::Text>(name); }

    const RevivalKind& kind_;
    int state_;
    int64_t singlePrice_ = 0, quickPrice_ = 0;  // items
    engine::TimerId countdown_{};
    engine::Button& single_ = child<engine::Button>("Button_add");
    engine::Button& quick_ = child<engine::Button>("Button_addAll");
};
