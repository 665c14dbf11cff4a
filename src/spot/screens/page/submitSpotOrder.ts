import { defer, map, type Observable, switchMap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botUrl } from '@/bot/kinds/botPaths';
import { findBotByRequest } from '@/bot/list/listRequests';
import { reliesOnNothing } from '@/change/basis';
import { CancelledSince } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { requireLivePrice } from '@/change/requireLivePrice';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { DataReportTool } from '@/network/report/DataReportTool';
import { createdAs, given, sendChange } from '@/network/request/ask';
import { LocalStorage } from '@/network/store/LocalStorage';
import { StateStorage } from '@/network/store/StateStorage';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import type { TriggerType } from '@/order/triggerTerms';
import { checkLimitPrice } from '@/spot/orders/checkLimitPrice';
import { priceWithFee } from '@/spot/orders/fees';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import {
  botRequestOf,
  createSpotOrder,
  findSpotOrder,
  spotFormLockKey,
  spotSizeOf,
  type SpotUIOrder,
} from '@/spot/orders/spotOrder';
import { isFilledStop } from '@/spot/orders/stopLimitPro';
import { tellSpotOrder } from '@/spot/orders/tellSpotOrder';
import { confirmSpotOrder } from './confirmSpotOrder';
import { followPrice } from './followPrice';
import { tradeInParts } from './tradeInParts';

export interface SpotChoice extends Omit<SpotUIOrder, 'curPrice' | 'ask1' | 'bid1'> {
  /** Nobody has typed the limit: it is the price of the market, as it was at the tap. */
  isPriceFollowed?: boolean;
}

/**
 * By what a second try of an order is known as the same. What a pair takes moves by itself, and so does a price that nobody has
 * typed.
 */
export const dedupeKeyOf = (
  choice: Pick<SpotChoice, 'symbol' | 'side' | 'amount'> &
    Partial<SpotChoice & Pick<StopLimitChoice, 'trigger'>>,
) => {
  const { symbol, side, amount, orderType, isPostOnly = false, isPriceFollowed, trigger } = choice;
  const price = isPriceFollowed ? undefined : choice.price;
  return { pair: symbol.symbol, side, amount: Number(amount), orderType, isPostOnly, price, trigger };
};

export interface SpotOptions {
  /**
   * What the user can spend: of the quote coin for a purchase, of the base coin for a sale. It is no part of the choice: a
   * lost order that went through has changed it, and is still the same order. Nothing while it is unknown: an order does not
   * wait for that, the exchange looks too.
   */
  available?: number;
  verify: CreateOrderVerify;
  /** Whether the user may trade the pair: some want a declaration first. */
  mayTrade: (symbol: SpotChoice['symbol']) => Observable<boolean>;
  after: () => void;
  /** The share of its value that an order costs if it trades at once; nothing until that is known. */
  feeRate?: number;
  /** The same if it has to wait first. */
  waitingFeeRate?: number;
  /** The latest price, as the form shows it at the tap; 0 where it shows none. */
  shownPrice?: number;
}

/** Whether a sheet asks before an order at the market goes out: also where it is the first to show a price. */
export const isAskedFirst = ({ shownPrice }: Pick<SpotOptions, 'shownPrice'>): boolean =>
  GetAppPreferences('spotTradeOrder') || shownPrice === 0;

type Filled = Pick<SpotChoice, 'symbol' | 'side' | 'orderType' | 'price' | 'amount'>;

/** Says that there isn't enough money for an order and its fee; nothing where there is, or where nobody knows. */
export const shortageOf = (
  { symbol, side, orderType, price, amount }: Filled,
  { available = Number.POSITIVE_INFINITY, feeRate }: Pick<SpotOptions, 'available' | 'feeRate'>,
): string | undefined => {
  const isLimitBuy = side === 'BUY' && orderType === 'LIMIT';
  const cost = new SafeDecimal(amount).times(isLimitBuy ? priceWithFee(price ?? 0, feeRate) : 1);
  const coin = side === 'BUY' ? symbol.quoteDisplay : symbol.baseDisplay;
  return cost.greaterThan(available) ? $st('spot_order_too_much', { coin }) : undefined;
};

/** Throws what a form lacks. */
export const checkForm = (form: Filled, means: Parameters<typeof shortageOf>[1]) => {
  if (form.orderType === 'LIMIT' && !form.price) throw new Error($st('input_limit_price'));
  if (!form.amount) throw new Error($st('trade_error_input_quantity'));
  const shortage = shortageOf(form, means);
  if (shortage) throw new Error(shortage);
};

/**
 * Warns of an order that would move the price far. A user who would rather trade in a gentler way finds the form changed, and
 * nothing is sent.
 */
export const checkMarketOrder = (
  { symbol, side, amount }: Pick<Filled, 'symbol' | 'side' | 'amount'>,
  onLimit = () => {},
) => {
  const { base, quote } = symbol;
  return checkSlippageWithWarning({
    pair: { base, quote },
    side,
    quantity: amount,
    quantityType: side === 'BUY' ? 'quote' : 'base',
    tradeType: 'spot',
    actionTypes: ['limit', 'grid'],
    onRecommendAction: (way) => {
      DataReportTool.report('slippage_warning_confirm_recommend', { symbol: `${base}/${quote}`, type: way });
      if (way === 'grid') tradeInParts({ symbol, side, amount });
      if (way !== 'limit') return;
      SetAppPreferences('spotOrderType', 'LIMIT');
      onLimit();
    },
  });
};

