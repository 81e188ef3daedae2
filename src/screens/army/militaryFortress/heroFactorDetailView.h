#pragma once
#include "ui/touchBaseView.h"

/// How much heroes are worth in the camps of one type: by rarity, by level and by power.
class heroFactorDetailView : public touchBaseView {
public:
    heroFactorDetailView();

private:
    /// A title, or what one rarity gives.
    struct Entry {
        std::string param, factor;  // of a title text keys
        int rarity = 0;             // 0: a title
        int place = 0;              // since the last title
    };
    void showFactors(int campType);
    void addTitle(std::string param, std::string factor);
    void addRow(int rarity, std::string param, int addition);
    void fill(engine::Node& node, const Entry& entry) const;

    std::vector<Entry> entries_;
};
