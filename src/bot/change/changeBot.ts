import { catchError, defaultIfEmpty, firstValueFrom, map, type Observable, of, takeUntil } from 'rxjs';
import { change, type Tools } from '@/component/change/change';
import { findSent, type Sent } from '@/component/change/findSent';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { ExchangeOrderType, TransferType } from '@/base/trade/orderTypes';
import { queries } from '@/network/query/queries';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/randomId';
import type { TransferRequest } from '@/trade_api/bots/botActions';
import { botUrl, guardOf } from '@/trade_api/bots/botPaths';
import { getCopyBotOrderOperationList } from '@/trade_api/bots/botRecords';
import { botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { type Fields, given, sendChange } from '@/trade_api/requests';
import { BotTransferUtils } from '@/trade_api/bots/transferAssets';
import { checksOf } from './useCheck';

export type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;
export type Tell<Reply> = (end: End<Reply>) => void;

/** What takes one change of a bot at a time. */
export const botInWork = ({ id }: Pick<Bot, 'id'>) => `bot/${id}`;

/** With what the keys of a bot's records begin. */
export const recordsKeyOf = (id: string) => ['botRecords', id] as const;

/** Changes a running bot. The id also goes along as a parameter of the change, by which the bot's history tells it. */
export const postChange = (bot: Bot, action: string, body: Fields, once = randomId()) =>
  sendChange<Data>(
    botUrl(action === 'transfer' ? action : 'pages', bot.orderType, `${bot.id}/${action}/`),
    { ...given(body), unique_id: once },
    { ...guardOf(bot.orderType), once },
  );

/**
 * The change that a request has made: for when its answer was lost. A bot takes one at a time, so whatever its user has done
 * since is that one. Its history names no ids: times stand for them.
 */
const findChange = ({ id, orderType }: Bot, sent: Sent): Observable<Data | undefined> =>
  getCopyBotOrderOperationList({ orderId: id, orderType }).pipe(
    map(({ results }) =>
      findSent(
        recordsOf(results).map((record): Data => ({
          unique_id: isRecord(record.params) && record.params.unique_id,
          ...record,
        })),
        sent,
        { id: 'create_time', ownId: 'unique_id', time: 'create_time' },
        {},
      ),
    ),
  );

export interface BotTools {
  ask: Tools['ask'];
  send: (request: (once: string) => Observable<Data>) => Promise<Data>;
}

/**
 * The road of all changes of a running bot: one at a time, each request sent once and found again by its id. Prices don't
 * belong into the choice: they move by themselves, and the next tap would pass for another change.
 */
export const changeBot = <Choice, Reply>(
  bot: Bot,
  what: string,
  choice: Choice,
  steps: (choice: Choice, tools: BotTools) => Promise<Reply>,
  tell: Tell<Reply> = tellEnd(),
): Promise<End<Reply>> =>
  change({
    thing: botInWork(bot),
    what,
    choice,
    steps: (chosen, { ask, send }) =>
      steps(chosen, { ask, send: (request) => send(request, (sent) => findChange(bot, sent)) }),
    tell: (end) => {
      for (const key of [botQuestions, checksOf(bot.id), recordsKeyOf(bot.id)]) void queries.refresh(key);
      tell(end);
    },
  });

/** What has become of money that moves after the servers have accepted it. */
export type Moved = 'done' | 'failed' | 'underWay';

/** Records don't always call a transfer what its request did: it is known by its id alone. */
const endOfTransfer = ({ id, orderType }: Bot, transfer_id: string | undefined): Promise<Moved> => {
  // It was found among the changes that have been made.
  if (!transfer_id) return Promise.resolve('done');
  const waiting = BotTransferUtils.queryOrderTransferRecordObservable({
    orderType,
    orderId: id,
    transfer_id,
  }).pipe(
    map(({ status }): Moved => (status === 'success' ? 'done' : 'failed')),
    catchError(() => of<Moved>('underWay')),
    takeUntil(userChange$),
    defaultIfEmpty<Moved, Moved>('underWay'),
  );
  return firstValueFrom(waiting);
};

/** All other amounts travel as texts. */
const takesNumber = ({ orderType }: Bot, { type }: TransferRequest) =>
  orderType === ExchangeOrderType.gridV4FuturesHedgeGrid && type === TransferType.margin;

/**
 * Moves money into or out of a running bot, and waits until it has arrived, or has failed. That can take minutes:
 * `onAccepted` tells that the servers have taken it.
 */
export const transferOfBot = (
  bot: Bot,
  request: TransferRequest,
  { onAccepted, tell }: { onAccepted?: () => void; tell?: Tell<Moved> } = {},
): Promise<End<Moved>> =>
  changeBot(
    bot,
    `transfer/${request.type}`,
    request,
    async (chosen, { send }) => {
      const body = { ...chosen, ...(takesNumber(bot, chosen) && { amount: Number(chosen.amount) }) };
      const reply = await send((once) => postChange(bot, 'transfer', body, once));
      onAccepted?.();
      return endOfTransfer(bot, textOf(reply.transfer_id));
    },
    tell,
  );
