#pragma once
#include <vector>

#include "base/records/news.h"
#include "ui/baseView.h"
#include "ui/dialogs/dialogOptions.h"

/// A message that floats past above everything and ends by itself, or when it is tapped. What lies below it hears that tap too, but city
/// and map don't below news, which come while he is about something else. It outlives the screen that showed it, and makes way for one that
/// opens. Two at most stand at once, above a screen one; the others wait in the main scene, and none covers a menu, a march's card, or the
/// heading of a pop-up and what closes it.
class commonPromptTip : public baseView {
public:
    /// With `news` it is what came by itself; else it answers him.
    explicit commonPromptTip(MESSAGE_MAINSCEN_NEWS news = {});
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    /// Beside `target`, or where all others stand.
    void showTip(const engine::Markup& message, engine::Ref<engine::Sprite> icon = {}, engine::Node* target = nullptr,
                 TipOptions other = {});
    /// Its turn has come, unless there is nothing to tell any more.
    void tell();
    /// Among those that wait: the highest first.
    int urgency() const;
    /// Whether it can be read now. News are told one by one, but what happens just now may stand beside the last one.
    bool hasRoom() const;
    bool isBegun() const { return read_ > 0; }  // then nobody else tells it again
    /// News wait while they would lie on what he is busy with: a lesson, a high pop-up, a building's ring.
    static bool areNewsHeld();
    /// Above the result of a war there are none: he reads them when it has closed.
    static void holdNews(engine::Node& until);
    static std::vector<commonPromptTip*> standing();  // the oldest first
    /// They are no part of a picture that is taken of the screen.
    static void showAll(bool areShown);
    bool isNews() const { return news_.take != nullptr; }

private:
    enum class Place { Beside, AtTheEdge, Leaving };
    bool isUnread() const { return isNews() && !wasSeen_ && place_ != Place::Leaving; }
    void arrange(const engine::Rect& room);
    void findRoom();
    void appear();
    void floatPast();
    void leave();
    void wait();
    void makeWay(bool hasHadIt);
    void follow(float seconds);
    engine::Vec2 restsAt() const;
    engine::Node& plate_ = child("Image_plate");
    engine::Text& message_ = child<engine::Text>("Text_message");
    const engine::TextStyle style_ = message_.style();
    engine::Rect room_;  // for which it was arranged
    engine::Sprite* icon_ = nullptr;
    float iconScale_ = 1;  // where there is room
    Place place_ = Place::Beside;
    bool isNoticed_ = false, wasSeen_ = false;
    MESSAGE_MAINSCEN_NEWS news_;
    float read_ = 0;            // s that he has had for it
    bool waitsForHim_ = false;  // until he has closed all screens
};
