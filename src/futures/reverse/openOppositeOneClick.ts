import { catchError, map, type Observable, throwError } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { positionClosedError } from '@/futures/account/livePosition';
import { isHistoryOrder } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  fetchOneClickOrder,
  findAppliedChange,
  oneClickLockKey,
  withPositionRefresh,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { OneClickRequest } from '@/futures/oneClick/oneClickRequests';
import { payoutAtBalance } from '@/futures/oneClick/profits';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { maxDecimals } from '@/network/number/maxDecimals';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { tradeError } from '@/order/errors/tradeErrors';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { type CustomOrderSide, oppositeOf } from '@/order/terms';
import { confirmLateOpening, reversalNameOf } from './lateReversal';

// Second half of reversing a one-click position, such as from long to short: the old position is closed, and its payout opens the
// opposite one. The server manages each one-click position as a single order, so `order` always stands for the old position here.
//
// When the old position is closed, `reverseOneClick` calls `openOpposite`. If that fails, `offerOpposite` repeats it later, after
// asking the user.
//
// Each request is stored with a follow-up, which runs when its result is found after a lost response or a restart:
//
// - Closing the old position: `offerOppositeFollowUp` calls `offerOpposite`.
// - Opening the new one: `reportOppositeFollowUp` only reports that it was opened.

/** The opposite position to open. */
interface Opening {
  /** The closed position. The new one has the same pair, leverage and source of funds. */
  order: OneClickOrder;
  /** Payout of the closed position, which is invested again. */
  quote_invest: string;
  side: CustomOrderSide;
  /** Id of the user's API key. */
  key_id?: string;
  /** JSON text that the server stores with the position. */
  ui_extra_data?: string;
}

const requestOf = ({ order, quote_invest, side, key_id, ui_extra_data }: Opening): OneClickRequest => {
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

/** The request of `openOpposite`. `requestId`: idempotency key. */
export const createReverseOrder = (
  opening: Opening,
  requestId?: string,
): Observable<{ hm_order_id: string }> =>
  OneClickAPI.createOrder(requestOf(opening), requestId).pipe(
    catchError((error: unknown) => {
      getTradeDependencyInstance().report('simple_futures_reverse_fail', {
        position_id: opening.order.hm_order_id,
        reason: 'create_order_fail',
      });
      return throwError(() => error);
    }),
  );

/** An open position hasn't paid out yet, so its balance can't be invested again. */
export const stillClosingError = () => ({
  code: 'ONE_CLICK_STILL_CLOSING',
  message: $st('one_click_still_closing'),
});

/**
 * Amount for the opposite position: what the user receives of the old position's final balance. Rounded down to the decimals that
 * the exchange accepts, as a rejection would leave the user without a position.
 */
const investableAmount = (order: OneClickOrder, finalBalance: string): string => {
  const decimals = SymbolDataProvider.getSymbol(order.base, order.quote)?.precisionCost ?? maxDecimals;
  return SafeDecimal.max(0, payoutAtBalance(order, finalBalance))
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN)
    .toFixed();
};

export interface ReversalParams {
  order: OneClickOrder;
  /** Price that the user saw. The reversal is rejected if the current one has become too much worse. */
  latestPrice: string;
  key_id?: string;
  ui_extra_data?: string;
}

/** Describes the opposite position for `openOpposite`. Throws if nothing is left to invest. */
export const toOpening = (
  { order, ...requestFields }: Omit<ReversalParams, 'latestPrice'>,
  finalBalance: string,
): Opening => {
  const quote_invest = investableAmount(order, finalBalance);
  if (quote_invest === 'NaN') throw unknownFigureError();
  if (!Number(quote_invest)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  return { ...requestFields, order, quote_invest, side: oppositeOf(order.side) };
};

const noticeTitle = ({ order: { base, quote } }: Pick<Opening, 'order'>) =>
  reversalNameOf(SymbolDataProvider.getSymbol(base, quote));

/** Reports the opposite position, if it is found after a lost response. */
export const reportOppositeFollowUp = defineFollowUp({
  kind: 'futures.openReversedOneClick',
  find: (opening: Opening, sent) => OneClickAPI.findOrder(sent, requestOf(opening)),
  noticeTitle,
  noticeText: () => $st('reverse_done'),
});

/**
 * Opens the opposite position. `replacedFollowUp`: the `offerOppositeFollowUp` of the request that closed the old position. It
 * is removed once the new position is open. Until then, it can offer to open it after a restart.
 */
export const openOpposite = (
  tools: ChangeTools,
  opening: Opening,
  { replacedFollowUp }: Pick<FollowUp, 'replacedFollowUp'>,
) => {
  // Follow-ups are stored on the phone, the API key isn't.
  const { key_id: _, ...stored } = opening;
  const reportLater = createFollowUp(reportOppositeFollowUp, stored, { replacedFollowUp });
  // Throws if the order is found after a lost response, but ended without a trade.
  return sendOrder(tools, {
    lockKey: oneClickLockKey(opening.order.hm_order_id),
    request: (requestId) => createReverseOrder(opening, requestId),
    look: (sent) => OneClickAPI.findOrder(sent, requestOf(opening)),
    followUp: reportLater,
  });
};

/** The old position is closed, but the user has no new one yet: offers to open it at the current price. */
export const offerOpposite = (
  { order, ...requestFields }: Omit<ReversalParams, 'latestPrice'>,
  replacedFollowUp?: FollowUp,
) =>
  change({
    lockKey: oneClickLockKey(order.hm_order_id),
    kind: 'futures.openReversed',
    choice: order.hm_order_id,
    precondition: noPrecondition('asks about the payout of the closed position'),
    steps: async (_, tools) => {
      const latestOrder = await fetchOneClickOrder(order.hm_order_id);
      if (!isHistoryOrder(latestOrder)) throw stillClosingError();
      // The final balance.
      const { quote_amount = 'NaN' } = latestOrder;
      // After a liquidation there is no balance left to invest.
      if (Number(quote_amount) === 0) throw positionClosedError();
      const opening = toOpening({ order, ...requestFields }, quote_amount);
      const coin = SymbolDataProvider.getCoinDisplay(order.quote);
      // Coin-margined pairs are displayed inverted.
      const side = oppositeOf(order.sideForUI);
      const amount = new SafeDecimal(opening.quote_invest).times(orNaN(order.leverage));
      await tools.askUser(confirmLateOpening({ side, amount, coin }));
      return openOpposite(tools, opening, { replacedFollowUp });
    },
    onOutcome: withPositionRefresh(reportOrderOutcome($st('reverse_done'))),
  });

/** Offers to open the opposite position when the old one is found to have ended, after a lost response or a restart. */
export const offerOppositeFollowUp = defineFollowUp({
  kind: 'futures.reverseOneClick',
  find: ({ order }: Pick<ReversalParams, 'order' | 'ui_extra_data'>) =>
    // Emits true if the position has ended. Its record isn't needed, as `run` loads it again.
    findAppliedChange(order.hm_order_id, isHistoryOrder)().pipe(map((ended) => ended && true)),
  noticeTitle,
  // After another change of the old position, the user may not want a new one. Otherwise, a button starts this instead of
  // running it at once, as the price may have changed.
  remaining: async (_, { isChangedSince }) => (isChangedSince ? 'nothing' : 'askUser'),
  noticeText: () => $st('reverse_half_price'),
  run: async (reversal, { followUp }) => {
    const { key_id } = accountInfo.read().apiKey ?? {};
    return (await offerOpposite({ ...reversal, key_id }, followUp)).status === 'accepted';
  },
});
