import { catchError, firstValueFrom, map, type Observable, timeout } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import { isFarPrice } from '@/change/priceMoves';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { customAssets } from '@/futures/account/futuresAccount';
import { sizeUnknown } from '@/futures/account/livePosition';
import { unfitGuard } from '@/futures/exits/setByHand';
import { checkReplacement } from '@/futures/open/byHand/checkReplacement';
import { findFuturesOrder } from '@/futures/open/byHand/createFutureOrder';
import { openedBy } from '@/futures/open/byHand/orderFigures';
import { postCustomOrder } from '@/futures/open/byHand/postOrder';
import type { FutureOrderRequest } from '@/futures/open/byHand/verifyFuturesOrder';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { askHeld } from '@/order/submit/askHeld';
import { doubtFarPrice } from '@/order/submit/doubtFarPrice';
import { type EditedOrder, tellEdited } from '@/order/submit/editedOrder';
import { orderGone } from '@/order/submit/orderGone';
import type { CreatedOrder } from '@/order/submit/postOrder';
import { sendOrder } from '@/order/submit/sendOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { Understood } from '@/order/terms';
import { findEnded, orderLockKey, sendCancelOrder } from './cancelOrder';
import { type CustomFuturesOrder, refreshCustomOrders } from './customOrders';
import { type Guards, guardsOfOrder, setGuardsAgain, type Sizes } from './guards';
import { readOpenOrder } from './stillOpen';

/** What is left to be ordered. Throws when there is nothing, or too little for an order. */
const restOf = (
  order: Understood<CustomFuturesOrder>,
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
  /** Whether the old order may go. */
  confirm: () => Observable<boolean>;
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify: CreateOrderVerify;
  /** The old order is gone. What the exchange asks about the new one must not be covered. */
  onCancelled?: () => void;
}

/** Milliseconds that a change waits for the order book. */
const bookTime = 3000;

/** A limit beyond the market trades at once, which the user may not have meant. */
const checkPrice = ({ side, type }: Understood<CustomFuturesOrder>, price: string, pair: ExchangeSymbol) => {
  const isBuy = side === 'BUY';
  const best$ = requestOrderBook({ base: pair.base, quote: pair.quote, limit: 5 }).pipe(
    timeout(bookTime),
    map((book) => (isBuy ? book.asks : book.bids)[0]?.price),
    catchError(() => queryPrice(pair)),
  );
  // One that may only wait would be refused once the old order is gone; any other holds whatever the market does.
  return (type === 'POST' ? requireLivePrice(best$) : best$).pipe(
    map((best) => {
      if (best === undefined) return true;
      if (type === 'POST' && (isBuy ? Number(price) >= best : Number(price) <= best))
        throw tradeError(isBuy ? 'TRADE_LIMIT_POST_PRICE_HIGH' : 'TRADE_LIMIT_POST_PRICE_LOW');
      return !isFarPrice(side, price, best) || doubtFarPrice({ pair, side, price });
    }),
  );
};

/**
 * The old order goes first, and a new one takes its place for what was not filled by then: together they never trade
 * more than the user has asked for. The take-profit and the stop-loss go with the old order, and are set again.
 */
export const editOrder = async (
  shown: Understood<CustomFuturesOrder>,
  edited: EditedOrder,
  symbol: ExchangeSymbol,
  { confirm, verify, onCancelled }: Answers,
) => {
  let guards: Guards = [];
  let sizes: Sizes = { was: shown.qty, now: edited.amount, whole: edited.amount };
  const tell = tellEdited(shown.id, symbol);
  /** A missing stop-loss is told alone: "changed" beside it would read as if all were well. */
  const finish = async (ended: Extract<ChangeOutcome<CreatedOrder>, { end: 'accepted' }>) => {
    if (await setGuardsAgain(guards, ended.reply.id, sizes)) tell(ended);
  };
  const end = await change({
    lockKey: orderLockKey(shown.id),
    what: 'futures.edit',
    choice: edited,
    basis: basisNotDeclared,
    steps: async (chosen, tools) => {
      const { price } = chosen;
      const { side, position_side, type } = shown;
      let open = shown;
      await tools.check(async () => {
        open = { ...(await readOpenOrder(shown)), side, position_side, type };
        const replacement = { price, amount: restOf(open, chosen, symbol) };
        const [latest] = await Promise.all([
          firstValueFrom(guardsOfOrder(open)),
          checkReplacement(open, replacement, symbol),
        ]);
        guards = latest;
        const unfit = unfitGuard(guards, price);
        if (unfit) throw unfit;
        const opened = (quantity: string) =>
          openedBy(customAssets.read(), { symbol, side, quantity, filled: open.filled });
        const whole = opened(chosen.amount);
        if (guards.length && whole.isNaN()) throw sizeUnknown();
        sizes = { was: opened(open.qty), now: whole, whole };
      });
      await tools.check(() => checkPrice(shown, price, symbol));
      await tools.ask(confirm());
      await sendCancelOrder(open, tools);
      onCancelled?.();
      const ended = await firstValueFrom(findEnded(open));
      if (!ended) throw orderGone();
      const amount = restOf({ ...ended, side, position_side, type }, chosen, symbol);
      sizes = { ...sizes, now: SafeDecimal.min(amount, sizes.whole) };
      const request: FutureOrderRequest = {
        symbol: open.symbol,
        type,
        side,
        position_side,
        price: chosen.price,
        amount,
      };
      const created = await sendOrder(tools, {
        lockKey: orderLockKey(open.id),
        request: (once, txnID) => postCustomOrder(request, once, txnID),
        look: (sent) => findFuturesOrder(sent, request),
        verify,
        askAgain: () => askHeld({ pair: symbol, ...request }),
        onSeenLate: (reply) => void finish({ end: 'accepted', reply }),
      });
      refreshCustomOrders();
      return created;
    },
    tell: (ended) => (ended.end === 'accepted' ? undefined : tell(ended)),
  });
  if (end.end === 'accepted') await finish(end);
  return end;
};
