#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A request for help: whose, with what, and how many have helped.
class embassyViewSingle : public baseView {
public:
    static constexpr engine::Size size{640, 120};
    explicit embassyViewSingle(engine::Body body = "embassyViewSingle");
    void initData(const HelpRequest& request, bool isMe);
    /// Gets the member, and the queue with which he needs help.
    void setHelpHandl(engine::Fn<Uid, int64_t> help) { help_ = std::move(help); }

private:
    HelpRequest request_;
    engine::Fn<Uid, int64_t> help_;
    engine::Button& button_ = child<engine::Button>("Button_help");
};
