#pragma once
#include "ui/basePanel.h"

/// What the alliance gives its members: by their posts, and to all by its science and prosperity.
class allianceAttributeView : public basePanel {
public:
    allianceAttributeView();

private:
    void initOfficial();
    void initScience();
};
