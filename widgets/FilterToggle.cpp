#include "widgets/FilterToggle.h"

#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common {

using Util::ItemUtil;

void FilterToggle::OnCreate() {
    const std::string picture = kind == Kind::Element ? ItemUtil::GetElementIconPath(number)
                                : kind == Kind::Race  ? ItemUtil::GetRaceIconPath(number, ItemUtil::IconSize::SMALL)
                                                      : ItemUtil::GetRarityIconPath(number);
    Util::ImageResourceManager::LoadFromAB(picture, icon);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::FilterToggle)
