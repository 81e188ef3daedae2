#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// One letter to all members of the own alliance. It stays open until the letter is on its way.
class allianceGroupMailView : public touchBaseView {
public:
    allianceGroupMailView();
    void onMessageListener() override;
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

private:
    struct Entry {
        engine::EditBox& field;
        engine::Text& count;
        size_t longest;
        std::string text;
    };
    Entry entryIn(std::string_view name, size_t longest);
    void bind(Entry& entry, std::string_view placeholder);
    void edited(Entry& entry);
    void updateBtnStatus();
    void btnSendClick();

    Entry title_, content_;
    engine::Button& send_ = child<engine::Button>("btn_Send");
};
