#pragma once
#include "base/records/ids.h"
#include "engine/object/value.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

class bagItemsView;
class bagShopView;
class commonFramTitle;

/// The bag: a page with the player's items, and the item shop.
class bagView : public basePanel {
public:
    bagView();
    void open(const engine::Value& record) override;  // {shop, tab, itemID}
    void onMessageListener() override;
    void onEnterPanel() override;

    void initShowBtn(bool showBag);
    void jumpToBag() { initShowBtn(true); }
    // False when the page is not the one that shows, or lacks the item.
    bool bagViewJump(ItemId id, bool isClick = false);
    bool shopViewJump(ItemId id);
    void bagJumpToTab(std::string_view btnName);
    void storeJumpToTab(std::string_view btnName);

    engine::Node* gameGuide_getTarget(std::string_view itemName) override { return gameGuide_getTarget(itemName, {}); }
    engine::Node* gameGuide_getTarget(std::string_view itemName, const engine::Value& parameters);

private:
    template <class Page>
    Page& addPage();
    void showFire();
    void showNew();
    void checkGuide();

    engine::Node& top_ = child("Top_Node");
    enum Tab { Items, Shop };
    LayoutTabs tabs_{
        node(), {{"Button_bag", "common_text_309"}, {"Button_shop", "common_text_270"}}, [this](int tab) { initShowBtn(tab == Items); }};
    engine::Button& shopButton_ = tabs_[Shop];
    bagItemsView* items_ = nullptr;
    bagShopView* shop_ = nullptr;  // made when it is first shown
    engine::Ref<engine::Node> fire_;
};
