import {
  catchError,
  defer,
  EMPTY,
  exhaustMap,
  first,
  firstValueFrom,
  map,
  type Observable,
  of,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import type { Check } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, defineFollowUp, dropFollowUps, type FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import {
  availableBalanceIn,
  crossPositionsIn,
  type CustomAsset,
  type FuturesPosition,
} from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import {
  fetchPosition,
  positionClosedError,
  positionLockKey,
  refetchAccount,
} from '@/futures/account/livePosition';
import { closeOrderRequest } from '@/futures/close/closeOrderRequest';
import { findFuturesOrder } from '@/futures/open/manual/createFutureOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { type FutureOrderRequest, verifyRiskState } from '@/futures/open/manual/verifyFuturesOrder';
import { getHistoryOrders } from '@/futures/orders/customOrders';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { unknownFigureError } from '@/futures/unknownFigureError';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { isRejection } from '@/network/request/isRejection';
import { userChange$ } from '@/network/user/userChange';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { confirmLateOpening, reversalNameOf, type ReversalReport } from './lateReversal';

interface ReversalParams {
  position: FuturesPosition;
  symbol: ExchangeSymbol;
  asset: CustomAsset;
  latestPrice: Numeric;
  markPrice: Numeric;
  feeRate: Numeric;
  /** Maximum position value at the position's leverage, which a risen price can have exceeded. */
  maxNotional?: Numeric;
}

/** A market order with a quantity. */
type SizedRequest = FutureOrderRequest & Required<Pick<FutureOrderRequest, 'amount'>>;

/** Share of the maximum position value that a reversal uses. The rest allows for price changes until the second order. */
const usedNotional = '0.99';

/**
 * Two orders that reverse a position: the first closes it, the second opens one of the same size on the other side, or a smaller
 * one if the margin is insufficient, or the leverage allows no more.
 */
export const reverseRequests = ({
  position,
  symbol,
  asset,
  latestPrice,
  markPrice,
  feeRate,
  maxNotional = Infinity,
}: ReversalParams): [close: SizedRequest, open: SizedRequest] => {
  const { qty, ...closing } = closeOrderRequest(position);
  const close = { ...closing, amount: qty };
  const quantity = new SafeDecimal(position.positionQuantity).abs();
  if (quantity.isNaN()) throw unknownFigureError();
  // Otherwise, the position would be closed, and the order for the new one rejected.
  verifyRiskState(asset);
  const { quote } = symbol;
  // Virtual positions are those in the demo currency.
  const cross = crossPositionsIn([...asset.positions, ...asset.virtualPositions], quote);
  const sumOf = (name: 'unrealizedPnl' | 'initialMargin') =>
    cross.reduce((sum, crossPosition) => sum.plus(orNaN(crossPosition[name])), new SafeDecimal(0));
  const maxQuantity = CalculateUtils.calcReverseMaxCanBuy({
    position: {
      ...position,
      // `currency` and `balances` are only used for isolated positions, whose margin is released when they are closed.
      currency: quote,
      balances: [
        {
          coin: quote,
          free: position.isolatedMargin ?? 'NaN',
          unrealized_pnl: position.unrealizedPnl ?? 'NaN',
        },
      ],
    },
    markPrice,
    feeRate,
    tradePrice: latestPrice,
    availableMargin: availableBalanceIn(asset, quote),
    reverseQtyAbs: quantity,
    totalUPNL: sumOf('unrealizedPnl'),
    totalInitMargin: sumOf('initialMargin'),
    priceDiff: CalculateUtils.getPriceDiff({ latestPrice, orderSide: close.side, markPrice }),
  });
  // In hedge mode, the second order increases the position in the other direction, if there is one.
  const other = asset.positionMap[symbol.symbol]?.find(
    ({ position_id }) => position_id !== position.position_id,
  );
  const allowedQuantity = new SafeDecimal(maxNotional)
    .times(usedNotional)
    .minus(new SafeDecimal(other ? orNaN(other.positionValue) : 0).abs())
    .div(SafeDecimal.max(latestPrice, markPrice));
  if (allowedQuantity.lessThanOrEqualTo(0)) throw tradeError('TRADE_NOTIONAL_EXCEED_BASE');
  const openingQuantity = SafeDecimal.min(
    quantity,
    allowedQuantity,
    // The maximum includes the quantity that closes the position.
    maxQuantity.minus(quantity),
  ).toDecimalPlaces(symbol.amount);
  if (openingQuantity.isNaN()) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  if (!openingQuantity.greaterThan(0)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  // Rejects before anything is closed, if the opposite position can't be opened.
  const exceededLimit = TradeValidator.getValidateMarketQty({
    symbol,
    value: openingQuantity,
    investSide: 'base',
    tradePrice: latestPrice,
    // Ignored for quantities in the base coin.
    leverage: 1,
  });
  if (exceededLimit) {
    // The position itself is large enough, but the margin only allows a smaller one.
    const isMarginShort =
      exceededLimit.errorType === 'tooSmall' && exceededLimit.val.lessThanOrEqualTo(quantity);
    throw isMarginShort ? tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN') : exceededLimit.error;
  }
  const open: SizedRequest = {
    symbol: symbol.symbol,
    type: 'MARKET_QTY',
    // Selling closes a long position and also opens a short one, so both orders have the same side.
    side: close.side,
    // `false`: the order can open a position.
    position_side: CalculateUtils.getPositionSide(asset.positionMode, false, close.side),
    amount: openingQuantity.toFixed(),
  };
  return [close, open];
};

/** Interval in milliseconds and maximum number of requests while waiting for the fill. */
const fillPolling = { interval: 500, maxRequests: 20 };
const maxAccountReads = 5;

/** Waits until an order is filled. Throws if it ends partially filled or takes too long. */
const waitUntilFilled = async ({ id }: CreatedOrder, { symbol, amount }: SizedRequest) => {
  const endedOrder = await firstValueFrom(
    timer(0, fillPolling.interval).pipe(
      take(fillPolling.maxRequests),
      exhaustMap(() => getHistoryOrders({ symbol, limit: 50 }).pipe(catchError(() => EMPTY))),
      map(({ rows }) => rows.find((order) => order.id === id)),
      first((order) => order !== undefined, undefined),
      // Stops when another user signs in, who must not open this position.
      takeUntil(userChange$),
    ),
  );
  // Without a confirmed fill, the old position may still exist.
  if (!endedOrder || !new SafeDecimal(endedOrder.filled).greaterThanOrEqualTo(amount))
    throw { code: 'POSITION_STILL_CLOSING', message: $st('one_click_still_closing') };
};

/** Asks for confirmation if the order would move the price too far. */
const checkBook = async ({ check }: Pick<ChangeTools, 'check'>, { symbol, side, amount }: SizedRequest) => {
  const pair = SymbolDataProvider.getSymbol(symbol);
  if (!pair) return;
  await check(() =>
    checkSlippageWithWarning({
      pair,
      side,
      quantity: amount,
      quantityType: 'base',
      tradeType: 'futures',
    }),
  );
};

/** Asks whether to send an order that was delayed by a confirmation, at current prices. */
const confirmOpening = ({ symbol, side, amount }: SizedRequest): Observable<boolean> => {
  const pair = SymbolDataProvider.getSymbol(symbol);
  if (!pair) return of(false);
  const order = { pair, side, amount };
  return checkSlippageWithWarning({
    ...order,
    quantity: amount,
    quantityType: 'base',
    tradeType: 'futures',
  }).pipe(
    switchMap((checkResult) => (checkResult === true ? of(true) : checkResult.ask())),
    switchMap((isAccepted) => (isAccepted ? confirmDelayedOrder(order) : of(false))),
  );
};

interface Reversal {
  positionId: string;
  close: SizedRequest;
  open: SizedRequest;
}

/** Reports the order that opens the opposite position, if it is found after a lost response. */
export const openedFollowUp = defineFollowUp({
  kind: 'futures.openReversed',
  find: ({ open }: Pick<Reversal, 'open'>, sent) => findFuturesOrder(sent, open),
  nameOf: ({ open }) => reversalNameOf(SymbolDataProvider.getSymbol(open.symbol)),
  stateOf: () => $st('reverse_done'),
});

/**
 * Throws if another device has opened a position since: in one-way mode ("BOTH"), the opening order would first close it. Reads
 * the account several times, as it can still contain the old position for a moment after the fill.
 */
const verifyNoPosition = async ({ symbol, position_side }: SizedRequest) => {
  if (position_side !== 'BOTH') return;
  const hasNone = await firstValueFrom(
    timer(0, fillPolling.interval).pipe(
      take(maxAccountReads),
      exhaustMap(async () => {
        await refetchAccount();
        const asset = customAssets.read();
        return asset !== undefined && !asset.positionMap[symbol]?.length;
      }),
      first((isEmpty) => isEmpty, false),
    ),
  );
  if (!hasNone) throw { code: 'POSITION_OPENED_SINCE', message: $st('reverse_opened_elsewhere') };
};

const openOpposite = (
  tools: ChangeTools,
  { positionId, open }: Reversal,
  verify: CreateOrderVerify,
  followUp: FollowUp,
) =>
  sendOrder(tools, {
    lockKey: positionLockKey(positionId),
    request: (requestId, txnID) =>
      defer(() => verifyNoPosition(open)).pipe(switchMap(() => postCustomOrder(open, requestId, txnID))),
    look: (sent) => findFuturesOrder(sent, open),
    verify,
    askAgain: () => confirmOpening(open),
    followUp,
  });

/** Whether a position is closed or reversed, so that a closing order has nothing left to close. */
const isClosed = async (positionId: string, close: FutureOrderRequest): Promise<boolean> => {
  const position = await fetchPosition(positionId);
  return !position || closeOrderRequest(position).side !== close.side;
};

/**
 * The old position is closed, but the user has no new one yet: offers to open it at the current price. `carriesOut`: the stored
 * follow-up that this completes.
 */
const openMissingPosition = (
  reversal: Reversal,
  closed: CreatedOrder,
  carriesOut?: FollowUp,
): Promise<ChangeOutcome<CreatedOrder>> => {
  const openingFollowUp = createFollowUp(openedFollowUp, { open: reversal.open }, { carriesOut });
  return change({
    lockKey: positionLockKey(reversal.positionId),
    kind: 'futures.openReversed',
    choice: reversal,
    precondition: noPrecondition('asks about the new position after the old one was closed'),
    dedupeBy: ({ open }) => open,
    steps: async (choice, tools) => {
      const { close, open } = choice;
      await waitUntilFilled(closed, close);
      const { symbol, side, amount } = open;
      const pair = SymbolDataProvider.getSymbol(symbol);
      await tools.askUser(confirmLateOpening({ side, amount, coin: pair?.baseDisplay ?? '' }));
      await checkBook(tools, open);
      return openOpposite(tools, choice, verifyOrderLazily, openingFollowUp);
    },
    onOutcome: reportOrderOutcome($st('reverse_done')),
  });
};

/** Runs when the order that closes the old position is found after a lost response or a restart. */
export const reversalFollowUp = defineFollowUp({
  kind: 'futures.reverse',
  find: ({ close }: Reversal, sent) => findFuturesOrder(sent, close),
  nameOf: ({ open }) => reversalNameOf(SymbolDataProvider.getSymbol(open.symbol)),
  stateOf: () => $st('reverse_half_price'),
  run: async (reversal, { reply, followUp }) =>
    (await openMissingPosition(reversal, reply, followUp)).status === 'accepted',
});

/**
 * Sends the second order once the first is filled, as only then its margin is available. `verify` is for the second one: closing
 * needs no verification. `check` runs before each of them. Once the old position is closed, `report` also gets a function that
 * opens the new one, to offer it if that is missing, and another to call once the user has read that.
 */
export const reverseWithRequest = (
  positionId: string,
  requests: ReturnType<typeof reverseRequests>,
  verify: CreateOrderVerify,
  report: ReversalReport<CreatedOrder> = reportOutcome(),
  check: Check = () => {},
): Promise<ChangeOutcome<CreatedOrder>> => {
  const reversal = { positionId, close: requests[0], open: requests[1] };
  // Stored with the two orders, to complete the reversal after a lost response or a restart.
  const closingFollowUp = createFollowUp(reversalFollowUp, reversal);
  const openingFollowUp = createFollowUp(
    openedFollowUp,
    { open: reversal.open },
    { carriesOut: closingFollowUp },
  );
  /** The closing order, once it was accepted. */
  let closed: CreatedOrder | undefined;
  return change({
    lockKey: positionLockKey(positionId),
    kind: 'futures.reverse',
    choice: requests,
    precondition: noPrecondition('its caller has just compared the position'),
    // The amount that can be opened moves with the price.
    dedupeBy: ([close]) => close,
    steps: async ([close, open], tools) => {
      await tools.check(check);
      closed = await sendOrder(tools, {
        lockKey: positionLockKey(positionId),
        request: (requestId) => postCustomOrder(close, requestId),
        look: (sent) => findFuturesOrder(sent, close),
        followUp: closingFollowUp,
      }).catch(async (error: unknown) => {
        if (isRejection(error) && (await isClosed(positionId, close))) throw positionClosedError();
        throw error;
      });
      await waitUntilFilled(closed, close);
      await tools.check(check);
      await checkBook(tools, open);
      return openOpposite(tools, { positionId, close, open }, verify, openingFollowUp);
    },
    onOutcome: (result) => {
      const order = closed;
      report(
        result,
        order && result.status !== 'unknown' ? () => void openMissingPosition(reversal, order) : undefined,
        () => void dropFollowUps(closingFollowUp),
      );
    },
  });
};
