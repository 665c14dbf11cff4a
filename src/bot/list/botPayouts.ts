import { map } from 'rxjs';
import { typesWhere } from '@/bot/kinds/kinds';
import { botQueryKey } from '@/bot/live/botOrders';
import { calcGridOrderProfit as calcBotProfit } from '@/bot/profit/calcGridOrderProfit';
import { userPayoutOf } from '@/bot/profit/settledProfit';
import { paidOutOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { toNumberOrZero } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queryAllRuningBotOrders } from './listRequests';
import type { Amount } from './valueByGroups';

/**
 * Amount paid out by a running bot, as profit or from a closed side of a hedge. The balances contain the rest of its investment.
 */
const payoutOf = (bot: ExchangeOrder): Amount => {
  const { exchangeGridV4FuturesOrder: futuresGrid } = bot;
  const spotGrid = gridOf(bot);
  // Spot grids pay out profit in the quote coin, even if they count in the base coin.
  if (spotGrid) return { coin: bot.quote, amount: toNumberOrZero(spotGrid.profitWithdrawn) };
  if (futuresGrid) return { coin: bot.quote, amount: userPayoutOf(futuresGrid) };
  // The payouts of the other types don't depend on the current price.
  const totals = totalsOf(calcBotProfit(bot, undefined));
  if (!totals) return { coin: bot.quote, amount: 0 };
  // Servers can omit the field if nothing was paid out.
  return { coin: totals.coin, amount: toNumberOrZero(paidOutOf(totals) + totals.returned) };
};

/** Types whose running bots can pay out profit: grids and arbitrage bots, all of which trade a single pair. */
const payingTypes = typesWhere(
  ({ trades, isFinancial, isListedSeparately }) => trades === 'pair' && !isFinancial && !isListedSeparately,
);

/** Amounts that the running bots have paid out. */
export const botPayouts: ServerQuery<Amount[]> = {
  key: [...botQueryKey, 'paidOut'],
  queryFn: () => queryAllRuningBotOrders({ orderTypes: payingTypes }).pipe(map((bots) => bots.map(payoutOf))),
  // Valid for long, as only the user transfers funds, and each change refreshes the query.
  staleTime: 10 * minute,
};
