#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class chatDelegate;
class commonAutoScrollList;
namespace engine {
class ScrollView;
}

/// The emoticons, a pack at a time. The screen around it slides it in.
class chatEmotionPageView : public baseView {
public:
    explicit chatEmotionPageView(engine::Body body = "chatEmotionPageView");
    void open(const engine::Value&) override { showPackages(); }
    void init(chatDelegate& delegate);
    void setChatDelegate(chatDelegate& delegate) { chatDelegate_ = &delegate; }

private:
    struct Tab {
        int64_t packageid;
        engine::Button* button;
        engine::Node* frame;  // around the chosen one
    };
    void showPackages();
    void addTab(int64_t packageid, std::string_view icon);
    void select(size_t index);

    chatDelegate* chatDelegate_ = nullptr;
    std::vector<Tab> tabs_;
    std::optional<size_t> selected_;
    commonAutoScrollList& grid_;
    engine::ScrollView& strip_;
};
