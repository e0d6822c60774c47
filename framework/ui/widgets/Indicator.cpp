#include "framework/ui/widgets/Indicator.h"

#include <algorithm>
#include <limits>

#include "framework/ui/widgets/WidgetServices.h"

namespace IVKT::Scene::UI {

namespace {

constexpr int32_t kEndless = std::numeric_limits<int32_t>::max();

}  // namespace

void Indicator::Start(bool infinity) {
    counter = std::max(counter, 0);
    if (infinity) counter = kEndless;
    if (counter < kEndless) ++counter;
    WidgetServices::showLoading(true);
}

void Indicator::Stop(bool reset) {
    counter = reset ? 0 : counter - 1;
    if (counter < 1) WidgetServices::showLoading(false);
}

// Whatever has stopped since has counted down from the endless number.
bool Indicator::IsInfinite() { return counter > kEndless / 2; }

}  // namespace IVKT::Scene::UI
