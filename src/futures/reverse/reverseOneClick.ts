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
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { checkSlippageWithWarning } from '@/trade_api/submit/checkSlippage';
import { tradeError } from '../terms/tradeErrors';
import { feeRateQuestion } from '../pair/feeRates';
import { type CustomOrderSide, oppositeOf } from '../terms/orders';
import { type OneClickPosition, transferOrderAPIToUI } from '../oneClick/OneClickPosition';
import { oneClickMessages } from '../oneClick/orderLists';
import { findOnce, followed, oneClickInWork } from '../oneClick/oneClickInWork';
import { OneClickAPI, type OneClickRequest } from '../oneClick/OneClickAPI';
import {
  investedIn,
  isPropTradingOrder,
  getEstimateCloseProfit,
  heldBy,
  isHistoryOrder,
} from '../oneClick/figures';
import { positionLimit } from '../open/usePositionLimit';

/** Of money, in any coin. */
const mostDecimals = 8;

/** How long the end of a position may take to be told. */
export const getWaitingTime = ({ investment_from }: Pick<OneClickPosition, 'investment_from'>): number =>
  isPropTradingOrder(investment_from) ? 4000 : 3000;

export interface Cleared {
  status: 'ws' | 'timeout';
  /** What the ended order gives back. */
  amount: string;
}

/** Waits until an order is told to have ended. The messages are that order's own: others of its pair end as well. */
export const waitForOrderClear = (
  messages: Observable<Data>,
  order: Pick<OneClickPosition, 'investment_from'>,
): Observable<Cleared> =>
  race(
    messages.pipe(
      map(({ hm_order_data }) => (isRecord(hm_order_data) ? hm_order_data : {})),
      filter(({ strategy_quit_time }) => numberOf(strategy_quit_time) > 0),
      map(({ quote_amount }): Cleared => ({ status: 'ws', amount: textOf(quote_amount) ?? '0' })),
    ),
    timer(getWaitingTime(order)).pipe(map((): Cleared => ({ status: 'timeout', amount: '0' }))),
  ).pipe(take(1));

interface NewOrder {
  order: OneClickPosition;
  quote_invest: string;
  side: CustomOrderSide;
  key_id?: string;
  ui_extra_data?: string;
}

const requestOf = ({ order, quote_invest, side, key_id, ui_extra_data }: NewOrder): OneClickRequest => {
  const { base, quote, leverage = '1', price, investment_from } = order;
  return {
    ...(key_id && { key_id }),
    quote,
    hm_order_data: {
      quote_invest,
      ...given({ ui_extra_data, investment_from }),
      portfolio: [{ base, leverage, side, mode: 'Market', ...(price && { price }) }],
    },
  };
};

export const createReverseOrder = (wanted: NewOrder, once?: string): Observable<{ hm_order_id: string }> =>
  OneClickAPI.createOrder(requestOf(wanted), once).pipe(
    catchError((error: unknown) => {
      getTradeDependencyInstance().report('simple_futures_reverse_fail', {
        position_id: wanted.order.hm_order_id,
        reason: 'create_order_fail',
      });
      return throwError(() => error);
    }),
  );

/** Better no change than a position that is closed and can't be opened again. */
const checkInvest = async (order: OneClickPosition, latestPrice: Numeric) => {
  const { base, quote, leverage = '1' } = order;
  const [limit, { taker: takerFeeRate }] = await Promise.all([
    queries.fetch(positionLimit({ base, quote, leverage })),
    queries.fetch(feeRateQuestion(`${base}/${quote}`)),
  ]);
  const [min = '0', max] = [limit.min_invest, limit.max_invest].map(textOf);
  const left = getEstimateCloseProfit(order, { latestPrice, takerFeeRate }).plus(investedIn(order));
  if (left.lessThan(min)) throw tradeError('SF_INVEST_GREATER_THAN', { min, quote });
  if (max && left.greaterThan(max)) throw tradeError('SF_INVEST_LESS_THAN', { max, quote });
};

const amountOfEnded = async (order: OneClickPosition, messages: Observable<Data>): Promise<string> => {
  // The next user must not open what the last one has reversed.
  const cleared = await firstValueFrom(waitForOrderClear(messages, order).pipe(takeUntil(userChange$)));
  if (cleared.status === 'ws') return cleared.amount;
  const now = transferOrderAPIToUI(await firstValueFrom(OneClickAPI.getOrder(order)));
  if (!isHistoryOrder(now))
    throw { code: 'ONE_CLICK_STILL_CLOSING', message: $st('one_click_still_closing') };
  return now.quote_amount ?? '0';
};

/** As much of an amount as can be ordered: the old position is gone, and a refusal would leave the user without one. */
const investable = ({ base, quote }: OneClickPosition, amount: string): string => {
  const decimals = SymbolDataProvider.getSymbol(base, quote)?.precisionCost ?? mostDecimals;
  return SafeDecimal.max(0, amount).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed();
};

interface Reversed {
  order: OneClickPosition;
  latestPrice: string;
  key_id?: string;
  ui_extra_data?: string;
}

/** Closes a position, and puts what it gives back into the other direction once it is gone. */
export const reverseOneClick = (
  wanted: Reversed,
  tell: (end: End<{ hm_order_id: string }>) => void = tellEnd(),
): Promise<End<{ hm_order_id: string }>> =>
  change({
    thing: oneClickInWork(wanted.order.hm_order_id),
    what: 'reverse',
    choice: wanted,
    steps: async ({ order, latestPrice, ...about }, { ask, send }) => {
      const { hm_order_id: id } = order;
      await checkInvest(order, latestPrice);
      await ask(
        checkSlippageWithWarning({
          pair: { base: order.base, quote: order.quote },
          side: oppositeOf(order.side),
          quantity: heldBy(order).abs().toFixed(),
          quantityType: 'base',
          tradeType: 'futures_close',
        }),
      );
      // The end can be told before the answer to the request is here.
      const messages = new ReplaySubject<Data>();
      const listening = oneClickMessages
        .pipe(filter(({ hm_order_id }) => hm_order_id === id))
        .subscribe(messages);
      try {
        await send((once) => OneClickAPI.close(id, {}, once), findOnce(id, isHistoryOrder));
        const quote_invest = investable(order, await amountOfEnded(order, messages));
        if (!Number(quote_invest)) throw tradeError('SF_BALANCE_NOT_ENOUGH');
        const opening = { ...about, order, quote_invest, side: oppositeOf(order.side) };
        return await send(
          (once) => createReverseOrder(opening, once),
          (sent) => OneClickAPI.findOrder(sent, requestOf(opening)),
        );
      } finally {
        listening.unsubscribe();
      }
    },
    tell: followed(tell),
  });
