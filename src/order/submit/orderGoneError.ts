import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { isRecord } from '@/network/values';

const orderGoneCode = 'ORDER_GONE';
/** Error for a change of an order that was filled or cancelled in the meantime. */
export const orderGoneError = () => ({ code: orderGoneCode, message: $st('orders_gone') });
const isOrderGone = (error: unknown): boolean =>
  isRecord(error) && (error.code === orderGoneCode || isOrderGone(error.cause));
/** Whether a change was rejected with this error, directly or as the `cause` of another one. */
export const wasOrderGone = (outcome: ChangeOutcome): boolean =>
  outcome.status === 'rejected' && isOrderGone(outcome.error);
