import { filter, firstValueFrom, map, type Observable, take, takeUntil, timer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { adjustmentOf } from '@/bot/change/adjust/adjustmentOf';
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
import { executeOrder as executeBotAction } from '@/bot/copy/orderActions';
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
import type { TransferRequest } from './fundRequests';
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
      // Not sent, as `request` has its own body. After a lost response, the app searches the bot's history for these values.
      const valuesInHistory = { quote_invest };
      await send('adjust_params', valuesInHistory, {
        request: adjustmentOf(bot, { ...range, quote_invest }),
        createsRecord: true,
      });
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
        // Despite its name, `copy_hm_order_id` is the id of the plan itself: nothing is copied.
        const purchase = {
          action: 'invest_in',
          hm_order_type,
          copy_hm_order_id: id,
          amount: requested.amount,
        };
        // Not sent, as in `addToGrid`. Without the coin, which the records of purchases omit.
        const valuesInHistory = { direction: 'in', amount: requested.amount };
        const responseOrRecord = await send('transfer', valuesInHistory, {
          request: (requestId) => executeBotAction(purchase, requestId),
          createsRecord: true,
        });
        onAccepted();
        // The response contains an `action_id`. After a lost response, this is the record that was found instead. It has none.
        const { action_id } = responseOrRecord;
        return waitForTransfer(
          action_id ? purchaseResultOf(action_id, id) : transferResultOf(bot, responseOrRecord),
        );
      },
      onOutcome,
    ),
});

/** Margin that the user has paid. The totals of arbitrages omit it, so theirs comes from the record. */
const marginOf = (bot: ExchangeOrder) => bot.exchangeFSAOrder?.paidMargin ?? totalsOf(bot)?.addedMargin;

/** Moves money of all other types of bots. */
const moveMoney = defineBotChange({
  // Returns the values by which the user has decided. If another device has changed one of them since the form opened, nothing is
  // sent.
  ifUnchanged: (bot, { direction, type }: TransferRequest) => {
    if (direction === 'in') return sharesOf(bot);
    // The typed amount of profit is paid out, whatever else has changed.
    if (type === 'profit') return undefined;
    return {
      investment: totalsOf(bot)?.invested,
      // Only withdrawals of margin depend on it.
      margin: type === 'margin' && marginOf(bot),
      // With less money in the bot, its profit or loss in percent is higher, and can reach a stop.
      ...seenStops(bot),
    };
  },
  run: transferOfBot,
});

const transferMethodOf = (bot: ExchangeOrder) => kindOf(bot.orderType)?.service.addsFundsBy ?? 'transfer';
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
