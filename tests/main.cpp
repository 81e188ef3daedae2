#include <gtest/gtest.h>

#include "engine/loop/loop.h"

int main(int argc, char** argv) {
    const engine::BackgroundEnd end;
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
