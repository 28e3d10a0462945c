// Whether the calling thread acts for a user or, as the spooler's own threads may, for the spooler itself.
#pragma once

#include <memory>

#include "threads/token.h"

namespace platform {

bool actsAsSpooler();

// While one of these lives, the thread does: so the spooler tells a driver what becomes of its printers.
class SpoolerRights {
  public:
    SpoolerRights();
    ~SpoolerRights();
    SpoolerRights(const SpoolerRights&) = delete;
    SpoolerRights& operator=(const SpoolerRights&) = delete;

  private:
    std::shared_ptr<Token> _client;
    bool _reverted;
};

}  // namespace platform
