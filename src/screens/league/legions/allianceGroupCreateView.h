#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

/// Founds a legion, or gives one another name.
class allianceGroupCreateView : public touchBaseView {
public:
    allianceGroupCreateView();
    void initCreate();
    void initChangeName(int64_t legionId);
    void open(const engine::Value& record) override;  // {"legionId"}: to rename that one
    void onMessageListener() override;

private:
    void begin(std::string_view title);
    void typed(engine::EditBox::Event event);
    void checkName();
    void confirm();
    void showVerdict(ErrCode err);

    Asking check_;  // of the name
    std::optional<int64_t> legionId_;
    engine::EditBox& field_ = child<engine::EditBox>("TextField_name");
    engine::Image& mark_ = child<engine::Image>("Image_mark");
    engine::Text& warning_ = child<engine::Text>("Text_warning");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
};
