#include "PictureTesting.h"

#include <cmath>
#include <filesystem>

static constexpr double AllowedMean = 2;       // of 255
static constexpr double AllowedOutliers = 1.5; // percent of the pixels, such as edges that moved

testing::AssertionResult LooksLike(const Image& image, const std::string& name)
{
    const std::string drawn = "build/pictures/" + name + ".png";
    const auto fail = [&] {
        std::filesystem::create_directories("build/pictures");
        image.WritePng(drawn);
        return testing::AssertionFailure() << drawn << ' ';
    };
    const std::string path = "tests/engine/render/pictures/" + name + ".png";
    int width = 0, height = 0;
    if (!Image::ReadSize(path, width, height) || width != image.width || height != image.height)
        return fail() << "has no picture of its size to be compared with";

    const Image wanted = Image::Read(path);
    double sum = 0;
    size_t outliers = 0;
    for (size_t i = 0; i < wanted.pixels.size(); i += 4) {
        int worst = 0;
        for (size_t c = 0; c < 3; ++c) {
            const int difference = std::abs(wanted.pixels[i + c] - image.pixels[i + c]);
            sum += difference;
            worst = std::max(worst, difference);
        }
        outliers += worst > 24;
    }
    const double pixels = double(wanted.pixels.size()) / 4;
    const double mean = sum / (3 * pixels), outlierPercent = 100 * double(outliers) / pixels;
    if (mean > AllowedMean || outlierPercent > AllowedOutliers)
        return fail() << "differs by " << mean << " on average, " << outlierPercent << " % of it by much";
    return testing::AssertionSuccess();
}
