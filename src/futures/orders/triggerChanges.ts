import { forkJoin, map, type Observable } from 'rxjs';
import { reliesOnNothing } from '@/change/basis';
import { CancelledSince, change, type Tools } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { changeFutures, deleteAtFutures, FutureAccountType } from '@/futures/requests';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { omitEmptyFields, readCreatedId } from '@/network/request/requests';
import { tradeError } from '@/order/errors/tradeErrors';
import { type OrderToSend, sendOrder } from '@/order/submit/sendOrder';
import type { CustomOrderSide, CustomOrderType, ReceivedSides } from '@/order/terms';
import type { TriggerCallBackType, TriggerPriceType, TriggerType } from '@/order/triggerTerms';
import { refreshTriggers } from './liveTriggers';
import type { FutureTriggerOrder } from './triggerOrder';
import { endedTriggers, waitingTriggers } from './triggerRequests';

export interface TriggerRequest {
  symbol: string;
  type: CustomOrderType;
  side: CustomOrderSide;
  position_side: ReceivedSides['position_side'];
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
    omitEmptyFields({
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
  ).pipe(map(readCreatedId('trigger_id')));

/** It waits no more, and has placed nothing. */
const isWithoutEffect = ({ origin_order_state }: FutureTriggerOrder) =>
  origin_order_state === 'CANCELED' || origin_order_state === 'REJECTED';

/** The same request at another trigger price, where the book gave the price and the user typed none. */
type RequestAt = (triggerPrice: string) => TriggerRequest;

/** Finds the trigger order of a request whose response was lost. */
export const findCreatedTrigger = (request: TriggerRequest, sent: SentRequest, requestAt?: RequestAt) => {
  const isAsAsked = (row: FutureTriggerOrder) => {
    const asked = (row.trigger_price && requestAt?.(row.trigger_price)) || request;
    return (['trigger_price', 'callback_value', 'amount'] as const).every(
      (name) => Number(row[name] ?? 0) === Number(asked[name] ?? 0),
    );
  };
  const isSame = (row: FutureTriggerOrder) =>
    row.side === request.side &&
    row.position_side === request.position_side &&
    // Whether it waits for a rise or a fall depends on its price and on that of the market.
    (requestAt !== undefined || row.trigger_type === request.trigger_type) &&
    isAsAsked(row) &&
    row.trigger_trigger_id === request.trigger_trigger_id &&
    // What guards an order goes over to its position once that is there.
    (row.trigger_order_id === request.trigger_order_id || row.trigger_position_id !== undefined);
  /** New, and no other request's. */
  const isOwn = (row: FutureTriggerOrder) =>
    findCreatedRecord([row], sent, { id: 'trigger_id', ownId: 'trigger_id', time: 'timestamp' }, {}) !==
    undefined;
  // One whose price is there at once waits no more, and must not be made a second time.
  return forkJoin([waitingTriggers(request.symbol), endedTriggers(request.symbol)]).pipe(
    map((lists) => {
      const alike = lists.flat().filter(isSame);
      // Whoever takes a stop away, and sets it again, is not guarded by the first one; nor by one that was refused.
      const made = alike.find((row) => !isWithoutEffect(row) && isOwn(row));
      const found = made ?? alike.find((row) => isWithoutEffect(row) && isOwn(row));
      if (!found) return undefined;
      // Only the id is given on: the ids of orders and positions in its record don't belong to this request.
      const created: CreatedTrigger = { trigger_id: found.trigger_id };
      return made ? created : new CancelledSince(created);
    }),
  );
};

/** A step of a change that makes a trigger order. */
export const sendTrigger = async (
  request: TriggerRequest,
  tools: Tools,
  {
    requestAt,
    ...options
  }: Pick<OrderToSend<CreatedTrigger>, 'verify' | 'askAgain' | 'followUp' | 'onAccepted'> & {
    requestAt?: RequestAt;
  } = {},
): Promise<CreatedTrigger> => {
  // It could close nothing, or double what is held.
  if (request.position_side === 'unknown') throw tradeError('TRADE_ACCOUNT_NOT_READY');
  const created = await sendOrder<CreatedTrigger>(tools, {
    lockKey: `futures/triggers/${request.symbol}`,
    request: (once, txnID) => createTriggerOrder(request, once, txnID),
    look: (sent) => findCreatedTrigger(request, sent, requestAt),
    ...options,
  });
  refreshTriggers();
  return created;
};

type Named = Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>;

/** Finds a trigger order that was cancelled, and not triggered. */
export const findCancelledTrigger = ({ trigger_id, symbol }: Named) =>
  endedTriggers(symbol).pipe(
    map((rows) => rows.find((row) => row.trigger_id === trigger_id && row.origin_order_state === 'CANCELED')),
  );

/** A step of a change that cancels a trigger order. */
export const sendCancel = async (order: Named, { send }: Tools, followUp?: FollowUp) => {
  await send<unknown>(
    () => deleteAtFutures(`/smart_trigger/${encodeURIComponent(order.trigger_id)}`, order.symbol),
    () => findCancelledTrigger(order),
    // Named, as a retry may skip the requests before it.
    { name: 'cancel', followUp },
  );
  refreshTriggers();
};

/** What takes one change at a time. */
export const triggerLockKey = (id: string) => `futures/trigger/${id}`;

export const cancelTriggerOrder = (
  { trigger_id, symbol }: Named,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change<Named, unknown>({
    lockKey: triggerLockKey(trigger_id),
    what: 'futures.cancelTrigger',
    choice: { trigger_id, symbol },
    basis: reliesOnNothing('cancels the order, which never changes'),
    steps: sendCancel,
    tell,
  });
