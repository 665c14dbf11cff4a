import type { World } from '../core/service';
import type { Pair } from '../market/pairs';
import { spotRowsOf } from './balances';
import { createEvents } from './events';
import { createLedger } from './ledger';
import { type Money, money } from './money';
import { createOnce } from './once';
import { createStream } from './stream';

/** What all trading stands on: time, money, prices, and the way to tell users. */
export const createCore = ({ market }: World, start: number) => {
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
    once: createOnce(),
    createId: () => String((lastId += 1)),
    /** The latest price of a pair, exact. */
    priceOf: (pair: Pair): Money => money(market.price(pair, events.now()).toFixed(pair.decimals)),
    tellBalance: (userId: string) => {
      lastStamp = Math.max(lastStamp + 1, events.now());
      stream.push(userId, 'balance', 'bot', () => ({
        account_type: 'bot',
        timestamp: stamp(),
        balances: spotRowsOf(ledger, userId),
      }));
    },
  };
};

export type Core = ReturnType<typeof createCore>;
