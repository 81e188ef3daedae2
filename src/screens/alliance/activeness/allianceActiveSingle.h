#pragma once
#include "base/records/allianceEvents.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

class commonGoldSmallBtn;

/// A task of the activeness board: one that is published, or one that an officer may publish.
class allianceActiveSingle : public baseView {
public:
    struct Row {
        ActiveTask task;
        bool isPublish = false;  // it still has to be published
    };

    explicit allianceActiveSingle(engine::Body body = "allianceActiveSingle");
    void initData(const Row& row);

private:
    void showOffer();
    void showStatus();
    void refresh();

    Row row_;
    int64_t needGold_ = 0;
    engine::Text& acceptNum_ = child<engine::Text>("Text_acceptNum");
    engine::Text& status_ = child<engine::Text>("Text_status");
    engine::Node& shadow_ = child("Image_shadow");
    engine::Button& publish_ = child<engine::Button>("Button_publish");
    engine::Button& accept_ = child<engine::Button>("Button_accept");
    engine::Button& go_ = child<engine::Button>("Button_go");
    engine::Button& receive_ = child<engine::Button>("Button_receive");
    commonGoldSmallBtn& refresh_ = widget<commonGoldSmallBtn>("CCS_commonGoldSmallBtn_refresh");
    Asking refreshing_;
};
