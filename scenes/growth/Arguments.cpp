#include "scenes/growth/Arguments.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::BringUp {

void ReserveEvolution(const CardPtr& card) {
    Util::IDataRepository& store = Util::Context::data();
    store.SaveAppointmentScene("BringUp.Target", std::make_shared<Target::Argument>(card));
    store.SaveAppointmentScene("BringUp.Evolve", std::make_shared<Evolve::Argument>(card));
}

}  // namespace Ivra::Scenes::BringUp
