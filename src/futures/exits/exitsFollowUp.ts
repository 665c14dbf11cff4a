import { defaultIfEmpty, firstValueFrom, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { defineFollowUp } from '@/change/recovery/followUps';
import { AlertOb } from '@/component/alert/AlertOb';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { findOrderOfForm } from '@/futures/open/manual/createFutureOrder';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import { type CreatedGrid, findGridOfForms, getGridTradeTPSLOrderId } from '@/futures/open/manual/gridOrders';
import {
  type NewTriggerOrder,
  triggerFormAtPrice,
  triggerRequestAtPrice,
  triggerTermsOf,
} from '@/futures/open/manual/newTriggerOrder';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { type CreatedTrigger, findCreatedTrigger } from '@/futures/orders/triggerChanges';
import { triggerRequestOf } from '@/futures/orders/triggerForm';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type ProtectedOrder, setOrderExits } from './setOrderExits';

/** The request that has placed the order, or several orders (`split`). It is stored until the exits are set. */
type PlacedOrder =
  | { as: 'order'; form: FutureUIOrderParams }
  | { as: 'split'; orders: readonly FutureUIOrderParams[] }
  | { as: 'trigger'; order: NewTriggerOrder };

export interface OrderWithExits extends ProtectedOrder {
  placed: PlacedOrder;
  /** Quantity that closes an opposite position, and therefore needs no exits. Text, so that it can be stored. */
  closing?: string;
}

type Reply = CreatedOrder | CreatedTrigger | CreatedGrid;

const findPlaced = (placed: PlacedOrder, sent: SentRequest): Observable<SearchResult<Reply>> => {
  if (placed.as === 'order') return findOrderOfForm(placed.form, sent);
  if (placed.as === 'split') return findGridOfForms(placed.orders, sent);
  const { order } = placed;
  const request = triggerRequestOf(
    triggerFormAtPrice(order, order.trigger.triggerPrice),
    triggerTermsOf(order),
  );
  // The last argument also finds the order at another price, if the form had suggested the price.
  return findCreatedTrigger(request, sent, triggerRequestAtPrice(order));
};

const formOf = (placed: PlacedOrder): Pick<FutureUIOrderParams, 'symbol' | 'side'> | undefined => {
  if (placed.as === 'split') return placed.orders[0];
  return placed.as === 'order' ? placed.form : placed.order.form;
};

const pairOf = ({ baseDisplay, quoteDisplay }: ExchangeSymbol) => `${baseDisplay}/${quoteDisplay}`;

/** Sets the take-profit and stop-loss of an order once it is placed. */
export const exitsFollowUp = defineFollowUp({
  kind: 'futures.exits',
  // Doesn't wait until other changes have ended: without its stop-loss, the position would be unprotected.
  isUrgent: true,
  find: ({ placed }: OrderWithExits, sent): Observable<SearchResult<Reply>> => findPlaced(placed, sent),
  run: async ({ placed, ...order }, { reply, ...step }) => {
    const form = formOf(placed);
    if (!form) return true;
    const { symbol, side } = form;
    const target = {
      symbol: symbol.symbol,
      positionSide: side === 'BUY' ? 'LONG' : 'SHORT',
      // The response has the id of a trigger order, of an order, or of several orders.
      ...('trigger_id' in reply && { triggerId: reply.trigger_id }),
      ...('id' in reply && { orderId: reply.id }),
      // Of several orders, only the first one to be filled gets the exits.
      ...('orders' in reply && { orderId: getGridTradeTPSLOrderId(side, reply) }),
    } as const;
    // `isLate`: the order was found after its change had ended, so the user may have reacted already. `isOld`: it was sent more
    // than ten minutes ago, and prices have moved since.
    if (step.isLate && step.isOld) {
      const confirmation = AlertOb({
        title: pairOf(symbol),
        content: $st('tpsl_late'),
        okText: $st('tpsl_late_yes'),
      });
      if (!(await firstValueFrom(confirmation.pipe(defaultIfEmpty(false))))) return true;
    }
    const outcomes = await setOrderExits(target, order, step);
    // `true` completes this step, `false` repeats it after a restart.
    return outcomes.every(({ status }) => status !== 'unknown');
  },
  reportUnclear: ({ placed }) => {
    const form = formOf(placed);
    if (form)
      showPersistentNotice(
        { title: pairOf(form.symbol), content: $st('tpsl_order_unclear') },
        `unclear order of ${form.symbol.symbol}`,
      );
  },
});
