#pragma once

#include "vtk/client/Message.h"

#include <string_view>

namespace practice {

// By "openCopyBox", or by "Guild.loadShopItems" where two families have the same name. A name that no message has
// stops the server: whoever wrote it should know at once.
const Message& messageNamed(std::string_view name);
// None when there is no such message.
const Message* messageWithId(std::int64_t id);

} // namespace practice
