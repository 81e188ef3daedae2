#pragma once
#include "screens/worldMap/marchLists/allianceWarCard.h"

/// All single marches of one side to one goal: the first of them, against whom it goes, and how many they are.
class allianceWarListSingle : public allianceWarCard {
public:
    explicit allianceWarListSingle(engine::Body body = "allianceWarListSingle");

private:
    struct Side {
        engine::Image& head;
        engine::Sprite& state;
        engine::Text &name, &pos;
        engine::Image& member;
        engine::Text& count;
        engine::Sprite& own;
        Tile place;
    };
    Side sideNamed(const std::string& side);
    void showMarches(const std::vector<March>& marches) override;
    void showSide(Side& side, const MapEnd& shown, const MapEnd& place, int memberType);
    void openDetail();

    std::vector<March> marches_;
    Side left_, right_;
};
