/*
 * Maps the theme's colours to the names used by the chart, checked against what the price lines
 * need but with each key still known to the type.
 */
import type { Theme } from '@/base/theme/theme';
import type { HandleLineColors } from '../../chart/handleLines';

/** The chart's colours in a theme. */
export const klineColors = (t: Theme) =>
  ({
    increase: t.increase,
    decrease: t.decrease,
    kLineIncrease: t.kLineIncrease,
    kLineDecrease: t.kLineDecrease,
    divider: t.c_F8F9FB_17191C,
    frame: t.frame,
    text: t.c_292C33_FFFFFF,
    axisText: t.c_6E727D_9AA0AA,
    grid: t.c_F2F4F7_17191C,
    crosshair: t.c_6E727D_9AA0AA,
    crosshairText: t.c_FFFFFF_121317,
  }) satisfies HandleLineColors & Record<string, string>;
/**
 * Derived from the function, so a new colour needs no second declaration.
 */
export type KlineColors = ReturnType<typeof klineColors>;
