#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "app/quickDevelop.h"
#include "engine/store/files.h"

/// Resources as a designer might change them, until the test is over.
class EditedFiles {
public:
    EditedFiles() { engine::addLayer(folder_); }
    ~EditedFiles() {
        std::filesystem::remove_all(folder_);
        callReloadScr4Dev(false);
    }
    void edit(const std::string& file, const std::string& old, const std::string& fresh) {
        std::string text = engine::readFile(file).value();
        const size_t at = text.find(old);
        ASSERT_NE(at, text.npos) << old;
        write(file, text.replace(at, old.size(), fresh));
    }

    void write(const std::string& file, const std::string& text) {
        std::filesystem::create_directories(std::filesystem::path(folder_ + "/" + file).parent_path());
        std::ofstream(folder_ + "/" + file) << text;
    }

private:
    std::string folder_ = testing::TempDir() + "edited";
};
