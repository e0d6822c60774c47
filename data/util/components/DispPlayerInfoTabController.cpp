/*
 * Passes clicks on the button to `onTabClick`, which is looked up at each click and so may be set
 * later.
 */
#include "data/util/components/DispPlayerInfoTabController.h"

#include "engine/object/ClassRegistry.h"

void DispPlayerInfoTabController::OnCreate() {
    button->onClick.AddListener(this, [this] {
        if (onTabClick) onTabClick();
    });
}

REGISTER_COMPONENT(DispPlayerInfoTabController)
