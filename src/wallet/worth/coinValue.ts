import { formatValue } from '@/base/currency/shownValue';
import { useLocale } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { useAccountRate } from './accountCurrency';

/** Value of a coin amount. Shown even if amounts are hidden, as the user is about to send it. */
export const useCoinValue = (coin: string) => {
  const locale = useLocale();
  const rate = useAccountRate();
  const price = useBalancesFull(locale)?.prices?.[coin]?.price_in_usd;
  /** In US dollars; `undefined` without a price. */
  const dollarsOf = (amount: Numeric) =>
    price === undefined || price === null ? undefined : new SafeDecimal(price).times(amount);
  return {
    dollarsOf,
    /** In the user's currency: "≈ €123.45". */
    approximateValue: (amount: Numeric): string | undefined => {
      const text = formatValue(dollarsOf(amount), rate, locale);
      return text === '--' ? undefined : `≈ ${text}`;
    },
  };
};
