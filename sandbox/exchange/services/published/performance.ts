// Compares the profits of published bots and their copies.

import { day } from '../../../core/spans';
import type { Holding } from '../../bots/bot';
import { chartOf, overviewOf } from '../../bots/botChart';
import type { Exchange } from '../../exchange';
import { formatMoney, money } from '../../money';
import type { PublicRequestContext } from '../authenticatedRoute';
import { maskUserId, sharedBotOf } from './publishedRecord';
import { returnsOf } from './returnsOf';

/** Profit and investment of a bot. */
const profitAndInvestmentOf = (exchange: Exchange, holding: Holding) => {
  const { total_profit, investment = '0' } = overviewOf(exchange, holding, {});
  return { profit: money(total_profit), invested: money(investment) };
};

/** Periods by their names in the response, in days. */
const periods = { seven_day: '7', thirty_day: '30', half_year: '180' };
const dollarCoins: ReadonlySet<string> = new Set(['USDT', 'USDC']);

/** Returns of a bot. `rota` is the total return, `ror` the one of a period, and `mdd` the maximum drawdown. */
export const performanceOf = (context: PublicRequestContext) => {
  const { exchange } = context;
  const bot = sharedBotOf(context);
  const { kind, pair, createTime, closeTime } = bot;
  const chart = chartOf(exchange, bot, {});
  const totalReturns = returnsOf(chart, 0);
  // Returns are relative to an investment in the quote coin. For these spot grids, if the quote coin isn't a dollar
  // coin, as in ETH/BTC, the response also contains the returns in dollars.
  const hasDollarReturns = ['gridV4', 'grid_v5'].includes(kind.type) && !dollarCoins.has(pair.quote);
  const periodReturns = Object.entries(periods).map(([name, period]) => {
    const { rate, drawdown, inDollars } = returnsOf(chartOf(exchange, bot, { period }));
    return {
      [`${name}_ror`]: rate,
      [`${name}_mdd`]: drawdown,
      ...(hasDollarReturns && { [`${name}_ror_usdt`]: inDollars }),
    };
  });
  const years = Math.max(1, ((closeTime || exchange.events.now()) - createTime) / day) / 365;
  const rate = Number(totalReturns.rate);
  return {
    // A loss is compounded, as it can't exceed the investment.
    apr: (rate < 0 ? Math.max(0, 1 + rate) ** (1 / years) - 1 : rate / years).toFixed(6),
    rota: totalReturns.rate,
    mdd: totalReturns.drawdown,
    total_income: chart.at(-1)?.total_profit,
    ...(hasDollarReturns && { rota_usdt: totalReturns.inDollars }),
    ...Object.assign({}, ...periodReturns),
  };
};

/** Copies of a bot with the highest investment or profit. */
export const rankingBy = (criterion: 'invested' | 'profit') => (context: PublicRequestContext) => ({
  list: context.exchange.holdings
    .followersOf(sharedBotOf(context).id)
    .map((copy) => ({ copy, ...profitAndInvestmentOf(context.exchange, copy) }))
    .toSorted((a, b) => Number(b[criterion] - a[criterion]))
    .slice(0, Number(context.query.limit) || 20)
    .map(({ copy, invested, profit }, i) => ({
      rank: i + 1,
      user_id: maskUserId(copy.userId),
      investment_amount: formatMoney(invested),
      profit: formatMoney(profit),
      investment_token: copy.pair.quote,
    })),
});

/** Shared lock-fund grids, whose `cate_type` is "eb", with their latest profits. */
export const lockFunds = ({ exchange }: PublicRequestContext) =>
  exchange.holdings
    .allShared()
    .filter(
      ({ request, status, share }) => request.cate_type === 'eb' && status === 'open' && !share?.isHidden,
    )
    .map((holding) => {
      const { id, kind, pair, names, share, createTime, history } = holding;
      const { profit, invested } = profitAndInvestmentOf(exchange, holding);
      return {
        hm_order_id: id,
        hm_order_type: kind.type,
        base: pair.base,
        quote: pair.quote,
        bot_name: names.bot_name,
        nickname: share?.settings.nickname,
        order_create_time: createTime,
        investment_token: pair.quote,
        investment_amount: formatMoney(invested),
        total_profit: formatMoney(profit),
        rota: returnsOf(chartOf(exchange, holding, {}), 0).rate,
        copy_count: exchange.holdings.followersOf(id).length,
        latest_profits: history.earned
          .slice(-10)
          .toReversed()
          .map(({ time, amount }) => ({ time, profit: formatMoney(amount) })),
      };
    });
