import type { FormatNum } from '@/base/texts/numbers';
import type { NumOptions } from '@/network/number/formatNumber';
import { balanceFormat, costFormat, gainRounding } from '@/network/number/moneyFormat';
import { roundedSum } from '@/network/number/roundedSum';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Formats an amount, such as "12.34 USDT". Use it on buttons, messages and records, so that they match. */
export const readableAmount = (
  num: FormatNum,
  amount: Numeric,
  coin: string,
  sign?: NumOptions['sign'],
): string => {
  const sum = roundedSum(amount);
  return num(sum, { ...balanceFormat(sum, coin), sign, coin });
};

/** Formats a fee, rounded up. */
export const readableFee = (num: FormatNum, fee: Numeric, coin: string): string => {
  const sum = roundedSum(fee);
  return num(sum, { ...costFormat(sum, coin), coin });
};

/** Formats a profit as on the bot's card, but with more digits if it is small. */
export const readableProfit = (
  num: FormatNum,
  amount: Numeric,
  coin: string,
  options?: Pick<NumOptions, 'sign' | 'coin'>,
): string => {
  const gain = roundedSum(amount);
  return num(gain, { ...balanceFormat(gain, coin), ...gainRounding, ...options });
};
