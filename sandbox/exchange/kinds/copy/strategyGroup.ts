// Creates the records of the strategies that a simulated bot runs.

import { type Holding, investedIn, isRunning, type ParentDesk } from '../../bots/bot';
import type { ExchangeCore } from '../../core';
import { formatMoney } from '../../money';

/** Record of a strategy in the bot's group: its investment, and the coins that it holds or has returned. */
const strategyToWire = ({ ledger, priceOf }: ExchangeCore, strategy: Holding, endTime?: number) => {
  const { id, ledgerAccount, pair, createTime, returned } = strategy;
  return {
    // Once the whole bot has ended, `endTime` is set.
    ...(endTime && { stop_run_price: formatMoney(priceOf(pair, endTime)) }),
    hm_order_id: id,
    quote: pair.quote,
    start_time: createTime,
    order_status: isRunning(strategy) ? 'open' : 'closed',
    quote_type_investment: formatMoney(investedIn(strategy)),
    current_portfolio_list: (returned ?? ledger.coinsOf(ledgerAccount)).map(([base, amount]) => ({
      base,
      amount: formatMoney(amount),
    })),
    position_list: [],
  };
};

/** Record of all strategies of a bot. `endTime` is set once the bot has ended. */
export const strategyGroupOf = (
  { id, core, pair, parts, invested }: ParentDesk,
  createTime: number,
  endTime?: number,
) => {
  const strategies = parts.map((part) => strategyToWire(core, part, endTime));
  return {
    group_id: id,
    quote_type: pair.quote,
    state: endTime ? 'closed' : 'running',
    create_time: createTime,
    order_nums: parts.length,
    quote_type_investment: formatMoney(invested()),
    group_sub_types: [...new Set(parts.map(({ kind }) => kind.type))],
    group_sub_order_types: parts.map(({ id: hm_order_id, kind }) => ({
      hm_order_id,
      hm_order_type: kind.type,
    })),
    sub_order_list: strategies,
    current_portfolio_list: strategies.flatMap((strategy) => strategy.current_portfolio_list),
    position_list: [],
  };
};
