// Simulates the service for promoted futures grids.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import { taskOf } from '../../rewards/bonuses/tasks';
import { gridAdviceFor } from '../advice';
import { type PublicRequestContext, publicRoute } from './authenticatedRoute';

const [base, quote] = ['BTC.PERP', 'USDT'];

/** Currently suggested range, for promotions that preset one. `row` is the number of grids. */
const rangeOf = ({ exchange: { market, events } }: PublicRequestContext) => {
  const pair = market.find(`${base}/${quote}`);
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  const { high, low, grid_count } = gridAdviceFor(market, pair, events.now());
  return { top: high, bottom: low, row: grid_count };
};

/**
 * Futures grids with preset parameters, by promotion. For `ai_param_option` "cons", the app requests the current suggestion for a
 * low risk. Otherwise, it uses the given range and leverage.
 */
const activities: Record<string, (context: PublicRequestContext) => object> = {
  first_grid: ({ world }) => {
    const { id, amount } = taskOf(world, 'first_grid') ?? {};
    return { ai_param_option: 'cons', quote_investment: amount, bonus_task_id: id };
  },
  // A long and a short grid together.
  hedge_grid: (context) => {
    const grid = { ...rangeOf(context), leverage: '3', quote_investment: '150' };
    return { hm_order_type: 'future_hedge_grid', long: grid, short: grid };
  },
  hedge_advice: () => {
    const grid = { quote_investment: '150' };
    return { hm_order_type: 'future_hedge_grid', ai_param_option: 'cons', long: grid, short: grid };
  },
  ready_grid: (context) => ({ ai_param_option: 'fix', quote_investment: '200', ...rangeOf(context) }),
};
const notStartedCode = 22;

/** For the page of these promotions in the app, `RiskLessActivityPage`. */
export const riskLessService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    app.get(
      '/future_grid_v4/activity/',
      publicRoute(world, (context) => {
        // The name of a promotion.
        const { copy_type = '' } = context.query;
        const settingsOf = Object.hasOwn(activities, copy_type) ? activities[copy_type] : undefined;
        if (!settingsOf) throw new RejectedRequestError(notStartedCode, 'the activity has not started');
        const now = context.exchange.events.now();
        return {
          hm_order_type: 'future_grid_v4',
          base,
          quote,
          trend: 'long',
          leverage: '5',
          copy_type,
          start_time: now - day,
          end_time: now + 7 * day,
          ...settingsOf(context),
        };
      }),
    );
  },
};
