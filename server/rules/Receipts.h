#pragma once

#include <string>

#include "server/Records.h"

// What the store says of a payment, signed so that nobody else can say it. The key is made when it is first needed.
namespace Receipts {

std::string Sign(Records& records, const std::string& text);
bool IsGenuine(Records& records, const std::string& text, const std::string& signature);

}  // namespace Receipts
