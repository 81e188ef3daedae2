#pragma once
#include <array>

#include "base/records/items.h"
#include "state/items/presents.h"
#include "ui/touchBaseView.h"

/// The player sends presents to another lord: he chooses him, and an item for each place.
class presentMailView : public touchBaseView {
public:
    presentMailView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void chooseItem(int place);
    void showTarget();
    void showPlaces();
    int64_t lettersNeeded() const;
    void send();

    std::optional<MESSAGE_MAIL_UI_GIVE_PRESENT_PEOPLE_SELECTED> target_;
    std::array<std::optional<ItemStack>, presents::places> items_;
    std::vector<engine::Ref<engine::Node>> places_;
    engine::Button& send_ = child<engine::Button>("Button_send");
};
