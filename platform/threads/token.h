// Under whose name a thread acts. A thread without a token acts as the process's own user.
#pragma once

#include <memory>
#include <string>

#include "kernel/objects.h"

namespace platform {

struct Token : KernelObject {
    explicit Token(std::u16string name, DWORD allowed = ~0u) : user(std::move(name)), access(allowed) {}
    const std::u16string user;
    const DWORD access;  // what the handle was opened for
};

std::shared_ptr<Token> currentToken();  // null: none
void setCurrentToken(std::shared_ptr<Token> token);

}  // namespace platform
