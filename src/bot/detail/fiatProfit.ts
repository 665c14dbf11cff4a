import { isVirtualSymbol } from '@/futures/account/customAsset';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Ticker } from '@/market/ticker/Ticker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Profit {
  /** In the quote coin of the pair. */
  profit?: Numeric;
  /** Amount of the user's currency per US dollar. */
  exchangeRate?: Numeric;
  symbolInfo?: Pick<ExchangeSymbol, 'quote'>;
  /** `fiat` is the price of the pair in US dollars, `latest` that in its quote coin. */
  ticker?: Pick<Ticker, 'fiat' | 'latest'>;
}

/** Converts a profit into the user's currency. Undefined for no profit, for demo coins, and while a price is unknown. */
export const calcFiatProfit = ({ profit, exchangeRate, symbolInfo, ticker }: Profit): number | undefined => {
  if (!symbolInfo?.quote || !Number(profit) || isVirtualSymbol(symbolInfo.quote)) return undefined;
  if (!ticker?.fiat || !Number(ticker.latest) || !exchangeRate) return undefined;
  return new SafeDecimal(ticker.fiat)
    .times(exchangeRate)
    .times(profit ?? 0)
    .div(ticker.latest)
    .toNumber();
};
