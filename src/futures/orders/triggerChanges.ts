import { forkJoin, map, type Observable } from 'rxjs';
import { CalledOff, change, type Tools } from '@/change/change';
import type { Sent } from '@/change/findSent';
import { type End, tellEnd } from '@/change/tellEnd';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { createdAs, given } from '@/network/request/ask';
import { type OrderToSend, sendOrder } from '@/order/submit/sendOrder';
import { changeFutures, deleteAtFutures, FutureAccountType } from '@/futures/requests';
import type { CustomOrderSide, CustomOrderType, ToldSides } from '@/order/terms';
import { tradeError } from '@/order/errors/tradeErrors';
import type { TriggerCallBackType, TriggerPriceType, TriggerType } from '@/order/triggerTerms';
import { refreshTriggers } from './liveTriggers';
import type { FutureTriggerOrder } from './triggerOrder';
import { endedTriggers, waitingTriggers } from './triggerRequests';

export interface TriggerRequest {
  symbol: string;
  type: CustomOrderType;
  side: CustomOrderSide;
  position_side: ToldSides['position_side'];
  trigger_type: TriggerType;
  trigger_price_type: TriggerPriceType;
  trigger_price?: string;
  price?: string;
  amount?: string;
  trigger_order_id?: string;
  trigger_trigger_id?: string;
  trigger_position_id?: string;
  callback_type?: TriggerCallBackType;
  callback_value?: string;
  activation_price?: string;
}

export interface CreatedTrigger {
  trigger_id: string;
}

export const createTriggerOrder = (
  request: TriggerRequest,
  once: string,
  txnID?: string,
): Observable<CreatedTrigger> =>
  changeFutures(
    '/smart_trigger',
    // An empty price would count as one.
    given({
      accountType: FutureAccountType,
      ...request,
      trigger_price: FormatNumStr(request.trigger_price),
      price: FormatNumStr(request.price),
      amount: FormatNumStr(request.amount),
      callback_value: FormatNumStr(request.callback_value),
      activation_price: FormatNumStr(request.activation_price),
      txn_id: txnID,
    }),
    { once },
  ).pipe(map(createdAs('trigger_id')));

/** It waits no more, and has placed nothing. */
const isWithoutEffect = ({ origin_order_state }: FutureTriggerOrder) =>
  origin_order_state === 'CANCELED' || origin_order_state === 'REJECTED';

/** The trigger order that a request has made. */
const findCreated = (request: TriggerRequest, { since }: Sent) => {
  const isSame = (row: FutureTriggerOrder) =>
    row.timestamp >= since &&
    row.side === request.side &&
    row.position_side === request.position_side &&
    row.trigger_type === request.trigger_type &&
    (['trigger_price', 'callback_value', 'amount'] as const).every(
      (name) => Number(row[name] ?? 0) === Number(request[name] ?? 0),
    ) &&
    row.trigger_trigger_id === request.trigger_trigger_id &&
    // What guards an order goes over to its position once that is there.
    (row.trigger_order_id === request.trigger_order_id || row.trigger_position_id !== undefined);
  // One whose price is there at once waits no more, and must not be made a second time.
  return forkJoin([waitingTriggers(request.symbol), endedTriggers(request.symbol)]).pipe(
    map((lists) => {
      const made = lists.flat().filter(isSame);
      const [found] = made;
      // Whoever takes a stop away, and sets it again, is not guarded by the first one; nor by one that was refused.
      return made.find((row) => !isWithoutEffect(row)) ?? (found && new CalledOff(found));
    }),
  );
};

/** A step of a change that makes a trigger order. */
export const sendTrigger = async (
  request: TriggerRequest,
  tools: Tools,
  ifHeld?: Pick<OrderToSend<CreatedTrigger>, 'verify' | 'askAgain' | 'onSeenLate'>,
): Promise<CreatedTrigger> => {
  // It could close nothing, or double what is held.
  if (request.position_side === 'unknown') throw tradeError('TRADE_ACCOUNT_NOT_READY');
  const created = await sendOrder<CreatedTrigger>(tools, {
    thing: `futures/triggers/${request.symbol}`,
    request: (once, txnID) => createTriggerOrder(request, once, txnID),
    look: (sent) => findCreated(request, sent),
    ...ifHeld,
  });
  refreshTriggers();
  return created;
};

type Named = Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>;

/** Whether a trigger order was cancelled: one that has fired meanwhile was not. */
const findCancelled = ({ trigger_id, symbol }: Named) =>
  endedTriggers(symbol).pipe(
    map((rows) => rows.find((row) => row.trigger_id === trigger_id && row.origin_order_state === 'CANCELED')),
  );

/** A step of a change that takes a trigger order away. */
export const sendCancel = async (order: Named, { send }: Tools) => {
  await send<unknown>(
    () => deleteAtFutures(`/smart_trigger/${encodeURIComponent(order.trigger_id)}`, order.symbol),
    () => findCancelled(order),
  );
  refreshTriggers();
};

/** What takes one change at a time. */
export const triggerInWork = (id: string) => `futures/trigger/${id}`;

export const cancelTriggerOrder = (
  { trigger_id, symbol }: Named,
  tell: (end: End) => void = tellEnd(),
): Promise<End> =>
  change<Named, unknown>({
    thing: triggerInWork(trigger_id),
    what: 'cancel',
    choice: { trigger_id, symbol },
    steps: sendCancel,
    tell,
  });
