#pragma once
#include "base/records/itemStack.h"
#include "engine/list/scrollView.h"
#include "ui/dialogs/commonSpeedUpBox.h"
#include "ui/panels/asking.h"

class commonProgressBar;
class commonSpeedUpItemSingle;
class timerLabel;
namespace engine {
class ProgressBar;
class Text;
}  // namespace engine

/// Shortens running work with items from the bag.
class commonSpeedUpByItemBox : public touchBaseView {
public:
    commonSpeedUpByItemBox();
    /// `handle` hears MSGBOX_CALLBACK_SPEEDUP each time the work was shortened.
    void initData(int64_t queueType, engine::Fn<int> handle = {});
    void setHandle(engine::Fn<int> handle) { handle_ = std::move(handle); }
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    /// The guide points at "Button_use" when there is something to use.
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    std::optional<Queue> work() const;
    double secondsLeft() const;
    void refresh();
    /// For one who owns none: what he could buy.
    std::vector<engine::Ref<engine::Node>> showZeroOneSpeedList(int64_t queueType) const;
    void showTotal();
    std::vector<ItemStack> bestChoice() const;
    void chooseBest();
    void use();
    std::string_view doubt() const;
    void useChosen();
    std::vector<ItemStack> chosen() const;

    int64_t queueType_ = 0;
    std::optional<Queue> example_;  // stands in where the box is opened by its name alone
    engine::Fn<int> handle_;
    Asking using_;  // the chosen items
    std::vector<engine::Ref<commonSpeedUpItemSingle>> rows_;
    bool isFitted_ = false;  // to the first rows: later the buttons stay where his finger is
    timerLabel& time_;
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_time");
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_list");
    engine::Text& total_ = child<engine::Text>("Text_total");
    engine::Button& best_ = child<engine::Button>("Button_best");
    engine::Button& use_ = child<engine::Button>("Button_use");
};

/// Whether the bag has anything that shortens such a queue's work.
bool hasSpeedUpItems(int64_t queueType);
/// Nothing has to be paid for it: the last minutes of most work are free, and it is finished then; those whom a war's end heals wait for
/// that, and he is told.
bool endsForNothing(const Queue& queue);
/// Opens the box for it; `handle` as in initData().
void openSpeedUpItems(int64_t queueType, engine::Fn<int> handle = {});
/// Finishes it if that is free, else offers to shorten it: with items where the bag has some, else with gold.
void openSpeedUp(const Queue& queue, const engine::Markup& question = {}, const SpeedUpOptions& options = {});

/// As many of each as fit into the time: those for this work before those for any, the longest first. One more of the shortest ends the
/// rest, unless a minute or more of it would be lost. Where none fits, the shortest alone may lose nearly an hour.
struct SpeedUpItem {
    ItemId id = 0;
    int64_t count = 0, seconds = 0;  // what each saves
    bool isForAny = false;
};
std::vector<ItemStack> bestSpeedUps(std::vector<SpeedUpItem> items, int64_t seconds);
