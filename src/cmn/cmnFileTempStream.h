// A new file in the temporary folder that is deleted with its stream.
#pragma once

#include "cmn/cmnFileStream.h"

class cmnFileTempStream : public cmnFileStream {
  public:
    cmnFileTempStream();  // raises cmnException when there is no such file to be had
    ~cmnFileTempStream() override;
};
