// The texts of TKV_StringBase from the resources of a loaded module.
#pragma once

#include "engine/base/TKV_StringBase.h"

class TKV_WinString : public TKV_StringBase {
  public:
    using TKV_StringBase::TKV_StringBase;

  protected:
    bool readResource(LPCWSTR type, SHORT id, std::string_view& bytes) const override;
    WideText narrowToWide(std::string_view text) const override { return FromAnsi(text); }
    std::string wideToNarrow(WideView text) const override { return ToAnsi(text); }
};
