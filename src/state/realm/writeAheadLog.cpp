#include "state/realm/writeAheadLog.h"

#include <algorithm>
#include <bit>
#include <span>

namespace {
constexpr size_t logHead = 32, frameHead = 24, frameSize = frameHead + pageSize;
constexpr std::string_view saveBegins("SQLite format 3\0", 16);

uint32_t bigEndian(std::string_view bytes, size_t place) {
    uint32_t number = 0;
    for (size_t i = 0; i < 4; ++i) number = number << 8 | uint8_t(bytes[place + i]);
    return number;
}

/// Each covers all that stands before it.
struct CheckSum {
    uint32_t first = 0, second = 0;
    bool operator==(const CheckSum&) const = default;

    void add(std::string_view bytes, std::endian order) {
        for (size_t place = 0; place + 8 <= bytes.size(); place += 8) {
            uint32_t one = bigEndian(bytes, place), other = bigEndian(bytes, place + 4);
            if (order == std::endian::little) one = __builtin_bswap32(one), other = __builtin_bswap32(other);
            first += one + second;
            second += other + first;
        }
    }
};
}  // namespace

FirstPage::FirstPage(std::string_view bytes) : isSave(bytes.size() >= 100 && bytes.starts_with(saveBegins)) {
    if (isSave) version = int32_t(bigEndian(bytes, 60)), number = bigEndian(bytes, 68);
}

uint32_t WriteAheadLog::numberAt(size_t place) const { return bigEndian(bytes_, place); }

WriteAheadLog::WriteAheadLog(std::string bytes) : bytes_(std::move(bytes)) {
    if (bytes_.size() < logHead + frameSize) return;
    const std::string_view all = bytes_;
    const auto sumAt = [this](size_t place) { return CheckSum{numberAt(place), numberAt(place + 4)}; };

    constexpr uint32_t begins = 0x377f0682;  // the last bit is the order of the bytes in the sums
    CheckSum sum;
    sum.add(all.substr(0, 24), numberAt(0) & 1 ? std::endian::big : std::endian::little);
    bool isUnbroken = (numberAt(0) & ~1u) == begins && sum == sumAt(24);
    const std::endian order = !isUnbroken ? std::endian::native : numberAt(0) & 1 ? std::endian::big : std::endian::little;
    const size_t salts = isUnbroken ? 16 : logHead + 8;

    bool isBehindGap = false;
    sum = sumAt(24);
    for (size_t place = logHead; place + frameSize <= bytes_.size(); place += frameSize) {
        const bool first = numberAt(place + 8) == numberAt(salts), second = numberAt(place + 12) == numberAt(salts + 4);
        if (!first && !second) {  // left there by an earlier log, or by nobody
            isBehindGap = true;
            isUnbroken = false;
            continue;
        }
        hasGap_ |= isBehindGap;
        Frame frame{.page = numberAt(place), .pagesInAll = numberAt(place + 4), .content = all.substr(place + frameHead, pageSize)};
        sum.add(all.substr(place, 8), order);
        sum.add(frame.content, order);
        frame.isSound = first && second && frame.page && sum == sumAt(place + 16);
        sum = sumAt(place + 16);  // so a damaged frame doesn't spoil those behind it
        isUnbroken &= frame.isSound;
        frames_.push_back(frame);
        if (!frame.pagesInAll) continue;
        committed_ = frames_.size();
        if (isUnbroken) readable_ = committed_;
    }
}

bool WriteAheadLog::belongsTo(const FirstPage& file) const {
    bool knowsAnother = false;
    for (const Frame& frame : frames_) {
        if (frame.page != 1) continue;
        if (FirstPage(frame.content).number == file.number) return true;
        knowsAnother |= frame.isSound;
    }
    return !knowsAnother;
}

int64_t WriteAheadLog::version() const {
    int64_t version = 0;
    for (const Frame& frame : frames_)
        if (frame.page == 1 && frame.isSound) version = FirstPage(frame.content).version;
    return version;
}

std::string WriteAheadLog::laidOver(std::string file, Part part) const {
    const size_t taken = part == Part::Nothing ? 0 : part == Part::Whole && !hasGap_ ? committed_ : readable_;
    const size_t mostPages = file.size() / pageSize + taken;
    for (const Frame& frame : std::span(frames_).first(taken)) {
        if (!frame.page || frame.page > mostPages) continue;
        file.resize(std::max(file.size(), frame.page * pageSize));
        file.replace((frame.page - 1) * pageSize, pageSize, frame.content);
    }
    return file;
}
