#pragma once
#include "base/records/tile.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"

/// The alliance's buildings, in sections of which one is unfolded; what its land yields for the player; the letter of the guide.
class allianceBuildView : public basePanel {
public:
    allianceBuildView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void endShow() override;
    void onExitPanel() override;
    /// "build": the palace's button, in the first section.
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

    /// The next building is to be placed there. With a gAllianceBuildUIListType that section is unfolded.
    void setBuildPos(std::optional<Tile> pos, std::optional<int> buildClass = {});

private:
    /// A head, or a line of what is in a section.
    struct Line {
        int buildClass = 0;
        std::optional<size_t> first;  // none: the head
    };

    // --- Sections
    void updateData();
    void unfold(int buildClass, bool isLaunched);
    void unfoldUnasked(int buildClass);
    engine::Size measure(const Line& line) const;
    engine::Ref<engine::Node> make(int kind) const;
    void fill(engine::Node& cell, const Line& line);

    // --- What the land yields
    void initRes();

    // --- The guide
    void initMailBtn();
    void takeGuideSteps();
    void openGuide(int page);

    std::vector<Line> lines_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_build");
    engine::Node& yields_ = child("Node_cost");
    std::vector<engine::Node*> resArray_{&child("Node_res")};  // the first is the pattern of the others
    engine::Button& claim_ = child<engine::Button>("Button_claim");
    engine::Button& mail_ = child<engine::Button>("btn_mail");
};
