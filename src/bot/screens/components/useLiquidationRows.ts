import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { PreviewInfo } from '@/bot/change/useChangePreview';
import {
  displayedLiquidation,
  liquidationChange,
  type LiquidationPrices,
} from '@/bot/futuresGrid/displayedLiquidation';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn, liquidationLimits } from '@/bot/futuresGrid/liquidationText';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { LabelledValue } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

interface Options {
  grid: FuturesGridOrder;
  displayedPair: ExchangeSymbol;
  /** The server's preview of the change. Until it is loaded, the current price is that of `grid`. */
  info?: Partial<PreviewInfo>;
  isLoading?: boolean;
  /** Title of the price after the change. Without it, only the current price is shown. */
  titleAfter?: string;
}

/** Liquidation prices of a grid, now and after the change that is being prepared. */
export const useLiquidationRows = ({
  grid,
  displayedPair,
  info,
  isLoading,
  titleAfter,
}: Options): LabelledValue[] => {
  const st = useStr();
  const num = useNum();
  const priceText = (price: LiquidationPrice, before: LiquidationPrice = 'unknown') => {
    const text = liquidationIn(displayedPair, price, num);
    const exactChange = Number(liquidationChange(before, price) ?? 0);
    // Rounded as displayed, so that a change of "0.0%" is omitted.
    const change = Number(exactChange.toFixed(3));
    return change ? `${text} (${num(change, { style: 'percent', precision: 1, sign: 'always' })})` : text;
  };
  // A fall liquidates long grids, a rise short ones. Neutral grids have both prices.
  const textOf = (prices: LiquidationPrices, before?: LiquidationPrices) =>
    liquidationLimits(grid.trendForUI, (direction) => priceText(prices[direction], before?.[direction]));
  const current = displayedLiquidation(
    grid,
    info?.estimate_liquidation_price_up ?? grid.estimate_liquidation_price_up,
    info?.estimate_liquidation_price_down ?? grid.estimate_liquidation_price_down,
  );
  const currentRow: LabelledValue = {
    title: st('grid_futures_cur_es_liqui_price'),
    explanation: st('running_liquidation_text'),
    // Waiting grids have no position yet, so the row shows "--". "No liquidation" would be misleading.
    value: grid.isConditionAndNotTriggered ? undefined : textOf(current),
  };
  if (titleAfter === undefined) return [currentRow];
  const textAfter =
    info &&
    textOf(
      displayedLiquidation(
        grid,
        info.estimate_liquidation_price_up_after,
        info.estimate_liquidation_price_down_after,
      ),
      current,
    );
  return [currentRow, { title: titleAfter, value: textAfter, isLoading }];
};
