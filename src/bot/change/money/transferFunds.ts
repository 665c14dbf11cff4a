import { defineBotChange } from '@/bot/change/defineBotChange';
import { seenStops } from '@/bot/change/stops/seenStops';
import { transferOfBot } from '@/bot/change/transferOfBot';
import { kindOf } from '@/bot/kinds/kinds';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { report } from '@/network/report/analytics';
import { addToGrid } from './addToGrid';
import { buyOnce } from './buyOnce';
import type { TransferRequest } from './fundRequests';
import type { TransferableFunds } from './TransferableFunds';
import { transferableFundsOf } from './transferableFundsOf';
import type { TransferOptions } from './TransferOptions';

// Adds money to a running bot, or withdraws it. The type of the bot decides how: spot grids get money by a change of their settings
// (`addToGrid`), recurring plans by an extra purchase (`buyOnce`), and all other bots by a transfer (`moveMoney`).

interface Transfer {
  direction: 'in' | 'out';
  /** In the quote coin. */
  amount: string;
}

/** Margin that the user has paid. The totals of arbitrages omit it, so theirs comes from the record. */
const marginOf = (bot: ExchangeOrder) => bot.exchangeFSAOrder?.paidMargin ?? totalsOf(bot)?.addedMargin;

/** Transfers money into or out of all other types of bots. */
const moveMoney = defineBotChange({
  // Returns the values by which the user has decided. If another device has changed one of them since the form opened, nothing is
  // sent.
  ifUnchanged: (bot, { direction, type }: TransferRequest) => {
    // Additions are distributed among the bot's coins.
    if (direction === 'in') return { coins: transferableFundsOf(bot)?.shares };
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
