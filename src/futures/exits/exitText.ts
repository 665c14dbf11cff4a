import type { FormatNum } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Exit, isExitSet } from './exit';
import { exitModes } from './exitModes';
import type { ExitUnitName } from './exitUnits';

interface Format {
  st: Translate;
  num: FormatNum;
  /** Decimals of prices. */
  precision: ExchangeSymbol['precision'];
  /** The margin's coin, for amounts. */
  coin: string;
}

/** Describes a take-profit or stop-loss in the unit in which it was set; "--" if it or its value is unknown. */
export const exitText = (exit: Exit | undefined, { st, num, precision, coin }: Format): string => {
  /** 5 reads "5%". */
  const percent = (percentage: number, sign?: 'always') =>
    num(percentage / 100, { style: 'percent', precision: 2, sign });
  if (!exit) return '--';
  const { mode, by, value, from, hasBegun } = exit;
  // `isUnclear`: the exit exists on the server, but its value is unknown.
  if (!isExitSet(exit)) return exit.isUnclear ? '--' : st('not_set');
  // A stop-loss states its loss as a positive number.
  const signedValue = Number(value) * (exitModes[mode].takesProfit ? 1 : -1);
  /** A trailing exit follows the price, and closes the position when the price turns by a distance. */
  const trailingText = () => {
    const turn = percent(Number(value));
    // It can start later, at the return `from`. Once it has started, this value is no longer shown.
    return Number(from) && !hasBegun
      ? st('one_click_trailing_from', { turn, from: percent(Number(from), 'always') })
      : st('one_click_trailing', { turn });
  };
  const texts: Record<ExitUnitName, () => string> = {
    price: () => num(value, { precision, subscriptZeros: true }),
    percent: () => percent(signedValue, 'always'),
    amount: () => `${num(signedValue, { sign: 'always' })} ${coin}`,
    trailing: trailingText,
  };
  return texts[by]();
};
