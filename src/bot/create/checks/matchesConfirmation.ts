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

/**
 * Compares lists and records by their values. Numbers may change, as some are calculated from the price, but not their signs: 0.4
 * matches 0.5, but neither 0 nor -0.5. All other values must be equal.
 */
const isSimilar = (current: unknown, confirmed: unknown): boolean => {
  if (isNumeric(current) && isNumeric(confirmed))
    return Math.sign(Number(current)) === Math.sign(Number(confirmed));
  if (isRecord(current) && isRecord(confirmed))
    return Object.keys({ ...current, ...confirmed }).every((name) =>
      isSimilar(current[name], confirmed[name]),
    );
  return current === confirmed;
};

/**
 * Users can take minutes to confirm a new bot. Before it is sent, its request and summary are created again with current prices.
 * Returns whether they still match those that the user has confirmed.
 */
export const matchesConfirmation = (current: Confirmation, confirmed: Confirmation): boolean =>
  isSimilar(current.request, confirmed.request) &&
  isSimilar(current.summary?.notes, confirmed.summary?.notes) &&
  isSimilar(current.summary?.risk, confirmed.summary?.risk) &&
  // Other values of the summary are valid only near the start price. Always true if none was displayed.
  isNearPrice(current.summary?.startPrice, confirmed.summary?.startPrice);
