#include "figures/figure_state_colors.h"

DEFINE_CLASS(FigureStateColors)
