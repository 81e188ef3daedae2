#pragma once
#include "screens/alliance/diplomacy/allianceRelationSingle.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/FoldingList.h"

/// The alliance's allies, friends and enemies, and for its officers the open invitations. One section is open at a time.
class allianceRelationView : public basePanel {
public:
    allianceRelationView();
    void onMessageListener() override;
    void onEnterPanel() override;

protected:
    void fitToScreen() override;

private:
    struct Section {
        std::string title, count;
        std::vector<RelationRow> rows;
    };
    void dataBack(int replies);
    void initData(const AllianceRelations& relations);
    void updateScrollView();
    void fillHead(engine::Node& head, int place);

    static constexpr int invitations = 3;  // the section after the three kinds
    std::vector<Section> sections_;
    std::optional<int> open_ = invitations;
    int dataCount_ = 0;  // of the two lists, how many have come

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_alliance");
    engine::Button& ignoreAll_ = child<engine::Button>("Button_ignoreAll");
    FoldingList folding_;
};
