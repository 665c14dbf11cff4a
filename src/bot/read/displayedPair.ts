import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { pairText } from '@/market/pair/coinName';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Data, parseJsonRecord, toOptionalText } from '@/network/answer/fields';

// Coin-margined pairs are displayed inverted: "USDT.PERP/BTC" is traded, "BTC/USDT" displayed.

export interface Pair {
  base: string;
  quote: string;
}

/**
 * Display settings that the app has stored with a futures grid. Bots created by other clients may have none. `customType` is
 * "hedging" for coin-margined grids that can't be liquidated, as their debt never exceeds their coins; otherwise "normal".
 */
export const displaySettingsOf = (data: Data, { base, quote }: Pair) => {
  const { mode, custom_type } = parseJsonRecord(data.ui_extra_data);
  return {
    // `coin_m` is the name in older versions of the app.
    mode:
      mode === 'coin_m' || mode === GridFuturesMode.coin_m
        ? GridFuturesMode.coin_m
        : futuresModeOf(base, quote),
    customType: toOptionalText(custom_type) ?? 'normal',
  };
};

/** Displayed pair of a futures grid. Of the coin-margined pair "USDT.PERP/BTC", it is "BTC.PERP" and "USDT". */
export const displayedPairOf = (base: string, quote: string, mode: GridFuturesMode) => {
  const isInverted = mode === GridFuturesMode.coin_m;
  return isInverted ? { base: `${quote}.PERP`, quote: base.split('.')[0] ?? base } : { base, quote };
};

/** Directions for inverted prices. */
export const oppositeTrend = { long: 'short', short: 'long', no_trend: 'no_trend' } as const;

/** Displayed pair and direction for records without display settings, such as those of public lists. */
export const displayedPairAndTrend = (base: string, quote: string, trend?: string) => {
  const mode = futuresModeOf(base, quote);
  const knownTrend = Object.values(GridFuturesTrend).find((value) => value === trend);
  return {
    ...displayedPairOf(base, quote, mode),
    trend: knownTrend && mode === GridFuturesMode.coin_m ? oppositeTrend[knownTrend] : trend,
  };
};

/** Name of the displayed pair, such as "BTC/USDT" for "USDT.PERP/BTC". */
export const displayedPairText = ({ base, quote }: { base: string; quote: string }): string =>
  pairText(displayedPairAndTrend(base, quote));
