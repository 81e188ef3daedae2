/*
 * Declares the panel that pairs one hole with a bag of gems to put into it.
 */
#pragma once
#include "screens/warGems/gemParts.h"
#include "ui/touchBaseView.h"

class wargemItem;

/// Chooses the gem for an empty hole.
class wargemItemSelect : public touchBaseView {
public:
    wargemItemSelect();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initData(int gemType, const GemHoleRecord& hole);
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    // Kept to tell whether a successful answer has filled this very hole.
    GemHoleRecord hole_;
    wargemItem& bag_;
};
