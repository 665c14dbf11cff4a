import {
  catchError,
  defaultIfEmpty,
  firstValueFrom,
  map,
  type Observable,
  of,
  switchMap,
  takeUntil,
} from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType, TransferType } from '@/base/trade/orderTypes';
import { getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import { botUrl, guardOf } from '@/bot/kinds/botPaths';
import { botQuestions } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Basis, reliesOnNothing } from '@/change/basis';
import { CancelledSince, change, type Tools } from '@/change/change';
import type { Check } from '@/change/checks';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { type Data, dataOf, recordsOf, textOf, timeOf } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { type Fields, sendChange } from '@/network/request/ask';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';
import type { TransferRequest } from './botActions';
import { BotTransferUtils, transfersOf } from './money/transferAssets';
import { checksOf } from './useChangePreview';

export type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;
export type Tell<Reply> = (end: ChangeOutcome<Reply>) => void;

/** The code under which the servers refuse what comes too late. */
const hasEnded = -2011;
/** The end of a change as its user reads it. */
export const inWords = <Reply>(end: ChangeOutcome<Reply>): ChangeOutcome<Reply> =>
  end.end === 'refused' && isRecord(end.error) && end.error.code === hasEnded
    ? { ...end, error: $st('bot_order_cancel_fail_by_order_canceled_already') }
    : end;

/** What takes one change of a bot at a time. */
export const botLockKey = ({ id }: Pick<Bot, 'id'>) => `bot/${id}`;

/** With what the keys of a bot's records begin. */
export const recordsKeyOf = (id: string) => ['botRecords', id] as const;

/**
 * Changes a running bot. What is named without a value goes along: servers keep what isn't named. So does the id, by which
 * the bot's history tells the change.
 */
export const postChange = (bot: Bot, action: string, body: Fields, once = randomId()) =>
  sendChange(
    botUrl(action === 'transfer' ? action : 'pages', bot.orderType, `${bot.id}/${action}/`),
    { ...body, unique_id: once },
    { ...guardOf(bot.orderType), once },
  );

/** It moves by itself between two tries of one change. */
const moving = 'open_price';

/** Whether a record tells of what was sent; nothing where it is silent about a part of that. */
const tells = (told: unknown, sent: unknown): boolean | undefined => {
  if (sent === undefined || told === sent) return true;
  if (told === undefined || told === null) return undefined;
  if (!isRecord(sent)) return sent !== null && sent !== '' && told !== '' && Number(told) === Number(sent);
  const parts = new Set(
    Object.entries(sent).map(([name, value]) => name === moving || tells(dataOf(told)[name], value)),
  );
  if (parts.has(false)) return false;
  return parts.has(undefined) ? undefined : true;
};

/**
 * The record of what was sent. One that doesn't tell its kind and amount proves nothing, neither that it was made nor that
 * it wasn't.
 */
const findTold = (
  records: readonly Data[],
  sent: SentRequest,
  isIt: (record: Data) => boolean | undefined,
): Data | undefined => {
  const found = findCreatedRecord(
    records.map((record): Data => ({
      id: textOf(record.transfer_id) ?? textOf(record.create_time),
      unique_id: dataOf(record.params).unique_id,
      ...record,
      create_time: timeOf(record.create_time),
      isIt: isIt(record),
    })),
    sent,
    { id: 'id', ownId: 'unique_id', time: 'create_time' },
    { isIt: true },
  );
  if (found && found.isIt === undefined && found.unique_id !== sent.id)
    throw new Error('The record does not show yet whether it belongs to the request');
  return found;
};

/** Whether a record is that of a change which came to nothing. Transfers tell their ends in records of their own. */
const hasFailed = ({ action, status }: Data) => action !== undefined && status === 'error';

/** The change that a request has made, for when its answer was lost: one of the same kind and amount. */
const findChange = ({ id, orderType }: Bot, action: string, body: Fields, sent: SentRequest) => {
  const changes = getCopyBotOrderOperationList({ orderId: id, orderType }).pipe(
    map((answer) => {
      const found = findTold(recordsOf(dataOf(answer).results), sent, ({ action: told, params }) =>
        tells({ action: told, params }, { action, params: body }),
      );
      return found && hasFailed(found) ? new CancelledSince(found) : found;
    }),
  );
  if (action !== 'transfer') return changes;
  // Its record tells how it ends. It may be called another name, or be counted in another coin.
  const { direction, coin, amount } = body;
  return transfersOf(orderType, id).pipe(
    map((records) => findTold(records, sent, (record) => tells(record, { direction, coin, amount }))),
    switchMap((found) => (found ? of(found) : changes)),
  );
};

