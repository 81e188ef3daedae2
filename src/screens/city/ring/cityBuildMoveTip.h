#pragma once
#include "engine/text/text.h"
#include "ui/basePanel.h"

/// Says how buildings change places, while they can. Whoever lets them do so also ends it.
class cityBuildMoveTip : public basePanel {
public:
    cityBuildMoveTip();
    void open(const engine::Value& record) override;
    void showTip(std::string_view text);
    /// Hears that the player wants to stop; the panel then stays until its owner closes it.
    void setCallBackHandle(engine::Fn<> callback) { stop_ = std::move(callback); }
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

private:
    engine::Fn<> stop_;
    engine::Text& tip_ = child<engine::Text>("textTip");
};
