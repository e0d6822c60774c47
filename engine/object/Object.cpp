/*
 * Lets Refs learn that an object is gone through a small counted record, which outlives the object
 * while Refs remain.
 */
#include "engine/object/Object.h"

namespace Engine {

Object::~Object() {
    EndLife();
    if (life_ && --life_->refs == 0) delete life_;
}

Object::Life* Object::ShareLife() const {
    // The first count is the object's own.
    if (!life_) life_ = new Life{1, true};
    ++life_->refs;
    return life_;
}

void Object::EndLife() {
    if (life_) life_->isAlive = false;
}

}  // namespace Engine
