/*
 * Turns PNG and JPEG bytes into pixels of 32 bits, with the bottom row first, and writes such
 * pixels as PNG. ReadPicture picks the decoder by the first bytes. Both decoders go the same way:
 * read the head, check the size, only then allocate the pixels, and read the rows. An error inside
 * a library jumps back into ReadHead or ReadRows, which return false, and the caller turns the
 * stored message and the position reached into an Error.
 */
#include "engine/view/art/Picture.h"

#include "engine/base/text/Format.h"

// jpeglib.h needs size_t and FILE before it.
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstring>

namespace {

// Bounds the memory a small file can ask for: 8192 x 8192 pixels of 4 bytes are 256 MiB.
constexpr int longestSide = 8192;

Error Refuse(std::string_view source, size_t place, std::string_view why)
{
    return {Format("{0}, byte {1}: {2}", source, place, why)};
}

Result<void> CheckSize(uint64_t width, uint64_t height)
{
    if (width == 0 || height == 0 || width > longestSide || height > longestSide)
        return Error{Format("a picture of {0} x {1} pixels is not taken, {2} a side are the most", width,
                            height, longestSide)};
    return {};
}

void FlipRows(Picture& picture)
{
    const auto row = [&](int y) { return picture.pixels.begin() + std::ptrdiff_t(y) * picture.width; };
    // Stops at the middle: with 5 rows, 0 and 4 then 1 and 3 change places, and row 2 stays.
    for (int y = 0; y < picture.height / 2; y++)
        std::swap_ranges(row(y), row(y + 1), row(picture.height - 1 - y));
}

// The C libraries leave by a long jump when something is wrong: whatever owns memory lives in here, outside
// of the functions that may be left that way.
struct PngReader
{
    // Only a view, so the caller's bytes have to outlive the reader.
    std::string_view bytes;
    size_t place = 0;
    std::string problem;
    png_structp png = nullptr;
    png_infop info = nullptr;
    Picture picture;
    std::vector<png_bytep> rows;

    ~PngReader() { png_destroy_read_struct(&png, &info, nullptr); }

    // libpng does not expect its error function to return. The text is copied before the jump, for
    // ReadPng to report.
    static void Fail(png_structp png, png_const_charp text)
    {
        static_cast<PngReader*>(png_get_error_ptr(png))->problem = text;
        png_longjmp(png, 1);
    }
    static void Ignore(png_structp, png_const_charp) {}
    static void Take(png_structp png, png_bytep to, size_t count)
    {
        auto* reader = static_cast<PngReader*>(png_get_io_ptr(png));
        // Compares with what is left rather than adding to the place, which could overflow. With
        // 100 bytes and the place at 96, a request for 8 fails and the place stays at 96.
        if (count > reader->bytes.size() - reader->place)
            png_error(png, "the file ends too early");
        std::memcpy(to, reader->bytes.data() + reader->place, count);
        reader->place += count;
    }

    bool ReadHead()
    {
        // The jump is only valid while the function that called setjmp is still running, so
        // ReadHead and ReadRows set their own target.
        if (setjmp(png_jmpbuf(png)) != 0)
            return false;
        png_set_read_fn(png, this, Take);
        png_read_info(png, info);
        // From here on whatever the file holds is brought to 8-bit RGBA: palettes, low bit depths
        // and transparency entries are expanded, 16 bits scaled down, grey spread to three
        // channels, and opaque alpha added where there is none. The rows set up in ReadPng rely on
        // these 4 bytes a pixel.
        png_set_expand(png);
        png_set_scale_16(png);
        png_set_gray_to_rgb(png);
        png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
        png_set_interlace_handling(png);
        png_read_update_info(png, info);
        return true;
    }
    bool ReadRows()
    {
        if (setjmp(png_jmpbuf(png)) != 0)
            return false;
        png_read_image(png, rows.data());
        // Reads on to the closing chunk, so a file cut off after its last row is refused too.
        png_read_end(png, nullptr);
        return true;
    }
};

Result<Picture> ReadPng(std::string_view bytes, std::string_view source)
{
    PngReader reader;
    reader.bytes = bytes;
    reader.png = png_create_read_struct(PNG_LIBPNG_VER_STRING, &reader, PngReader::Fail, PngReader::Ignore);
    reader.info = png_create_info_struct(reader.png);
    if (!reader.ReadHead())
        return Refuse(source, reader.place, reader.problem);

    const uint32_t width = png_get_image_width(reader.png, reader.info);
    const uint32_t height = png_get_image_height(reader.png, reader.info);
    if (const auto size = CheckSize(width, height); !size)
        return Refuse(source, reader.place, size.ErrorText());
    Picture& picture = reader.picture;
    picture = {int(width), int(height), std::vector<uint32_t>(size_t(width) * height)};
    // The file starts with the top row, so the pointers run backwards: with 3 rows, file row 0 is
    // written to row 2. They point into the pixels, which must not be reallocated before ReadRows
    // is done.
    for (size_t y = 0; y < height; y++)
        reader.rows.push_back(reinterpret_cast<png_bytep>(&picture.pixels[(height - 1 - y) * width]));
    if (!reader.ReadRows())
        return Refuse(source, reader.place, reader.problem);
    return std::move(picture);
}

struct JpegReader
{
    jpeg_error_mgr errors = {}; // first, so that the library's pointer to it leads back here
    // Unlike libpng, libjpeg keeps no jump target of its own.
    jmp_buf leave;
    jpeg_decompress_struct jpeg = {};
    std::string_view bytes;
    char problem[JMSG_LENGTH_MAX] = "";
    Picture picture;
    std::vector<uint8_t> row;

