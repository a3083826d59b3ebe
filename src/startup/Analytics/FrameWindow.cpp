#include "startup/Analytics/FrameWindow.h"

#include "base/Rounding.h"

#include <algorithm>
#include <vector>

void FrameWindow::Add(float seconds)
{
    if (count == FrameRing)
        DropOldest();
    times[head] = seconds;
    head = (head + 1) % FrameRing;
    ++count;
    sum += seconds;
    while (count > 1 && sum - Oldest() > Seconds)
        DropOldest();
}

void FrameWindow::DropOldest()
{
    sum -= Oldest();
    --count;
}

FrameWindow::Summary FrameWindow::Summarize() const
{
    std::vector<float> sorted(count);
    for (size_t i = 0; i < count; ++i)
        sorted[i] = times[(head + FrameRing - count + i) % FrameRing];
    std::ranges::sort(sorted);
    const double slow = sorted[std::min(count - 1, size_t(double(count) * 0.95))];
    const auto toTenths = [](double rate) { return RoundHalfToEven(rate * 10) / 10; };
    return {toTenths(double(count) / std::max(0.001, sum)), toTenths(1 / std::max(0.0001, slow)),
            sorted.back()};
}
