#include <jerror.h>
#include <jpeglib.h>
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

/// At most `most` pixels of each side, as they are.
Bitmap cutMiddle(const Bitmap& all, int most) {
    const int width = std::min(most, all.width), height = std::min(most, all.height);
    const int left = (all.width - width) / 2, top = (all.height - height) / 2;
    Bitmap middle{width, height, {}};
    for (int y = 0; y < height; ++y) {
        const auto row = all.rgba.begin() + (ptrdiff_t(top + y) * all.width + left) * 4;
        middle.rgba.insert(middle.rgba.end(), row, row + ptrdiff_t(width) * 4);
    }
    return middle;
}

/// So that the picture stays within a frame of its size that has round corners.
void roundCorners(Bitmap& picture) {
    const float side = float(std::min(picture.width, picture.height)), radius = side * 0.22f, margin = side * 0.03f;
    const auto beyond = [&](int at, int length) {
        return std::max(0.f, std::abs(float(at) + 0.5f - float(length) / 2) - (float(length) / 2 - margin - radius));
    };
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            const float cover = std::clamp(radius + 0.5f - std::hypot(beyond(x, picture.width), beyond(y, picture.height)), 0.f, 1.f);
            for (size_t c = 0; c < 4 && cover < 1; ++c) {
                uint8_t& channel = picture.rgba[(size_t(y) * picture.width + x) * 4 + c];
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
