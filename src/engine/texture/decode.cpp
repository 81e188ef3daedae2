#include <jpeglib.h>
#include <jerror.h>
#include <png.h>

#include <csetjmp>

#include "engine/texture/pictures.h"

namespace engine {
namespace {
constexpr size_t mostBytes = 8 << 20;
constexpr uint32_t mostPixels = 4096;

std::optional<Bitmap> refuse(std::string& why, std::string reason) { return why = std::move(reason), std::nullopt; }

std::optional<Bitmap> decodePng(std::string_view bytes, std::string& why) {
    png_image image{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return refuse(why, image.message);
    if (image.width > mostPixels || image.height > mostPixels) {
        png_image_free(&image);
        return refuse(why, "more than 4096 pixels a side");
    }
    image.format = PNG_FORMAT_RGBA;
    Bitmap all{int(image.width), int(image.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
    if (!png_image_finish_read(&image, nullptr, all.rgba.data(), 0, nullptr)) return refuse(why, image.message);
    for (size_t i = 0; i < all.rgba.size(); i += 4)
        for (size_t c = 0; c < 3; ++c) all.rgba[i + c] = uint8_t((all.rgba[i + c] * all.rgba[i + 3] + 127) / 255);
    return all;
}

/// The library reports a fault by jumping out of its call; nothing with a destructor may stand on the way.
struct JpegReader {
    jpeg_decompress_struct image{};
    jpeg_error_mgr errors{};
    std::jmp_buf fault{};
    char why[JMSG_LENGTH_MAX] = "";

    JpegReader() {
        image.err = jpeg_std_error(&errors);
        image.client_data = this;
        errors.error_exit = [](j_common_ptr common) {
            auto& reader = *static_cast<JpegReader*>(common->client_data);
            common->err->format_message(common, reader.why);
            std::longjmp(reader.fault, 1);
        };
        errors.emit_message = [](j_common_ptr common, int) {  // it would fill what is missing with grey
            if (common->err->msg_code == JWRN_JPEG_EOF) common->err->error_exit(common);
        };
    }
    ~JpegReader() { jpeg_destroy_decompress(&image); }

    bool begin(std::string_view bytes) {
        if (setjmp(fault)) return false;
        jpeg_create_decompress(&image);
        jpeg_mem_src(&image, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
        jpeg_read_header(&image, TRUE);
        image.out_color_space = JCS_EXT_RGBA;
        return true;
    }
    bool read(uint8_t* rgba) {
        if (setjmp(fault)) return false;
        jpeg_start_decompress(&image);
        while (image.output_scanline < image.output_height) {
            uint8_t* row = rgba + size_t(image.output_scanline) * image.output_width * 4;
            jpeg_read_scanlines(&image, &row, 1);
        }
        return true;
    }
};

std::optional<Bitmap> decodeJpeg(std::string_view bytes, std::string& why) {
    JpegReader reader;
    if (!reader.begin(bytes)) return refuse(why, reader.why);
    const auto [width, height] = std::pair(reader.image.image_width, reader.image.image_height);
    if (width > mostPixels || height > mostPixels) return refuse(why, "more than 4096 pixels a side");
    Bitmap all{int(width), int(height), std::vector<uint8_t>(size_t(width) * height * 4)};
    if (!reader.read(all.rgba.data())) return refuse(why, reader.why);
    return all;
}

/// The largest square in the middle, shrunk by area to at most `most` pixels a side.
Bitmap cutMiddle(const Bitmap& all, int most) {
    const int side = std::min({most, all.width, all.height}), across = std::min(all.width, all.height);
    Bitmap middle{side, side, std::vector<uint8_t>(size_t(side) * side * 4)};
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const int x0 = (all.width - across) / 2 + x * across / side, x1 = std::max(x0 + 1, (all.width - across) / 2 + (x + 1) * across / side);
            const int y0 = (all.height - across) / 2 + y * across / side, y1 = std::max(y0 + 1, (all.height - across) / 2 + (y + 1) * across / side);
            std::array<int, 4> sum{};
            for (int j = y0; j < y1; ++j)
                for (int i = x0; i < x1; ++i)
                    for (size_t c = 0; c < 4; ++c) sum[c] += all.rgba[(size_t(j) * all.width + i) * 4 + c];
            for (size_t c = 0; c < 4; ++c) middle.rgba[(size_t(y) * side + x) * 4 + c] = uint8_t(sum[c] / ((x1 - x0) * (y1 - y0)));
        }
    return middle;
}

/// So that a square picture fits a frame with round corners.
void roundCorners(Bitmap& square) {
    const float side = float(square.width), radius = side * 0.24f, inner = side / 2 - radius;
    for (int y = 0; y < square.height; ++y)
        for (int x = 0; x < square.width; ++x) {
            const float dx = std::max(0.f, std::abs(float(x) + 0.5f - side / 2) - inner), dy = std::max(0.f, std::abs(float(y) + 0.5f - side / 2) - inner);
            const float cover = std::clamp(radius + 0.5f - std::hypot(dx, dy), 0.f, 1.f);
            for (size_t c = 0; c < 4 && cover < 1; ++c) {
                uint8_t& channel = square.rgba[(size_t(y) * square.width + x) * 4 + c];
                channel = uint8_t(float(channel) * cover);
            }
        }
}
}  // namespace

std::optional<Bitmap> decodePicture(std::string_view bytes, int square, std::string& why) {
    if (bytes.size() > mostBytes) return refuse(why, "more than 8 MB");
    auto all = bytes.starts_with("\xff\xd8") ? decodeJpeg(bytes, why) : decodePng(bytes, why);
    if (!all || square <= 0) return all;
    Bitmap middle = cutMiddle(*all, square);
    roundCorners(middle);
    return middle;
}
}  // namespace engine
