// Calculates the statistics of simulated rebates.

import { utcDateText, utcDayStart } from '../../core/clock';
import { day } from '../../core/spans';
import { usdPriceOf } from '../../exchange/core';
import type { Exchange } from '../../exchange/exchange';
import { formatMoney, type Money, multiply, sumOf } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { grouped } from './grouped';
import { type Invitation, invitedBy } from './invitations';
import type { Rebate } from './rebates';
import { level, type Product, products } from './shareCodes';

/** Includes the start but not the end. */
type Period = readonly [from: number, to: number];
const always: Period = [0, Infinity];
const isWithin = ([from, to]: Period, time: number) => time >= from && time < to;

const arbitrageTypes: ReadonlySet<string> = new Set(['fsa', 'cm_fsa']);
// The type of `onChain` is never used: on-chain trades pay no rebates in the sandbox.
const types = { spot: 'SPOT', futures: 'PERPETUAL', futuresBots: 'PERPETUAL_BOT', onChain: 'SPOT' } as const;

/** Rebate type for the app's charts: "ARBITRAGE" if an arbitrage bot paid the fee, otherwise by the traded product. */
export const typeOf = ({ holdings }: Exchange, { payer, ledgerAccount, product }: Rebate): string => {
  const holding = holdings.of(payer).find((candidate) => candidate.ledgerAccount === ledgerAccount);
  return holding && arbitrageTypes.has(holding.kind.type) ? 'ARBITRAGE' : types[product];
};

/** Rebates that the user gets for the fees of invited users, the latest first. */
export const rebatesOf = ({ exchange, userId }: Pick<RequestContext, 'exchange' | 'userId'>): Rebate[] =>
  exchange.rebates.filter((rebate) => rebate.kind === 'rebate' && rebate.userId === userId).toReversed();

/** Total in US dollars. */
export const totalRebateOf = (rebates: readonly Rebate[], period = always): string =>
  formatMoney(
    sumOf(
      rebates.filter(({ time }) => isWithin(period, time)),
      ({ worth }) => worth,
    ),
  );

interface Trade {
  product: Product;
  time: number;
  /** Value in dollars at the time of the trade. */
  worth: Money;
}
/** Trades of an invited user since the invitation. */
const tradesOf = (exchange: Exchange, { userId, time: invitedAt }: Invitation): Trade[] => {
  const orders = [
    ...exchange.spot.all().map((order) => ({ ...order, product: 'spot' as const })),
    ...exchange.futures.of(userId).map((order) => ({ ...order, product: 'futures' as const })),
  ].filter((order) => order.userId === userId && order.filled > 0n);
  // Converted at the time of the trade, so that later price changes have no effect.
  const manualTrades = orders.map(({ product, pair, cost, time, lastTradeTime = time }) => ({
    product,
    time: lastTradeTime,
    worth: multiply(usdPriceOf(exchange, pair.quote, lastTradeTime), cost),
  }));
  const botTrades = exchange.holdings.of(userId).flatMap(({ history }) =>
    history.trades.map(({ pair, time, value }) => ({
      product: pair.base.endsWith('.PERP') ? ('futuresBots' as const) : ('spot' as const),
      time,
      worth: multiply(usdPriceOf(exchange, pair.quote, time), value),
    })),
  );
  return [...manualTrades, ...botTrades].filter(({ time }) => time >= invitedAt);
};

const depositsOf = ({ ledger }: Exchange, { userId }: Invitation) =>
  ledger.journal.filter(({ why, to }) => why === 'deposit' && to.startsWith(`${userId}/`));

export const hasDeposited = (exchange: Exchange, invitation: Invitation, period = always) =>
  depositsOf(exchange, invitation).some(({ time }) => isWithin(period, time));
export const hasTraded = (exchange: Exchange, invitation: Invitation, period = always) =>
  tradesOf(exchange, invitation).some(({ time }) => isWithin(period, time));

const turnoverIn = (trades: readonly Trade[], product: Product, period: Period) =>
  formatMoney(
    sumOf(
      trades.filter((trade) => trade.product === product && isWithin(period, trade.time)),
      ({ worth }) => worth,
    ),
  );

