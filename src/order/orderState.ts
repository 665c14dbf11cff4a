import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { toOptionalText } from '@/network/answer/fields';

/** Converts the server's state of an order or a bot. `hasFills`: at least a part was traded. Unknown states count as cancelled. */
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
    case 'canceled':
      // Only the rest was cancelled. What was filled before is a trade.
      return hasFills ? ExchangeOrderStatus.filled : ExchangeOrderStatus.canceled;
    default:
      return ExchangeOrderStatus.canceled;
  }
};

export const isRunningState = (state: ExchangeOrderStatus): boolean =>
  state === ExchangeOrderStatus.submitted || state === ExchangeOrderStatus.canceling;

/** Like `isRunningState`, for a state as sent by the server. Fills don't matter here: they only decide how an order has ended. */
export const isRunningServerState = (serverState: unknown): boolean =>
  isRunningState(convertState(serverState, false));
