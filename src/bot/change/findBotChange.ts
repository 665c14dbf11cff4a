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

// The server lists transfers of funds twice:
// - The bot's history contains the request, for most bots with its id. It decides whether the request has arrived.
// - The bot's transfer records contain the result, but no request id.

/**
 * Whether a transfer request has arrived, according to the bot's history:
 *
 * - `arrived`: it contains the id of the request.
 * - `missing`: it contains such transfers, but all have the ids of other requests.
 * - `unclear`: it contains no such transfer, or one without an id.
 */
type Arrival = 'arrived' | 'missing' | 'unclear';

const arrivalOf = (
  request: SentRequest,
  { action, body: { direction, amount } }: SentChange,
  history: readonly Data[],
): Arrival => {
  const recordedIds = history
    .filter(
      (record) => record.action === action && compareValues(record.params, { direction, amount }) === 'same',
    )
    .map(({ params }) => toRecordOrEmpty(params).unique_id);
  if (recordedIds.includes(request.id)) return 'arrived';
  return recordedIds.length > 0 && recordedIds.every(Boolean) ? 'missing' : 'unclear';
};

/**
 * Marks a transfer that may come from another device, so that the app asks the user before a later attempt. Failed transfers
 * (`CancelledSince`) stay as they are: the next attempt is a new one anyway.
 */
const markAsPossible = (found: SearchResult<Data>) => {
  if (!found || found instanceof CancelledSince) return found;
  return new PossibleResult(found);
};

const findTransfer = (
  { id, orderType }: Bot,
  change: SentChange,
  request: SentRequest,
  history$: Observable<Data[]>,
) => {
  const { direction, coin, amount } = change.body;
  const result$ = transfersOf(orderType, id).pipe(
    map((transfers) =>
      findRecord(transfers, request, (transfer) => compareValues(transfer, { direction, coin, amount })),
    ),
    switchMap((transfer) => {
      if (transfer) return of(transfer);
      // The type or coin of a transfer record can differ from the request. The history has them as sent.
      return history$.pipe(map((history) => findInHistory(history, change, request)));
    }),
  );
  return history$.pipe(
    map((history) => arrivalOf(request, change, history)),
    // The history failed to load, but the transfer records may still show the transfer.
    catchError(() => of<Arrival>('unclear')),
    switchMap((arrival) => {
      if (arrival === 'missing') return of(undefined);
      return arrival === 'arrived' ? result$ : result$.pipe(map(markAsPossible));
    }),
  );
};

/** Finds the change made by a request whose response was lost, by its kind and values. Emits undefined if there is none. */
export const findBotChange = (bot: Bot, change: SentChange, request: SentRequest) => {
  const history$ = getCopyBotOrderOperationList({ orderId: bot.id, orderType: bot.orderType }).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).results)),
    // `findTransfer` can read it twice.
    shareReplay(1),
  );
  return change.action === 'transfer'
    ? findTransfer(bot, change, request, history$)
    : history$.pipe(map((history) => findInHistory(history, change, request)));
};