interface Sending {
  /** Of its own; without one it goes to the newer service. */
  request?: (once: string) => Observable<unknown>;
  /**
   * It moves money at once, and stands in the bot's history whatever follows. A range can be replaced, and what waits called off.
   */
  createsRecord?: boolean;
}

export interface BotTools {
  ask: Tools['ask'];
  check: Tools['check'];
  isRefused: Tools['isRefused'];
  /** Sends a change once. */
  send: (action: string, body?: Fields, sending?: Sending) => Promise<Data>;
}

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
 * they move by themselves, so a retry would count as another change. Exclude values derived from them by `dedupeBy`.
 */
export const changeBot = <Choice, Reply>(
  bot: Bot,
  what: Kinds<BotChangeKind>,
  choice: Choice,
  basis: Basis<Choice>,
  steps: (choice: Choice, tools: BotTools) => Promise<Reply>,
  tell: Tell<Reply> = reportOutcome(),
  dedupeBy?: (choice: Choice) => unknown,
): Promise<ChangeOutcome<Reply>> =>
  change({
    lockKey: botLockKey(bot),
    what: `bot.change/${what}`,
    choice,
    basis,
    dedupeBy,
    steps: (chosen, { ask, check, isRefused, send }) =>
      steps(chosen, {
        ask,
        check,
        isRefused,
        // Some responses are empty.
        send: async (action, body = {}, { request, createsRecord } = {}) => {
          const reply = dataOf(
            await send<unknown>(
              request ?? ((once) => postChange(bot, action, body, once)),
              (sent) => findChange(bot, action, body, sent),
              { name: action, createsRecord },
            ),
          );
          if (hasFailed(reply)) throw new Error($st('fsa_auto_settle_profit_set_failed'));
          return reply;
        },
      }),
    tell: (end) => {
      for (const key of [botQuestions, checksOf(bot.id), recordsKeyOf(bot.id)]) void queries.refresh(key);
      tell(inWords(end));
    },
  });

/** What has become of money that moves after the servers have accepted it; with a reason, where they tell why it failed. */
export interface Moved {
  state: 'done' | 'failed' | 'underWay';
  reason?: string;
}

const underWay: Moved = { state: 'underWay' };

/** Waits for money that the servers have taken: where nobody can tell its end, it is under way. */
export const untilMoved = (end: Observable<Moved>): Promise<Moved> =>
  firstValueFrom(
    end.pipe(
      catchError(() => of(underWay)),
      takeUntil(userChange$),
      defaultIfEmpty(underWay),
    ),
  );

/** How a transfer ends. Records don't always call it what its request did: it is known by its id alone. */
export const endOfTransfer = ({ id, orderType }: Bot, { transfer_id }: Data): Observable<Moved> => {
  const known = textOf(transfer_id);
  if (!known) return of(underWay);
  const about = { orderType, orderId: id, transfer_id: known };
  return BotTransferUtils.queryOrderTransferRecordObservable(about).pipe(
    map(({ status, error }) =>
      status === 'success' ? { state: 'done' } : { state: 'failed', reason: textOf(error) },
    ),
  );
};

/** All other amounts travel as texts. */
const takesNumber = ({ orderType }: Bot, { type }: TransferRequest) =>
  orderType === ExchangeOrderType.gridV4FuturesHedgeGrid && type === TransferType.margin;

/**
 * Transfers money between the account and a running bot, and waits for the result. That can take minutes: `onAccepted` is called
 * as soon as the server has accepted the transfer. `limit` checks the amount before it is sent.
 */
export const transferOfBot = (
  bot: Bot,
  request: TransferRequest,
  { limit, onAccepted, tell }: { limit?: Check; onAccepted?: () => void; tell?: Tell<Moved> } = {},
): Promise<ChangeOutcome<Moved>> =>
  changeBot(
    bot,
    `transfer/${request.type}`,
    request,
    reliesOnNothing('moves the typed amount'),
    async (chosen, { check, send }) => {
      if (limit) await check(limit);
      const body = { ...chosen, ...(takesNumber(bot, chosen) && { amount: Number(chosen.amount) }) };
      const reply = await send('transfer', body, { createsRecord: true });
      onAccepted?.();
      return untilMoved(endOfTransfer(bot, reply));
    },
    tell,
  );
