import { Refusal } from '../../account/Refusal';
import { taskOf } from '../../bonuses/tasks';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import { gridAdviceFor } from '../advice';
import { publicRoute, type Question } from './authenticatedRoute';

const [base, quote] = ['BTC.PERP', 'USDT'];

/** The range of an activity that leaves nothing to choose. */
const rangeOf = ({ exchange: { market, events } }: Question) => {
  const pair = market.find(`${base}/${quote}`);
  if (!pair) throw new Refusal(-1, 'unknown pair');
  const { high, low, grid_count } = gridAdviceFor(market, pair, events.now());
  return { top: high, bottom: low, row: grid_count };
};

/** Futures grids that the exchange offers ready-made for a while, by the name of their activity. */
const activities: Record<string, (asked: Question) => object> = {
  first_grid: ({ world }) => {
    const { id, amount } = taskOf(world, 'first_grid') ?? {};
    return { ai_param_option: 'cons', quote_investment: amount, bonus_task_id: id };
  },
  // A rising and a falling grid at once.
  hedge_grid: (asked) => {
    const grid = { ...rangeOf(asked), leverage: '3', quote_investment: '150' };
    return { hm_order_type: 'future_hedge_grid', long: grid, short: grid };
  },
  hedge_advice: () => {
    const grid = { quote_investment: '150' };
    return { hm_order_type: 'future_hedge_grid', ai_param_option: 'cons', long: grid, short: grid };
  },
  ready_grid: (asked) => ({ ai_param_option: 'fix', quote_investment: '200', ...rangeOf(asked) }),
};
const notStarted = 22;

export const riskLessService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    app.get(
      '/future_grid_v4/activity/',
      publicRoute(world, (asked) => {
        const { copy_type = '' } = asked.query;
        const own = activities[copy_type];
        if (!own) throw new Refusal(notStarted, 'the activity has not started');
        const now = asked.exchange.events.now();
        return {
          hm_order_type: 'future_grid_v4',
          base,
          quote,
          trend: 'long',
          leverage: '5',
          copy_type,
          start_time: now - day,
          end_time: now + 7 * day,
          ...own(asked),
        };
      }),
    );
  },
};
