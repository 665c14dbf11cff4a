import { Refusal } from '../account/Refusal';
import { ownIdsIn } from '../core/ownIds';
import type { World } from '../core/service';
import { isMeme } from '../market/coins';
import type { Pair } from '../market/pairs';
import { spotRowsOf } from './balances/spotRows';
import { createEvents } from './events';
import { practiceCoin } from './futures/position';
import { createLedger } from './ledger';
import { type Money, money, over, times } from './money';
import { createOnce } from './once';
import { createStream } from './stream';

/** What all trading stands on: time, money, prices, and the way to tell users. */
export const createCore = (world: World, start: number) => {
  const { market } = world;
  const events = createEvents(market, start);
  const ledger = createLedger(events.now);
  const stream = createStream();
  let lastId = 1000;
  let lastStamp = 0;

  /** The time of a balance: greater with each change, even while the clock stands still. */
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
    once: createOnce(ownIdsIn(world)),
    createId: () => String((lastId += 1)),
    /** The price of a pair, exact: the latest one, unless a time is named. */
    priceOf: (pair: Pair, time = events.now()): Money =>
      money(market.price(pair, time).toFixed(pair.decimals)),
    tellBalance: (userId: string) => {
      lastStamp = Math.max(lastStamp + 1, events.now());
      stream.push(userId, 'balance', 'bot', () => ({
        account_type: 'bot',
        timestamp: stamp(),
        balances: spotRowsOf(ledger, userId).filter((row) => !isMeme(row)),
      }));
    },
  };
};

export type Core = ReturnType<typeof createCore>;

/**
 * What a coin costs in US dollars, now or at another time; one without a market is worth one, and money for practice
 * nothing.
 */
export const dollarsOf = (
  { market, priceOf }: Pick<Core, 'market' | 'priceOf'>,
  coin: string,
  time?: number,
): Money => {
  if (coin === practiceCoin) return 0n;
  const pair = market.find(`${coin}/USDT`);
  return pair ? priceOf(pair, time) : money(1);
};

/** What an amount of one coin is worth in another one. */
export const worthIn = (
  core: Pick<Core, 'market' | 'priceOf'>,
  wanted: string,
  coin: string,
  amount: Money,
): Money => (coin === wanted ? amount : over(times(dollarsOf(core, coin), amount), dollarsOf(core, wanted)));

export const pairIn = ({ market }: Pick<Core, 'market'>, base: unknown, quote: string): Pair => {
  const found = market.find(`${String(base)}/${quote}`);
  if (!found) throw new Refusal(-50004, 'unknown pair', { base, quote });
  return found;
};
