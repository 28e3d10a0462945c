/*
 * Attaches a stream to the one it works on and answers for errors, access and completeness with
 * the link's help. The constructor and setLink both go through _setLink, which swaps the
 * reference, takes over the low bits of the link's state and restarts the offset at 0.
 */
#include "cmn/cmnStreamLinked.h"

#include "cmn/cmnException.h"

cmnStreamLinked::cmnStreamLinked(cmnStream* link, DWORD access) : cmnStream(access) { _setLink(link); }

void cmnStreamLinked::_setLink(cmnStream* link) {
    StreamReference added = HoldStream(link);  // before the old one goes: it may be the same stream
    _link.reset();
    if (!link) return;
    // One access bit in common is enough. The old link is already released here, so after a throw
    // from setLink the stream has none.
    if ((link->getAccess() & _access) == 0)
        throw cmnException("cmnStreamLinked::_setLink", "Incompatible access modes; lam: %u, acm: %u",
                           link->getAccess(), _access);
    _link = std::move(added);
    _state = link->getState() & 0xFFF;
    _offset = 0;
}

bool cmnStreamLinked::changeAccess(DWORD access) { return _link && _link.get()->changeAccess(access); }

DWORD cmnStreamLinked::getError() const { return _error == errorNone && _link ? _link.get()->getError() : _error; }

bool cmnStreamLinked::isIncomplete() const { return _link && _link.get()->isIncomplete(); }

bool cmnStreamLinked::isInError() const { return cmnStream::isInError() || (_link && _link.get()->isInError()); }
