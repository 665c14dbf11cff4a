import { forkJoin, from, map, type Observable } from 'rxjs';
import { botData } from '@/bot/card/botState';
import { typesWhere } from '@/bot/kinds/kinds';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { toNumberOrZero } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { isPurchase } from '@/spot/orders/isPurchase';
import { type BalanceGroup, botGroups, type Prices } from '@/wallet/balances/balanceRecords';
import { queryAllRuningBotOrders } from './listRequests';

export interface Amount {
  coin: string;
  amount: Numeric;
}

/** Total value in US dollars. */
export const valueIn = (prices: Prices, amounts: readonly Amount[]) =>
  SafeDecimal.sum(
    0,
    ...amounts.map(({ coin, amount }) => valueAtPrice(amount, prices[coin]?.price_in_usd ?? Number.NaN)),
  );

/** Amount that a stop-limit order reserves in the spot account. */
const reservedBy = (order: ExchangeOrder): Amount => {
  const { base, quote, exchangeSLProOrder } = order;
  const { side, quantity, amount } = exchangeSLProOrder ?? {};
  // Market purchases have a `quantity` in the quote coin, all other orders an `amount` in the base coin.
  const size = quantity || amount || Number.NaN;
  if (!isPurchase(side)) return { coin: base, amount: size };
  const limit = toNumberOrZero(botData(order).limit);
  // Market purchases have no limit.
  return { coin: quote, amount: limit > 0 ? new SafeDecimal(size).times(limit) : size };
};

/** Coins in a dual investment, which is the only type with `isDualInvestment`. */
const dualHoldingsOf = (order: ExchangeOrder): Amount[] => {
  const bot = toDualBot(order);
  return bot
    ? [
        { coin: bot.base, amount: bot.hold_base_amount ?? Number.NaN },
        { coin: bot.currency, amount: bot.hold_currency_amount ?? Number.NaN },
      ]
    : [];
};

/**
 * Differences between the server's groups of balances, such as spot, bots and earn, and what the app counts as a bot.
 * `stopLimitOrders` are in the groups of bots, but don't count as bots. `dualBots` count as bots, but are in the groups of earn
 * products.
 */
const misplacedAmounts: ServerQuery<{ stopLimitOrders: Amount[]; dualBots: Amount[] }> = {
  key: [...botQueryKey, 'strays'],
  queryFn: () =>
    forkJoin({
      stopLimitOrders: queryAllRuningBotOrders({
        orderTypes: typesWhere(({ isListedWithSpotOrders }) => isListedWithSpotOrders),
      }).pipe(map((orders) => orders.map(reservedBy))),
      dualBots: queryAllRuningBotOrders({
        orderTypes: typesWhere(({ isDualInvestment }) => isDualInvestment),
        // Dual investment bots are excluded by default.
        include_dual_auto: true,
      }).pipe(map((orders) => orders.flatMap(dualHoldingsOf))),
    }),
  staleTime: 10 * minute,
};

/**
 * Total value of all bots, calculated from the totals of their groups. For responses whose rows don't identify the bots;
 * otherwise, `botsTotal` adds up the rows.
 */
export const valueByGroups = (groups: readonly BalanceGroup[], prices: Prices): Observable<SafeDecimal> => {
  const groupTotals = groups
    .filter(({ type }) => botGroups.has(type))
    .map(({ total_in_usdt: amount = Number.NaN }) => ({ coin: 'USDT', amount }));
  return from(queries.fetch(misplacedAmounts)).pipe(
    map(({ stopLimitOrders, dualBots }) =>
      valueIn(prices, [...groupTotals, ...dualBots]).minus(valueIn(prices, stopLimitOrders)),
    ),
  );
};
