/*
 * Builds the liquidation rows that several futures grid sheets place among their figures. Prices
 * come from a check of the planned change if there is one, otherwise from the grid itself. They
 * pass through `shownLiquidation`, and the grid's trend then decides which of the two ends is
 * displayed.
 */
import { useTranslators } from '@/base/texts/numbers';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { formatLiqPrice } from '@/bot/futuresGrid/position/liquidationText';
import { shownLiquidation } from '@/bot/futuresGrid/position/shownLiquidation';
import type { CheckInfo } from '@/bot/futuresGrid/useCheck';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { FuturesGridOrder } from '@/trade_api/orders/kinds/futuresGrids';
import type { Figure } from './Figures';

interface Asked {
  grid: FuturesGridOrder;
  shown: ExchangeSymbol;
  /**
   * Left out by sheets that make no check, such as the one for stops; the present prices are then
   * the grid's own.
   */
  info?: CheckInfo;
  isLoading?: boolean;
  /** What the price after the change is called; without it only the present one is told. */
  after?: string;
}

/** Where a grid would be liquidated now, and where after the change that is being prepared. */
export const useLiquidationRows = ({ grid, shown, info, isLoading, after }: Asked): Figure[] => {
  const { $st, $num } = useTranslators();
  const priceText = (price: string) =>
    formatLiqPrice({
      $num,
      originalPrice: price,
      quoteDisplay: shown.quoteDisplay,
      precision: shown.precision,
      subscriptZeros: true,
    });
  // A long grid is liquidated by a falling price and a short one by a rising price, so each shows
  // a single end. Any other trend shows both, on two lines.
  const textOf = (...ends: [up?: string | number, down?: string | number]) => {
    const { up, down } = shownLiquidation(grid, ...ends);
    if (grid.trendForUI === GridFuturesTrend.long) return priceText(down);
    if (grid.trendForUI === GridFuturesTrend.short) return priceText(up);
    return `↑ ${priceText(up)}\n↓ ${priceText(down)}`;
  };
  // Each end falls back to the grid separately, and only when the check gives null or undefined
  // for it.
  const now: Figure = {
    title: $st('grid_futures_cur_es_liqui_price'),
    explanation: $st('running_liquidation_text'),
    value: textOf(
      info?.estimate_liquidation_price_up ?? grid.estimate_liquidation_price_up,
      info?.estimate_liquidation_price_down ?? grid.estimate_liquidation_price_down,
    ),
  };
  if (after === undefined) return [now];
  // Without `info` the row is still returned, with no value and with `isLoading`, so the list
  // keeps its length when the check answers.
  const then =
    info && textOf(info.estimate_liquidation_price_up_after, info.estimate_liquidation_price_down_after);
  return [now, { title: after, value: then, isLoading }];
};
