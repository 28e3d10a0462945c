// The second environment of a computer: the spooler's service, in whose process Windows renders the jobs that it has
// recorded.
#pragma once

#include <memory>

#include "threads/token.h"

namespace platform {

// While one of these lives, the thread is the service's. It acts for the user, but with the service's own folders, and
// nobody can answer its message boxes.
class ServiceThread {
  public:
    ServiceThread();
    ~ServiceThread();
    ServiceThread(const ServiceThread&) = delete;
    ServiceThread& operator=(const ServiceThread&) = delete;

  private:
    std::shared_ptr<Token> _before;
    bool _wasService;
};
bool isServiceThread();

}  // namespace platform
