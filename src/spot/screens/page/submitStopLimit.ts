import { defer, map } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botUrl } from '@/bot/kinds/botPaths';
import { findBotByRequest } from '@/bot/list/findBotByRequest';
import { CancelledSince } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { requireLivePrice } from '@/change/requireLivePrice';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { queries } from '@/network/query/queries';
import { omitEmptyFields, readCreatedId, sendChange } from '@/network/request/requests';
import { StateStorage } from '@/network/store/StateStorage';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import type { TriggerType } from '@/order/triggerTerms';
import { botRequestOf } from '@/spot/orders/botRequestOf';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { checkSpotSize } from '@/spot/orders/spotOrderSize';
import { hasStopTraded } from '@/spot/orders/stopLimitPro';
import { confirmSpotOrder } from './confirmSpotOrder';
import {
  dedupeKeyOf,
  type SpotOptions,
  checkForm,
  declarationFor,
  type StopLimitChoice,
} from './orderChecks';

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

/**
 * Places a stop-limit order: when the market price reaches `trigger`, the exchange places a limit order. The server treats it as a
 * kind of bot.
 */
export const submitStopLimit = (
  choice: StopLimitChoice,
  { available, askUserToVerify, mayTrade, clearForm, displayedPrice, ...feeRates }: SpotOptions,
) => {
  const { base, quote } = choice.symbol;
  const needsConfirmation = GetAppPreferences('spotTradeOrder');
  const directionAt = (latest: number): TriggerType =>
    Number(choice.trigger) >= latest ? 'GREATER_EQUAL' : 'LESS_EQUAL';
  /** Whether the price has to rise or to fall to the trigger, as the user has seen it. */
  let seenDirection: TriggerType | undefined;
  // Without a confirmation, the user has only seen the price in the form.
  if (!needsConfirmation && displayedPrice) seenDirection = directionAt(displayedPrice);
  /** Runs before the confirmation, which shows the direction, and again before the order is sent. */
  const checkDirection = (latest: number) => {
    const direction = directionAt(latest);
    seenDirection ??= direction;
    if (direction !== seenDirection) throw new OutdatedError();
  };
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    kind: 'spot.createStopLimit',
    choice,
    precondition: noPrecondition('a new order changes no existing record; `checks` compare prices'),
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
      () => requireLivePrice(queryCurrentPrice(base, quote)).pipe(map(checkDirection)),
    ],
    declare: ({ symbol }) => declarationFor(symbol, mayTrade),
    confirm: needsConfirmation
      ? (order) =>
          confirmSpotOrder(
            { ...order, orderType: 'LIMIT', curPrice: order.trigger },
            { ...feeRates, trigger: order.trigger, direction: seenDirection },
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
    askUserToVerify,
    reload: refreshStopLimits,
    afterAccepted: () => {
      // Prevents a notice in the list of bots: these users already know that stop-limit orders have moved from there to here.
      LocalStorage.set('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
      // Updates lists of bots that are already open.
      StateStorage.setValue('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
      void refreshStopLimits();
    },
    clearForm,
    onOutcome: reportOrderOutcome($st('order_submit_success')),
  });
};
