import type { OrderRequest } from '@/bot/create/createOrder';
import type { Summary } from '@/bot/create/summary';
import { isNearPrice } from '@/change/priceMoves';
import { isRecord } from '@/network/values';

interface Told {
  request: OrderRequest;
  summary?: Summary;
}

const isFigure = (value: unknown): boolean =>
  value !== '' && (typeof value === 'string' || typeof value === 'number') && Number.isFinite(Number(value));

/** Amounts and limits move a little with the price. Which way a trigger is reached, or a coin that is taken at all, doesn't. */
const isSameKind = (now: unknown, shown: unknown): boolean => {
  if (isFigure(now) && isFigure(shown)) return Math.sign(Number(now)) === Math.sign(Number(shown));
  if (isRecord(now) && isRecord(shown))
    return Object.keys({ ...now, ...shown }).every((name) => isSameKind(now[name], shown[name]));
  return now === shown;
};

/** Whether a new bot would still be the one of its confirm sheet, if that was made now. */
export const isStillAsShown = (now: Told, shown: Told): boolean =>
  isSameKind(now.request, shown.request) &&
  isSameKind(now.summary?.notes, shown.summary?.notes) &&
  isNearPrice(now.summary?.startsAt, shown.summary?.startsAt);
