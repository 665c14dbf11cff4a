import { $st } from '@/base/texts/translate';
import { listingOf } from '@/bot/list/listings';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';

// Which bots users can put into a group.

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('earn'));

/** Groups can't contain other groups, nor copies of lead traders. */
export const canBeGrouped = ({ orderType }: ExchangeOrder): boolean => listingOf(orderType)?.joins !== 'none';

/** Reason why a bot can't join a group, although bots of its type usually can. Undefined if it can. */
export const groupProblem = (bot: ExchangeOrder): string | undefined => {
  const dual = toDualBot(bot);
  // A group's profit leaves out products in other coins, so their investment would appear as a loss.
  if (dual && !dollars.has(dual.currency)) return $st('no_support_bb_cycle_order');
  // Bots of some types can only join if they trade in USDT.
  return listingOf(bot.orderType)?.joins === 'inDollars' && bot.quote !== 'USDT'
    ? $st('no_support_bb_enhanced_aip_order')
    : undefined;
};
