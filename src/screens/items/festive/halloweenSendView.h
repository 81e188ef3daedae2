#pragma once
#include <map>

#include "screens/items/festive/halloweenSendSingle.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/LoadMoreLine.h"

/// The player chooses on whom he plays a prank: allies, or lords whom he finds by name or id.
class halloweenSendView : public basePanel {
public:
    halloweenSendView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    bool takesBack() override;

    void initData(ItemId itemID, const halloweenSendSingle::Condition& otherCon = {});
    void setOwnSelect(bool enable) { canSelectOwn_ = enable; }

private:
    void listAllies();
    void listChosen();
    void updateMembers();
    void updateData(const PlayerPage& page);
    void add(const std::vector<PlayerCard>& players);
    void fill(halloweenSendSingle& card, const PlayerCard& player);

    void btnChooseClickCallBack();
    void btnItemClickCallBack(bool byUID);
    void btnSearchClickCallBack();
    void reqSearch(int64_t page);
    void clickMemberBack(bool isSelect, const PlayerCard& player);
    void btnSendClickCallBack();
    void updateBtn();

    struct ItemToSend {
        ItemId id = 0;
        int64_t count = 0;  // may be sent
    } itemData_;
    halloweenSendSingle::Condition otherCon_;
    std::map<Uid, PlayerCard> selectData_;
    std::vector<PlayerCard> memberListData_;
    std::optional<std::string> keyname_;
    std::optional<int64_t> nextIndex_;
    bool searchByUID_ = false, isUIDKey_ = false;  // what the menu says; what the last search was
    bool fromLoadText_ = false;                    // the next answer goes on with the list
    bool isLock_ = false, canSelectOwn_ = false, isMenuOpen_ = false;
    const int64_t aid_;

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_list");
    engine::EditBox& searchBox_ = child<engine::EditBox>("TextField_search");
    engine::Node& border_ = child("Image_border");
    engine::Node& arrow_ = child("frame_arrow");
    engine::Button& choose_ = child<engine::Button>("Button_choose");
    engine::Button& byName_ = child<engine::Button>("Button_name");
    engine::Button& byUid_ = child<engine::Button>("Button_uid");
    engine::Button& send_ = child<engine::Button>("Button_send");
    LoadMoreLine more_;
};
