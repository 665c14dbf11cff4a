import { $st } from '@/base/texts/translate';
import { isRecord } from '@/network/values';

const gone = 'ORDER_GONE';
/** For a change that comes too late: its order has been filled, or was cancelled elsewhere. */
export const orderGone = () => ({ code: gone, message: $st('orders_gone') });
/** Also where that was found after the user's yes. */
export const isOrderGone = (error: unknown): boolean =>
  isRecord(error) && (error.code === gone || isOrderGone(error.cause));
