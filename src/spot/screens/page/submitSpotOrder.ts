import { defer, map, type Observable, switchMap, tap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { DataReportTool } from '@/base/report/DataReportTool';
import { LocalStorage } from '@/base/store/LocalStorage';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botUrl } from '@/bot/kinds/botPaths';
import { findBotByRequest } from '@/bot/list/findBotByRequest';
import { CancelledSince } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { requireLivePrice } from '@/change/requireLivePrice';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { omitEmptyFields, readCreatedId, sendChange } from '@/network/request/requests';
import { StateStorage } from '@/network/store/StateStorage';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import type { TriggerType } from '@/order/triggerTerms';
import { checkLimitPrice } from '@/spot/orders/checkLimitPrice';
import {
  botRequestOf,
  createSpotOrder,
  findSpotOrder,
  spotFormLockKey,
  checkSpotSize,
  type SpotUIOrder,
} from '@/spot/orders/createSpotOrder';
import { priceWithFee } from '@/spot/orders/fees';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import { reportSpotOrder } from '@/spot/orders/reportSpotOrder';
import { hasStopTraded } from '@/spot/orders/stopLimitPro';
import { confirmSpotOrder } from './confirmSpotOrder';
import { createPriceGuard } from './createPriceGuard';
import { tradeInParts } from './tradeInParts';

export interface SpotChoice extends Omit<SpotUIOrder, 'curPrice' | 'ask1' | 'bid1'> {
  /** The user hasn't typed the limit price: it is the market price at the tap. */
  isPriceFollowed?: boolean;
}

/**
 * Identifies a retry of the same order. Leaves out data that changes by itself: the pair's properties, and a price that follows
 * the market.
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
   * Balance of the coin that the user pays with; `undefined` while loading, as the exchange checks it, too. It isn't part of the
   * choice: an unanswered order may have changed it, and its retry must still be recognized.
   */
  available?: number;
  verify: CreateOrderVerify;
  /** Asks for a declaration, which some pairs require. Emits whether the user may trade the pair. */
  mayTrade: (symbol: SpotChoice['symbol']) => Observable<boolean>;
  /** Clears the form, also after an unknown outcome. */
  after: () => void;
  /** Taker fee, as a fraction of the order's value; `undefined` while loading. */
  feeRate?: number;
  /** Maker fee, displayed for orders that wait. Their cost is checked with the taker fee, too, which the exchange locks. */
  waitingFeeRate?: number;
  /** Latest price in the form at the tap; 0 if it shows none. */
  shownPrice?: number;
}

/** Whether to confirm a market order. Users can turn confirmations off, except while the form shows no price. */
export const requiresConfirmation = ({ shownPrice }: Pick<SpotOptions, 'shownPrice'>): boolean =>
  GetAppPreferences('spotTradeOrder') || shownPrice === 0;

/** `amount` is in the base coin, for market purchases in the quote coin. */
type OrderValues = Pick<SpotChoice, 'symbol' | 'side' | 'orderType' | 'price' | 'amount'>;

/** Returns an error text if the balance is too low for the order and its fee, else `undefined`, also if it is unknown. */
export const balanceErrorOf = (
  { symbol, side, orderType, price, amount }: OrderValues,
  { available = Number.POSITIVE_INFINITY, feeRate }: Pick<SpotOptions, 'available' | 'feeRate'>,
): string | undefined => {
  const isLimitBuy = side === 'BUY' && orderType === 'LIMIT';
  const cost = new SafeDecimal(amount).times(isLimitBuy ? priceWithFee(price ?? 0, feeRate) : 1);
  const coin = side === 'BUY' ? symbol.quoteDisplay : symbol.baseDisplay;
  return cost.greaterThan(available) ? $st('spot_order_too_much', { coin }) : undefined;
};

/** Throws if a value is missing, or the balance is too low. */
export const checkForm = (form: OrderValues, funds: Parameters<typeof balanceErrorOf>[1]) => {
  if (form.orderType === 'LIMIT' && !form.price) throw new Error($st('input_limit_price'));
  if (!form.amount) throw new Error($st('trade_error_input_quantity'));
  const shortage = balanceErrorOf(form, funds);
  if (shortage) throw new Error(shortage);
};

/**
 * Warns of market orders that would move the price far. If the user chooses an alternative, the order isn't sent, and the form
 * for the alternative opens. `onLimit` is called after the form has switched to limit orders.
 */
export const checkMarketOrder = (
  { symbol, side, amount }: Pick<OrderValues, 'symbol' | 'side' | 'amount'>,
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
    onRecommendAction: (alternative) => {
      DataReportTool.report('slippage_warning_confirm_recommend', {
        symbol: `${base}/${quote}`,
        type: alternative,
      });
      // "grid" stands for a bot that splits the order into parts.
      if (alternative === 'grid') tradeInParts({ symbol, side, amount });
      if (alternative !== 'limit') return;
      SetAppPreferences('spotOrderType', 'LIMIT');
      onLimit();
    },
  });
};

/** Only some pairs require a declaration. */
export const declarationFor = (symbol: SpotChoice['symbol'], mayTrade: SpotOptions['mayTrade']) =>
  isInnovativeSymbol(symbol) ? mayTrade(symbol) : undefined;

