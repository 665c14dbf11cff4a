import { catchError, map, type Observable, of, shareReplay, switchMap } from 'rxjs';
import { getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CancelledSince, PossibleResult, type SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { compareValues, findInHistory, findRecord, type SentChange } from './findInHistory';
import { transfersOf } from './money/transferAssets';

// If the response to a change is lost, such as one that adds funds to a bot, the app can't know whether the server has made it. So
// it searches for the change in the server's records, before the user can send it again.

type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;

/**
 * What a bot's history shows about a transfer:
 *
 * - `arrived`: it contains the id of the request.
 * - `missing`: it contains such transfers, but all have the ids of other requests.
 * - `unclear`: it contains no such transfer, or one without an id.
 */
type TransferState = 'arrived' | 'missing' | 'unclear';

const transferStateIn = (
  records: readonly Data[],
  { action, body: { direction, amount } }: SentChange,
  sent: SentRequest,
): TransferState => {
  const requestIds = records
    .filter(
      (record) => record.action === action && compareValues(record.params, { direction, amount }) === 'same',
    )
    .map(({ params }) => toRecordOrEmpty(params).unique_id);
  if (requestIds.includes(sent.id)) return 'arrived';
  return requestIds.length > 0 && requestIds.every(Boolean) ? 'missing' : 'unclear';
};

/**
 * Marks a transfer that may come from another device, so that the app asks the user before a later attempt. Failed transfers
 * (`CancelledSince`) stay as they are: the next attempt is a new one anyway.
 */
const markAsPossible = (found: SearchResult<Data>) => {
  if (!found || found instanceof CancelledSince) return found;
  return new PossibleResult(found);
};

/**
 * Finds a transfer of funds into or out of a bot. The server lists it twice: the bot's transfer records contain its result, but no
 * request id. The bot's history contains the request, for most bots with its id. So the history decides whether the request has
 * arrived, and the transfer records show its result.
 */
const findTransfer = (
  { id, orderType }: Bot,
  sentChange: SentChange,
  sent: SentRequest,
  history: Observable<Data[]>,
) => {
  const { direction, coin, amount } = sentChange.body;
  const foundInHistory = history.pipe(map((records) => findInHistory(records, sentChange, sent)));
  const foundTransfer = transfersOf(orderType, id).pipe(
    map((records) =>
      findRecord(records, sent, (record) => compareValues(record, { direction, coin, amount })),
    ),
    // The type or coin of a transfer record can differ from the request. The history has them as sent.
    switchMap((found) => (found ? of(found) : foundInHistory)),
  );
  return history.pipe(
    map((records) => transferStateIn(records, sentChange, sent)),
    // The history failed to load, but the transfer records may still show the transfer.
    catchError(() => of<TransferState>('unclear')),
    switchMap((state) => {
      if (state === 'arrived') return foundTransfer;
      if (state === 'missing') return of(undefined);
      return foundTransfer.pipe(map(markAsPossible));
    }),
  );
};

/** Finds the change made by a request whose response was lost, by its kind and values. Emits undefined if there is none. */
export const findBotChange = (bot: Bot, sentChange: SentChange, sent: SentRequest) => {
  const history = getCopyBotOrderOperationList({ orderId: bot.id, orderType: bot.orderType }).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).results)),
    // `findTransfer` reads it twice: for the state of the transfer, and for its values.
    shareReplay(1),
  );
  return sentChange.action === 'transfer'
    ? findTransfer(bot, sentChange, sent, history)
    : history.pipe(map((records) => findInHistory(records, sentChange, sent)));
};
