import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { isRecord } from '@/network/values';

const gone = 'ORDER_GONE';
/** For a change that comes too late: its order has been filled, or was cancelled elsewhere. */
export const orderGone = () => ({ code: gone, message: $st('orders_gone') });
const isOrderGone = (error: unknown): boolean =>
  isRecord(error) && (error.code === gone || isOrderGone(error.cause));
/** Whether that is how a change has ended, also where it was found after the user's yes. */
export const wasOrderGone = (end: ChangeOutcome): boolean => end.end === 'refused' && isOrderGone(end.error);
