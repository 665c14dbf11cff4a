import type { Translate } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { amountText, parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';

/** Maximum decimals of amounts. */
const coinDecimals = 8;

/** Error text for an amount of the user's coins; `undefined` if it is valid or empty. An unknown balance isn't checked. */
export const ownAmountProblem = (
  text: string,
  { available, coin }: { available?: string; coin: string },
  st: Translate,
): string | undefined => {
  if (!text) return undefined;
  const amount = parseTypedAmount(text);
  if (amount === undefined || Number(amount) === 0) return unclearNumberText(st);
  const value = new SafeDecimal(amount);
  if (value.decimalPlaces() > coinDecimals)
    return st('withdraw.limit.precision', { precision: coinDecimals });
  if (available !== undefined && value.greaterThan(available))
    return st('own_amount_most', { balance: amountText(available), coin });
  return undefined;
};
