#pragma once
#include "engine/time/clock.h"
#include "screens/fountain/treasureHuntSingle.h"
#include "ui/basePanel.h"

class commonResourcesMenu;
class mailItemBox;
namespace engine {
class Capture;
class MeshNode;
}  // namespace engine

/// The wishing fountain: six resources float in its pool, and the player wishes for one of them, or with a privilege ten times at once.
class treasureHuntView : public basePanel {
public:
    treasureHuntView();
    void open(const engine::Value& record) override;
    /// He came for steel: its slot also says how much he has.
    void setIsJumpFromEquip(bool isFromEquip);
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;

private:
    struct Tapped {
        ItemId resid = 0;
        std::optional<int64_t> price;
        bool isTen = false;
    };
    void fitToScreen() override;

    // --- What it shows (treasureHuntView.cpp)
    void bindControls();
    void buildRing();
    void placeRing();
    void update(const FountainData& data);
    void refreshChance(const FountainData& data);
    void refreshSingles();
    void harvestTime();
    void updateTreasureNum();
    void addHarvestSeasonButton();

    // --- Wishing
    void huntCallBack(const Tapped& tapped);
    void privilegeMultipleCallBack();
    void askOnceForTen();
    void goldForContinue();
    void send();
    void receiveData(const MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS& reply);
    void tellLimit(ItemId resource) const;
    void showTreasures();

    // --- What a wish brought (wishResults.cpp)
    void addWishSuccessEffect();
    void addWishSuccessCriticalEffect();
    void huntAction(int multiplier, ItemId resId, int64_t resCount, const std::vector<WishResult>& resData);
    void flyIcon(ItemId resId, engine::Vec2 landing);
    void doTenHuntAction(const std::vector<WishResult>& resData);
    void harvestItems(const std::vector<ItemStack>& itemList);
    void clearAnimationCache(size_t multiple);
    void soundAction(ItemId rid);

    // --- The water that they float in (fountainPool.cpp)
    void createPoolEffect();
    void updatePoolEffect();
    void fitPoolEffect();
    void fitBasin();

    float ringReach_ = 0;    // from its middle up to the highest slot
    int64_t huntCount_ = 0;  // free wishes left
    bool isTenClick_ = false, isFromEquip_ = false, hasRing_ = false, isAnnouncing_ = false;
    Tapped clickResData_;
    std::vector<treasureHuntSingle::Record> tableResData_;
    std::vector<engine::Ref<treasureHuntSingle>> tableResSingle_;
    std::vector<int64_t> foundTreasures_;  // still to be announced
    std::optional<int> enterSound_;

    std::vector<engine::WeakRef<engine::Node>> resImgArray_, bnfontLabList_;
    engine::WeakRef<engine::Node> bnfontLab1_, bnfontLab2_;  // of a single wish: amount and multiplier

    engine::Ref<engine::Capture> renderTexture3_;
    engine::Ref<engine::MeshNode> niuqu3Mesh_, effectLogin_;
    engine::Ref<engine::Node> poolAnimation_;
    engine::Ref<engine::Panel> waterEdge_;

    commonResourcesMenu& resources_;
    engine::Node& ring_ = child("Center_Node");
    engine::Node& top_ = child("Top_Node");
    engine::Node& pool_ = child("Node_pool");
    engine::Node& chances_ = child("Node_chances");
    engine::Button& useTool_ = child<engine::Button>("Button_useTool");
    engine::Node& ten_ = child("Node_ten");
    engine::Sprite& tenTick_ = child<engine::Sprite>("image_choose");
    engine::Node& treasure_ = child("Node_treasure");
    engine::Ref<class harvestSeasonButton> btnHarvestSeason_;
};
