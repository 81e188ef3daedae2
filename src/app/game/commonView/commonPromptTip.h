#pragma once
#include "app/game/baseView.h"
#include "app/game/commonView/dialogOptions.h"

/// A message that floats past above everything and ends by itself. It takes no touch, outlives the screen that showed it, and makes way
/// for one that opens.
class commonPromptTip : public baseView {
public:
    commonPromptTip();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void fitToScreen() override;
    /// Beside `target`, or in the middle, where a newer one pushes the older ones up.
    void showTip(const engine::Markup& message, engine::Ref<engine::Sprite> icon = {}, engine::Node* target = nullptr,
                 TipOptions other = {});
    /// In so many seconds he has read it, and the next one may take its place. What befell his own city and troops stays longer if there is
    /// none, and waits while a screen is open that came before he could read it; `read` are the seconds that he had for it until then.
    static float tellNews(const engine::Markup& news, bool isOfHisOwn = false, float read = 0);

private:
    void makeWay(bool forWhatOpensItself = false);
    void waitUntilClosed();
    void tellAgain();
    float makeRoom(float height);
    void arrange(engine::Sprite* icon);
    engine::Node& plate_ = child("Image_plate");
    engine::Text& message_ = child<engine::Text>("Text_message");
    float screenHeight_ = engine::screenSize().h;
    float standsAt_ = 0;  // or soon will
    float toNotice_ = 0;  // s before he reads what comes by itself
    float longer_ = 0;    // s that it stays once it could be read
    float read_ = 0;      // s that he has had for his own news
    bool wasSeen_ = false, waits_ = false;
    engine::Markup news_;
};
