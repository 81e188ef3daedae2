#pragma once
#include <optional>
#include <vector>

#include "ui/baseView.h"
#include "ui/dialogs/dialogOptions.h"

/// A message that floats past above everything and ends by itself, or when it is tapped. What lies below it hears that tap too. It outlives
/// the screen that showed it, and makes way for one that opens. Two at most stand at once, and none covers the heading of a pop-up or what
/// closes it.
class commonPromptTip : public baseView {
public:
    commonPromptTip();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    /// Beside `target`, or in the middle.
    void showTip(const engine::Markup& message, engine::Ref<engine::Sprite> icon = {}, engine::Node* target = nullptr,
                 TipOptions other = {});
    /// In so many seconds he has read it, and the next one may take its place. What befell his own city and troops stays longer if there is
    /// none, and waits while a screen is open that came before he could read it.
    static float tellNews(const engine::Markup& news, bool isOfHisOwn = false);
    /// Above the result of a war there are none: he reads them when it has closed.
    static void holdNews(engine::Node& until);
    /// Whether the next ones can be read now; not beside two others.
    static bool isTimeForNews();
    /// They are no part of a picture that is taken of the screen.
    static void showAll(bool areShown);
    bool isNews() const { return news_.has_value(); }
    /// What has to be read while news pass, as a battle's clock: on the map they stand below it.
    static void keepClear(engine::Node& clock);

private:
    enum class Place { Beside, InTheMiddle, AtTheEdge, Waiting, Leaving };
    /// What came by itself.
    struct News {
        int64_t lord = 0;
        bool isOfHisOwn = false, waitsForHim = false;  // until he has closed all screens
        float read = 0;                                // s that he has had for it
    };
    static std::vector<commonPromptTip*> standing();  // the oldest first
    void arrange(engine::Sprite* icon);
    void findRoom();
    void appear();
    void floatPast();
    void leave();
    void wait();
    void makeWayForTap();
    void makeWay(bool forWhatOpensItself = false);
    void follow(float seconds);
    float restsAt() const;
    engine::Node& plate_ = child("Image_plate");
    engine::Text& message_ = child<engine::Text>("Text_message");
    Place place_ = Place::Beside;
    bool isNoticed_ = false, wasSeen_ = false;
    std::optional<News> news_;
};
