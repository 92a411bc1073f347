// The four columns in which a table's row names the particles of one moment: fx_enter_start_hud,
// fx_enter_start_center, fx_enter_start_origin and fx_enter_start_shadow.
//
//   #define MOMENTS enter_start, enter_hit
//   class … {
//       std::string model;
//       FOR_EACH(FX_MEMBERS, MOMENTS)
//       FIELDS(model FOR_EACH(FX_COLUMNS, MOMENTS))
//   };
//   const FXAttachment enter = FX_ATTACHMENT(enter_start);       // of the row `scheme`
#pragma once

#include "common/fx_attachment.h"

#define FX_MEMBERS(moment)                                                                                             \
    std::string fx_##moment##_hud, fx_##moment##_center, fx_##moment##_origin, fx_##moment##_shadow;
#define FX_COLUMNS(moment) , fx_##moment##_hud, fx_##moment##_center, fx_##moment##_origin, fx_##moment##_shadow
#define FX_ATTACHMENT(moment)                                                                                          \
    FXAttachment("None", scheme.fx_##moment##_hud, scheme.fx_##moment##_center, scheme.fx_##moment##_origin,           \
                 scheme.fx_##moment##_shadow)
