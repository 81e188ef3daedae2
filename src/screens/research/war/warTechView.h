#pragma once
#include "screens/research/war/warTechTypeSingle.h"
#include "ui/basePanel.h"

/// The miracle's war technology: its types on a ring, and the research under way.
class warTechView : public basePanel {
public:
    warTechView();
    void onMessageListener() override;
    void onEnterPanel() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // also a type, by its name

private:
    void placeTypes();
    void playEntrance();

    std::vector<engine::Ref<warTechTypeSingle>> types_;
    engine::Node& effects_ = child("Bottom_Node_effect");
};
