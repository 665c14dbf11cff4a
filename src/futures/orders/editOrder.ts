import { catchError, firstValueFrom, map, type Observable, timeout } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import {
  createFollowUp,
  defineFollowUp,
  dropFollowUps,
  type FollowUp,
  isOutcomeFinal,
  runFollowUp,
} from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { customAssets } from '@/futures/account/futuresAccount';
import { positionSizeUnknownError } from '@/futures/account/livePosition';
import { exitProblemAt } from '@/futures/exits/setManualExits';
import { checkReplacement } from '@/futures/open/manual/checkReplacement';
import { findFuturesOrder } from '@/futures/open/manual/createFutureOrder';
import { openedQuantityOf } from '@/futures/open/manual/orderFigures';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { type EditedOrder, reportEdited } from '@/order/submit/editedOrder';
import { farPriceWarning } from '@/order/submit/farPriceWarning';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { WithoutUnknowns } from '@/order/terms';
import { findEnded, orderLockKey, sendCancelOrder } from './cancelOrder';
import { type CustomFuturesOrder, refreshCustomOrders } from './customOrders';
import { type ExitOrders, exitsOfOrder, recreateExits, type Sizes } from './guards';
import type { CreatedOrder } from './manualOrder';
import { fetchOpenOrder } from './stillOpen';

/** Quantity of the new order. Throws if nothing is left, or less than the minimum. */
const restOf = (
  order: WithoutUnknowns<CustomFuturesOrder>,
  { price, amount }: EditedOrder,
  symbol: ExchangeSymbol,
) => {
  const rest = new SafeDecimal(amount).minus(order.filled);
  if (rest.isNaN()) throw { code: 'FIGURE_UNKNOWN', message: $st('error_code_FIGURE_UNKNOWN') };
  if (!rest.greaterThan(0))
    throw {
      code: 'AMOUNT_FILLED',
      message: $st('orders_edit_below_filled', { filled: $stn(order.filled), coin: symbol.baseDisplay }),
    };
  const isClosing = CalculateUtils.isClosePosition(order.side, order.position_side);
  const error = TradeValidator.validateLimitQty(rest, symbol, price, isClosing);
  if (error) throw error;
  return rest.toFixed();
};

interface Answers {
  /** Asks the user before the old order is cancelled. */
  confirm: () => Observable<boolean>;
  /** Confirms large orders, which the server holds back: see `useCreateOrderCheck`. */
  verify: CreateOrderVerify;
  /** Called when the old order is cancelled. The page must not cover questions about the new one. */
  onCancelled?: () => void;
}

/** Milliseconds to wait for the order book. */
const bookTimeout = 3000;

/** Asks for confirmation if the new limit would be filled immediately at a worse price. */
const checkPrice = (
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
      return !isPriceOutOfTolerance(side, price, best) || farPriceWarning({ pair, side, price });
    }),
  );
};

/** A new order that replaces a cancelled one. */
interface Replacement {
  request: FutureOrderRequest;
  oldId: string;
  symbol: ExchangeSymbol;
  guards: ExitOrders;
  sizes: Record<keyof Sizes, string>;
}

/** Sets the take-profit and stop-loss of the old order for the new one. */
export const exitsFollowUpOfEdit = defineFollowUp({
  kind: 'futures.guards',
  isUrgent: true,
  find: ({ request }: Replacement, sent) => findFuturesOrder(sent, request),
  run: async ({ guards, sizes, oldId, symbol }, { reply, ...step }) => {
    const ends = await recreateExits(guards, reply.id, sizes, step);
    // If one is missing, only that is reported.
    if (ends.every(({ end }) => end === 'accepted')) reportEdited(oldId, symbol)({ end: 'accepted', reply });
    return ends.every(({ end }) => end !== 'unknown');
  },
});

/** An edit whose old order is being cancelled. */
interface Edit extends Pick<Replacement, 'symbol' | 'guards' | 'sizes'> {
  old: Pick<WithoutUnknowns<CustomFuturesOrder>, 'id' | 'symbol' | 'side' | 'position_side' | 'type'>;
  edited: EditedOrder;
}

const replacementOf = async ({ old, edited, symbol, guards, sizes }: Edit): Promise<Replacement> => {
  const { side, position_side, type } = old;
  const ended = await firstValueFrom(findEnded(old));
  if (!ended) throw orderGoneError();
  const amount = restOf({ ...ended, side, position_side, type }, edited, symbol);
  return {
    request: { symbol: old.symbol, type, side, position_side, price: edited.price, amount },
    oldId: old.id,
    symbol,
    guards,
    sizes: { ...sizes, now: SafeDecimal.min(amount, sizes.whole).toFixed() },
  };
};

const placeNew = async (
  tools: ChangeTools,
  { request, oldId, symbol }: Replacement,
  verify: CreateOrderVerify,
  followUp: FollowUp,
) => {
  const created = await sendOrder(tools, {
    lockKey: orderLockKey(oldId),
    request: (once, txnID) => postCustomOrder(request, once, txnID),
    look: (sent) => findFuturesOrder(sent, request),
    verify,
    askAgain: () => confirmDelayedOrder({ pair: symbol, ...request }),
    followUp,
  });
  refreshCustomOrders();
  return created;
};

