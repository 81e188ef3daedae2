#pragma once
#include "engine/list/scrollView.h"
#include "ui/baseView.h"

class changeAllianceLanguageSingle;

/// Editor of the alliance's language, for its settings: a tick changes it at once.
class changeAllianceLanguageNode : public baseView {
public:
    explicit changeAllianceLanguageNode(engine::Body body = "changeAllianceLanguageNode");
    float getSingleH() const { return size_.size().h; }

private:
    void initScroll();
    void tickOnly(int lid);

    std::vector<changeAllianceLanguageSingle*> rows_;
    engine::Node& size_ = child("Panel_size");
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_language");
};
