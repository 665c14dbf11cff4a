import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { demoTags } from '@/futures/account/hiddenDemoMode';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import type { NumOptions } from '@/network/number/formatNumber';
import { gainFormat } from '@/network/number/moneyFormat';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { PosterData, PosterRow, PosterSetting } from '@/share/poster';
import { returnFigure } from '@/share/returnFigure';
import { getDateRangeDescription } from './holdingTime';

// A poster is a picture that the user shares, here with the profit of a futures position.

/** What the poster of a position shows unless the user hides it. */
export const getSharePositionInitSetting = (): PosterSetting => ({ showProfile: true, showPnl: true });

/** An open or ended position. Unknown values are undefined. */
export interface SharedPosition {
  isLong: boolean;
  /** "Cross 10x" */
  mode: string;
  profit?: Numeric;
  /** Label of `profit` if it isn't the total profit. */
  profitTitle?: PlainMessageId;
  entryPrice?: Numeric;
  /** Price used for the profit, and its label. */
  price?: Numeric;
  priceTitle: PlainMessageId;
  quantity?: Numeric;
  /** Margin at the opening, without later additions. The return refers to it. */
  margin?: Numeric;
  /** Milliseconds. */
  openedAt?: number;
  closedAt?: number;
}

/** Undefined if one of the values is missing. */
export const openingMarginOf = (quantity?: Numeric, averagePrice?: Numeric, leverage?: Numeric) => {
  const margin = new SafeDecimal(orNaN(quantity)).times(orNaN(averagePrice)).div(orNaN(leverage)).abs();
  return margin.greaterThan(0) ? margin : undefined;
};

/** Empty for unknown values. */
const row = (title: string, value: Numeric | undefined, unit: string, options: NumOptions): PosterRow[] =>
  value === undefined ? [] : [{ title, value: `${$num(value, options)} ${unit}`.trim() }];
/** Like `row`, for amounts that the user can hide. */
const amount = (...rowParams: Parameters<typeof row>) =>
  row(...rowParams).map((line) => ({ ...line, isAmount: true }));

const heldRow = (openedAt?: number, closedAt?: number): PosterRow[] => {
  if (openedAt === undefined) return [];
  const { textID, ...holdingTime } = getDateRangeDescription(openedAt, closedAt);
  // `textID` is only known at run time, which requires a default text.
  return [{ title: $st('futures_poster_held'), value: $st(textID, holdingTime, textID) }];
};

/**
 * Content of the poster for a position. Coin-margined positions are displayed with another pair than the traded one. Profit and
 * margin are in the quote coin of the traded pair.
 */
export const positionPoster = (
  position: SharedPosition,
  displayedPair: ExchangeSymbol,
  tradedPair: ExchangeSymbol = displayedPair,
): PosterData => {
  const { isLong, mode, profit, entryPrice, price, quantity, margin, openedAt, closedAt } = position;
  const { baseDisplay, precision } = displayedPair;
  const coin = tradedPair.quoteDisplay;
  const amountDecimals = getFuturesCoinPrecision(tradedPair.quote);
  const rate =
    profit !== undefined && Number(margin) > 0
      ? new SafeDecimal(profit).div(margin ?? Number.NaN)
      : undefined;
  return {
    title: `${baseDisplay}/${displayedPair.quoteDisplay}`,
    // For the icon: "BTC" instead of "BTC.PERP".
    coin: displayedPair.base.split('.')[0],
    tags: [$st(isLong ? 'tag_position_long' : 'tag_position_short'), mode, ...demoTags(displayedPair.symbol)],
    main: returnFigure($st('futures_poster_return'), rate),
    rows: [
      ...row($st('position_avg_price'), entryPrice, '', { precision, sign: 'never', subscriptZeros: true }),
      ...row($st(position.priceTitle), price, '', {
        precision,
        sign: 'never',
        subscriptZeros: true,
      }),
      ...heldRow(openedAt, closedAt),
      ...amount(
        $st(position.profitTitle ?? 'futures_poster_pnl'),
        profit,
        coin,
        gainFormat(profit, amountDecimals),
      ),
      ...amount($st('position_quantity_title'), quantity, baseDisplay, {
        precision: displayedPair.amount,
        sign: 'never',
      }),
      ...amount($st('init_margin_label'), margin, coin, { precision: amountDecimals, rounding: 'ceil' }),
    ],
    analyticsType: closedAt === undefined ? 'perpFutures' : 'perpFuturesHistory',
    setting: getSharePositionInitSetting(),
  };
};
