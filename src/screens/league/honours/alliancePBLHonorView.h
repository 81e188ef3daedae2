#pragma once
#include "engine/widget/widgets.h"
#include "screens/league/honours/honourScreen.h"

class commonAutoScrollList;

/// The hall of honour: the champions of the pinnacle seasons that are over, and the way to who else stood out.
class alliancePBLHonorView : public honourScreen {
public:
    alliancePBLHonorView();
    void onMessageListener() override;
    void onExitOther() override;

private:
    void fitToScreen() override;
    void bindButtons();
    void showStrip();
    void fillCell(engine::Node& cell, int place);
    void choose(int place);
    void askForChampion();
    void showChampion();
    void showDeclaration();

    int season_;
    std::optional<GloryLegion> champion_;
    float cellWidth_ = 0;  // of the strip
    commonAutoScrollList& strip_;
    engine::Node& template_ = child("Node_clone");
    engine::Ref<engine::Node> marker_ = &child("Node_click");  // stands in the chosen season's cell
    engine::Node& block_ = child("Center_Node_champion");
    engine::Node& winner_ = child("Node_winner");
    engine::Text &number_ = child<engine::Text>("Text_chosenSeason"), &declaration_ = child<engine::Text>("Text_declaration");
};