/** Pairs that want no declaration need no question. */
export const declarationFor = (symbol: SpotChoice['symbol'], mayTrade: SpotOptions['mayTrade']) =>
  isInnovativeSymbol(symbol) ? mayTrade(symbol) : undefined;

export const submitSpotOrder = (
  choice: SpotChoice,
  { available, verify, mayTrade, after, shownPrice, ...estimate }: SpotOptions,
) => {
  const { base, quote } = choice.symbol;
  const isAsked =
    choice.orderType === 'LIMIT' ? GetAppPreferences('spotTradeOrder') : isAskedFirst({ shownPrice });
  const price = followPrice(choice, isAsked ? undefined : shownPrice);
  const withPrice = (order: SpotChoice): SpotUIOrder => ({ ...order, curPrice: price.seen() });
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    what: 'spot.create',
    choice,
    basis: reliesOnNothing('creates an order from the form; `checks` compare prices'),
    dedupeBy: dedupeKeyOf,
    checks: [
      (order) => checkForm(order, { available, ...estimate }),
      (order) => {
        const { side, price: limit = '', isPostOnly = false } = order;
        if (order.orderType === 'LIMIT') {
          spotSizeOf(withPrice(order));
          return checkLimitPrice({
            pair: { base, quote },
            side,
            price: limit,
            isPostOnly,
            isAskedAnyway: isAsked,
          });
        }
        return price.look().pipe(
          switchMap(() => {
            spotSizeOf(withPrice(order));
            return checkMarketOrder(order);
          }),
        );
      },
    ],
    declare: ({ symbol }) => declarationFor(symbol, mayTrade),
    confirm: isAsked ? (order) => confirmSpotOrder(withPrice(order), estimate) : undefined,
    send: (order, once, txnID) => createSpotOrder(withPrice(order), once, txnID),
    find: (order, sent) => findSpotOrder(withPrice(order), sent),
    verify,
    reload: refreshSpotOrders,
    after: () => void refreshSpotOrders(),
    empty: after,
    tell: tellSpotOrder(choice, estimate.feeRate),
  });
};

/** An order that goes out at its limit once the price has reached the trigger. */
export interface StopLimitChoice extends Omit<SpotChoice, 'orderType' | 'isPostOnly'> {
  trigger: string;
}

const stopLimitOf = ({ trigger, ...order }: StopLimitChoice) => {
  const { price, ...request } = botRequestOf({ ...order, orderType: 'LIMIT', curPrice: trigger });
  return { ...request, stop: FormatNumStr(trigger), limit: price };
};

const createStopLimit = (choice: StopLimitChoice, once: string, txn_id?: string) =>
  defer(() => {
    const url = botUrl('create', ExchangeOrderType.SL_Pro);
    return sendChange(url, { ...stopLimitOf(choice), ...given({ txn_id }) }, { signature: true, once });
  }).pipe(
    map(createdAs('hm_order_id')),
    map(({ hm_order_id }) => hm_order_id),
  );

const refreshStopLimits = () => queries.refresh(['stopLimitPro']);

export const submitStopLimit = (
  choice: StopLimitChoice,
  { available, verify, mayTrade, after, shownPrice, ...estimate }: SpotOptions,
) => {
  const { base, quote } = choice.symbol;
  const isAsked = GetAppPreferences('spotTradeOrder');
  const directionAt = (latest: number): TriggerType =>
    Number(choice.trigger) >= latest ? 'GREATER_EQUAL' : 'LESS_EQUAL';
  let direction = isAsked || !shownPrice ? undefined : directionAt(shownPrice);
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    what: 'spot.createStopLimit',
    choice,
    basis: reliesOnNothing('creates an order from the form; `checks` compare prices'),
    dedupeBy: dedupeKeyOf,
    checks: [
      ({ trigger, ...order }) => {
        if (!(Number(trigger) > 0)) throw new Error($st('trade_error_input_trigger_price'));
        const limit = { ...order, orderType: 'LIMIT' } as const;
        checkForm(limit, { available, ...estimate });
        spotSizeOf({ ...limit, curPrice: trigger });
      },
      // The exchange waits for the trigger from where the price is then: a stop-loss that came too late would wait for a rise.
      () =>
        requireLivePrice(queryCurrentPrice(base, quote)).pipe(
          map((latest) => {
            direction ??= directionAt(latest);
            if (direction !== directionAt(latest)) throw new OutdatedError();
          }),
        ),
    ],
    declare: ({ symbol }) => declarationFor(symbol, mayTrade),
    confirm: isAsked
      ? (order) =>
          confirmSpotOrder(
            { ...order, orderType: 'LIMIT', curPrice: order.trigger },
            { ...estimate, trigger: order.trigger, direction },
          )
      : undefined,
    send: createStopLimit,
    find: (order, sent) =>
      findBotByRequest(sent, { type: ExchangeOrderType.SL_Pro, body: stopLimitOf(order) }).pipe(
        map((found) => {
          if (!found) return undefined;
          return found.isRunning || isFilledStop(found) ? found.id : new CancelledSince(found.id);
        }),
      ),
    verify,
    reload: refreshStopLimits,
    after: () => {
      // Whoever places one here needn't be told that they have moved here.
      LocalStorage.set('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
      // A list of bots that is open already reads it here.
      StateStorage.setValue('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
      void refreshStopLimits();
    },
    empty: after,
    tell: reportOrderOutcome($st('order_submit_success')),
  });
};
