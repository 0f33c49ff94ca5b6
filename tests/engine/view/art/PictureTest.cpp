/*
 * Checks that pictures keep their pixels when written as PNG and read back from PNG or JPEG, and
 * how empty, cut and damaged input is met. A computed gradient is the common input: the tests
 * encode it with WritePng or with libjpeg itself, decode it with ReadPicture or a Python script,
 * and compare the results. Pixels are held bottom row first with red in the lowest byte, while the
 * encoded files start with the top row, so rows are turned over on the way.
 */
#include "engine/view/art/Picture.h"
#include "engine/base/files/Files.h"
#include "tests/support/Fuzz.h"
#include "tests/support/TestFolder.h"

#include <cstdio>

#include <gtest/gtest.h>
#include <jpeglib.h>

#include <cstdlib>

namespace {

// Red follows x, green follows y and alpha falls with x, so swapped axes, rows or channels show
// up. At (20, 3) red is 140, green 15, blue 40 and alpha 235. Red fits its byte up to x = 36; a
// wider picture would spill into green.
Picture Gradient(int width, int height)
{
    Picture picture{width, height, {}};
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            picture.pixels.push_back(uint32_t(x * 7) | uint32_t(y * 5) << 8 | 40u << 16 |
                                     uint32_t(255 - x) << 24);
    return picture;
}

std::string AsJpeg(const Picture& picture)
{
    jpeg_compress_struct jpeg = {};
    jpeg_error_mgr errors = {};
    // The error handler must be in place before jpeg_create_compress, which may already report
    // through it.
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    uint8_t* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = JDIMENSION(picture.width);
    jpeg.image_height = JDIMENSION(picture.height);
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    // The defaults depend on the input colour space set above and would overwrite a quality chosen
    // earlier.
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 100, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = picture.height - 1; y >= 0; y--)
    {
        std::vector<uint8_t> row;
        for (int x = 0; x < picture.width; x++)
            for (const int shift : {0, 8, 16})
                row.push_back(uint8_t(picture.At(x, y) >> shift));
        uint8_t* line = row.data();
        jpeg_write_scanlines(&jpeg, &line, 1);
    }
    jpeg_finish_compress(&jpeg);
    // The buffer and its size are final after jpeg_finish_compress. libjpeg allocated the buffer
    // with malloc and leaves it to the caller, hence the free below.
    std::string text(reinterpret_cast<char*>(bytes), size);
    jpeg_destroy_compress(&jpeg);
    free(bytes);
    return text;
}

TEST(Picture, ASecondReaderSeesTheWrittenPng)
{
    const TestFolder folder;
    const Picture picture = Gradient(33, 17);
    ASSERT_TRUE(Files::Write(folder / "picture.png", WritePng(picture)));
    const std::string command = "python3 " SOURCE_FOLDER "/tests/support/png.py rows " +
                                (folder / "picture.png") + " " + (folder / "rows");
    ASSERT_EQ(std::system(command.c_str()), 0);
    const auto rows = Files::Read(folder / "rows");
    ASSERT_TRUE(rows);
    ASSERT_EQ(rows->size(), picture.pixels.size() * 4);
    for (int y = 0; y < picture.height; y++)
        EXPECT_EQ(
            rows->substr(size_t((picture.height - 1 - y) * picture.width * 4), size_t(picture.width * 4)),
            std::string(reinterpret_cast<const char*>(&picture.pixels[size_t(y * picture.width)]),
                        size_t(picture.width * 4)))
            << "row " << y;
}

TEST(Picture, ReadsPngAndJpeg)
{
    const Picture picture = Gradient(33, 17);
    const auto png = ReadPicture(WritePng(picture), "a.png");
    ASSERT_TRUE(png) << png.ErrorText();
    EXPECT_EQ(png->pixels, picture.pixels);

    const auto jpeg = ReadPicture(AsJpeg(picture), "a.jpg");
    ASSERT_TRUE(jpeg) << jpeg.ErrorText();
    ASSERT_EQ(jpeg->width, 33);
    // JPEG loses detail even at quality 100, so a channel may be off by 12.
    for (const int shift : {0, 8, 16})
        EXPECT_NEAR(jpeg->At(20, 3) >> shift & 255, picture.At(20, 3) >> shift & 255, 12);
    EXPECT_EQ(jpeg->At(0, 0) >> 24, 255);
}

TEST(Picture, ErrorsNameFileAndPlace)
{
    const std::string png = WritePng(Gradient(33, 17));
    std::string huge = png;
    // The width is big-endian in bytes 16 to 19, so 33 becomes 16777249.
    huge[16] = 1; // the highest byte of the width
    const struct
    {
        std::string bytes;
        std::string_view expected;
    } cases[] = {{"", "tree.png, byte 0: this is neither"},
                 {png.substr(0, 60), "tree.png, byte "},
                 {huge, "tree.png, byte "},
                 {AsJpeg(Gradient(33, 17)).substr(0, 700), "tree.png, byte "}};
    for (const auto& one : cases)
    {
        const auto picture = ReadPicture(one.bytes, "tree.png");
        ASSERT_FALSE(picture);
        EXPECT_TRUE(picture.ErrorText().starts_with(one.expected)) << picture.ErrorText();
    }
}

TEST(Picture, SurvivesDamagedBytes)
{
    const Picture picture = Gradient(21, 9);
    for (const std::string& sound : {WritePng(picture), AsJpeg(picture)})
        Fuzz(sound, 3000, [](const std::string& bytes) {
            // Refusing the bytes is fine; a picture that is accepted must have as many pixels as
            // its size says.
            if (const auto read = ReadPicture(bytes, "damaged"))
                EXPECT_EQ(read->pixels.size(), size_t(read->width) * size_t(read->height));
        });
}

}
