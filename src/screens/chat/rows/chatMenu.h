#pragma once
#include "base/records/chatRecord.h"
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// The strip of buttons over a tapped message: what one may do with it. Its arrow points at the bubble; a strip that is too long is paged.
class chatMenu : public touchBaseView {
public:
    chatMenu();
    struct Data {
        std::vector<int> menus;                         // chatConst::OpId, in reading order
        std::optional<engine::Vec2> worldPos;           // where the arrow points
        gMenuAlignVType alignv = gMenuAlignVType::top;  // the strip stands above that point, or below it
        ChatRecordRef customData;                       // the message
        engine::Fn<int> handle;                         // takes the choice in place of the chat's own actions
        std::optional<bool> isRA;                       // reads from right to left; else as the language does
    };
    void init(Data data);
    void setHandle(engine::Fn<int> handle) { data_.handle = std::move(handle); }
    void onMessageListener() override;
    void open(const engine::Value& record) override;

private:
    void makeButtons();
    void layOut();
    void place();
    void keepArrowOffSeams();
    void page(bool toRight);
    void refreshPaging();
    void choose(engine::Button& button);

    Data data_;
    std::vector<engine::Ref<engine::Button>> buttons_;  // in reading order
    bool isArrowOn_ = false;                            // the strip is longer than its window
    engine::Node& strip_ = child("Panel_touch");
    engine::ScrollView& window_ = child<engine::ScrollView>("List_menus");
    engine::Button& menu_ = child<engine::Button>("Button_menu");
    engine::Button& left_ = child<engine::Button>("Button_left");
    engine::Button& right_ = child<engine::Button>("Button_right");
    engine::Image& arrow_ = child<engine::Image>("Image_arrow");
};
