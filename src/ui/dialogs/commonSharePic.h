#pragma once
#include "ui/touchBaseView.h"

namespace engine {
class Sprite;
}

/// Offers a picture of the screen to the player's friends, or to the phone's album.
class commonSharePic : public touchBaseView {
public:
    enum Mode { Own, Phones };  // the phone took one too: it is in the album already

    commonSharePic();
    /// Takes the picture, of what is shown until then.
    void open(const engine::Value& record) override;
    void initData(const engine::Ref<engine::Sprite>& picture, int mode);
    void onMessageListener() override;

private:
    void ended(const std::string& result);
    engine::Button& save_ = child<engine::Button>("Button_save");
};
