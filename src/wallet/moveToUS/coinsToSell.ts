import { defer, map, type Observable } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { _getValidMinAmount } from '@/market/pair/minAmount';
import { recordsOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { malformedReplyError } from '@/network/request/reply';
import { regionalSymbols } from '@/spot/orders/orderRequests';
import type { FullBalanceSnapshot, Prices } from '@/wallet/balances/balanceRecords';
import { leverageConvert } from '@/wallet/balances/sections';
import { spotRowsOf } from '@/wallet/balances/spotRows';

/** The pairs of the edition to which users move: "BTC/USDT". None at all would offer every coin for sale: that is no answer. */
export const USSymbolStringsObservable: Observable<string[]> = defer(regionalSymbols).pipe(
  map((reply) => {
    const pairs = recordsOf(reply).flatMap(({ base, quote }) => (base && quote ? `${base}/${quote}` : []));
    if (!pairs.length) throw malformedReplyError(reply);
    return pairs;
  }),
);

export const useUSEnableSymbolStrings = () =>
  useQuery({ key: ['wallet', 'move', 'pairs'], ask: () => USSymbolStringsObservable, freshFor: 10 * minute });

export interface CoinToSell {
  /** As its pairs call it. */
  coin: string;
  /** What neither an order nor a bot holds. */
  available: string;
  /** In US dollars; nothing for a coin without a price. */
  worth?: string;
}

/** What a coin must be worth to be among the large, and among the middle ones. */
const [large, middle] = [500, 10];

const toCoin = (coin: string, free: SafeDecimal, price: Prices[string]): CoinToSell => ({
  coin,
  available: free.toFixed(),
  worth: price?.price_in_usd === undefined ? undefined : free.times(price.price_in_usd).toFixed(),
});

/** What there is of each coin, and its worth. */
export const coinsOf = (snapshot: FullBalanceSnapshot): CoinToSell[] =>
  (spotRowsOf(snapshot) ?? []).map((row) =>
    toCoin(leverageConvert(row.coin), new SafeDecimal(orNaN(row.free)), snapshot.prices?.[row.coin]),
  );

/** The coins that the other edition doesn't have, by what they are worth: much, some, little. */
export const coinsToSell = (
  snapshot: FullBalanceSnapshot,
  supportedPairs: readonly string[],
): [large: CoinToSell[], middle: CoinToSell[], small: CoinToSell[]] => {
  const supported = new Set(supportedPairs.flatMap((pair) => pair.split('/')));
  const coins = coinsOf(snapshot).filter(
    ({ coin, available, worth }) => !supported.has(coin) && Number(worth ?? available) > 0,
  );
  const within = (least: number, most: number) =>
    coins.filter(({ worth = 0 }) => Number(worth) >= least && Number(worth) < most);
  return [within(large, Infinity), within(middle, large), within(0, middle)];
};

/** Three empty lists until all is known that it takes. */
export const useMoveUSCoinsNeedSell = (snapshot: FullBalanceSnapshot | undefined) => {
  const { data: pairs } = useUSEnableSymbolStrings();
  return snapshot && pairs ? coinsToSell(snapshot, pairs) : [[], [], []];
};

export type PairMap = ReadonlyMap<string, Pick<ExchangeSymbol, 'base' | 'quote' | 'amount' | 'limit'>>;

/** The pair on which a coin is sold: for dollars, or else for what dollars are paid for. */
export const pairToSellOn = (coin: string, pairs: PairMap) =>
  ['USDT', 'BUSD', 'BTC', 'ETH'].flatMap((quote) => pairs.get(`${coin}/${quote}`) ?? [])[0];

/** So much as an order can sell. */
export const amountOn = ({ amount = 8 }: { amount?: number }, available: string) =>
  NumberCommonUtils.formatterDecimalToStr(available, amount);

/** Why no order can sell a coin: it has no market, or no price by which its user could decide, or there is too little of it. */
export const obstacleOf = (
  { coin, available, worth }: CoinToSell,
  pairs: PairMap,
  prices: Prices = {},
): 'noMarket' | 'tooLittle' | undefined => {
  const pair = pairToSellOn(coin, pairs);
  if (!pair || worth === undefined) return 'noMarket';
  const dollars = prices[pair.quote]?.price_in_usd ?? 1;
  const price = new SafeDecimal(worth).div(available).div(dollars);
  const amount = new SafeDecimal(amountOn(pair, available));
  const least = _getValidMinAmount(pair, price.toFixed());
  return amount.isZero() || amount.lessThan(least) ? 'tooLittle' : undefined;
};