export const submitSpotOrder = (
  choice: SpotChoice,
  { available, verify, mayTrade, after, shownPrice, ...feeRates }: SpotOptions,
) => {
  const { base, quote } = choice.symbol;
  const needsConfirmation =
    choice.orderType === 'LIMIT' ? GetAppPreferences('spotTradeOrder') : requiresConfirmation({ shownPrice });
  // A confirmation shows the price of the first check. Without it, the user has seen the price of the form.
  const priceGuard = createPriceGuard(choice, needsConfirmation ? undefined : shownPrice);
  const withReferencePrice = (order: SpotChoice): SpotUIOrder => ({
    ...order,
    curPrice: priceGuard.seenPrice(),
  });
  /** A limit order that doesn't trade at once waits for its price, and pays the maker fee. */
  let isWaiting = false;
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    kind: 'spot.create',
    choice,
    precondition: noPrecondition('creates an order from the form; `checks` compare prices'),
    dedupeBy: dedupeKeyOf,
    checks: [
      (order) => checkForm(order, { available, ...feeRates }),
      (order) => {
        const { side, price: limit = '', isPostOnly = false } = order;
        if (order.orderType === 'LIMIT') {
          // Throws if the pair doesn't allow the size.
          checkSpotSize(withReferencePrice(order));
          return checkLimitPrice({ pair: { base, quote }, side, price: limit, isPostOnly }).pipe(
            tap((warning) => {
              isWaiting = warning === true;
            }),
          );
        }
        return priceGuard.check().pipe(
          switchMap(() => {
            checkSpotSize(withReferencePrice(order));
            return checkMarketOrder(order);
          }),
        );
      },
    ],
    declare: ({ symbol }) => declarationFor(symbol, mayTrade),
    confirm: needsConfirmation
      ? (order) => confirmSpotOrder(withReferencePrice(order), { ...feeRates, isWaiting })
      : undefined,
    send: (order, requestId, txnID) => createSpotOrder(withReferencePrice(order), requestId, txnID),
    find: (order, sent) => findSpotOrder(withReferencePrice(order), sent),
    verify,
    // For unknown outcomes. `after` is for accepted orders.
    reload: refreshSpotOrders,
    after: () => void refreshSpotOrders(),
    // The caller's `after` clears the form.
    empty: after,
    onOutcome: reportSpotOrder(choice, feeRates.feeRate),
  });
};

/** An order that is placed at its limit price once the trigger price is reached. */
export interface StopLimitChoice extends Omit<SpotChoice, 'orderType' | 'isPostOnly'> {
  trigger: string;
}

const stopLimitOf = ({ trigger, ...order }: StopLimitChoice) => {
  // `curPrice` is required, but only matters for market orders.
  const { price, ...request } = botRequestOf({ ...order, orderType: 'LIMIT', curPrice: trigger });
  return { ...request, stop: FormatNumStr(trigger), limit: price };
};

const createStopLimit = (choice: StopLimitChoice, requestId: string, txn_id?: string) =>
  defer(() => {
    const url = botUrl('create', ExchangeOrderType.SL_Pro);
    return sendChange(
      url,
      { ...stopLimitOf(choice), ...omitEmptyFields({ txn_id }) },
      { signature: true, once: requestId },
    );
  }).pipe(
    map(readCreatedId('hm_order_id')),
    map(({ hm_order_id }) => hm_order_id),
  );

const refreshStopLimits = () => queries.refresh(['stopLimitPro']);

export const submitStopLimit = (
  choice: StopLimitChoice,
  { available, verify, mayTrade, after, shownPrice, ...feeRates }: SpotOptions,
) => {
  const { base, quote } = choice.symbol;
  const needsConfirmation = GetAppPreferences('spotTradeOrder');
  const directionAt = (latest: number): TriggerType =>
    Number(choice.trigger) >= latest ? 'GREATER_EQUAL' : 'LESS_EQUAL';
  // The direction that the user expects. With a confirmation, the check below sets it, and the sheet shows it.
  let direction = needsConfirmation || !shownPrice ? undefined : directionAt(shownPrice);
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    kind: 'spot.createStopLimit',
    choice,
    precondition: noPrecondition('creates an order from the form; `checks` compare prices'),
    dedupeBy: dedupeKeyOf,
    checks: [
      ({ trigger, ...order }) => {
        if (!(Number(trigger) > 0)) throw new Error($st('trade_error_input_trigger_price'));
        const limit = { ...order, orderType: 'LIMIT' } as const;
        checkForm(limit, { available, ...feeRates });
        // Throws if the pair doesn't allow the size.
        checkSpotSize({ ...limit, curPrice: trigger });
      },
      // The exchange derives the direction from the price when the order arrives. If the price has fallen below the trigger of a
      // stop-loss by then, the order would wait for a rise.
      () =>
        requireLivePrice(queryCurrentPrice(base, quote)).pipe(
          map((latest) => {
            direction ??= directionAt(latest);
            if (direction !== directionAt(latest)) throw new OutdatedError();
          }),
        ),
    ],
    declare: ({ symbol }) => declarationFor(symbol, mayTrade),
    confirm: needsConfirmation
      ? (order) =>
          confirmSpotOrder(
            { ...order, orderType: 'LIMIT', curPrice: order.trigger },
            { ...feeRates, trigger: order.trigger, direction },
          )
      : undefined,
    send: createStopLimit,
    find: (order, sent) =>
      findBotByRequest(sent, { type: ExchangeOrderType.SL_Pro, body: stopLimitOf(order) }).pipe(
        map((foundBot) => {
          if (!foundBot) return undefined;
          // A stop-limit order that has ended without a fill was cancelled. Repeating it is then a new request.
          return foundBot.isRunning || hasStopTraded(foundBot)
            ? foundBot.id
            : new CancelledSince(foundBot.id);
        }),
      ),
    verify,
    reload: refreshStopLimits,
    after: () => {
      // Prevents a notice in the list of bots: these users already know that stop-limit orders have moved from there to here.
      LocalStorage.set('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
      // Updates lists of bots that are already open.
      StateStorage.setValue('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
      void refreshStopLimits();
    },
    // The caller's `after` clears the form.
    empty: after,
    onOutcome: reportOrderOutcome($st('order_submit_success')),
  });
};
