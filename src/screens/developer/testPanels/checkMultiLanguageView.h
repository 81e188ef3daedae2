#pragma once
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// Shows a tester one text in every language, each with the name of its table. A table without it shows the key.
class checkMultiLanguageView : public touchBaseView {
public:
    checkMultiLanguageView();

protected:
    bool judgeShowPanelPower() const override;

private:
    void initScroll();
    engine::EditBox& key_ = child<engine::EditBox>("TextField_key");
    engine::Button& search_ = child<engine::Button>("Button_search");
    engine::ScrollView& rows_ = child<engine::ScrollView>("ScrollView_2");
    engine::Node& rowTemplate_ = child("node_display");
};
