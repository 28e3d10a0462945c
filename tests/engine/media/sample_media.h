// The job-ticket engine with the media and the rules of the sample printers.
#pragma once

#include "engine/service/TKV_Service.h"
#include "testing/driver_files.h"
#include "testing/machine.h"

// Has the files under the names that the driver gives to a user's copies.
struct PrintShopMachine : platform::Machine {
    PrintShopMachine() {
        copy("Media.pcf", "C:\\job\\Media.cat");
        copy("Media.def", "C:\\job\\Media.def");
        copy("Media.dat", "C:\\job\\Media.dat");
        setUser("mia");
    }

  private:
    void copy(const char* delivered, const char* path) {
        write(path, platform::contentOf(platform::builtDriver() / delivered));
    }
};

struct SampleEngine : TKV_Service {
    SampleEngine() : TKV_Service(u"English", u"C:\\job\\Media.def", u"C:\\job\\Media.cat") {}
};
