#pragma once
#include "screens/worldMap/marchLists/rallyRole.h"

/// A rally in the war list: the alliance's side above, the other below, and where it goes. Its "+" lets the player take part.
class allianceWarListRallySingle : public allianceWarCard {
public:
    explicit allianceWarListRallySingle(engine::Body body = "allianceWarListRallySingle");
    void resetData() override;
    void onMessageListener() override;

protected:
    void showMarches(const std::vector<March>& marches) override;
    std::string_view countdownKey(const March& rally) const override;

private:
    /// One of the two parts.
    struct Part {
        engine::Sprite& state;
        engine::Text &name, &count;
        float headsAt;  // their height
    };
    /// Who stands in it.
    struct Side {
        const MapEnd& lord;
        const std::vector<PlayerCard>& members;
        int type;  // gAWarViewMemberType
    };
    struct HeadSlot {
        engine::Ref<engine::Node> bg, frame;
        engine::Ref<engine::Sprite> head;
    };
    void showTop(const Side& side);
    void showBottom(const Side& side);
    /// False for who is shown as a player.
    bool showKingdomWarBuild(const Part& part, const Side& side);
    void showHeads(const Part& part, const std::vector<PlayerCard>& members, bool withPlus, bool leavesPlusEmpty = false);
    HeadSlot& takeHead(const Part& part, int place);
    void setHeadImgByImgPath(const Part& part, const std::string& frame);
    void setAddImg(const Part& part, int place);
    void hideAllHead();

    void tapped();
    void onPlusClick();
    void dissolve();
    void sendHelpersHome();

    RallyRole role_;
    bool showPlus_ = false;
    std::vector<HeadSlot> tableHead_;
    size_t headsInUse_ = 0;
    Part top_{child<engine::Sprite>("Sprite_ownState"), child<engine::Text>("Text_ownName"), child<engine::Text>("Text_ownMember"), 180};
    Part bottom_{child<engine::Sprite>("Sprite_otherState"), child<engine::Text>("Text_otherName"), child<engine::Text>("Text_otherMember"),
                 60};
    engine::Button& close_ = child<engine::Button>("Button_close");
    float firstHeadX_;
};
