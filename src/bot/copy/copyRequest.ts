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
import { creationTokens, type CreationResult } from '@/bot/create/createOrder';
import { findCreated } from '@/bot/create/findCreated';
import { lostSum } from '@/bot/create/typed';
import { listingOf } from '@/bot/list/listings';
import { smartCopySettings } from '@/bot/orders/smartCopy';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { CancelledSince, isUnknown } from '@/change/change';
import { claim, sentNow, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type Data, dataOf, idOf, textOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { askWithBody, type Fields, given, hosts, sendChange } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { failUnsent } from '@/network/request/errors';
import { isRecord, toText } from '@/network/values';
import { splitInvestment } from './splitInvestment';

/** What the user chooses of a copy; all else is as its leader has it. */
export interface CopyChoice {
  amount: string;
  isCompounding: boolean;
  /** A gain and a loss at which it ends, both without a sign: money for copy bots, else percent. */
  takeProfit: string;
  stopLoss: string;
  /** For signals that are followed with perpetuals. */
  leverage?: number;
  /** What each strategy of a lead trader gets; without it, all is spread in proportion. */
  onceAmount?: string;
  /** Which of those that run already are copied at once; nothing where none does. */
  strategies?: readonly string[];
}

/** One order to copy a published bot, as the servers describe and execute it. */
export interface CopyOrder extends Fields {
  hm_order_type: string;
  copy_hm_order_id: string;
  amount: string;
}

const settingsOf = (type: string, choice: CopyChoice): Fields => {
  const copiedBy = listingOf(type)?.copiedBy;
  if (copiedBy === 'trader')
    return {
      follow_type: CopyBotOrderFollowType[choice.onceAmount === undefined ? 'FIX_RATIO' : 'FIX_AMOUNT'],
      once_amount: choice.onceAmount,
      sub_order_ids: choice.strategies,
      profit_stop_amount: choice.takeProfit,
      loss_stop_amount: lostSum(choice.stopLoss),
    };
  if (copiedBy !== 'signals') return {};
  return { leverage: choice.leverage?.toString(), ...smartCopySettings(choice) };
};

/** A copy of several coins is a bot for each of them. */
export const copyOrders = (
  { id, type, ratios, precision }: PublishedBot,
  choice: CopyChoice,
): CopyOrder[] => {
  const { amount } = choice;
  const parts = ratios.length ? splitInvestment(amount, ratios, precision) : [{ amount }];
  return parts.map(({ amount: part, ...coin }) => ({
    hm_order_type: type,
    copy_hm_order_id: id,
    amount: part,
    ...given({
      ...settingsOf(type, choice),
      ...('base' in coin && { base: coin.base, signal_param: coin.signal }),
    }),
  }));
};

/** How an action may be asked for. Each is a change, and sent once. */
const methods = { POST: 'post', GET: 'get', DELETE: 'delete$' } as const;
const isMethod = (name: unknown): name is keyof typeof methods =>
  typeof name === 'string' && Object.hasOwn(methods, name);

interface Described {
  method: keyof typeof methods;
  path: string;
  payload: Fields;
}

/** Only a path: what a reply names must not lead the user's token to another host. */
export const isOwnPath = (path: unknown): path is string =>
  typeof path === 'string' && /^(\/[\w-]+)+\/?$/.test(path);

/** With which request a bot is copied. It starts nothing yet: guests may ask, too. */
export const describeCopy = (order: CopyOrder): Observable<Described> => {
  const { userId, apiKey } = accountInfo.read();
  return askWithBody(
    `${hosts().kolTApi}/order_action`,
    {
      action: 'open',
      key_id: apiKey?.key_id ?? '',
      swap_key_id: 'swap_key_id',
      keyInfo: { market: apiKey?.exchange ?? '', cloudKeyId: apiKey?.key_id ?? '', ...given({ apiKey }) },
      ...order,
    },
    { authType: userId ? AuthType.Access : AuthType.None },
  ).pipe(
    map((answer) => {
      const { method, path, payload } = dataOf(answer);
      if (!isMethod(method) || !isOwnPath(path) || !isRecord(payload))
        throw { code: -1, message: $st('copy_unknown') };
      return { method, path, payload };
    }),
  );
};

/** Has the servers do what an order asks for: to start a copy, unless it names another action. */
export const executeOrder = (order: CopyOrder, once: string, note?: string): Observable<Data> =>
  describeCopy(order).pipe(
    catchError(failUnsent),
    switchMap(({ method, path, payload }) =>
      sendChange(
        `${hosts().kolTApi}${path}`,
        { ...payload, ...given({ note }) },
        { ...creationTokens(order.hm_order_type), once, method: methods[method] },
      ),
    ),
    map(dataOf),
  );

const copyOne = (order: CopyOrder, note: string | undefined, once: string): Observable<CreationResult> =>
  executeOrder(order, once, note).pipe(
    map((data) => ({
      status: 'open',
      orderId: idOf(data.hm_order_id),
      orderType: order.hm_order_type,
      orderData: data,
    })),
  );

/** How a copy of several coins went. */
export interface Copied {
  result: CreationResult;
  amount: string;
  failed: number;
  /** Of some, nobody can tell whether they were started. */
  isUnsure: boolean;
}

/** Whether a bot was started whose answer was lost. If that can't be seen either, the answer stays lost. */
const findLost = (error: unknown, sent: SentRequest, order: CopyOrder): Observable<CreationResult> =>
  timer(500).pipe(
    switchMap(() => findCreated(sent, { type: order.hm_order_type, body: order })),
    catchError(() => of(undefined)),
    switchMap((found) => {
      if (!found) return throwError(() => error);
      return of(found instanceof CancelledSince ? found.reply : found);
    }),
  );

/**
 * Copies coin after coin: one that fails stops none of the others. All ids follow from the one of the whole, so that
 * what is sent again after a lost answer starts nothing twice.
 */
export const sendCopies = (
  orders: readonly CopyOrder[],
  note: string | undefined,
  once: string,
): Observable<Copied> =>
  from(orders).pipe(
    concatMap((order, i) => {
      const { hm_order_type: type, copy_hm_order_id: hm_order_id, amount, base, signal_param } = order;
      report(`fw_sig_confirm_${type}`, { amount, coin: textOf(base), signal: signal_param });
      const id = i ? `${once}-${i}` : once;
      const sent = sentNow(id);
      return copyOne(order, note, id).pipe(
        catchError((error: unknown) =>
          isUnknown(error) ? findLost(error, sent, order) : throwError(() => error),
        ),
        tap((result) => claim(id, result)),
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
      const made = outcomes.filter((outcome) => 'result' in outcome);
      const errors = outcomes.flatMap((outcome) => ('error' in outcome ? [outcome.error] : []));
      const [first] = made;
      if (!first) return throwError(() => errors.find(isUnknown) ?? errors[0]);
      const amount = made.reduce((sum, part) => sum.plus(part.amount), new SafeDecimal(0)).toFixed();
      return of({ result: first.result, amount, failed: errors.length, isUnsure: errors.some(isUnknown) });
    }),
  );
