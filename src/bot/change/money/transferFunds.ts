import { filter, firstValueFrom, map, type Observable, take, takeUntil, timer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { adjustmentOf } from '@/bot/change/adjust/adjustmentOf';
import type { TransferRequest } from '@/bot/change/botActions';
import { changeBot, type OutcomeReporter, withoutPrecondition } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { readBot } from '@/bot/change/readBot';
import { seenStops } from '@/bot/change/stops/seenStops';
import {
  transferOfBot,
  type TransferResult,
  transferResultOf,
  waitForTransfer,
} from '@/bot/change/transferOfBot';
import { executeOrder } from '@/bot/copy/orderActions';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { kindOf } from '@/bot/kinds/kinds';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { hosts, poll, sendQuery } from '@/network/request/requests';
import type { TransferableFunds } from './TransferableFunds';
import { transferableFundsOf } from './transferableFundsOf';

// Adds money to a running bot, or withdraws it. The type of the bot decides how: spot grids get money by a change of their settings
// (`addToGrid`), recurring plans by an extra purchase (`buyOnce`), and all other bots by a transfer (`moveMoney`).

interface Transfer {
  direction: 'in' | 'out';
  /** In the quote coin. */
  amount: string;
}

interface TransferOptions {
  /** Asks for an additional confirmation before funds are added to a spot grid. Ignored for other bots. */
  confirm?: Observable<boolean>;
  /** Called when the server has accepted the transfer. */
  onAccepted: () => void;
  onOutcome: OutcomeReporter<TransferResult>;
}

/** Returns an empty text for a value that the leader hides. The server then keeps the grid's current value. */
const textOf = (value?: number) => (value ? new SafeDecimal(value).toFixed() : '');

/** Adds money to a spot grid by an adjustment. Its request contains the range, which can have moved since the form opened. */
const addToGrid = (bot: ExchangeOrder, amount: string, { confirm, onAccepted, onOutcome }: TransferOptions) =>
  changeBot(
    withoutPrecondition(bot, 'adds the typed amount'),
    'add',
    { amount },
    async (requested, { askUser, send }): Promise<TransferResult> => {
      if (confirm) await askUser(confirm);
      const latest = await firstValueFrom(readBot(bot));
      if (!latest) throw new Error($st('list_load_failed_empty'));
      const grid = runningGridOf(latest);
      const range = { top: textOf(grid?.high), bottom: textOf(grid?.low), row: textOf(grid?.number) };
      const quote_invest = requested.amount;
      // `request` sends the adjustment. The second argument is only used to find it in the bot's history after a lost response.
      await send(
        'adjust_params',
        { quote_invest },
        { request: adjustmentOf(bot, { ...range, quote_invest }), createsRecord: true },
      );
      onAccepted();
      return { state: 'done' };
    },
    onOutcome,
  );

/** Maximum wait for the result of a purchase. */
const waitLimit = 3 * minute;

/** Waits for the result of an extra purchase. Completes without one after `waitLimit`. */
const purchaseResultOf = (action_id: unknown, hm_order_id: string): Observable<TransferResult> =>
  poll(1000, () =>
    sendQuery(`${hosts().kolTApi}/enhanced_aip/transfer_info`, { action_id, hm_order_id }),
  ).pipe(
    map((response) => toRecordOrEmpty(response)),
    filter(({ status }) => status === 'finished' || status === 'failed'),
    take(1),
    takeUntil(timer(waitLimit)),
    map(({ status }) => ({ state: status === 'finished' ? 'done' : 'failed' })),
  );

/** Distribution of an added investment among the bot's coins. */
const sharesOf = (bot: ExchangeOrder) => ({ coins: transferableFundsOf(bot)?.shares });

/**
 * Makes an extra purchase for a recurring plan. Nothing is sent if another device has changed the distribution since the form
 * opened.
 */
const buyOnce = defineBotChange({
  ifUnchanged: sharesOf,
  run: (bot, amount: string, { onAccepted, onOutcome }: TransferOptions) =>
    changeBot(
      bot,
      'buy once',
      { amount },
      async (requested, { send }) => {
        const { id, orderType: hm_order_type } = bot;
        // `executeOrder` is usually called to copy a bot. With this action, the id is that of the plan itself.
        const order = { hm_order_type, copy_hm_order_id: id, amount: requested.amount, action: 'invest_in' };
        // `request` sends the purchase. The second argument is only used to find it in the bot's records after a lost response. It has
        // no coin, as these records omit it.
        const transferResponse = await send(
          'transfer',
          { direction: 'in', amount: requested.amount },
          { request: (requestId) => executeOrder(order, requestId), createsRecord: true },
        );
        onAccepted();
        // After a lost response, this is the transfer record that was found, which has a `transfer_id` instead of an `action_id`.
        return waitForTransfer(
          transferResponse.action_id
            ? purchaseResultOf(transferResponse.action_id, id)
            : transferResultOf(bot, transferResponse),
        );
      },
      onOutcome,
    ),
});

/** Moves money of all other types of bots. Nothing is sent if the returned values have changed since the form opened. */
const moveMoney = defineBotChange({
  ifUnchanged: (bot, { direction, type }: TransferRequest) => {
    if (direction === 'in') return sharesOf(bot);
    if (type === 'profit') return undefined;
    const { invested, addedMargin } = totalsOf(bot) ?? {};
    return {
      investment: invested,
      margin: type === 'margin' && (bot.exchangeFSAOrder?.paidMargin ?? addedMargin),
      ...seenStops(bot),
    };
  },
  run: transferOfBot,
});

const transferMethodOf = (bot: ExchangeOrder) => kindOf(bot.orderType)?.service.takesMoneyAs ?? 'transfer';
const transferRequestFor = (
  { quote: coin }: ExchangeOrder,
  { type }: TransferableFunds,
  transfer: Transfer,
): TransferRequest => ({
  ...transfer,
  type,
  coin,
});

/** Identifies a retry after a lost response. */
export const transferDedupeKeyOf = (bot: ExchangeOrder, funds: TransferableFunds, transfer: Transfer) =>
  transferMethodOf(bot) === 'transfer'
    ? transferRequestFor(bot, funds, transfer)
    : { amount: transfer.amount };

/** Transfers funds between the account and a running bot, and waits for the result. */
export const transferFunds = (
  bot: ExchangeOrder,
  funds: TransferableFunds,
  transfer: Transfer,
  options: TransferOptions,
) => {
  if (bot.exchangeCopyBotOrder && isFollow(bot)) {
    const changeName = transfer.direction === 'in' ? 'add' : 'reduce';
    report(`copy_bot_${changeName}_investment_confirm_click`);
  }
  const method = transferMethodOf(bot);
  // The bots of these two methods only take additions, so the direction is always "in".
  if (method === 'adjustment') return addToGrid(bot, transfer.amount, options);
  if (method === 'purchase') return buyOnce(bot, transfer.amount, options);
  return moveMoney(bot, transferRequestFor(bot, funds, transfer), options);
};
