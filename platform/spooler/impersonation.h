// Whether the calling thread acts for a user or, as the spooler's own threads may, for the spooler itself.
#pragma once

namespace platform {

bool actsAsSpooler();

}  // namespace platform
