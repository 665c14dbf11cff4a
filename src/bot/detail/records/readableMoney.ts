import type { WriteNumber } from '@/base/texts/numbers';
import { asGain, soundSum } from '@/bot/card/figureTexts';
import { isDollar } from '@/network/edition/dollarCoins';
import type { NumOptions } from '@/network/number/formatNumber';
import { steadyFormat } from '@/network/number/moneyFormat';
import { getPnlPrecision } from '@/network/number/pnlPrecision';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Dollars are read to the cent, and below one to the digits that tell them from nothing. Coins keep all of theirs. */
export const readableMoney = (amount: Numeric, coin: string): NumOptions => {
  const rounding = 'half_up';
  const sum = soundSum(amount);
  if (!isDollar(coin)) return { precision: Math.max(8, getPnlPrecision(sum, 8)), rounding };
  return { ...steadyFormat(sum), rounding };
};

/** The same with its coin: "12.35 USDT". Whoever moves money reads it like this on the button, when it has arrived, and ever after. */
export const readableSum = (num: WriteNumber, amount: Numeric, coin: string): string =>
  num(amount, { ...readableMoney(amount, coin), coin });

/** A gain as the bot's card tells it, but for small ones: the same sum must not differ by a cent. */
export const readableGain = (
  num: WriteNumber,
  amount: Numeric,
  coin: string,
  options?: Pick<NumOptions, 'sign' | 'coin'>,
): string => {
  const gain = soundSum(amount);
  return num(gain, { ...readableMoney(gain, coin), ...asGain, ...options });
};
