import type { Theme } from '@/base/theme/theme';
import type { ChartPriceLineColors } from '@/market/chart/chartPriceLines';

/** Colours of charts for a theme. `kLineIncrease` and `kLineDecrease` are for the lines of orders. */
export const klineColors = (t: Theme) =>
  ({
    increase: t.increase,
    decrease: t.decrease,
    kLineIncrease: t.increase,
    kLineDecrease: t.decrease,
    divider: t.bgInfo,
    frame: t.frame,
    text: t.accent,
    axisText: t.secondary,
    grid: t.bgSub,
    crosshair: t.secondary,
    crosshairText: t.bg,
  }) satisfies ChartPriceLineColors & Record<string, string>;
export type KlineColors = ReturnType<typeof klineColors>;
