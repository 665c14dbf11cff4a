import {
  catchError,
  concatMap,
  from,
  map,
  type Observable,
  of,
  switchMap,
  tap,
  throwError,
  timer,
  toArray,
} from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { creationTokens, type CreationResult } from '@/bot/create/createOrder';
import { findCreated } from '@/bot/create/findCreated';
import { lossAmount } from '@/bot/create/formNumbers';
import { listingOf } from '@/bot/list/listings';
import { smartCopySettings } from '@/bot/orders/smartCopy';
import { type PublishedBot, publishedKey } from '@/bot/published/publishedBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { CancelledSince, isUnknown, type SearchResult } from '@/change/change';
import { claimRecordIds, createSentRequestNow, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type Data, toOptionalId, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { report } from '@/network/report/analytics';
import { AuthType } from '@/network/request/AuthType';
import { failBeforeSending } from '@/network/request/errors';
import { type Fields, hosts, omitEmptyFields, queryWithBody, sendChange } from '@/network/request/requests';
import { isRecord, toText } from '@/network/values';
import { splitInvestment } from './splitInvestment';

/** Settings that the user chooses. All others are the leader's. */
export interface CopyChoice {
  /** Investment in the coin of the bot. For recurring purchases, the amount that is spent when each coin is bought once. */
  amount: string;
  isCompounding: boolean;
  /** Profit and loss at which the copy closes, both positive: amounts when copying a trader, percentages when copying signals. */
  takeProfit: string;
  stopLoss: string;
  /** For futures signals. */
  leverage?: number;
  /** Amount for each strategy of a lead trader. Undefined distributes the investment in proportion. */
  onceAmount?: string;
  /** Ids of running strategies that are copied immediately. Undefined if the trader has none. */
  strategies?: readonly string[];
}

/** Request to copy a published bot. */
export interface CopyOrder extends Fields {
  hm_order_type: string;
  copy_hm_order_id: string;
  amount: string;
}

/** The chosen settings as the server expects them. Only copies of traders and signals have any besides the amount. */
const settingsOf = (type: string, choice: CopyChoice): Fields => {
  const copySource = listingOf(type)?.copySource;
  if (copySource === 'trader')
    return {
      follow_type: CopyBotOrderFollowType[choice.onceAmount === undefined ? 'FIX_RATIO' : 'FIX_AMOUNT'],
      once_amount: choice.onceAmount,
      sub_order_ids: choice.strategies,
      profit_stop_amount: choice.takeProfit,
      // Negative, although the user enters it without a sign.
      loss_stop_amount: lossAmount(choice.stopLoss),
    };
  // All other types are copied with the leader's settings.
  if (copySource !== 'signals') return {};
  return { leverage: choice.leverage?.toString(), ...smartCopySettings(choice) };
};

/** Copying a bot with several coins creates one bot per coin. */
export const copyOrders = (
  { id, type, ratios, precision }: PublishedBot,
  choice: CopyChoice,
): CopyOrder[] => {
  const { amount } = choice;
  const parts = ratios.length ? splitInvestment(amount, ratios, precision) : [{ amount }];
  return parts.map(({ amount: coinAmount, ...coin }) => ({
    hm_order_type: type,
    copy_hm_order_id: id,
    amount: coinAmount,
    ...omitEmptyFields({
      ...settingsOf(type, choice),
      ...('base' in coin && { base: coin.base, signal_param: coin.signal }),
    }),
  }));
};

/** HTTP methods that a described action can have, with their names in the client. All are sent as changes, with a request id. */
const methods = { POST: 'post', GET: 'get', DELETE: 'delete$' } as const;
const isMethod = (name: unknown): name is keyof typeof methods =>
  typeof name === 'string' && Object.hasOwn(methods, name);

interface CopyAction {
  method: keyof typeof methods;
  path: string;
  payload: Fields;
}

/** Accepts plain paths only, so that a response can't send the user's token to another host. */
export const isPlainPath = (path: unknown): path is string =>
  typeof path === 'string' && /^(\/[\w-]+)+\/?$/.test(path);

/** Requests the method, path and body for copying a bot. This starts nothing, and works without signing in. */
export const describeCopy = (order: CopyOrder): Observable<CopyAction> => {
  const { userId, apiKey } = accountInfo.read();
  return queryWithBody(
    `${hosts().kolTApi}/order_action`,
    {
      // Starts a copy, unless `order` contains another action.
      action: 'open',
      key_id: apiKey?.key_id ?? '',
      // The server expects this literal placeholder.
      swap_key_id: 'swap_key_id',
      keyInfo: {
        market: apiKey?.exchange ?? '',
        cloudKeyId: apiKey?.key_id ?? '',
        ...omitEmptyFields({ apiKey }),
      },
      ...order,
    },
    { authType: userId ? AuthType.Access : AuthType.None },
  ).pipe(
    map((response) => {
      const { method, path, payload } = toRecordOrEmpty(response);
      if (!isMethod(method) || !isPlainPath(path) || !isRecord(payload))
        throw {
          code: -1,
          message: $st(order.action ? 'gf_futures_check_default_error_msg' : 'copy_unknown'),
        };
      return { method, path, payload };
    }),
  );
};

/**
 * A ranked grid with the settings that the server gives for a new one. They include those that its public record hides, if the
 * leader allows it.
 */
export const rankedSettings = ({ id, order }: PublishedBot): ServerQuery<ExchangeOrder | undefined> => ({
  key: [...publishedKey({ id, type: order.orderType }), 'settings'],
  queryFn: () =>
    describeCopy({
      resource: 'ROTA_RANK',
      hm_order_type: order.orderType,
      copy_hm_order_id: id,
      amount: '1',
      // Nothing is created with these settings, so that no key is needed.
      keyInfo: undefined,
    }).pipe(
      map(({ payload }) => {
        const record = order.originOrderData;
        const settings = toRecordOrEmpty(payload.hm_order_data);
        const hm_order_data = { ...botData(order), ...settings, parameter_hidden: false };
        const ranked = convertToExchangeOrder({ ...record, hm_order_data });
        return ranked && { ...ranked, isPublished: true };
      }),
    ),
});

/**
 * Requests the description of an action, and executes it. Starts a copy, unless `order` contains another `action`. `note`: an
 * expert's message to their followers.
 */
export const executeOrder = (order: CopyOrder, requestId: string, note?: string): Observable<Data> =>
  describeCopy(order).pipe(
    catchError(failBeforeSending),
    switchMap(({ method, path, payload }) =>
      sendChange(
        `${hosts().kolTApi}${path}`,
        { ...payload, ...omitEmptyFields({ note }) },
        { ...creationTokens(order.hm_order_type), once: requestId, method: methods[method] },
      ),
    ),
    map(toRecordOrEmpty),
  );

const copyOne = (order: CopyOrder, requestId: string, note?: string): Observable<CreationResult> =>
  executeOrder(order, requestId, note).pipe(
    map((data) => ({
      status: 'open',
      orderId: toOptionalId(data.hm_order_id),
      orderType: order.hm_order_type,
      orderData: data,
    })),
  );

/** Result of copying one or several coins. */
export interface CopyResult {
  /** The first copy that was started. */
  result: CreationResult;
  /** Total investment of all copies that were started. */
  amount: string;
  /** Number of copies without a confirmed start, including those with an unknown result. */
  failed: number;
  /** For some coins it is unknown whether the copy was started. */
  hasUnknownResults: boolean;
}

/** Searches for the bot of a lost request. Rethrows the error if it can't be found. */
const findLostCopy = (error: unknown, sent: SentRequest, order: CopyOrder): Observable<CreationResult> =>
  // The record of a new bot can appear with a delay.
  timer(500).pipe(
    switchMap(() => findCreated(sent, { type: order.hm_order_type, body: order })),
    catchError(() => of(undefined)),
    switchMap((found) => {
      if (!found) return throwError(() => error);
      // A copy that has closed since was started, too.
      return of(found instanceof CancelledSince ? found.reply : found);
    }),
  );

/** Copies of several coins append a number to the id of their request. */
const copyIdOf = (requestId: string, index: number) => (index ? `${requestId}-${index}` : requestId);

/**
 * Finds the copies of `sendCopies` after its response was lost. Emits one of them, as repeating the request would start them all
 * again. The first coin can be missing. Amounts aren't compared, as some records contain that of the traded coin.
 */
export const findCopies = (
  { id, since }: SentRequest,
  orders: readonly CopyOrder[],
): Observable<SearchResult<CreationResult>> =>
  from(orders).pipe(
    concatMap(({ hm_order_type: type, copy_hm_order_id, base }, i) =>
      findCreated({ id: copyIdOf(id, i), since }, { type, body: { copy_hm_order_id, base } }),
    ),
    toArray(),
    map((copies) => copies.find((copy) => copy && !(copy instanceof CancelledSince)) ?? copies.find(Boolean)),
  );

/**
 * Copies one coin after another, and continues after a failure. The request ids are derived from `requestId`, so that repeating
 * the whole request after a lost response creates no duplicates.
 */
export const sendCopies = (
  orders: readonly CopyOrder[],
  requestId: string,
  note?: string,
): Observable<CopyResult> =>
  from(orders).pipe(
    concatMap((order, i) => {
      const { hm_order_type: type, copy_hm_order_id: hm_order_id, amount, base, signal_param } = order;
      report(`fw_sig_confirm_${type}`, { amount, coin: toOptionalText(base), signal: signal_param });
      const id = copyIdOf(requestId, i);
      const sent = createSentRequestNow(id);
      return copyOne(order, id, note).pipe(
        catchError((error: unknown) =>
          isUnknown(error) ? findLostCopy(error, sent, order) : throwError(() => error),
        ),
        // The search for another lost copy must not find this one.
        tap((result) => claimRecordIds(id, result)),
        map((result) => ({ amount, result })),
        catchError((error: unknown) => {
          const reason = (typeof error === 'string' ? error : toText(error)).slice(0, 100);
          report('home_multiorder_failed_order', { investment: amount, hm_order_id, reason });
          return of({ amount, error });
        }),
      );
    }),
    toArray(),
    switchMap((outcomes) => {
      const createdCopies = outcomes.filter((outcome) => 'result' in outcome);
      const errors = outcomes.flatMap((outcome) => ('error' in outcome ? [outcome.error] : []));
      const [first] = createdCopies;
      // After an unknown result, the user can repeat the whole request with the same ids.
      if (!first) return throwError(() => errors.find(isUnknown) ?? errors[0]);
      const amount = createdCopies.reduce((sum, copy) => sum.plus(copy.amount), new SafeDecimal(0)).toFixed();
      return of({
        result: first.result,
        amount,
        failed: errors.length,
        hasUnknownResults: errors.some(isUnknown),
      });
    }),
  );
