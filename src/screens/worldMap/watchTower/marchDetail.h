#pragma once
#include "base/records/worldmap.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonFramTitle;
class watchTowerProgressBar;

/// What the details of all marches have in common: the head with sender, places and times, and up to three sections below it.
class marchDetail : public basePanel {
protected:
    marchDetail();
    void fitToScreen() override;
    bool isOf(int64_t id) const { return march_.id == id; }
    void keep(const WatchView& march);

    // --- The head

    void showPlaces();
    void showTotalArmy(std::optional<int64_t> soldiers);  // none: the tower hides it
    void showTotalArmy(std::string_view text, std::string_view title);
    void setIgnoreButton(bool enabled, std::string_view title);
    void showBack(bool shown);  // beside the ignore button, which has the middle otherwise

    // --- The sections: army, research, talents

    /// One that is open is as high as what it holds; without a height it takes all the room that the others leave.
    void setHeight(size_t section, float height);
    /// Only the first n remain, from the army on. Those that went don't come back.
    void rangeBars(size_t n);
    void openSection(size_t section);
    engine::ScrollView& section(size_t number) const { return *sections_[number].view; }

    /// Nodes from the top of the army's section down, each as far below the last as the slot of that is high.
    struct Slot {
        engine::Ref<engine::Node> node;
        float height = 0, z = 0;
    };
    void fillArmy(const std::vector<Slot>& slots, float foot, bool hasPlate);
    /// What one march consists of: its heroes and artifacts, then its troops.
    std::vector<Slot> slotsOf(const WatchView& march, bool withBanners = true) const;
    void showSingleArmy(bool withBanners = true);
    /// For pictures: the first march on its way to the player, else what a neighbour could send.
    static March exampleAttack();

    WatchView march_;
    commonFramTitle& title_ = widget<commonFramTitle>("CCS_commonFramTitle_watchTowerDetail");
    watchTowerProgressBar& arrival_ = widget<watchTowerProgressBar>("CCS_watchTowerProgressBar_watchTowerDetail");
    engine::Button& hide_ = child<engine::Button>("Button_hide");
    engine::Button& back_ = child<engine::Button>("Button_back");

private:
    struct Section {
        engine::Button* bar;
        engine::ScrollView* view;
        float height = 0;
    };
    void clickPlace(std::optional<Tile> place);

    std::vector<Section> sections_;
    const float besideBack_ = hide_.position().x;
    size_t sectionCount_ = 3, open_ = 0;
    float topEdge_ = 0;  // of the army's bar
    bool isFitted_ = false;
};
