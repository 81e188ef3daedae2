#pragma once
#include <optional>
#include <vector>

#include "app/game/baseView.h"
#include "app/game/commonView/dialogOptions.h"

/// A message that floats past above everything and ends by itself, or when it is tapped. What lies below it hears that tap too. It outlives
/// the screen that showed it, and makes way for one that opens.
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
    bool isNews() const { return news_.has_value(); }
    /// What has to be read while news pass, as a battle's clock: on the map they stand below it.
    static void keepClear(engine::Node& clock);

private:
    /// A waiting one is hidden until the screen before it closes. Only those in the middle and at the edge make room for each other.
    enum class Place { Beside, InTheMiddle, AtTheEdge, Waiting, Leaving };
    /// What came by itself.
    struct News {
        engine::Markup text;
        bool isOfHisOwn = false;
        float read = 0;  // s that he has had for it
    };
    static std::vector<commonPromptTip*> standing();  // the oldest first
    void leave();
    void makeWay(bool forWhatOpensItself = false);
    void makeWayForTap();
    void waitUntilClosed();
    void tellAgain();
    float makeRoom(float height);
    void arrange(engine::Sprite* icon);
    engine::Node& plate_ = child("Image_plate");
    engine::Text& message_ = child<engine::Text>("Text_message");
    float screenHeight_ = engine::screenSize().h;
    float standsAt_ = 0;  // or soon will
    Place place_ = Place::Beside;
    bool isNoticed_ = false, wasSeen_ = false;
    std::optional<News> news_;
};
