#pragma once
#include <string>
#include <string_view>

/// While it lives, every text is that of another language. Its texts are kept, so that the next one costs nothing.
class InLanguage {
public:
    explicit InLanguage(std::string_view language);
    ~InLanguage();
    InLanguage(const InLanguage&) = delete;

private:
    std::string before_;
};
