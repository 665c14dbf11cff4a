import {
  catchError,
  defaultIfEmpty,
  firstValueFrom,
  map,
  type Observable,
  of,
  shareReplay,
  switchMap,
  takeUntil,
} from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType, TransferType } from '@/base/trade/orderTypes';
import { getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import { isPaidByAccount } from '@/bot/isPaidByAccount';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CancelledSince, change, type ChangeTools, PossibleResult } from '@/change/change';
import type { Check } from '@/change/checks';
import { noPrecondition, type Precondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { withoutTopUp } from '@/change/withoutTopUp';
import {
  type Data,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { type Fields, sendChange } from '@/network/request/requests';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';
import type { TransferRequest } from './botActions';
import { BotTransferUtils, transfersOf } from './money/transferAssets';
import { previewKeyOf } from './useChangePreview';

export type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;
/** A bot whose change is only sent under a condition, see `defineBotChange`. */
export interface CheckedBot extends Bot {
  precondition: Precondition;
}
/** For changes that no change elsewhere can make wrong. State why, for readers of the code. */
export const unchecked = (bot: Bot, reason: string) => ({ ...bot, precondition: noPrecondition(reason) });
export type OutcomeReporter<Result> = (outcome: ChangeOutcome<Result>) => void;

/** Error code of changes to bots that have already closed. */
export const closedCode = -2011;
/** Replaces that error by a readable text. */
export const withReadableError = <Result>(outcome: ChangeOutcome<Result>): ChangeOutcome<Result> =>
  outcome.status === 'rejected' && isRecord(outcome.error) && outcome.error.code === closedCode
    ? { ...outcome, error: $st('bot_order_cancel_fail_by_order_canceled_already') }
    : outcome;

/** Offers no deposit for a missing balance if the money of the bot isn't the account's. */
export const withPossibleTopUp = <Result>(
  id: string,
  outcome: ChangeOutcome<Result>,
): ChangeOutcome<Result> => {
  const order = botOrders.get(id);
  return !order || isPaidByAccount(order.quote, order.copy_bot_order_id)
    ? outcome
    : withoutTopUp(outcome, $st('not_enough_balance'));
};

/** Allows one change of a bot at a time. */
export const botLockKey = ({ id }: Pick<Bot, 'id'>) => `bot/${id}`;

/** Prefix of the cache keys for a bot's records. */
export const recordsKeyOf = (id: string) => ['botRecords', id] as const;

/**
 * Changes a running bot. Send cleared fields, too, as servers keep the old values of omitted ones. The request id is also sent in
 * the body, as the bot's history identifies changes by it. `botUrl` selects the newer service for "pages". For transfers, the
 * service depends on the bot type.
 */
export const postChange = (bot: Bot, action: string, body: Fields, requestId = randomId()) =>
  sendChange(
    botUrl(action === 'transfer' ? action : 'pages', bot.orderType, `${bot.id}/${action}/`),
    { ...body, unique_id: requestId },
    { ...extraCredentialsOf(bot.orderType), once: requestId },
  );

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

/** Finds the record of a request. Throws if a record may belong to it, but lacks the values to prove it. */
const findRecord = (
  records: readonly Data[],
  sent: SentRequest,
  matches: (record: Data) => boolean | undefined,
): Data | undefined => {
  const found = findCreatedRecord(
    records.map((record): Data => ({
      // Records of changes have no id of their own, so their time identifies them.
      id: toOptionalText(record.transfer_id) ?? toOptionalText(record.create_time),
      unique_id: toRecordOrEmpty(record.params).unique_id,
      ...record,
      create_time: toTimestamp(record.create_time),
      matches: matches(record),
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
const hasFailed = ({ action, status }: Data) => action !== undefined && status === 'error';

/** Actions that only set a value, so that sending them twice does no harm. Others can set `isSetting` when they are sent. */
const settingActions: ReadonlySet<string> = new Set(['leverage', 'pause', 'resume', 'trigger_price']);

/** Finds the change made by a request whose response was lost, by its kind and amount. */
const findChange = (
  { id, orderType }: Bot,
  { action, body, isSetting }: { action: string; body: Fields; isSetting: boolean },
  sent: SentRequest,
) => {
  const history = getCopyBotOrderOperationList({ orderId: id, orderType }).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).results)),
    // Transfers look into it twice.
    shareReplay(1),
  );
  const changes = history.pipe(
    map((records) => {
      const found = findRecord(records, sent, ({ action: recorded, params }) =>
        matchesRequest({ action: recorded, params }, { action, params: body }),
      );
      if (!found) return undefined;
      // Another device can have replaced the setting: the user then wants it again. Any later change counts, as sending a setting
      // twice does no harm.
      const isReplaced =
        isSetting &&
        records.some(({ create_time }) => toTimestamp(create_time) > toTimestamp(found.create_time));
      // With `CancelledSince`, the user's next attempt is sent as a new request.
      return isReplaced || hasFailed(found) ? new CancelledSince(found) : found;
    }),
  );
  if (action !== 'transfer') return changes;
  const { direction, coin, amount } = body;
  // The transfer record has the result, but its type or coin can differ from the request. If so, search the bot's changes.
  const transfers = transfersOf(orderType, id).pipe(
    map((records) =>
      findRecord(records, sent, (record) => matchesRequest(record, { direction, coin, amount })),
    ),
    switchMap((found) => (found ? of(found) : changes)),
  );
  // Transfer records contain no request id, but most bots have it in their history.
  return history.pipe(
    map((records) =>
      records
        .filter((record) => record.action === action && matchesRequest(record.params, { direction, amount }))
        .map(({ params }) => toRecordOrEmpty(params).unique_id),
    ),
    catchError(() => of<unknown[]>([])),
    switchMap((requestIds) => {
      if (requestIds.includes(sent.id)) return transfers;
      // The history has only transfers of other requests, so this one hasn't arrived.
      if (requestIds.length > 0 && requestIds.every(Boolean)) return of(undefined);
      // Without request ids, the transfer that was found may be one of another device.
      return transfers.pipe(
        map((found) => (!found || found instanceof CancelledSince ? found : new PossibleResult(found))),
      );
    }),
  );
};

interface SendOptions {
  /** Sends the change. Default: `postChange`. */
  request?: (requestId: string) => Observable<unknown>;
  /**
   * The change moves funds immediately and always appears in the bot's history. Not set for changes that can be replaced or
   * cancelled.
   */
  createsRecord?: boolean;
  /** The change only sets values, so that sending it twice does no harm. Default: true for `settingActions`. */
  isSetting?: boolean;
  /** The step that follows, see `ChangeRequestOptions`. */
  followUp?: FollowUp;
}

export interface BotTools {
  askUser: ChangeTools['askUser'];
  check: ChangeTools['check'];
  isOnlySearching: ChangeTools['isOnlySearching'];
  /**
   * Sends a change. If the user repeats it after a lost response, the bot's history decides whether it is sent again.
   * `action`: the change's name in the history and, unless `request` is set, in the URL.
   */
  send: (action: string, body?: Fields, sending?: SendOptions) => Promise<Data>;
}

/**
 * `condition` is the trigger price, `range` the price range of a spot grid, and `adjust` the range or funds of a futures grid.
 * Funds are added by `add` to spot grids, by `buy once` to recurring plans, and by `transfer` to other bots. Don't rename kinds:
 * pending requests are stored with them.
 */
export type BotChangeKind =
  | 'add'
  | 'adjust'
  | 'buy once'
  | 'cancel triggers'
  | 'close position'
  | 'condition'
  | 'leverage'
  | 'openRound'
  | 'pause'
  | 'range'
  | 'reduce'
  | 'reinvest'
  | 'start'
  | 'stop-loss'
  | 'stop-profit'
  | 'transfer';
/** A kind, with a suffix where it has several variants: `transfer/margin`. */
export type Kinds<Kind extends string> = Kind | `${Kind}/${string}`;

/**
 * Changes a running bot: one change at a time, each request sent once and found again by its id. Leave prices out of the choice:
 * they move by themselves, so a retry would count as another change. If the choice has values derived from prices, `dedupeBy`
 * returns it without them.
 */
export const changeBot = <Choice, Result>(
  bot: CheckedBot,
  changeKind: Kinds<BotChangeKind>,
  choice: Choice,
  steps: (choice: Choice, tools: BotTools) => Promise<Result>,
  reportResult: OutcomeReporter<Result> = reportOutcome(),
  dedupeBy?: (choice: Choice) => unknown,
): Promise<ChangeOutcome<Result>> =>
  change({
    lockKey: botLockKey(bot),
    kind: `bot.change/${changeKind}`,
    choice,
    precondition: bot.precondition,
    dedupeBy,
    steps: (requested, { askUser, check, isOnlySearching, send }) =>
      steps(requested, {
        askUser,
        check,
        isOnlySearching,
        send: async (
          action,
          body = {},
          { request, createsRecord, isSetting = settingActions.has(action), followUp } = {},
        ) => {
          // Some responses are empty.
          const changeResponse = toRecordOrEmpty(
            await send<unknown>(
              request ?? ((requestId) => postChange(bot, action, body, requestId)),
              (sent) => findChange(bot, { action, body, isSetting }, sent),
              { name: action, createsRecord, followUp },
            ),
          );
          // Despite its id, the text fits all changes.
          if (hasFailed(changeResponse)) throw new Error($st('fsa_auto_settle_profit_set_failed'));
          return changeResponse;
        },
      }),
    onOutcome: (outcome) => {
      for (const key of [botQueryKey, previewKeyOf(bot.id), recordsKeyOf(bot.id)]) void queries.refresh(key);
      reportResult(withPossibleTopUp(bot.id, withReadableError(outcome)));
    },
  });

/** Result of a transfer that the server has accepted. `reason`: text of a failure, if known. */
export interface TransferResult {
  state: 'done' | 'failed' | 'underWay';
  reason?: string;
}

const pendingTransfer: TransferResult = { state: 'underWay' };

/** Waits for the result of a transfer. If it can't be determined, the transfer counts as pending. */
export const waitForTransfer = (result: Observable<TransferResult>): Promise<TransferResult> =>
  firstValueFrom(
    result.pipe(
      catchError(() => of(pendingTransfer)),
      takeUntil(userChange$),
      defaultIfEmpty(pendingTransfer),
    ),
  );

/** Waits for the final record of a transfer. It is found by its id only: records can have another type than the request. */
export const transferResultOf = (
  { id, orderType }: Bot,
  { transfer_id }: Data,
): Observable<TransferResult> => {
  const transferId = toOptionalText(transfer_id);
  if (!transferId) return of(pendingTransfer);
  const query = { orderType, orderId: id, transfer_id: transferId };
  return BotTransferUtils.queryOrderTransferRecordObservable(query).pipe(
    map(({ status, error }) =>
      status === 'success' ? { state: 'done' } : { state: 'failed', reason: toOptionalText(error) },
    ),
  );
};

/** The server expects a number as the margin of a hedge. All other amounts are sent as texts. */
const expectsNumber = ({ orderType }: Bot, { type }: TransferRequest) =>
  orderType === ExchangeOrderType.gridV4FuturesHedgeGrid && type === TransferType.margin;

/**
 * Transfers money between the account and a running bot, and waits for the result. That can take minutes: `onAccepted` is called
 * as soon as the server has accepted the transfer. `limit` checks the amount before it is sent. Pass a `CheckedBot` if the user
 * confirms more than the amount, such as the displayed liquidation price.
 */
export const transferOfBot = (
  bot: Bot & Partial<CheckedBot>,
  request: TransferRequest,
  {
    limit,
    onAccepted,
    onOutcome,
  }: {
    limit?: Check;
    onAccepted?: () => void;
    onOutcome?: OutcomeReporter<TransferResult>;
  } = {},
): Promise<ChangeOutcome<TransferResult>> =>
  changeBot(
    { precondition: noPrecondition('moves the typed amount'), ...bot },
    `transfer/${request.type}`,
    request,
    async (requested, { check, send }) => {
      if (limit) await check(limit);
      const body = {
        ...requested,
        ...(expectsNumber(bot, requested) && { amount: Number(requested.amount) }),
      };
      const changeResponse = await send('transfer', body, { createsRecord: true });
      onAccepted?.();
      return waitForTransfer(transferResultOf(bot, changeResponse));
    },
    onOutcome,
  );
