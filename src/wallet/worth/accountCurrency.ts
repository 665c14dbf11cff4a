import { useAccountInfo } from '@/account/state/accountHooks';
import { TYPE_ACCOUNT_SYNC_CURRENCY } from '@/account/state/accountInfo';
import { currencyMap2Symbol } from '@/base/currency/currencySigns';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { mask, useHiddenAmounts } from '@/base/currency/hiddenAmounts';
import { formatValue, type ValueCurrency } from '@/base/currency/shownValue';
import { dispatch } from '@/base/store/store';
import { useUserValue } from '@/base/store/userValue';
import { useLocale } from '@/base/texts/translate';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Prices } from '@/wallet/balances/balanceRecords';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';

const setSyncCurrency = (syncCurrency: string) => dispatch(TYPE_ACCOUNT_SYNC_CURRENCY, { syncCurrency });

/** Currency in which balances are displayed: the user's choice, which the account stores, or that of the app. */
export const useSyncCurrency = () => {
  const { currency } = useExchangeRate();
  const { syncCurrency = currency } = useAccountInfo();
  return { syncCurrency, setSyncCurrency };
};

/** Value of one US dollar in a currency. The rate of bitcoin comes from the prices in the balances. */
export const rateOf = (
  currency: string,
  rates: Readonly<Record<string, number>>,
  prices: Prices = {},
): Numeric | undefined => {
  // Balances in USDT show the same figures as in US dollars. Calculations use `dollarsPerUSDT` instead.
  if (currency === 'USDT') return 1;
  if (currency !== 'BTC') return rates[currency];
  const bitcoin = new SafeDecimal(orNaN(prices.BTC?.price_in_usd));
  return bitcoin.greaterThan(0) ? new SafeDecimal(1).dividedBy(bitcoin) : undefined;
};

/** Price of USDT in US dollars, or 1 if it is unknown. Converts totals and costs that the server counts in USDT. */
export const dollarsPerUSDT = (prices: Prices = {}): Numeric => {
  const price = prices.USDT?.price_in_usd;
  return price && Number(price) > 0 ? price : 1;
};

/** Currency for displayed balances, and its rate to the US dollar. */
export const useAccountRate = (): ValueCurrency => {
  const { rates } = useExchangeRate();
  const { syncCurrency } = useSyncCurrency();
  // Unlike `useBalancesFull`, this doesn't increase the polling rate: views that show balances keep the prices up to date.
  const prices = useUserValue(fullBalanceOf(useLocale()), syncCurrency === 'BTC')?.prices;
  return { currency: syncCurrency, exchangeRate: rateOf(syncCurrency, rates, prices) };
};

/** US dollars, USDT, bitcoin, and all currencies with a known exchange rate. */
export const useOfferedCurrencies = (): string[] => {
  const { rates } = useExchangeRate();
  const currenciesWithRate = Object.keys(currencyMap2Symbol).filter((currency) => rates[currency]);
  return [...new Set(['USD', 'USDT', 'BTC', ...currenciesWithRate])];
};

/** Formats balances. If the user hides them, all texts are replaced by one of fixed length. */
export const useAmountFormatters = () => {
  const rate = useAccountRate();
  const locale = useLocale();
  const isHidden = useHiddenAmounts();
  return {
    /** Converts a value in US dollars to the user's currency. */
    valueText: (usd: Numeric | null | undefined, options?: NumOptions) =>
      isHidden ? mask : formatValue(usd, rate, locale, options),
    /** Formats an amount of a coin, with an optional unit: "1,249.49 USDT". */
    balanceText: (amount: Numeric | null | undefined, coin: string, unit?: string) => {
      const text = formatNumber(amount, locale, { ...balanceFormat(amount, coin), coin: unit });
      // "--" stands for an unknown amount, so there is nothing to hide.
      const isKnown = !text.includes('--');
      return isHidden && isKnown ? mask : text;
    },
    /** Replaces any other text that reveals a balance while amounts are hidden. */
    hide: (text: string) => (isHidden ? mask : text),
    isHidden,
  };
};
