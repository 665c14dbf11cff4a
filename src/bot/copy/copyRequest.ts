import { catchError, map, type Observable, switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { creationCredentials } from '@/bot/create/createOrder';
import { lossAmount } from '@/bot/create/formNumbers';
import { listingOf } from '@/bot/list/listings';
import { smartCopySettings } from '@/bot/orders/smartCopy';
import { type PublishedBot, publishedKey } from '@/bot/published/publishedBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { failBeforeSending } from '@/network/request/errors';
import { type Fields, hosts, omitEmptyFields, queryWithBody, sendChange } from '@/network/request/requests';
import { isRecord } from '@/network/values';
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

/**
 * Accepts only names between slashes, such as "/orders/grid_v5/": other paths in a response could send the user's token to another
 * host.
 */
export const isPlainPath = (path: unknown): path is string =>
  typeof path === 'string' && /^(\/[\w-]+)+\/?$/.test(path);

/**
 * The request that starts a copy depends on the type of the bot, so the server describes it: this returns its method, path and body,
 * which contains the leader's settings. It starts nothing, and works without signing in. `executeOrder` sends the described request.
 */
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
 * A ranked grid with the settings that a copy of it would get. The public record of a grid can hide its settings. These include
 * them, if the leader allows it.
 */
export const rankedSettings = ({ id, order }: PublishedBot): ServerQuery<ExchangeOrder | undefined> => ({
  key: [...publishedKey({ id, type: order.orderType }), 'settings'],
  queryFn: () =>
    describeCopy({
      // The ranking by return, from which the user has chosen the grid.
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
        { ...creationCredentials(order.hm_order_type), once: requestId, method: methods[method] },
      ),
    ),
    map(toRecordOrEmpty),
  );
