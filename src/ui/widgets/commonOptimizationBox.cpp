/*
 * Fits the card to its section and writes the heading.
 */
#include "ui/widgets/commonOptimizationBox.h"

#include "ui/viewClass.h"

REGISTER_VIEW(commonOptimizationBox)

void commonOptimizationBox::CustomSize(float height, std::string_view title) {
    // The card's own y is added: at y -10 a height of 100 gives a card 90 high.
    card_.setSize({card_.size().w, height + card_.position().y});
    title_.setText(title);
}
