import { catchError, firstValueFrom, map, timeout } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { createFollowUp, defineFollowUp, type FollowUp, runFollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { Exit } from '@/futures/exits/exit';
import { exitTargetOf } from '@/futures/exits/exitOrders';
import { lateExits } from '@/futures/exits/lateExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { findFuturesOrder } from '@/futures/open/manual/findFuturesOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import { queryPrice } from '@/futures/pair/queryPrice';
import { unknownFigureError } from '@/futures/unknownFigureError';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { type EditedOrder, editNameOf, reportEdited } from '@/order/submit/editedOrder';
import { farPriceWarning } from '@/order/submit/farPriceWarning';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { WithoutUnknowns } from '@/order/terms';
import { findEnded, orderLockKey } from './cancelOrder';
import { type CustomFuturesOrder, refreshCustomOrders } from './customOrders';
import type { CreatedOrder } from './manualOrder';

/** Quantity of the new order: the edited one without the filled part. Throws if nothing is left, or less than the minimum. */
export const remainingQuantityOf = (
  order: WithoutUnknowns<CustomFuturesOrder>,
  { price, amount }: EditedOrder,
  symbol: ExchangeSymbol,
) => {
  const remainingQuantity = new SafeDecimal(amount).minus(order.filled);
  if (remainingQuantity.isNaN()) throw unknownFigureError();
  if (!remainingQuantity.greaterThan(0))
    throw {
      code: 'AMOUNT_FILLED',
      message: $st('orders_edit_below_filled', { filled: $stn(order.filled), coin: symbol.baseDisplay }),
    };
  const isClosing = CalculateUtils.isClosePosition(order.side, order.position_side);
  const verifyMax = true;
  const error = TradeValidator.validateLimitQty(
    remainingQuantity,
    symbol,
    price,
    isClosing,
    verifyMax,
    order.filled,
  );
  if (error) throw error;
  return remainingQuantity.toFixed();
};

/** Milliseconds to wait for the order book. */
const bookTimeout = 3000;

/** Asks for confirmation if the new limit would be filled immediately at a worse price. */
export const checkPrice = (
  { side, type }: Pick<WithoutUnknowns<CustomFuturesOrder>, 'side' | 'type'>,
  price: string,
  pair: ExchangeSymbol,
) => {
  const isBuy = side === 'BUY';
  const best$ = requestOrderBook({ base: pair.base, quote: pair.quote, limit: 5 }).pipe(
    timeout(bookTimeout),
    map((book) => (isBuy ? book.asks : book.bids)[0]?.price),
    catchError(() => queryPrice(pair)),
  );
  // A post-only order needs a current price: the exchange would reject it after the old order is cancelled.
  return (type === 'POST' ? requireLivePrice(best$) : best$).pipe(
    map((best) => {
      if (best === undefined) return true;
      if (type === 'POST' && (isBuy ? Number(price) >= best : Number(price) <= best))
        throw tradeError(isBuy ? 'TRADE_LIMIT_POST_PRICE_HIGH' : 'TRADE_LIMIT_POST_PRICE_LOW');
      return isPriceOutOfTolerance(side, price, best) ? farPriceWarning({ pair, side, price }) : true;
    }),
  );
};

/** A new order that replaces a cancelled one. It is stored until its exits are set. */
interface Replacement {
  request: FutureOrderRequest;
  oldId: string;
  symbol: ExchangeSymbol;
  /** Take-profit and stop-loss of the old order, for the new one. */
  exits: readonly Exit[];
}

/** Sets the take-profit and stop-loss of the old order for the new one. */
export const exitsFollowUpOfEdit = defineFollowUp({
  kind: 'futures.guards',
  ...lateExits(({ symbol, request, exits }: Replacement, { id }: CreatedOrder) => {
    const { side } = request;
    return { symbol, side, exits, targets: [exitTargetOf(request, { orderId: id })] };
  }),
  find: ({ request }: Replacement, sent) => findFuturesOrder(sent, request),
  nameOf: ({ symbol, request: { side, amount } }) => orderNameOf({ symbol, side, amount }),
  run: async ({ request, exits, oldId, symbol }, { reply, ...step }) => {
    const target = exitTargetOf(request, { orderId: reply.id });
    const outcomes = await setManualExits(target, exits, undefined, { step });
    // `setManualExits` has already reported missing exits, as it does by default (`undefined`).
    if (!step.isLate && outcomes.every(({ status }) => status === 'accepted'))
      reportEdited(oldId, symbol)({ status: 'accepted', reply });
    // `false`: runs again after a restart.
    return outcomes.every(({ status }) => status !== 'unknown');
  },
});

/** An edit whose old order is being cancelled. */
export interface Edit extends Pick<Replacement, 'symbol' | 'exits'> {
  old: Pick<
    WithoutUnknowns<CustomFuturesOrder>,
    'id' | 'symbol' | 'timestamp' | 'side' | 'position_side' | 'type' | 'filled'
  >;
  edited: EditedOrder;
}

/**
 * The exits for the new order. If the old one was filled further before it was cancelled, its exits already close that quantity:
 * those of a part would close as much again.
 */
const remainingExits = (exits: readonly Exit[], newlyFilled: SafeDecimal): readonly Exit[] =>
  exits.flatMap((exit) => {
    if (exit.quantity === undefined || !newlyFilled.greaterThan(0)) return exit;
    const quantity = new SafeDecimal(exit.quantity).minus(newlyFilled);
    return quantity.greaterThan(0) ? { ...exit, quantity: quantity.toFixed() } : [];
  });

export const replacementOf = async ({ old, edited, symbol, exits }: Edit): Promise<Replacement> => {
  const { side, position_side, type } = old;
  const ended = await firstValueFrom(findEnded(old));
  if (!ended) throw orderGoneError();
  const amount = remainingQuantityOf({ ...ended, side, position_side, type }, edited, symbol);
  return {
    request: { symbol: old.symbol, type, side, position_side, price: edited.price, amount },
    oldId: old.id,
    symbol,
    exits: remainingExits(exits, new SafeDecimal(ended.filled).minus(old.filled)),
  };
};

export const placeNew = async (
  tools: ChangeTools,
  { request, oldId, symbol }: Replacement,
  askUserToVerify: CreateOrderVerify,
  followUp: FollowUp,
) => {
  const created = await sendOrder(tools, {
    lockKey: orderLockKey(oldId),
    request: (requestId, txnID) => postCustomOrder(request, requestId, txnID),
    look: (sent) => findFuturesOrder(sent, request),
    askUserToVerify,
    askAgain: () => confirmDelayedOrder({ pair: symbol, ...request }),
    followUp,
  });
  refreshCustomOrders();
  return created;
};

/** Shows the current price, and asks whether to place the new order after the delay. Its own price stays as edited. */
export const confirmLateOrder = async (
  { check, askUser }: ChangeTools,
  { old, edited }: Edit,
  { symbol, request }: Replacement,
) => {
  await check(() => checkPrice(old, edited.price, symbol));
  await askUser(confirmDelayedOrder({ pair: symbol, ...request, text: $st('orders_edit_late') }));
};

/**
 * The old order is cancelled, but the new one was not placed: asks the user whether to place it now. `carriesOut`: the stored
 * follow-up that this completes.
 */
export const placeMissingOrder = async (
  edit: Edit,
  carriesOut?: FollowUp,
): Promise<ChangeOutcome<CreatedOrder>> => {
  const { old, edited } = edit;
  let exitsFollowUp: FollowUp | undefined;
  const outcome = await change({
    lockKey: orderLockKey(old.id),
    kind: 'futures.edit/late',
    precondition: noPrecondition('asks about the rest of the cancelled order'),
    choice: edited,
    steps: async (_, tools) => {
      const replacement = await replacementOf(edit);
      exitsFollowUp = createFollowUp(exitsFollowUpOfEdit, replacement, { carriesOut });
      await confirmLateOrder(tools, edit, replacement);
      return placeNew(tools, replacement, verifyOrderLazily, exitsFollowUp);
    },
    // Success is reported by `exitsFollowUpOfEdit`.
    onOutcome: (result) => (result.status === 'accepted' ? undefined : reportOrderOutcome()(result)),
  });
  if (exitsFollowUp && outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};

/** Runs when the old order is found to have ended, after a lost response or a restart. */
export const editOrderFollowUp = defineFollowUp({
  kind: 'futures.edit',
  // Only whether the order has ended is needed, as `run` loads its current record.
  find: ({ old }: Edit) => findEnded(old).pipe(map((ended) => ended && true)),
  nameOf: ({ symbol }) => editNameOf(symbol),
  remaining: async ({ old, edited }, { isPast }) => {
    // A later edit has replaced the order, or the user has cancelled it.
    if (isPast) return 'nothing';
    const ended = await firstValueFrom(findEnded(old));
    // Nothing is left to order if it was filled instead.
    return ended && new SafeDecimal(ended.filled).greaterThanOrEqualTo(edited.amount) ? 'nothing' : 'risky';
  },
  stateOf: (_, __, isDue) => $st(isDue ? 'orders_edit_late' : 'orders_gone'),
  run: async (edit, { followUp }) => (await placeMissingOrder(edit, followUp)).status === 'accepted',
});
