import type { WriteNumber } from '@/base/texts/numbers';
import type { NumOptions } from '@/network/number/formatNumber';
import { asGain, balanceFormat, costFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { soundSum } from '@/network/number/soundSum';

/** "12.34 USDT". Whoever moves money reads it like this on the button, when it has arrived, and ever after. */
export const readableSum = (
  num: WriteNumber,
  amount: Numeric,
  coin: string,
  sign?: NumOptions['sign'],
): string => {
  const sum = soundSum(amount);
  return num(sum, { ...balanceFormat(sum, coin), sign, coin });
};

/** What was paid, with its coin. */
export const readableFee = (num: WriteNumber, fee: Numeric, coin: string): string => {
  const sum = soundSum(fee);
  return num(sum, { ...costFormat(sum, coin), coin });
};

/** A gain as the bot's card tells it, but for small ones: the same sum must not differ by a cent. */
export const readableGain = (
  num: WriteNumber,
  amount: Numeric,
  coin: string,
  options?: Pick<NumOptions, 'sign' | 'coin'>,
): string => {
  const gain = soundSum(amount);
  return num(gain, { ...balanceFormat(gain, coin), ...asGain, ...options });
};
