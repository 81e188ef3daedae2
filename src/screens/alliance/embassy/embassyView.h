#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// Work for which members of the alliance ask for help, the player's own among it. Without an alliance the way to one.
class embassyView : public basePanel {
public:
    embassyView();
    void onMessageListener() override;

private:
    void showMembership();
    void updateView();
    void waitFor();

    bool isMember_ = false;
    std::vector<HelpRequest> requests_;
    engine::VirtualList& list_;
    engine::Button& join_ = child<engine::Button>("Button_joinAllience");
    engine::Button& helpAll_ = child<engine::Button>("Button_helpAll");
};
