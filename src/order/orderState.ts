import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { toOptionalText } from '@/network/answer/fields';

/**
 * Converts the server's state of an order or a bot. The state "partial_filled" counts as filled, although the order may still be
 * open, and so does a cancelled order with `hasFills`. "open" orders with some fills are running. Unknown states count as cancelled.
 */
export const convertState = (status: unknown, hasFills: boolean): ExchangeOrderStatus => {
  const serverState = toOptionalText(status)?.toLowerCase();
  switch (serverState) {
    case 'open':
    case 'prepare':
    case 'pending':
      return ExchangeOrderStatus.submitted;
    case 'closed':
    case 'partial_filled':
      return ExchangeOrderStatus.filled;
    case 'pre-cancel':
    case 'canceling':
      return ExchangeOrderStatus.canceling;
    default:
      return serverState === 'canceled' && hasFills
        ? ExchangeOrderStatus.filled
        : ExchangeOrderStatus.canceled;
  }
};

export const isRunningState = (state: ExchangeOrderStatus): boolean =>
  state === ExchangeOrderStatus.submitted || state === ExchangeOrderStatus.canceling;

/** Whether an order with this status from the server is running. Its fills don't matter: they only decide how an order has ended. */
export const isRunningStatus = (status: unknown): boolean => isRunningState(convertState(status, false));