export const yesterdayOf = (now: number): Period => [utcDayStart(now) - day, utcDayStart(now)];

const rateOf = (product: Product) => Number(formatMoney(products[product].rate));

/** Summary of a user's invitations, rebates and rates. */
export const overviewOf = (context: RequestContext) => {
  const { exchange, world, userId } = context;
  const now = exchange.events.now();
  const invitations = invitedBy(world, userId);
  const trades = invitations.flatMap((invitation) => tradesOf(exchange, invitation));
  const rebates = rebatesOf(context);
  const sumsOf = (period: Period, depositPeriod = period) => ({
    rebate_total: totalRebateOf(rebates, period),
    spot_trade_total: turnoverIn(trades, 'spot', period),
    prep_trade_total: turnoverIn(trades, 'futures', period),
    prep_bot_trade_total: turnoverIn(trades, 'futuresBots', period),
    invite_count: invitations.filter(({ time }) => isWithin(period, time)).length,
    invite_deposit_count: invitations.filter((invitation) =>
      hasDeposited(exchange, invitation, depositPeriod),
    ).length,
    // Counts users once, when they pay their first fee.
    invite_rebate_count: [...grouped(rebates, ({ payer }) => payer)].filter(([, ownRebates]) =>
      isWithin(period, Math.min(...ownRebates.map(({ time }) => time))),
    ).length,
  });
  const lastMonth: Period = [now - 30 * day, Infinity];
  const levelOf = (product: Product) => ({
    current_level_data: {
      level_ration: formatMoney(products[product].rate),
      trade_total: turnoverIn(trades, product, lastMonth),
    },
  });
  return {
    basic_info: {
      current: {
        // Lifetime totals, except `invite_deposit_count`, which counts users with a deposit in the last 7 days.
        ...sumsOf(always, [now - 7 * day, Infinity]),
        invite_deposit_count_all: invitations.filter((invitation) => hasDeposited(exchange, invitation))
          .length,
      },
      yesterday: sumsOf(yesterdayOf(now)),
    },
    // "prep" stands for perpetual futures, and "trelm" for the on-chain wallet.
    rebate_level: {
      user_tag: level,
      spot: levelOf('spot'),
      prep: levelOf('futures'),
      prep_bot: levelOf('futuresBots'),
      trelm: levelOf('onChain'),
    },
    max_cashback_rate: {
      spot_rate: rateOf('spot'),
      prep_rate: rateOf('futures'),
      trelm_rate: rateOf('onChain'),
    },
  };
};

const byType = (exchange: Exchange, rebates: readonly Rebate[]) => [
  ...grouped(rebates, (rebate) => typeOf(exchange, rebate)),
];

/** Rebate totals by type. */
export const statisticsOf = (context: RequestContext) => {
  const { exchange } = context;
  const yesterday = yesterdayOf(exchange.events.now());
  const rebates = rebatesOf(context);
  const totalsOf = (groupRebates: readonly Rebate[]) => ({
    total: totalRebateOf(groupRebates),
    yesterday: totalRebateOf(groupRebates, yesterday),
  });
  const kinds = byType(exchange, rebates).map(([rebate_type, groupRebates]) => ({
    rebate_type,
    ...totalsOf(groupRebates),
  }));
  return { rebate_stat: { ...totalsOf(rebates), kinds } };
};

/** Rebates by day, the oldest first. */
export const historyOf = (context: RequestContext) => {
  // UTC dates such as "2026-01-31", both included.
  const { start_time = '', end_time = '' } = context.query;
  const matchingRebates = rebatesOf(context)
    .toReversed()
    .filter(({ time }) => utcDateText(time) >= start_time && utcDateText(time) <= end_time);
  const list = [...grouped(matchingRebates, ({ time }) => utcDateText(time))].map(([date, groupRebates]) => ({
    date,
    total: totalRebateOf(groupRebates),
    kinds: byType(context.exchange, groupRebates).map(([rebate_type, rebates]) => ({
      rebate_type,
      value: totalRebateOf(rebates),
    })),
  }));
  return { list };
};
