import { useAccountInfo } from '@/account/state/accountHooks';
import { TYPE_ACCOUNT_SYNC_CURRENCY } from '@/account/state/accountInfo';
import { currencyMap2Symbol } from '@/base/currency/currencySigns';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { formatValue, type ValueCurrency } from '@/base/currency/shownValue';
import { dispatch } from '@/base/store/store';
import { useUserValue } from '@/base/store/userValue';
import { useLocale } from '@/base/texts/translate';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Prices } from '@/wallet/balances/balanceRecords';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import { mask, useHiddenAmounts } from './hiddenAmounts';

const setSyncCurrency = (syncCurrency: string) => dispatch(TYPE_ACCOUNT_SYNC_CURRENCY, { syncCurrency });

/** The currency in which the user reads what they have: their choice, or else that of the app. */
export const useSyncCurrency = () => {
  const { currency } = useExchangeRate();
  const { syncCurrency = currency } = useAccountInfo();
  return { syncCurrency, setSyncCurrency };
};

/** How much of a currency one US dollar is. A bitcoin is worth what the balances' own prices say. */
export const rateOf = (
  currency: string,
  rates: Readonly<Record<string, number>>,
  prices: Prices = {},
): Numeric | undefined => {
  if (currency === 'USDT') return 1;
  if (currency !== 'BTC') return rates[currency];
  const bitcoin = new SafeDecimal(orNaN(prices.BTC?.price_in_usd));
  return bitcoin.greaterThan(0) ? new SafeDecimal(1).dividedBy(bitcoin) : undefined;
};

/** Where nobody tells what one costs, it is the dollar that it stands for. */
export const dollarsPerUSDT = (prices: Prices = {}): Numeric => {
  const price = prices.USDT?.price_in_usd;
  return price && Number(price) > 0 ? price : 1;
};

export const useAccountRate = (): ValueCurrency => {
  const { rates } = useExchangeRate();
  const { syncCurrency } = useSyncCurrency();
  // Whoever shows amounts follows the balances already: this only reads them.
  const prices = useUserValue(fullBalanceOf(useLocale()), syncCurrency === 'BTC')?.prices;
  return { currency: syncCurrency, exchangeRate: rateOf(syncCurrency, rates, prices) };
};

/** The currencies in which amounts can be read now. */
export const useOfferedCurrencies = (): string[] => {
  const { rates } = useExchangeRate();
  const known = Object.keys(currencyMap2Symbol).filter((currency) => rates[currency]);
  return [...new Set(['USD', 'USDT', 'BTC', ...known])];
};

/** What the user has, in words: `valueText(row.price_in_usd)`. Hidden amounts give nothing away, not even their length. */
export const useAmountTexts = () => {
  const rate = useAccountRate();
  const locale = useLocale();
  const isHidden = useHiddenAmounts();
  return {
    valueText: (usd: Numeric | null | undefined, options?: NumOptions) =>
      isHidden ? mask : formatValue(usd, rate, locale, options),
    /** How much of a coin there is, with its unit where nothing else names it: "1,249.49 USDT". */
    balanceText: (amount: Numeric | null | undefined, coin: string, unit?: string) => {
      const text = formatNumber(amount, locale, { ...balanceFormat(amount, coin), coin: unit });
      return isHidden && !text.includes('--') ? mask : text;
    },
    /** Any other figure that tells how much there is. */
    hide: (text: string) => (isHidden ? mask : text),
    isHidden,
  };
};
