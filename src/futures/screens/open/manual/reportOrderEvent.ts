/*
 * Sends analytics events for futures orders, choosing the event names by the kind of order.
 */
import { isVirtualSymbol } from '@/futures/account/customAsset';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { OrderEntry } from './orderEntry';

/** Reports an event about an order to analytics. Demo orders are left out. */
export const reportOrderEvent = (
  { symbol }: ExchangeSymbol,
  event: string,
  details?: Record<string, unknown>,
) => {
  if (!isVirtualSymbol(symbol)) getTradeDependencyInstance().report(event, details);
};

/**
 * A trigger order reports two events: the general one with its side, then its own. A split order
 * (`grid`) reports only its own, without a side.
 */
export const reportSubmission = (symbol: ExchangeSymbol, { kind, side }: OrderEntry) => {
  if (kind === 'grid') reportOrderEvent(symbol, 'futures_order_gridbuy_submit');
  else reportOrderEvent(symbol, 'futures_operate_position', { type: side === 'BUY' ? 'buy' : 'sell' });
  if (kind === 'trigger') reportOrderEvent(symbol, 'futures_order_trigger_submit');
};
