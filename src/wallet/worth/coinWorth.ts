import { formatValue } from '@/base/currency/shownValue';
import { useLocale } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { useAccountRate } from './accountCurrency';

/** What amounts of a coin are worth, for whoever is about to let them go: also where all that they have is hidden. */
export const useCoinWorth = (coin: string) => {
  const locale = useLocale();
  const rate = useAccountRate();
  const price = useBalancesFull(locale)?.prices?.[coin]?.price_in_usd;
  /** In US dollars; nothing where the coin has no price. */
  const dollarsOf = (amount: Numeric) =>
    price === undefined || price === null ? undefined : new SafeDecimal(price).times(amount);
  return {
    dollarsOf,
    /** In the user's own currency: "≈ €123.45". */
    worthText: (amount: Numeric): string | undefined => {
      const text = formatValue(dollarsOf(amount), rate, locale);
      return text === '--' ? undefined : `≈ ${text}`;
    },
  };
};
