// Creates what all simulated trading services share.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { clientIdSupport } from '../core/clientIds';
import type { World } from '../core/service';
import { isMeme } from '../market/coins';
import type { Pair } from '../market/pairs';
import { spotRowsOf } from './balances/spotRows';
import { createEvents } from './events';
import { demoCoin } from './futures/position';
import { createLedger } from './ledger';
import { divide, type Money, money, multiply } from './money';
import { createOnce } from './once';
import { createStream } from './stream';

/** Creates what all trading services share: time, ledger, prices and the private stream. */
export const createExchangeCore = (world: World, start: number) => {
  const { market } = world;
  const events = createEvents(market, start);
  const ledger = createLedger(events.now);
  const stream = createStream();
  let lastId = 1000;
  let lastStamp = 0;

  /**
   * Timestamp for balances. The app ignores updates that aren't newer than its own balances, so `tellBalance` increases it with each
   * change, even if the clock stands still.
   */
  const stamp = () => {
    lastStamp = Math.max(lastStamp, events.now());
    return lastStamp;
  };
  return {
    events,
    ledger,
    stream,
    market,
    stamp,
    /** Runs a change once for each request id. */
    once: createOnce(clientIdSupport(world)),
    createId: () => String((lastId += 1)),
    /** Exact price of a pair, by default the latest. */
    priceOf: (pair: Pair, time = events.now()): Money =>
      money(market.price(pair, time).toFixed(pair.decimals)),
    /** Sends the user's spot balances to the private stream. Meme coins are not included. */
    tellBalance: (userId: string) => {
      lastStamp = Math.max(lastStamp + 1, events.now());
      // "bot" is the account with the user's spot balances.
      stream.push(userId, 'balance', 'bot', () => ({
        account_type: 'bot',
        timestamp: stamp(),
        balances: spotRowsOf(ledger, userId).filter((row) => !isMeme(row)),
      }));
    },
  };
};

export type ExchangeCore = ReturnType<typeof createExchangeCore>;

/** Price of a coin in US dollars: 1 for coins without a market, such as USDT, and 0 for demo money. */
export const usdPriceOf = (
  { market, priceOf }: Pick<ExchangeCore, 'market' | 'priceOf'>,
  coin: string,
  time?: number,
): Money => {
  if (coin === demoCoin) return 0n;
  const pair = market.find(`${coin}/USDT`);
  return pair ? priceOf(pair, time) : money(1);
};

/** Converts an amount of `coin` to the coin `target`, at the latest prices. */
export const convertValue = (
  core: Pick<ExchangeCore, 'market' | 'priceOf'>,
  target: string,
  coin: string,
  amount: Money,
): Money =>
  coin === target ? amount : divide(multiply(usdPriceOf(core, coin), amount), usdPriceOf(core, target));

export const requirePair = ({ market }: Pick<ExchangeCore, 'market'>, base: unknown, quote: string): Pair => {
  const pair = market.find(`${String(base)}/${quote}`);
  if (!pair) throw new RejectedRequestError(-50004, 'unknown pair', { base, quote });
  return pair;
};
