import { defer, map, type Observable } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { regionalSymbols } from '@/market/catalogue/marketRequests';
import { _getValidMinAmount } from '@/market/pair/minAmount';
import { toRecordList } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { malformedReplyError } from '@/network/request/reply';
import type { FullBalanceSnapshot, Prices } from '@/wallet/balances/balanceRecords';
import { leverageConvert } from '@/wallet/balances/displayRows';
import { spotRowsOf } from '@/wallet/balances/spotRows';

// Users who move to the edition for the United States can first sell the coins that it doesn't support. `coinsToSell` lists these
// coins. The functions below it select the pair to sell each one on, and calculate how much of it can be sold.

/**
 * Pairs of the edition for the United States, such as "BTC/USDT". Throws on an empty list, as all coins would be offered for
 * sale.
 */
export const USSymbolStringsObservable: Observable<string[]> = defer(regionalSymbols).pipe(
  map((response) => {
    const pairs = toRecordList(response).flatMap(({ base, quote }) =>
      base && quote ? `${base}/${quote}` : [],
    );
    if (!pairs.length) throw malformedReplyError(response);
    return pairs;
  }),
);

export const useUSEnableSymbolStrings = () =>
  useQuery({
    key: ['wallet', 'move', 'pairs'],
    queryFn: () => USSymbolStringsObservable,
    staleTime: 10 * minute,
  });

export interface CoinToSell {
  /** Name of the coin in its pairs. */
  coin: string;
  /** Amount that isn't used by orders or bots. */
  available: string;
  /** In US dollars; `undefined` without a price. */
  worth?: string;
}

/** Minimum values of the groups for large and medium balances, in US dollars. */
const [large, medium] = [500, 10];

const toCoin = (coin: string, free: SafeDecimal, price: Prices[string]): CoinToSell => ({
  coin,
  available: free.toFixed(),
  worth: price?.price_in_usd === undefined ? undefined : free.times(price.price_in_usd).toFixed(),
});

/** Available amount and value of each coin. */
export const coinsOf = (snapshot: FullBalanceSnapshot): CoinToSell[] =>
  (spotRowsOf(snapshot) ?? []).map((row) =>
    // Leveraged tokens have another name in pairs: BTC3L is BTC3P.
    toCoin(leverageConvert(row.coin), new SafeDecimal(orNaN(row.free)), snapshot.prices?.[row.coin]),
  );

/** Coins that the edition for the United States doesn't support, grouped by value. */
export const coinsToSell = (
  snapshot: FullBalanceSnapshot,
  supportedPairs: readonly string[],
): [large: CoinToSell[], medium: CoinToSell[], small: CoinToSell[]] => {
  const supported = new Set(supportedPairs.flatMap((pair) => pair.split('/')));
  const coins = coinsOf(snapshot).filter(
    ({ coin, available, worth }) => !supported.has(coin) && Number(worth ?? available) > 0,
  );
  // Coins without a price belong to the smallest group.
  const withValueBetween = (minValue: number, maxValue: number) =>
    coins.filter(({ worth = 0 }) => Number(worth) >= minValue && Number(worth) < maxValue);
  return [withValueBetween(large, Infinity), withValueBetween(medium, large), withValueBetween(0, medium)];
};

/** Three empty lists while loading. */
export const useMoveUSCoinsNeedSell = (snapshot: FullBalanceSnapshot | undefined) => {
  const { data: pairs } = useUSEnableSymbolStrings();
  return snapshot && pairs ? coinsToSell(snapshot, pairs) : [[], [], []];
};

export type PairMap = ReadonlyMap<string, Pick<ExchangeSymbol, 'base' | 'quote' | 'amount' | 'limit'>>;

/** Pair to sell a coin on. Prefers USDT; with another quote coin, the proceeds are sold for USDT next. */
export const pairToSellOn = (coin: string, pairs: PairMap) =>
  ['USDT', 'BUSD', 'BTC', 'ETH'].flatMap((quote) => pairs.get(`${coin}/${quote}`) ?? [])[0];

/**
 * Rounds an available amount down to the amount that can be sold on a pair. In the exchange's records, a pair's `amount` is its
 * number of decimals.
 */
export const amountOn = ({ amount: decimals = 8 }: { amount?: number }, available: string) =>
  NumberCommonUtils.formatterDecimalToStr(available, decimals);

/** Value in US dollars of the amount that the pair can trade. The rest of the balance stays in the account. */
export const saleValueOf = ({ coin, available, worth = '0' }: CoinToSell, pairs: PairMap): SafeDecimal =>
  new SafeDecimal(worth).times(amountOn(pairToSellOn(coin, pairs) ?? {}, available)).div(available);

/** Why a coin can't be sold: it has no market or, at present, no price, or the amount is below the minimum order. */
export const saleProblemOf = (
  { coin, available, worth }: CoinToSell,
  pairs: PairMap,
  prices: Prices = {},
): 'noMarket' | 'noPrice' | 'tooLittle' | undefined => {
  const pair = pairToSellOn(coin, pairs);
  if (!pair) return 'noMarket';
  if (worth === undefined) return 'noPrice';
  // A quote coin without a price counts as a dollar.
  const quotePrice = prices[pair.quote]?.price_in_usd ?? 1;
  const price = new SafeDecimal(worth).div(available).div(quotePrice);
  const amount = new SafeDecimal(amountOn(pair, available));
  // Minimum quantity at this price, in coins.
  const minimum = _getValidMinAmount(pair, price.toFixed());
  return amount.isZero() || amount.lessThan(minimum) ? 'tooLittle' : undefined;
};
