#pragma once
#include "screens/developer/testPanels/developerPanel.h"

class commonFramTitle;
namespace engine {
class Image;
}

/// What most test panels derive from: a title bar with the way back over an empty background.
/// By itself it lists what the store sells.
class commonTestView : public developerPanel {
public:
    explicit commonTestView(engine::Body body = "commonTestView");
    void open(const engine::Value& record) override;
    void initRechargeTypeData();

protected:
    void useChatGround();
    commonFramTitle& title_ = widget<commonFramTitle>("CCS_commonFramTitle_title");
    engine::Image& background_ = child<engine::Image>("Top_Size_Tile_Image_bg");
    engine::Node& top_ = child("Top_Node");  // for its own content, from the upper left corner down
};
