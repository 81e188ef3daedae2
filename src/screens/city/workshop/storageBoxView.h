#pragma once
#include "ui/dialogs/commonOpenGiftView.h"

/// The materials that the player has. A tap on one leads to merging it into a finer one.
class storageBoxView : public commonOpenGiftView {
public:
    storageBoxView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void refresh();
};
