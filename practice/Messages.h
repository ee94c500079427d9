#pragma once

#include "vtk/client/Message.h"

#include <string_view>

namespace practice {

// Finds "openCopyBox", or "Guild.loadShopItems" if several families have a message of this name. Throws if there is no
// such message.
const Message& messageNamed(std::string_view name);
// nullptr if there is no such message.
const Message* messageWithId(std::int64_t id);

} // namespace practice
