// A stream that works on top of another one, its link, and holds a reference to it. An error of the link is its own.
#pragma once

#include "cmn/cmnStream.h"

class cmnStreamLinked : public cmnStream {
  public:
    // Raises cmnException when the link's access mode has nothing in common with this one.
    cmnStreamLinked(cmnStream* link, DWORD access);

    bool changeAccess(DWORD access) override;
    DWORD getError() const override;
    bool isIncomplete() const override;
    bool isInError() const override;

    virtual cmnStream* getLink() const { return _link.get(); }
    virtual void setLink(cmnStream* link) { _setLink(link); }

  protected:
    StreamReference _link;

  private:
    void _setLink(cmnStream* link);
};
