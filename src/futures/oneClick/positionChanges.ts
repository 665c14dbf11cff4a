import { defer, firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { type Data, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { type Submission, submitOrder } from '@/trade_api/submit/submitOrder';
import { tradeError } from '../order/tradeErrors';
import { queryFuturesIndexOnce } from '../pair/futuresIndexOnce';
import { leverageTiersOf } from '../pair/leverageTiers';
import type { OneClickOrderMode } from '../terms/oneClick';
import type { CustomOrderSide } from '../terms/orders';
import { investErrorInfo } from './investErrorInfo';
import { type SimpleFuturesOrder, transferOrderAPIToUI } from './oneClickOrder';
import { refreshActiveOrders } from './orderLists';
import {
  addPosition,
  type OneClickRequest,
  precheckAddPosition,
  SimpleFuturesAPI,
  type SlippageChange,
} from './SimpleFuturesAPI';
import type { InvestInfo } from './SimpleFuturesTPSLUtils';
import { heldBy, movedInto, SimpleFuturesUtils } from './SimpleFuturesUtils';
import { getAPITPSLParamsStr, type TPSLParams } from './TPSLParams';
import { positionLimit } from './usePositionLimit';

export interface NewPosition {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  leverage: number;
  investInfo: InvestInfo;
  /** What the user can spend, in the quote coin. */
  available: string;
  mode: OneClickOrderMode;
  /** Of an opening that waits: the pair's own price. */
  price?: string;
  /** In the pair's own prices. */
  tpsl?: TPSLParams;
  slippage?: string;
  key_id?: string;
  investment_from?: string;
  /** Pays as much of the invest as it is worth; `available` holds that, too. */
  bonus_id?: string;
  ui_extra_data?: string;
}

const requestOf = ({ symbol, side, leverage, investInfo, mode, price, tpsl, ...about }: NewPosition) => {
  const { key_id, slippage, investment_from, bonus_id, ui_extra_data } = about;
  return {
    ...(key_id && { key_id }),
    quote: symbol.quote,
    hm_order_data: {
      quote_invest: investInfo.invest,
      ...given({
        reverse_margin: investInfo.reverseMargin,
        tp_sl_params: tpsl && getAPITPSLParamsStr(tpsl),
        slippage,
        investment_from,
        bonus_id,
        ui_extra_data,
      }),
      portfolio: [{ base: symbol.base, leverage: String(leverage), side, mode, ...(price && { price }) }],
    },
  } satisfies OneClickRequest;
};

const isWaiting = (mode: OneClickOrderMode) => mode === 'Limit' || mode === 'Trigger';

/** Throws where the exchange would refuse the position. Nothing is assumed: its limits are those of this moment. */
const verify = async (wanted: NewPosition): Promise<void> => {
  const { symbol, leverage, investInfo, available, mode, price, side } = wanted;
  const { base, quote } = symbol;
  const tiersQuestion = leverageTiersOf(symbol.symbol);
  // Until these are known, forms show another leverage than the one that the user has chosen.
  if (!queries.read(tiersQuestion)) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
  const [tiers, limit] = await Promise.all([
    queries.fetch(tiersQuestion),
    queries.fetch(positionLimit({ base, quote, leverage })),
  ]);
  if (leverage > tiers.maxLeverage) throw tradeError('TRADE_NOTIONAL_EXCEED_COST');
  const { error } = investErrorInfo({
    investInfo,
    available,
    investMin: textOf(limit.min_invest),
    investMax: textOf(limit.max_invest),
    quote: symbol.quoteDisplay,
  });
  if (error) throw error;
  if (isWaiting(mode) && !(Number(price) > 0)) throw tradeError('TRADE_NO_LIMIT_PRICE');
  if (mode === 'Limit') {
    const { index_price } = await firstValueFrom(queryFuturesIndexOnce(symbol.symbol));
    const indexPrice = textOf(index_price) ?? '0';
    SimpleFuturesUtils.checkLimitPriceImpact({ triggerPrice: price ?? '0', indexPrice, symbol, side });
  }
};

interface Created {
  hm_order_id: string;
}
/** Reads the positions anew, however a change of one has ended. */
export const followed =
  <Reply>(tell: (end: End<Reply>) => void) =>
  (end: End<Reply>) => {
    refreshActiveOrders();
    tell(end);
  };

/** What takes one new position of a pair at a time. */
export const openingInWork = (symbol: string) => `oneClick/open/${symbol}`;

/** Further checks come after those of the exchange's limits, and before the user's yes. */
type Asked = Pick<Submission<NewPosition, Created>, 'checks' | 'confirm' | 'after'>;

export const openPosition = (
  wanted: NewPosition,
  tell: (end: End<Created>) => void = tellEnd(),
  { checks = [], ...asked }: Asked = {},
): Promise<End<Created>> =>
  submitOrder({
    thing: openingInWork(wanted.symbol.symbol),
    what: 'open',
    choice: wanted,
    // What is advised may arrive between two taps.
    sameBy: ({ available: _available, slippage: _slippage, ...chosen }) => chosen,
    checks: [
      (chosen) =>
        defer(async () => {
          await verify(chosen);
          return true;
        }),
      ...checks,
    ],
    ...asked,
    send: (chosen, once) => SimpleFuturesAPI.createOrder(requestOf(chosen), once),
    find: (_, once) => SimpleFuturesAPI.findOrder(once),
    tell: followed(tell),
  });

/** What takes one change of a one-click position at a time. */
export const oneClickInWork = (id: string) => `oneClick/position/${id}`;

const readOrder = async (hm_order_id: string) =>
  transferOrderAPIToUI(await firstValueFrom(SimpleFuturesAPI.getOrder({ hm_order_id })));

/** The order as the server has it now, once something is true of it: for when an answer was lost. */
export const findOnce = (id: string, isDone: (order: SimpleFuturesOrder) => boolean) => () =>
  SimpleFuturesAPI.getOrder({ hm_order_id: id }).pipe(
    map((reply): Data | undefined => (isDone(transferOrderAPIToUI(reply)) ? reply : undefined)),
  );

/** How far from the price a step at the market may trade, as a part of that; any price will do without it. */
interface Market {
  slippage?: string;
}

/** Puts more money into a position, at its leverage. */
export const raisePosition = (
  { hm_order_id, quote_invest: before }: SimpleFuturesOrder,
  quote_invest: string,
  tell: (end: End<Data>) => void = tellEnd(),
  { slippage }: Market = {},
): Promise<End<Data>> => {
  const isRaised = (order: SimpleFuturesOrder) =>
    new SafeDecimal(order.quote_invest).greaterThan(new SafeDecimal(before));
  return change({
    thing: oneClickInWork(hm_order_id),
    what: 'raise',
    choice: { hm_order_id, quote_invest, ...given({ slippage }) },
    steps: async (added, { send }) => {
      if (!new SafeDecimal(added.quote_invest).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      await firstValueFrom(precheckAddPosition(added));
      return send((once) => addPosition(added, once), findOnce(hm_order_id, isRaised));
    },
    tell: followed(tell),
  });
};

/** Closes a part of a position: a quantity of the pair, without a sign. */
export const lowerPosition = (
  order: SimpleFuturesOrder,
  quantity: Numeric,
  tell: (end: End<Data>) => void = tellEnd(),
  { slippage }: Market = {},
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(order.hm_order_id),
    what: 'lower',
    choice: { order, quantity: new SafeDecimal(quantity).toFixed() },
    sameBy: (chosen) => chosen.quantity,
    steps: async (chosen, { send }) => {
      const held = heldBy(chosen.order).abs();
      // A quantity of 0 would close everything.
      if (!new SafeDecimal(chosen.quantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      if (held.lessThan(chosen.quantity)) throw tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
      const { hm_order_id: id } = chosen.order;
      const isLowered = (now: SimpleFuturesOrder) =>
        now.status !== 'open' || now.market_step === 'reduce_position' || heldBy(now).abs().lessThan(held);
      const part = { quantity: chosen.quantity, slippage };
      return send((once) => SimpleFuturesAPI.reduce(id, part, once), findOnce(id, isLowered));
    },
    tell: followed(tell),
  });

/** Closes a position, or calls off an opening that waits. */
export const closePosition = (
  { hm_order_id }: SimpleFuturesOrder,
  tell: (end: End<Data>) => void = tellEnd(),
  { slippage }: Market = {},
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'close',
    choice: hm_order_id,
    steps: (id, { send }) =>
      send(
        (once) => SimpleFuturesAPI.close(id, given({ slippage }), once),
        findOnce(id, (now) => SimpleFuturesUtils.isHistoryOrder(now) || now.market_step === 'close'),
      ),
    tell: followed(tell),
  });

/** Moves margin under a position, where it is liquidated later, or back out. */
export const moveMargin = (
  order: SimpleFuturesOrder,
  amount: string,
  isAdding: boolean,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> => {
  const { hm_order_id: id, quote: coin } = order;
  return change({
    thing: oneClickInWork(id),
    what: 'margin',
    choice: { amount, coin, direction: isAdding ? ('in' as const) : ('out' as const) },
    steps: (moved, { send }) =>
      send(
        (once) => SimpleFuturesAPI.moveMargin(id, moved, once),
        findOnce(id, (now) => !movedInto(now).equals(movedInto(order))),
      ),
    tell: followed(tell),
  });
};

/** Calls off an opening that waits. What has filled already is closed too, or goes on as a position. */
export const cancelOpening = (
  { hm_order_id }: SimpleFuturesOrder,
  withFilled = false,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'cancelOpening',
    choice: { hm_order_id, close_position: withFilled },
    steps: async ({ hm_order_id: id, close_position }, { send }) => {
      // Once all has filled, the same request would close the position.
      if (!withFilled && !SimpleFuturesUtils.isNotFullFilledOrder(await readOrder(id)))
        throw { code: 'ONE_CLICK_FILLED', message: $st('one_click_filled') };
      return send(
        (once) => SimpleFuturesAPI.close(id, { close_position }, once),
        findOnce(
          id,
          withFilled
            ? SimpleFuturesUtils.isHistoryOrder
            : (order) => !SimpleFuturesUtils.isNotFullFilledOrder(order),
        ),
      );
    },
    tell: followed(tell),
  });

/** Sets what closes a position. A side that is left out stays as it is, and an empty one is taken away. */
export const changeExits = (
  { hm_order_id }: SimpleFuturesOrder,
  sides: Pick<TPSLParams, 'profit' | 'loss'>,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'exits',
    choice: sides,
    steps: async (chosen, { send }) => {
      // The server replaces both sides at once.
      const now = await readOrder(hm_order_id);
      if (SimpleFuturesUtils.isHistoryOrder(now))
        throw { code: 'ONE_CLICK_ENDED', message: $st('one_click_ended') };
      const tpsl = { ...now.tp_sl_params, ...chosen };
      const isSet = (order: SimpleFuturesOrder) =>
        getAPITPSLParamsStr(order.tp_sl_params ?? {}) === getAPITPSLParamsStr(tpsl);
      return send(
        (once) => SimpleFuturesAPI.editTPSL({ orderId: hm_order_id, tpsl }, once),
        findOnce(hm_order_id, isSet),
      );
    },
    tell: followed(tell),
  });

/** Lets what is being traded at the market go further from the price, or less far. */
export const changeSlippage = (
  wanted: SlippageChange,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(wanted.hm_order_id),
    what: 'slippage',
    choice: wanted,
    steps: (chosen, { send }) =>
      send(
        (once) => SimpleFuturesAPI.updateSlippage(chosen, once),
        findOnce(chosen.hm_order_id, ({ slippage }) =>
          new SafeDecimal(slippage).equals(new SafeDecimal(chosen.slippage)),
        ),
      ),
    tell: followed(tell),
  });
