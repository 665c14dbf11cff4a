import { catchError, map, type Observable, of, shareReplay, switchMap } from 'rxjs';
import { getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CancelledSince, PossibleResult } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import {
  type Data,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { transfersOf } from './money/transferAssets';

// If the response to a change is lost, such as one that adds funds to a bot, the app can't know whether the server has made it. So
// it searches for the change in the bot's history, before the user can send it again.

/** Price at the time of the request. Ignored when comparing records, as a retry sends the latest price. */
const ignoredField = 'open_price';

/** Whether a record matches a request. Undefined if the record lacks some of the values. */
const matchesRequest = (recorded: unknown, sent: unknown): boolean | undefined => {
  if (sent === undefined || recorded === sent) return true;
  if (recorded === undefined || recorded === null) return undefined;
  // Numbers can have another format: "5.0" matches 5.
  if (!isRecord(sent))
    return sent !== null && sent !== '' && recorded !== '' && Number(recorded) === Number(sent);
  const fieldResults = new Set(
    Object.entries(sent).map(
      ([name, value]) => name === ignoredField || matchesRequest(toRecordOrEmpty(recorded)[name], value),
    ),
  );
  if (fieldResults.has(false)) return false;
  return fieldResults.has(undefined) ? undefined : true;
};

/**
 * Finds the record of a request. `compare` returns whether a record matches it, or undefined if values are missing. Throws if the
 * only record that may belong to the request lacks the values to prove it.
 */
const findRecord = (
  records: readonly Data[],
  sent: SentRequest,
  compare: (record: Data) => boolean | undefined,
): Data | undefined => {
  const found = findCreatedRecord(
    records.map((record): Data => ({
      // Records of changes have no id of their own, so their time identifies them.
      id: toOptionalText(record.transfer_id) ?? toOptionalText(record.create_time),
      unique_id: toRecordOrEmpty(record.params).unique_id,
      ...record,
      create_time: toTimestamp(record.create_time),
      matches: compare(record),
    })),
    sent,
    { id: 'id', requestId: 'unique_id', time: 'create_time' },
    { matches: true },
  );
  // `findCreatedRecord` ignores missing values, so it also accepts an undefined `matches`. Only the request id is proof then.
  if (found && found.matches === undefined && found.unique_id !== sent.id)
    throw new Error('The record does not show yet whether it belongs to the request');
  return found;
};

/** Whether a record describes a failed change. The results of transfers are in separate records. */
export const hasFailed = ({ action, status }: Data) => action !== undefined && status === 'error';

interface SentChange {
  action: string;
  body: Fields;
  /** The change only sets values, so that sending it twice does no harm. */
  isSetting: boolean;
}

/** Finds a change in the records of the bot's changes. */
const findInHistory = (
  records: readonly Data[],
  { action, body, isSetting }: SentChange,
  sent: SentRequest,
) => {
  const found = findRecord(records, sent, ({ action: recorded, params }) =>
    matchesRequest({ action: recorded, params }, { action, params: body }),
  );
  if (!found) return undefined;
  // Another device can have replaced the setting: the user then wants it again. Any later change counts, as sending a setting
  // twice does no harm.
  const isReplaced =
    isSetting && records.some(({ create_time }) => toTimestamp(create_time) > toTimestamp(found.create_time));
  // `CancelledSince`: the request did arrive, but has no effect any more, so the user's next attempt is sent as a new one.
  return isReplaced || hasFailed(found) ? new CancelledSince(found) : found;
};

type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;

/**
 * Finds a transfer of funds into or out of a bot. The server lists it twice. The bot's transfer records contain the result, but no
 * request id. The `history` of the bot's changes contains the request, for most bots with its id. So the history decides whether
 * the request has arrived, and the transfer records show its result.
 */
const findTransfer = (
  { id, orderType }: Bot,
  sentChange: SentChange,
  sent: SentRequest,
  history: Observable<Data[]>,
) => {
  const { action, body } = sentChange;
  const { direction, coin, amount } = body;
  /** Ids of all requests for such a transfer. Undefined ones if the bot's history lacks ids, empty if it failed to load. */
  const requestIdsInHistory = history.pipe(
    map((records) =>
      records
        .filter((record) => record.action === action && matchesRequest(record.params, { direction, amount }))
        .map(({ params }) => toRecordOrEmpty(params).unique_id),
    ),
    catchError(() => of<unknown[]>([])),
  );
  const foundTransfer = transfersOf(orderType, id).pipe(
    map((records) =>
      findRecord(records, sent, (record) => matchesRequest(record, { direction, coin, amount })),
    ),
    // The type or coin of a transfer record can differ from the request. The history has them as sent.
    switchMap((found) =>
      found ? of(found) : history.pipe(map((records) => findInHistory(records, sentChange, sent))),
    ),
  );
  return requestIdsInHistory.pipe(
    switchMap((requestIds) => {
      if (requestIds.includes(sent.id)) return foundTransfer;
      // The history contains such transfers, but each has the id of another request. So this one hasn't arrived.
      if (requestIds.length > 0 && requestIds.every(Boolean)) return of(undefined);
      // The history contains no such transfer, or lacks ids. A transfer that is found now may come from another device. With
      // `PossibleResult`, the app asks the user before a later attempt.
      return foundTransfer.pipe(
        map((found) => (!found || found instanceof CancelledSince ? found : new PossibleResult(found))),
      );
    }),
  );
};

/** Finds the change made by a request whose response was lost, by its kind and amount. */
export const findBotChange = (bot: Bot, sentChange: SentChange, sent: SentRequest) => {
  const history = getCopyBotOrderOperationList({ orderId: bot.id, orderType: bot.orderType }).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).results)),
    // `findTransfer` reads it twice.
    shareReplay(1),
  );
  return sentChange.action === 'transfer'
    ? findTransfer(bot, sentChange, sent, history)
    : history.pipe(map((records) => findInHistory(records, sentChange, sent)));
};
