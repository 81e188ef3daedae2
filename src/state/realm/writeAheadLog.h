#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

constexpr size_t pageSize = 4096;  // of the save

/// What the first page of the save says about all of it.
struct FirstPage {
    explicit FirstPage(std::string_view bytes);
    bool isSave = false;  // else there is no such page, or it is of something else
    int64_t version = 0;  // the kind of save
    int64_t number = 0;   // another one whenever the file takes its log in
};

/// The log beside the save, as plain bytes. SQLite takes of it what it can and overwrites the rest without a word, whatever file it is
/// that the log lies beside.
class WriteAheadLog {
public:
    explicit WriteAheadLog(std::string bytes);
    WriteAheadLog(const WriteAheadLog&) = delete;
    bool isEmpty() const { return frames_.empty(); }
    /// Something was committed behind a place that is not as it was written.
    bool isBroken() const { return committed_ > readable_; }
    /// A log begins with the first page of its file.
    bool belongsTo(const FirstPage& file) const;
    int64_t version() const;

    /// All that was committed, what SQLite would take of it, or none.
    enum class Part { Whole, Readable, Nothing };
    /// The pages of the file with those of the log in their places.
    std::string laidOver(std::string file, Part part) const;

private:
    struct Frame {
        uint32_t page = 0, pagesInAll = 0;  // the latter where a transaction ends
        std::string_view content;
        bool isSound = false;
    };
    uint32_t numberAt(size_t place) const;

    std::string bytes_;
    std::vector<Frame> frames_;
    size_t readable_ = 0, committed_ = 0;  // frames
    bool hasGap_ = false;
};
