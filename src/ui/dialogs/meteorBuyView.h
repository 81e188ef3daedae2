#pragma once
#include "ui/dialogs/resourceBuyView.h"

/// Tops up meteor crystals.
class meteorBuyView : public resourceBuyView {
public:
    void open(const engine::Value& record) override;
};
