import {
  catchError,
  filter,
  firstValueFrom,
  map,
  type Observable,
  race,
  ReplaySubject,
  take,
  takeUntil,
  throwError,
  timer,
} from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, defineFollowUp, dropFollowUps, type FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { positionClosedError } from '@/futures/account/livePosition';
import {
  estimatePayout,
  isHistoryOrder,
  isPropTradingOrder,
  openQuantityOf,
  payoutAtBalance,
} from '@/futures/oneClick/figures';
import { OneClickAPI, type OneClickRequest } from '@/futures/oneClick/OneClickAPI';
import {
  expectSamePayout,
  fetchOneClickPosition,
  findAppliedChange,
  oneClickLockKey,
  withPositionRefresh,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { oneClickMessages } from '@/futures/oneClick/orderLists';
import { positionLimit } from '@/futures/open/oneClick/usePositionLimit';
import { isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import { DEFAULT_FEE_RATE, feeRateQuery } from '@/futures/pair/feeRates';
import { queryPrice } from '@/futures/pair/queryPrice';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  type Data,
  toOptionalId,
  toOptionalText,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { maxDecimals } from '@/network/number/maxDecimals';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { isRejection } from '@/network/request/isRejection';
import { omitEmptyFields } from '@/network/request/requests';
import { userChange$ } from '@/network/user/userChange';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { type CustomOrderSide, oppositeOf } from '@/order/terms';
import { confirmLateOpening, reversalNameOf, type ReversalReport } from './lateReversal';

/** Milliseconds to wait for the push about a closed position. */
export const getWaitingTime = ({ investment_from }: Pick<OneClickPosition, 'investment_from'>): number =>
  isPropTradingOrder(investment_from) ? 4000 : 3000;

export interface Cleared {
  /** `ws`: the push has arrived. */
  status: 'ws' | 'timeout';
  /** Final balance of the order. "0" after a timeout, when it is unknown. */
  amount: string;
}

/** Waits for the push that an order has ended. `messages` must only contain pushes of this order. */
export const waitForOrderClear = (
  messages: Observable<Data>,
  order: Pick<OneClickPosition, 'investment_from'>,
): Observable<Cleared> =>
  race(
    messages.pipe(
      map(({ hm_order_data }) => toRecordOrEmpty(hm_order_data)),
      filter(({ strategy_quit_time }) => toTimestamp(strategy_quit_time) > 0),
      map(({ quote_amount }) => toOptionalText(quote_amount)),
      // Without an amount, the order is fetched after the timeout.
      filter((amount) => amount !== undefined),
      map((amount): Cleared => ({ status: 'ws', amount })),
    ),
    timer(getWaitingTime(order)).pipe(map((): Cleared => ({ status: 'timeout', amount: '0' }))),
  ).pipe(take(1));

/** The opposite position to open, with the pair, leverage and funding of `order`, the closed one. */
interface NewOrder {
  order: OneClickPosition;
  /** Payout of the closed position, which is invested again. */
  quote_invest: string;
  side: CustomOrderSide;
  /** Id of the user's API key. */
  key_id?: string;
  /** JSON text that the server stores with the position. */
  ui_extra_data?: string;
}

const requestOf = ({ order, quote_invest, side, key_id, ui_extra_data }: NewOrder): OneClickRequest => {
  const { base, quote, leverage = '1', price, investment_from } = order;
  return {
    ...(key_id && { key_id }),
    quote,
    hm_order_data: {
      quote_invest,
      ...omitEmptyFields({ ui_extra_data, investment_from }),
      // `price` is the limit or trigger price of the closed position. Market orders ignore it.
      portfolio: [{ base, leverage, side, mode: 'Market', ...(price && { price }) }],
    },
  };
};

/** Opens the opposite position. `requestId`: idempotency key. */
export const createReverseOrder = (
  newOrder: NewOrder,
  requestId?: string,
): Observable<{ hm_order_id: string }> =>
  OneClickAPI.createOrder(requestOf(newOrder), requestId).pipe(
    catchError((error: unknown) => {
      getTradeDependencyInstance().report('simple_futures_reverse_fail', {
        position_id: newOrder.order.hm_order_id,
        reason: 'create_order_fail',
      });
      return throwError(() => error);
    }),
  );

/** Rejects before the position is closed, if the opposite one can't be opened. */
const checkInvest = async (order: OneClickPosition, latestPrice: Numeric) => {
  const { base, quote, leverage } = order;
  // The new position uses the same leverage.
  if (!leverage || !Number(leverage)) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
  const [limit, { taker: takerFeeRate }] = await Promise.all([
    queries.fetch(positionLimit({ base, quote, leverage })),
    queries.fetch(feeRateQuery(`${base}/${quote}`)).catch(() => DEFAULT_FEE_RATE),
  ]);
  const { min_invest: min = '0', max_invest: max } = limit;
  const payout = estimatePayout(order, { latestPrice, takerFeeRate });
  if (payout.isNaN()) throw unknownFigureError();
  // The payout is the new margin: the user can't enter another amount.
  if (payout.lessThan(min)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  if (max && payout.greaterThan(max)) throw tradeError('TRADE_NOTIONAL_EXCEED_COST');
};

/** An open position hasn't paid out yet, so its balance can't be invested again. */
const stillClosingError = () => ({
  code: 'ONE_CLICK_STILL_CLOSING',
  message: $st('one_click_still_closing'),
});

const waitForFinalBalance = async (order: OneClickPosition, messages: Observable<Data>): Promise<string> => {
  // Stops when another user signs in, who must not open this position.
  const cleared = await firstValueFrom(waitForOrderClear(messages, order).pipe(takeUntil(userChange$)));
  if (cleared.status === 'ws') return cleared.amount;
  const latestOrder = await firstValueFrom(OneClickAPI.getOrder(order));
  if (!isHistoryOrder(latestOrder)) throw stillClosingError();
  return latestOrder.quote_amount ?? 'NaN';
};

/**
 * Converts the final balance of a position to the amount for the opposite one. Rounds down to an amount that the exchange
 * accepts: after a rejection the user would have no position.
 */
const investableAmount = (order: OneClickPosition, amount: string): string => {
  const decimals = SymbolDataProvider.getSymbol(order.base, order.quote)?.precisionCost ?? maxDecimals;
  return SafeDecimal.max(0, payoutAtBalance(order, amount))
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN)
    .toFixed();
};

interface ReversalParams {
  order: OneClickPosition;
  /** Price that the user saw. The reversal is rejected if the current one has become too much worse. */
  latestPrice: string;
  key_id?: string;
  ui_extra_data?: string;
}

const openingOf = (
  { order, ...requestFields }: Omit<ReversalParams, 'latestPrice'>,
  amount: string,
): NewOrder => {
  const quote_invest = investableAmount(order, amount);
  if (quote_invest === 'NaN') throw unknownFigureError();
  if (!Number(quote_invest)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  return { ...requestFields, order, quote_invest, side: oppositeOf(order.side) };
};

const nameOf = ({ order: { base, quote } }: Pick<NewOrder, 'order'>) =>
  reversalNameOf(SymbolDataProvider.getSymbol(base, quote));

/** Reports the opposite position, if it is found after a lost response. */
export const openedOneClickFollowUp = defineFollowUp({
  kind: 'futures.openReversedOneClick',
  find: (opening: NewOrder, sent) => OneClickAPI.findOrder(sent, requestOf(opening)),
  nameOf,
  stateOf: () => $st('reverse_done'),
});

const openOpposite = (tools: ChangeTools, opening: NewOrder, carriesOut?: FollowUp) => {
  // Follow-ups are stored on the phone, the API key isn't.
  const { key_id: _, ...stored } = opening;
  const followUp = createFollowUp(openedOneClickFollowUp, stored, { carriesOut });
  // Throws if the order is found after a lost response, but ended without a trade.
  return sendOrder(tools, {
    lockKey: oneClickLockKey(opening.order.hm_order_id),
    request: (requestId) => createReverseOrder(opening, requestId),
    look: (sent) => OneClickAPI.findOrder(sent, requestOf(opening)),
    followUp,
  });
};

/**
 * The old position is closed, but the user has no new one yet: offers to open it at the current price. `carriesOut`: the stored
 * follow-up that this completes.
 */
const openMissingPosition = (
  { order, ...requestFields }: Omit<ReversalParams, 'latestPrice'>,
  carriesOut?: FollowUp,
) =>
  change({
    lockKey: oneClickLockKey(order.hm_order_id),
    kind: 'futures.openReversed',
    choice: order.hm_order_id,
    precondition: noPrecondition('asks about the payout of the closed position'),
    steps: async (_, tools) => {
      const latestOrder = await fetchOneClickPosition(order.hm_order_id);
      if (!isHistoryOrder(latestOrder)) throw stillClosingError();
      const { quote_amount = 'NaN' } = latestOrder;
      // After a liquidation there is no balance left to invest.
      if (Number(quote_amount) === 0) throw positionClosedError();
      const opening = openingOf({ order, ...requestFields }, quote_amount);
      const coin = SymbolDataProvider.getCoinDisplay(order.quote);
      // Coin-margined pairs are displayed inverted.
      const side = oppositeOf(order.sideForUI);
      const amount = new SafeDecimal(opening.quote_invest).times(orNaN(order.leverage));
      await tools.askUser(confirmLateOpening({ side, amount, coin }));
      return openOpposite(tools, opening, carriesOut);
    },
    onOutcome: withPositionRefresh(reportOrderOutcome($st('reverse_done'))),
  });

/** Runs when the old position is found to have ended, after a lost response or a restart. */
export const reverseOneClickFollowUp = defineFollowUp({
  kind: 'futures.reverseOneClick',
  find: ({ order }: Pick<ReversalParams, 'order' | 'ui_extra_data'>) =>
    // Only whether the position has ended is needed, as `run` loads its final balance.
    findAppliedChange(order.hm_order_id, isHistoryOrder)().pipe(map((ended) => ended && true)),
  nameOf,
  // A later change may have closed the position. The user may not want a new one then.
  remaining: async (_, { isPast }) => (isPast ? 'nothing' : 'risky'),
  stateOf: () => $st('reverse_half_price'),
  run: async (reversal, { followUp }) => {
    const { key_id } = accountInfo.read().apiKey ?? {};
    return (await openMissingPosition({ ...reversal, key_id }, followUp)).status === 'accepted';
  },
});

/** Closes a position, and invests the payout in the opposite direction. */
export const reverseOneClick = (
  reversal: ReversalParams,
  reportResult: ReversalReport<{ hm_order_id: string }> = reportOutcome(),
): Promise<ChangeOutcome<{ hm_order_id: string }>> => {
  // Price and API key aren't stored: a later attempt uses the current ones.
  const { latestPrice: _, key_id, ...storedReversal } = reversal;
  const closingFollowUp = createFollowUp(reverseOneClickFollowUp, storedReversal);
  return change({
    lockKey: oneClickLockKey(reversal.order.hm_order_id),
    kind: 'futures.reverseOneClick',
    choice: reversal,
    precondition: expectSamePayout(reversal.order),
    // All other values change with the price.
    dedupeBy: ({ order }) => order.hm_order_id,
    steps: async ({ order, latestPrice, ...requestFields }, tools) => {
      const { check } = tools;
      const { hm_order_id: id } = order;
      const { base, quote } = order;
      /** Both orders, closing and opening, trade on the same side. */
      const checkPrice = () =>
        requireLivePrice(queryPrice({ symbol: `${base}/${quote}`, base, quote })).pipe(
          map((price) => {
            if (!isPriceStillAcceptable(oppositeOf(order.side), price, latestPrice))
              throw new OutdatedError();
          }),
        );
      await check(checkPrice);
      await checkInvest(order, latestPrice);
      await check(() =>
        checkSlippageWithWarning({
          pair: { base, quote },
          side: oppositeOf(order.side),
          quantity: openQuantityOf(order).abs().toFixed(),
          quantityType: 'base',
          tradeType: 'futures_close',
        }),
      );
      // Subscribes first, as the push can arrive before the response.
      const messages = new ReplaySubject<Data>();
      const subscription = oneClickMessages
        .pipe(filter(({ hm_order_id }) => toOptionalId(hm_order_id) === id))
        .subscribe(messages);
      try {
        await sendOrder(tools, {
          lockKey: oneClickLockKey(id),
          request: (requestId) => OneClickAPI.close(id, {}, requestId),
          look: findAppliedChange(id, isHistoryOrder),
          // `changeKinds` accepts only the response as proof of this kind; `look` can only show that nothing has happened. If a
          // stop-loss or another device has closed the position, the opposite one must not be opened.
          kind: 'futures.reverseOneClickEnd',
          followUp: closingFollowUp,
        }).catch(async (error: unknown) => {
          if (isRejection(error) && isHistoryOrder(await fetchOneClickPosition(id)))
            throw positionClosedError();
          throw error;
        });
        const opening = openingOf({ order, ...requestFields }, await waitForFinalBalance(order, messages));
        await check(checkPrice);
        await check(() =>
          checkSlippageWithWarning({
            pair: { base, quote },
            side: opening.side,
            quantity: new SafeDecimal(opening.quote_invest).times(order.leverage ?? 1).toFixed(),
            quantityType: 'quote',
            tradeType: 'futures',
          }),
        );
        return await openOpposite(tools, opening, closingFollowUp);
      } finally {
        subscription.unsubscribe();
      }
    },
    onOutcome: withPositionRefresh((result: ChangeOutcome<{ hm_order_id: string }>) => {
      // `done` counts accepted requests: the old position was closed, but no new one was opened.
      const isOnlyClosed = result.status !== 'accepted' && result.status !== 'unknown' && result.done > 0;
      reportResult(
        result,
        isOnlyClosed ? () => void openMissingPosition({ ...storedReversal, key_id }) : undefined,
        () => void dropFollowUps(closingFollowUp),
      );
    }),
  });
};
