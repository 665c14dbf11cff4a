import { defer, map, type Observable } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botUrl } from '@/bot/kinds/botPaths';
import { findBotByRequest } from '@/bot/list/findBotByRequest';
import { CancelledSince, type SearchResult } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { queries } from '@/network/query/queries';
import { omitEmptyFields, readCreatedId, sendChange } from '@/network/request/requests';
import { StateStorage } from '@/network/store/StateStorage';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import { botRequestOf } from '@/spot/orders/botRequestOf';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { checkSpotSize } from '@/spot/orders/spotOrderSize';
import { hasStopTraded } from '@/spot/orders/stopLimitPro';
import { confirmSpotOrder } from './confirmSpotOrder';
import { createDirectionGuard } from './createDirectionGuard';
import {
  dedupeKeyOf,
  type SpotOptions,
  checkForm,
  confirmCoinRisks,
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

/**
 * Finds an order after a lost response, and returns its id. If it was cancelled, returns it as `CancelledSince`: sending the same
 * form again is then a new order, not a retry.
 */
const findStopLimit = (choice: StopLimitChoice, sent: SentRequest): Observable<SearchResult<string>> =>
  findBotByRequest(sent, { type: ExchangeOrderType.SL_Pro, body: stopLimitOf(choice) }).pipe(
    map((found) => {
      if (!found) return undefined;
      const isCancelled = !found.isRunning && !hasStopTraded(found);
      return isCancelled ? new CancelledSince(found.id) : found.id;
    }),
  );

/** Prevents a notice in the list of bots: these users already know that stop-limit orders have moved from there to here. */
const hideMigrationNotice = () => {
  LocalStorage.set('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
  // Updates lists of bots that are already open.
  StateStorage.setValue('KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
};

const refreshStopLimits = () => queries.refresh(['stopLimitPro']);

/**
 * Places a stop-limit order: when the market price reaches `trigger`, the exchange places a limit order. The server treats it as a
 * kind of bot.
 */
export const submitStopLimit = (
  choice: StopLimitChoice,
  { available, askUserToVerify, mayTrade, clearForm, displayedPrice, ...feeRates }: SpotOptions,
) => {
  const needsConfirmation = GetAppPreferences('spotTradeOrder');
  // Rejects the order if the price has crossed the trigger since the user last saw on which side it is: in the form or, if there is one,
  // in the confirmation. For the confirmation, the guard loads the latest price itself.
  const seenPrice = needsConfirmation ? undefined : displayedPrice;
  const directionGuard = createDirectionGuard(choice, seenPrice);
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
      directionGuard.check,
    ],
    declare: ({ symbol }) => confirmCoinRisks(symbol, mayTrade),
    confirm: needsConfirmation
      ? (order) =>
          confirmSpotOrder(
            { ...order, orderType: 'LIMIT', curPrice: order.trigger },
            { ...feeRates, trigger: order.trigger, direction: directionGuard.seenDirection() },
          )
      : undefined,
    send: createStopLimit,
    find: findStopLimit,
    askUserToVerify,
    reload: refreshStopLimits,
    afterAccepted: () => {
      hideMigrationNotice();
      void refreshStopLimits();
    },
    clearForm,
    onOutcome: reportOrderOutcome($st('order_submit_success')),
  });
};
