import type { OrderRequest } from '@/bot/create/createOrder';
import type { Summary } from '@/bot/create/summary';
import { isNearPrice } from '@/change/priceMoves';
import { isRecord } from '@/network/values';

interface Confirmation {
  request: OrderRequest;
  summary?: Summary;
}

const isNumeric = (value: unknown): boolean =>
  value !== '' && (typeof value === 'string' || typeof value === 'number') && Number.isFinite(Number(value));

/** Numbers may change with the price, but not their signs. All other values must be equal. */
const isSimilar = (now: unknown, shown: unknown): boolean => {
  if (isNumeric(now) && isNumeric(shown)) return Math.sign(Number(now)) === Math.sign(Number(shown));
  if (isRecord(now) && isRecord(shown))
    return Object.keys({ ...now, ...shown }).every((name) => isSimilar(now[name], shown[name]));
  return now === shown;
};

/** Whether a new bot still matches its confirmation sheet. */
export const matchesConfirmation = (now: Confirmation, shown: Confirmation): boolean =>
  isSimilar(now.request, shown.request) &&
  isSimilar(now.summary?.notes, shown.summary?.notes) &&
  isNearPrice(now.summary?.startsAt, shown.summary?.startsAt);
