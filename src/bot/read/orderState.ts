import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { textOf } from '@/network/answer/fields';

/** The app's state of an order by that of the server. One that was cancelled after it had bought something counts as done. */
export const convertState = (status: unknown, hasFills: boolean): ExchangeOrderStatus => {
  const told = textOf(status)?.toLowerCase();
  switch (told) {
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
      return told === 'canceled' && hasFills ? ExchangeOrderStatus.filled : ExchangeOrderStatus.canceled;
  }
};

export const isRunningState = (state: ExchangeOrderStatus): boolean =>
  state === ExchangeOrderStatus.submitted || state === ExchangeOrderStatus.canceling;
