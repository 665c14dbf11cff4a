import { firstValueFrom } from 'rxjs';
import { beforeEach, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { latestOf } from '@/bot/change/changesForTests';
import { closingOf } from '@/bot/change/close/closings';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { Network } from '@/network/request/Network';

// For tests in which the price moves before the user confirms the change of a running bot: a sandbox, bots to start in it, and a
// function that moves the prices.

export const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

const spot = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const coins = ['BTC', 'ETH', 'SOL'];
const pairs = [perpetual, ...coins.map((base) => ({ base, quote: 'USDT' }))];

/** Latest price of the perpetual. */
let price = 0;
const readPrices = async () => {
  for (const pair of pairs) {
    const { base: b, quote: q } = pair;
    // Tickers in the format of the server: `b` and `q` are the pair, `p` is the price.
    const p = await firstValueFrom(querySymbolTicker(b, q));
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
    if (pair === perpetual) price = p;
  }
};
/** Multiplies the price of all coins by a factor. */
export const movePrice = async (factor: number) => {
  for (const coin of coins) await simulate('price', { coin, factor });
  // Lets the bots trade at the new price.
  await simulate('clock', { shift: 2000 });
  await readPrices();
};
/** Returns the latest price times this factor, as it is sent: without trailing zeros. */
export const priceAt = (factor: number) => String(Number((price * factor).toFixed(2)));

beforeEach(async () => {
  const symbols = pairs.map(({ base, quote }) => pairForTests(`${base}/${quote}`, { amount: 6 }));
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: symbols,
    symbolMap: new Map(symbols.map((pair) => [pair.symbol, pair])),
  });
  await readPrices();
});

const range = (pair: Data) => ({
  ...pair,
  top: priceAt(1.4),
  bottom: priceAt(0.6),
  row: 20,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '2',
});
const bots = {
  spotGrid: (extraFields) => ({
    gridProParam: {
      type: 'grid_v5',
      ...range(spot),
      leverage: '1',
      earn_coin: 'USDT',
      base_total_investment: '0',
      quote_total_investment: '500',
      ...extraFields,
    },
  }),
  futuresGrid: (extraFields) => ({
    gridProParam: { type: 'future_grid_v4', ...range(perpetual), quote_investment: '500', ...extraFields },
  }),
  hedge: () => {
    const side = { ...range(perpetual), quote_investment: '300' };
    const short = { ...side, trend: 'short' };
    return { gridProParam: { type: 'future_hedge_grid', ...perpetual, long: side, short } };
  },
  halfHedge: () => {
    const long = { ...range(perpetual), quote_investment: '300' };
    return { gridProParam: { type: 'future_hedge_grid', ...perpetual, long } };
  },
  basket: () => ({
    smartRebalance: {
      quote: 'USDT',
      investment: '500',
      portfolio: [
        { base: 'BTC', percent: '0.9' },
        { base: 'ETH', percent: '0.1' },
      ],
      rebalance_enabled: false,
    },
  }),
  smartTrade: () => ({
    smartTradeParams: { ...spot, smart_type: 'smart_trade', buy: '0', amount: '100', profit_stop: '900000' },
  }),
} satisfies Record<string, (more?: Data) => OrderRequest>;

let lastStarted: ExchangeOrder | undefined;
/** Starts a bot. Closes the previous one first to free its investment, which fails if that has already ended. */
export const start = async (kind: keyof typeof bots, extraFields?: Data) => {
  if (lastStarted) {
    const fields = closingOf(lastStarted.orderType).fields(lastStarted);
    await firstValueFrom(cancelOrderObservable(lastStarted, fields)).catch(() => {});
  }
  const request: OrderRequest = bots[kind](extraFields);
  const { orderId: id = '', orderType = '' } = await firstValueFrom(createOrder(request));
  lastStarted = await latestOf({ id, orderType });
  return lastStarted;
};

/** Returns a function that joins the changes sent since this call. Requests without `requestId` only read data. */
export const recordChanges = () => {
  const post = vi.spyOn(Network, 'post');
  return () =>
    post.mock.calls
      .flatMap(([{ data, once: requestId }]) => (requestId ? [JSON.stringify(data)] : []))
      .join()
      .replaceAll('\\', '');
};