    // Also runs when reading stopped early. The struct starts zeroed, so there is nothing to free
    // if the library never set it up.
    ~JpegReader() { jpeg_destroy_decompress(&jpeg); }

    static void Fail(j_common_ptr common)
    {
        auto* reader = reinterpret_cast<JpegReader*>(common->err);
        common->err->format_message(common, reader->problem);
        longjmp(reader->leave, 1);
    }
    // Warnings have a level below 0; the library fills up what is missing and goes on.
    static void Note(j_common_ptr common, int level) { common->err->num_warnings += level < 0; }

    // What the library has not consumed yet is subtracted: 200 of 1000 bytes left means place 800.
    // Before a source is set there is nothing to ask, hence 0.
    size_t Place() const { return jpeg.src ? bytes.size() - jpeg.src->bytes_in_buffer : 0; }

    bool ReadHead()
    {
        if (setjmp(leave) != 0)
            return false;
        jpeg_create_decompress(&jpeg);
        jpeg_mem_src(&jpeg, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
        jpeg_read_header(&jpeg, TRUE);
        // Has to follow the header, which sets a default here, and come before decompression
        // starts.
        jpeg.out_color_space = JCS_RGB;
        return true;
    }
    bool ReadRows()
    {
        if (setjmp(leave) != 0)
            return false;
        jpeg_start_decompress(&jpeg);
        while (jpeg.output_scanline < jpeg.output_height)
        {
            uint8_t* line = row.data();
            // Taken before the read, which moves output_scanline on to the next row.
            uint32_t* to = &picture.pixels[size_t(jpeg.output_scanline) * size_t(picture.width)];
            jpeg_read_scanlines(&jpeg, &line, 1);
            // JPEG has no alpha, so the top byte is set to opaque: 10, 20, 30 becomes 0xFF1E140A.
            for (int x = 0; x < picture.width; x++, line += 3)
                to[x] = uint32_t(line[0]) | uint32_t(line[1]) << 8 | uint32_t(line[2]) << 16 | 0xFF000000u;
        }
        jpeg_finish_decompress(&jpeg);
        return true;
    }
};

Result<Picture> ReadJpeg(std::string_view bytes, std::string_view source)
{
    JpegReader reader;
    reader.bytes = bytes;
    // The handlers must be in place before ReadHead, as creating the decompressor can already
    // fail.
    reader.jpeg.err = jpeg_std_error(&reader.errors);
    reader.errors.error_exit = JpegReader::Fail;
    reader.errors.emit_message = JpegReader::Note;
    if (!reader.ReadHead())
        return Refuse(source, reader.Place(), reader.problem);
    if (const auto size = CheckSize(reader.jpeg.image_width, reader.jpeg.image_height); !size)
        return Refuse(source, reader.Place(), size.ErrorText());
    const size_t width = reader.jpeg.image_width, height = reader.jpeg.image_height;
    reader.picture = {int(width), int(height), std::vector<uint32_t>(width * height)};
    reader.row.resize(width * 3);
    if (!reader.ReadRows())
        return Refuse(source, reader.Place(), reader.problem);
    // Warnings do not stop the decoding, so a picture with filled-up gaps gets this far and is
    // refused here.
    if (reader.errors.num_warnings > 0)
        return Refuse(source, reader.Place(), "the picture is damaged");
    // The rows were stored as they came, top first.
    FlipRows(reader.picture);
    return std::move(reader.picture);
}

}

// Goes by the content alone; `source` only names the picture in error messages.
Result<Picture> ReadPicture(std::string_view bytes, std::string_view source)
{
    if (bytes.starts_with("\x89PNG"))
        return ReadPng(bytes, source);
    if (bytes.starts_with("\xFF\xD8"))
        return ReadJpeg(bytes, source);
    return Refuse(source, 0, "this is neither a PNG nor a JPEG picture");
}

// Expects width x height pixels, bottom row first as ReadPicture delivers them. Returns an empty
// string if libpng fails.
std::string WritePng(const Picture& picture)
{
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = uint32_t(picture.width);
    image.height = uint32_t(picture.height);
    image.format = PNG_FORMAT_RGBA;
    // A negative row length starts with the last row, which is the top one.
    const int rowLength = -picture.width * 4;
    // Room for the largest possible result, so one call is enough. `size` goes in as the capacity
    // and comes out as the length written, to which the string is then cut.
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    size_t size = bytes.size();
    if (png_image_write_to_memory(&image, bytes.data(), &size, 0, picture.pixels.data(), rowLength,
                                  nullptr) == 0)
        return {};
    bytes.resize(size);
    return bytes;
}
