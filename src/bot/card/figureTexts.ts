import { $num, type FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { priceFormat } from '@/market/pair/priceFormat';
import type { NumOptions } from '@/network/number/formatNumber';
import { balanceFormat, gainRounding, returnFormat } from '@/network/number/moneyFormat';
import { roundedSum } from '@/network/number/roundedSum';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { Figure, Tone } from './BotPresentation';

// Formats the figures of bots. Functions named `…Text` return only the formatted value, those named `…Figure` add its title, and
// its coin or colour if it has any.

export const unknownText = '--';

/** For text ids that are derived from server values. Returns the id if there is no such text. */
export const textByDynamicId = (id: string, values?: Record<string, string | number>): string =>
  $st(id, values, id);

const amountText = (value: Numeric, coin: string, options: NumOptions) =>
  $num(value, { ...balanceFormat(value, coin), ...options });

export const toneBySign = (value: number): Tone => {
  if (value === 0 || Number.isNaN(value)) return 'plain';
  return value > 0 ? 'rise' : 'fall';
};

/** Formats a return in percent: 5 becomes "+5.00%", and `NaN` "--". */
export const percentText = (percent: number): string => $num(roundedSum(percent).div(100), returnFormat);

/** A profit or loss, coloured by its sign. */
export const profitFigure = (
  title: string,
  value: number | undefined,
  coin: string,
  percent?: number,
): Figure => {
  const unit = coinName(coin);
  if (value === undefined || Number.isNaN(value)) return { title, value: unknownText, unit };
  const displayedValue = amountText(roundedSum(value), coin, gainRounding);
  return {
    title,
    value: displayedValue,
    unit,
    percent: percent === undefined ? undefined : percentText(percent),
    // A loss that is rounded to 0.00 is not coloured.
    tone: /[1-9]/.test(displayedValue) ? toneBySign(value) : 'plain',
  };
};

/** Profit besides that of finished grid trades or rounds. An ended bot holds no coins, so its profit isn't open anymore. */
export const otherProfitFigure = (
  { isRunning }: { isRunning: boolean },
  value: number,
  coin: string,
): Figure => profitFigure($st(isRunning ? 'bot_card_floating' : 'bot_card_other_profit'), value, coin);

/** An amount without a colour. */
export const amountFigure = (title: string, value: number, coin: string): Figure => ({
  title,
  value: amountText(value, coin, { sign: 'auto' }),
  unit: coinName(coin),
});

/** The investment. Lists find it by `about`, as titles are translated. */
export const investmentFigure = (value: number, coin: string): Figure => ({
  ...amountFigure($st('bot_card_invested'), value, coin),
  about: 'invested',
});

export interface Pair {
  base: string;
  quote: string;
}

/**
 * Formats a price with the precision of its pair, followed by `coin`. "--" for 0, which means that the price is unknown. Views
 * pass their own `num`, to be updated after a change of language.
 */
export const priceText = (
  value: Numeric | undefined,
  { base, quote }: Pair,
  num: FormatNum = $num,
  coin?: string,
): string =>
  isPositive(value)
    ? num(value, { ...priceFormat(SymbolDataProvider.getSymbol(base, quote)), coin })
    : unknownText;

/** A labelled price. */
export const priceFigure = (title: string, value: number, pair: Pair): Figure => ({
  title,
  value: priceText(value, pair),
});

/**
 * Current price of the pair, or the closing price of an ended bot. Only the current price gets an `about`: cards leave it out
 * beside a range chart, which shows it already.
 */
export const latestPriceFigure = (
  { isRunning, ...pair }: Pair & { isRunning: boolean },
  value: number,
): Figure =>
  isRunning
    ? { ...priceFigure($st('bot_card_price'), value, pair), about: 'price' }
    : priceFigure($st('bot_card_closed_at'), value, pair);

export const textFigure = (title: string, value: string | undefined): Figure => ({
  title,
  value: value || unknownText,
});
