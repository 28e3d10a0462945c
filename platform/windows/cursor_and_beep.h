// The mouse cursor has no shape here and the loudspeaker no sound: one is a number, the other is counted.
#pragma once

namespace platform {

int countBeeps();

}  // namespace platform