/** The old order is cancelled, but the new one was not placed: asks the user whether to place it at the current price. */
const finishLate = async (edit: Edit, carriesOut?: FollowUp): Promise<ChangeOutcome<CreatedOrder>> => {
  const { old, edited, symbol } = edit;
  let guarding: FollowUp | undefined;
  const outcome = await change({
    lockKey: orderLockKey(old.id),
    kind: 'futures.edit/late',
    precondition: noPrecondition('asks about the rest of the cancelled order'),
    choice: edited,
    steps: async (chosen, tools) => {
      const replacement = await replacementOf(edit);
      guarding = createFollowUp(exitsFollowUpOfEdit, replacement, { carriesOut });
      await tools.check(() => checkPrice(old, chosen.price, symbol));
      await tools.askUser(
        confirmDelayedOrder({ pair: symbol, ...replacement.request, text: $st('orders_edit_late') }),
      );
      return placeNew(tools, replacement, verifyOrderLazily, guarding);
    },
    onOutcome: (ended) => (ended.end === 'accepted' ? undefined : reportOrderOutcome()(ended)),
  });
  if (guarding && outcome.end === 'accepted') await runFollowUp(guarding);
  return outcome;
};

/** The old order has ended after a lost response or a restart. */
export const editOrderFollowUp = defineFollowUp({
  kind: 'futures.edit',
  find: ({ old }: Edit) => findEnded(old).pipe(map((ended) => ended && true)),
  run: async (edit, { followUp }) => {
    const ended = await firstValueFrom(findEnded(edit.old));
    // Nothing is left to order if it was filled instead.
    if (ended && new SafeDecimal(ended.filled).greaterThanOrEqualTo(edit.edited.amount)) return true;
    return isOutcomeFinal(await finishLate(edit, followUp));
  },
});

/**
 * Cancels the old order, and places a new one for what was not filled by then: together they never trade more than the user
 * wants. The take-profit and stop-loss are cancelled with the old order, and set again.
 */
export const editOrder = async (
  shown: WithoutUnknowns<CustomFuturesOrder>,
  edited: EditedOrder,
  symbol: ExchangeSymbol,
  { confirm, verify, onCancelled }: Answers,
) => {
  let guards: ExitOrders = [];
  let sizes: Edit['sizes'] = { was: '0', now: edited.amount, whole: edited.amount };
  const tell = reportEdited(shown.id, symbol);
  let edit: Edit | undefined;
  let cancelling: FollowUp | undefined;
  let guarding: FollowUp | undefined;
  const outcome = await change({
    lockKey: orderLockKey(shown.id),
    kind: 'futures.edit',
    choice: edited,
    precondition: noPrecondition('open orders never change, and `readOpenOrder` throws if they end'),
    steps: async (chosen, tools) => {
      const { price } = chosen;
      const { side, position_side, type } = shown;
      let open = shown;
      await tools.check(async () => {
        open = { ...(await fetchOpenOrder(shown)), side, position_side, type };
        const replacement = { price, amount: restOf(open, chosen, symbol) };
        const [latest] = await Promise.all([
          firstValueFrom(exitsOfOrder(open)),
          checkReplacement(open, replacement, symbol),
        ]);
        guards = latest;
        const unfit = exitProblemAt(guards, price);
        if (unfit) throw unfit;
        const opened = (quantity: string) =>
          openedQuantityOf(customAssets.read(), { symbol, side, quantity, filled: open.filled });
        const whole = opened(chosen.amount);
        if (guards.length && whole.isNaN()) throw positionSizeUnknownError();
        sizes = { was: opened(open.qty).toFixed(), now: whole.toFixed(), whole: whole.toFixed() };
      });
      await tools.check(() => checkPrice(shown, price, symbol));
      await tools.askUser(confirm());
      const { id } = open;
      const old = { id, symbol: open.symbol, side, position_side, type };
      edit = { old, edited: chosen, symbol, guards, sizes };
      cancelling = createFollowUp(editOrderFollowUp, edit);
      await sendCancelOrder(open, tools, cancelling);
      onCancelled?.();
      const replacement = await replacementOf(edit);
      guarding = createFollowUp(exitsFollowUpOfEdit, replacement, { carriesOut: cancelling });
      return placeNew(tools, replacement, verify, guarding);
    },
    onOutcome: (ended) => {
      if (ended.end === 'accepted') return;
      const unfinished = ended.end !== 'unknown' && ended.done > 0 ? edit : undefined;
      tell(ended, unfinished && (() => void finishLate(unfinished)));
    },
  });
  if (guarding && outcome.end === 'accepted') await runFollowUp(guarding);
  else if (cancelling && outcome.end !== 'unknown') await dropFollowUps(cancelling);
  return outcome;
};
