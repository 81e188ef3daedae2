#pragma once
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

class commonGoldNormalBtn;
namespace engine {
class Button;
}

/// Rents the second builder for as long as some work takes. Its notice is MSGBOX_CALLBACK_YES when he is there.
class buildBuyBuilderPanel : public touchBaseView {
public:
    buildBuyBuilderPanel();
    void open(const engine::Value& record) override;
    void initData(int64_t buildTime);  // s
    void setHandle(engine::Fn<int> handler) { setCloseCallBack(std::move(handler)); }
    void onMessageListener() override;

private:
    void update();
    int64_t gold() const;
    void rent();
    void useTool();

    int64_t buildTime = 0, builderCount = 1;  // periods of two days
    std::string warning_;
    engine::Text& message_ = child<engine::Text>("Text_msg");
    engine::Button& tool_ = child<engine::Button>("Button_useTool");
    commonGoldNormalBtn& rent_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_rent");
};
