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

/** Amount that a running bot has paid out to the user so far, as profit or from a closed side of a hedge. */
const payoutOf = (bot: ExchangeOrder): Amount => {
  const { exchangeGridV4FuturesOrder: futuresGrid } = bot;
  const spotGrid = gridOf(bot);
  // Spot grids pay out profit in the quote coin, even if they count in the base coin.
  if (spotGrid) return { coin: bot.quote, amount: toNumberOrZero(spotGrid.profitWithdrawn) };
  if (futuresGrid) return { coin: bot.quote, amount: userPayoutOf(futuresGrid) };
  // The payouts of the other types don't depend on the current price.
  const totals = totalsOf(calcBotProfit(bot, undefined));
  if (!totals) return { coin: bot.quote, amount: 0 };
  const paidOut = paidOutOf(totals) + totals.returned;
  // `NaN` if the server omits one of these amounts. The bot then counts as one without payouts.
  return { coin: totals.coin, amount: toNumberOrZero(paidOut) };
};

/**
 * Grids and arbitrage bots pay out profit while they run, and all trade a single pair. The list also contains other types with a single
 * pair. They have no payouts, so they count as 0.
 */
const requestedTypes = typesWhere(
  ({ pairSource, isDualInvestment, isListedWithSpotOrders }) =>
    pairSource === 'pair' && !isDualInvestment && !isListedWithSpotOrders,
);

/**
 * Amounts that the running bots have paid out. In the user's balances, the server subtracts them from the investments in bots. The
 * total of all bots adds them again, to show what the user has invested.
 */
export const botPayouts: ServerQuery<Amount[]> = {
  key: [...botQueryKey, 'paidOut'],
  queryFn: () =>
    queryAllRuningBotOrders({ orderTypes: requestedTypes }).pipe(map((bots) => bots.map(payoutOf))),
  // Valid for long, as only the user transfers funds, and each change refreshes the query.
  staleTime: 10 * minute,
};
