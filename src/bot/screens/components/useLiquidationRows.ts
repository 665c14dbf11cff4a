import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { CheckInfo } from '@/bot/change/useChangePreview';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationEnds, liquidationIn } from '@/bot/futuresGrid/liquidationText';
import {
  liquidationChange,
  type LiquidationPrices,
  shownLiquidation,
} from '@/bot/futuresGrid/shownLiquidation';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { Param } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

interface Asked {
  grid: FuturesGridOrder;
  shown: ExchangeSymbol;
  info?: CheckInfo;
  isLoading?: boolean;
  /** What the price after the change is called; without it only the present one is told. */
  after?: string;
}

/** Where a grid would be liquidated now, and where after the change that is being prepared. */
export const useLiquidationRows = ({ grid, shown, info, isLoading, after }: Asked): Param[] => {
  const st = useStr();
  const num = useNum();
  const priceText = (price: LiquidationPrice, before: LiquidationPrice = 'unknown') => {
    const text = liquidationIn(shown, price, num);
    // A change that would read "0.0%" is not worth telling.
    const change = Number(Number(liquidationChange(before, price) ?? 0).toFixed(3));
    return change ? `${text} (${num(change, { style: 'percent', precision: 1, sign: 'always' })})` : text;
  };
  const textOf = (prices: LiquidationPrices, before?: LiquidationPrices) =>
    liquidationEnds(grid.trendForUI, (end) => priceText(prices[end], before?.[end]));
  const present = shownLiquidation(
    grid,
    info?.estimate_liquidation_price_up ?? grid.estimate_liquidation_price_up,
    info?.estimate_liquidation_price_down ?? grid.estimate_liquidation_price_down,
  );
  const now: Param = {
    title: st('grid_futures_cur_es_liqui_price'),
    explanation: st('running_liquidation_text'),
    // A grid that waits to begin holds no position yet. To say that it can't be liquidated would be misleading.
    value: grid.isConditionAndNotTriggered ? undefined : textOf(present),
  };
  if (after === undefined) return [now];
  const then =
    info &&
    textOf(
      shownLiquidation(
        grid,
        info.estimate_liquidation_price_up_after,
        info.estimate_liquidation_price_down_after,
      ),
      present,
    );
  return [now, { title: after, value: then, isLoading }];
};
