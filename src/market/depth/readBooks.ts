import { isRecord } from '@/network/values';
import { readLevel } from './bookSide';
import type { OrderBookPush } from './updateSymbolOrderBook';

const isPush = (value: unknown): value is OrderBookPush =>
  isRecord(value) && typeof value.b === 'string' && typeof value.q === 'string';

const emptiesLevel = (levels: unknown) =>
  Array.isArray(levels) && levels.some((level) => readLevel(level)[1] === 0);

/**
 * Reads what the order-book channel tells: one book or several. Some servers always tell whole books, and don't say so. Who
 * says it, or has ever emptied a level, tells what has changed otherwise.
 */
export const createBookReader = () => {
  let tellsChanges = false;
  return (data: unknown): OrderBookPush[] =>
    (Array.isArray(data) ? data : [data]).filter(isPush).map((push) => {
      tellsChanges ||= push.full !== undefined || emptiesLevel(push.bids) || emptiesLevel(push.asks);
      return push.full === undefined ? { ...push, full: !tellsChanges } : push;
    });
};
