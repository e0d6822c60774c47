#pragma once

#include <memory>

namespace Ivra::Http::Anniversary {
struct AnniversaryEventInfo;
}
namespace Ivra::Scenes::Common::Anniversary {
struct AnniversaryEventData;
}

namespace Ivra::Util::Repository {

// The anniversary, as the last answer for the home screen told of it.
class AnniversaryEventRepository {
public:
    void UpdateAnniversaryEventData(const std::shared_ptr<Http::Anniversary::AnniversaryEventInfo>& info);
    const std::shared_ptr<Scenes::Common::Anniversary::AnniversaryEventData>& GetAnniversaryEventData() const {
        return event_;
    }
    bool IsOpenAnniversaryEvent() const;

private:
    std::shared_ptr<Scenes::Common::Anniversary::AnniversaryEventData> event_;
};

}  // namespace Ivra::Util::Repository
