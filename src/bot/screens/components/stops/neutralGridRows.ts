import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { profitFigure } from '@/bot/card/figureTexts';
import {
  getNoTrendTPPriceRange,
  getNoTrendTPProfit,
  type NeutralGrid,
} from '@/bot/futuresGrid/neutralGridProfit';
import type { LabelledValue } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { priceFormat } from '@/market/pair/priceFormat';

interface DisplayOptions {
  displayedPair: ExchangeSymbol;
  /** Coin of the profits. */
  coin: string;
}

/** Expected profit of a take-profit after `trades` trades in total, and the prices of the next purchase and sale. */
export const neutralGridRows = (
  grid: NeutralGrid,
  trades: string,
  { displayedPair, coin }: DisplayOptions,
): LabelledValue[] => {
  const expectedProfit = getNoTrendTPProfit(grid, trades);
  const { value, unit, percent, tone } = profitFigure(
    $st('running_stop_trades_gain'),
    expectedProfit?.profit,
    coin,
    expectedProfit && expectedProfit.ratio * 100,
  );
  const { min, max } = getNoTrendTPPriceRange(grid) ?? {};
  // Coin-margined pairs are displayed with inverted prices, which reverses their order.
  const nextPrices = [min, max]
    .flatMap((price) => parseRealPriceToDisplay(price, displayedPair.precision, grid.mode) ?? [])
    .toSorted((a, b) => Number(a) - Number(b));
  return [
    {
      title: $st('running_stop_trades_gain'),
      value: [value, unit, percent && `(${percent})`].filter(Boolean).join(' '),
      tone: tone === 'plain' ? undefined : tone,
    },
    {
      title: $st('running_stop_next_trade'),
      value: nextPrices.map((price) => $num(price, priceFormat(displayedPair))).join(' / '),
    },
  ];
};
