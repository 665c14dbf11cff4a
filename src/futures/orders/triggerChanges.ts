import { forkJoin, map, type Observable } from 'rxjs';
import { CancelledSince, change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { changeFutures, deleteFuturesObject, FutureAccountType } from '@/futures/requests';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { omitEmptyFields, readCreatedId } from '@/network/request/requests';
import { type OrderToSend, sendOrder } from '@/order/submit/sendOrder';
import type { CustomOrderSide, CustomOrderType, ReceivedSides } from '@/order/terms';
import type { TriggerCallBackType, TriggerPriceType, TriggerType } from '@/order/triggerTerms';
import { refreshTriggers } from './liveTriggers';
import type { FutureTriggerOrder } from './triggerOrder';
import { findEndedTrigger, queryEndedTriggers, queryPendingTriggers } from './triggerRequests';

// Trigger orders are placed when the market reaches a price, to open a position or to close one. Those that belong to a position or
// to another order are called exits: take-profits, stop-losses and trailing stops. These functions place and cancel trigger orders,
// and find them after a lost response.

/** Request for a trigger order. `FutureTriggerOrder` explains the fields. */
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
  /** Set for exits: the order, trigger order or position that they belong to. */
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

/** Places a trigger order. `requestId`: idempotency key. `txnID` proves that the user has confirmed a large one. */
export const createTriggerOrder = (
  request: TriggerRequest,
  requestId: string,
  txnID?: string,
): Observable<CreatedTrigger> =>
  changeFutures(
    '/smart_trigger',
    // The server would treat an empty price as a value. `FormatNumStr` removes exponents such as in "1e-7".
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
    { requestId },
  ).pipe(map(readCreatedId('trigger_id')));

/**
 * Returns the request at the prices of an order on the server, to compare both. Only needed if the form has suggested a price: that
 * follows the market, so an earlier attempt may have been sent at another one.
 */
type RequestAtSuggestedPrices = (triggerPrice: string, limitPrice?: string) => TriggerRequest;

const isSameNumber = (value: string | undefined, other: string | undefined) =>
  Number(value ?? 0) === Number(other ?? 0);

/** 0 for market orders, whose price has no meaning. */
const limitPriceOf = ({ type, price }: Pick<FutureTriggerOrder, 'type' | 'price'>) =>
  CalculateUtils.isFuturesLimit(type) ? Number(price ?? 0) : 0;

/** Compares the amount, and the order to which an exit belongs. */
const hasSameOrderAndAmount = (row: FutureTriggerOrder, request: TriggerRequest): boolean => {
  if (row.trigger_trigger_id !== request.trigger_trigger_id) return false;
  const hasSameOrder = row.trigger_order_id === request.trigger_order_id;
  // When the order of an exit is filled, the exit moves to the opened position. It may then have lost the id of the order, and its
  // amount is what the order has opened, which can differ from the request.
  const isMovedToPosition =
    request.trigger_position_id === undefined && row.trigger_position_id !== undefined;
  if (isMovedToPosition) return hasSameOrder || row.trigger_order_id === undefined;
  return hasSameOrder && isSameNumber(row.amount, request.amount);
};

/** Compares all values but the trigger type. */
const hasSameValues = (row: FutureTriggerOrder, request: TriggerRequest): boolean => {
  if (row.side !== request.side || row.position_side !== request.position_side) return false;
  if (!isSameNumber(row.trigger_price, request.trigger_price)) return false;
  if (!isSameNumber(row.callback_value, request.callback_value)) return false;
  // With an unknown order type, it isn't clear whether the limit price has a meaning.
  const hasSameLimit = row.type === 'unknown' || limitPriceOf(row) === limitPriceOf(request);
  return hasSameLimit && hasSameOrderAndAmount(row, request);
};

/** Whether the trigger order ended without placing an order. */
const isWithoutEffect = ({ origin_order_state }: FutureTriggerOrder) =>
  origin_order_state === 'CANCELED' || origin_order_state === 'REJECTED';

/**
 * Finds the trigger order of a request whose response was lost, so that it isn't sent again. Returns `CancelledSince` if the order
 * has ended without effect in the meantime. Trigger orders don't contain the request id, so they are compared by their values.
 */
export const findCreatedTrigger = (
  request: TriggerRequest,
  sent: SentRequest,
  requestAtSuggestedPrices?: RequestAtSuggestedPrices,
) => {
  const matchesRequest = (row: FutureTriggerOrder): boolean => {
    if (!requestAtSuggestedPrices)
      return row.trigger_type === request.trigger_type && hasSameValues(row, request);
    // Trailing stops have no trigger price, and their distance is never suggested.
    if (!row.trigger_price) return false;
    // The trigger type says whether the price must rise or fall. It isn't compared, as it depends on the price at that time.
    return hasSameValues(row, requestAtSuggestedPrices(row.trigger_price, row.price));
  };
  /** Whether the order was created after the request was sent, and not by another request. */
  const isCreatedByRequest = (row: FutureTriggerOrder) =>
    // The last argument is empty, as `matchesRequest` compares the values.
    findCreatedRecord([row], sent, { id: 'trigger_id', time: 'timestamp' }, {}) !== undefined;
  // Includes ended orders: if the trigger price was reached immediately, the order must not be sent again.
  return forkJoin([
    queryPendingTriggers(request.symbol),
    queryEndedTriggers(request.symbol, sent.since),
  ]).pipe(
    map((lists) => {
      const matches = lists.flat().filter(matchesRequest);
      // Prefers an active order: an equal one may have been cancelled or rejected before.
      const active = matches.find((row) => !isWithoutEffect(row) && isCreatedByRequest(row));
      const match = active ?? matches.find((row) => isWithoutEffect(row) && isCreatedByRequest(row));
      if (!match) return undefined;
      // Returns the id only: the record's order and position ids don't belong to this request.
      const created: CreatedTrigger = { trigger_id: match.trigger_id };
      return active ? created : new CancelledSince(created);
    }),
  );
};

/** A step of a change that creates a trigger order. */
export const sendTriggerOrder = async (
  request: TriggerRequest,
  tools: ChangeTools,
  {
    requestAtSuggestedPrices,
    ...options
  }: Pick<OrderToSend<CreatedTrigger>, 'askUserToVerify' | 'askAgain' | 'followUp' | 'onAccepted'> & {
    requestAtSuggestedPrices?: RequestAtSuggestedPrices;
  } = {},
): Promise<CreatedTrigger> => {
  // With an unknown side, the order could increase the position instead of closing it.
  if (request.position_side === 'unknown') throw unknownFigureError();
  const created = await sendOrder<CreatedTrigger>(tools, {
    lockKey: `futures/triggers/${request.symbol}`,
    request: (requestId, txnID) => createTriggerOrder(request, requestId, txnID),
    look: (sent) => findCreatedTrigger(request, sent, requestAtSuggestedPrices),
    ...options,
  });
  refreshTriggers();
  return created;
};

export type TriggerReference = Pick<FutureTriggerOrder, 'trigger_id' | 'symbol' | 'equal_ids'>;

/** Finds a trigger order that was cancelled, and not triggered. */
export const findCancelledTrigger = (order: TriggerReference) =>
  findEndedTrigger(order).pipe(map((row) => (row?.origin_order_state === 'CANCELED' ? row : undefined)));

/** A step of a change that cancels a trigger order. Returns the ended order if the response was lost. */
export const sendTriggerCancellation = async (
  order: TriggerReference,
  { send }: ChangeTools,
  followUp?: FollowUp,
) => {
  const endedOrder = await send<FutureTriggerOrder | undefined>(
    () =>
      deleteFuturesObject(`/smart_trigger/${encodeURIComponent(order.trigger_id)}`, order.symbol).pipe(
        map(() => undefined),
      ),
    () => findCancelledTrigger(order),
    // The name identifies this request in a retry, which may skip earlier requests of the same change.
    { name: 'cancel', followUp },
  );
  refreshTriggers();
  return endedOrder;
};

/** Lock for changes of an existing trigger order. New ones have no id yet: `sendTriggerOrder` uses a key for their pair. */
export const triggerLockKey = (id: string) => `futures/trigger/${id}`;

/** Cancels a trigger order. Exits at the same price are displayed as one, so the others (`equal_ids`) are cancelled, too. */
export const cancelTriggerOrder = async (
  { trigger_id, symbol, equal_ids = [] }: TriggerReference,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const cancel = (id: string) =>
    change<TriggerReference, unknown>({
      lockKey: triggerLockKey(id),
      kind: 'futures.cancelTrigger',
      choice: { trigger_id: id, symbol },
      precondition: noPrecondition('cancels the order, which never changes'),
      steps: sendTriggerCancellation,
      // Reported for all together below.
      onOutcome: () => {},
    });
  const [first, ...others] = await Promise.all([cancel(trigger_id), ...equal_ids.map(cancel)]);
  const outcome = [first, ...others].find(({ status }) => status !== 'accepted') ?? first;
  onOutcome(outcome);
  return outcome;
};
