import type { FormatNum } from '@/base/texts/numbers';
import { coinName } from '@/market/pair/coinName';
import type { NumOptions } from '@/network/number/formatNumber';
import { balanceFormat, costFormat, gainRounding } from '@/network/number/moneyFormat';
import { roundedSum } from '@/network/number/roundedSum';
import type { Numeric } from '@/network/number/SafeDecimal';

// `roundedSum` only removes the rounding errors of calculated amounts. The formats below round to the displayed decimals.

/** Formats an amount, such as "12.34 USDT". Use it on buttons, messages and records, so that they match. */
export const readableAmount = (
  num: FormatNum,
  amount: Numeric,
  coin: string,
  sign?: NumOptions['sign'],
): string => {
  const roundedAmount = roundedSum(amount);
  return num(roundedAmount, { ...balanceFormat(roundedAmount, coin), sign, coin: coinName(coin) });
};

/** Formats a fee, rounded up. */
export const readableFee = (num: FormatNum, fee: Numeric, coin: string): string => {
  const roundedAmount = roundedSum(fee);
  return num(roundedAmount, { ...costFormat(roundedAmount, coin), coin: coinName(coin) });
};

/**
 * Formats a profit as on the bot's card, but with more digits if it is small. `coin` only determines the number of decimals: the
 * text names a coin only if `options.coin` is set.
 */
export const readableProfit = (
  num: FormatNum,
  amount: Numeric,
  coin: string,
  options?: Pick<NumOptions, 'sign' | 'coin'>,
): string => {
  const profit = roundedSum(amount);
  return num(profit, { ...balanceFormat(profit, coin), ...gainRounding, ...options });
};
