import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { perWorld } from '../../user/perWorld';
import { gridAdviceFor } from '../advice';
import type { Exchange } from '../exchange';
import { grantBonus, gridOfBonus } from './bonuses';
import { type Asked, forAnybody, forTrader, once } from './forTrader';

const day = 86_400_000;
const [base, quote] = ['BTC.PERP', 'USDT'];

/** For the task of an activity, a user gets one bonus. */
const task = { id: 'first_grid', amount: '100', description: 'For your first futures grid' };
const granted = perWorld(() => new Map<string, string>());

/** The range of an activity that leaves nothing to choose. */
const rangeOf = ({ market, events }: Exchange) => {
  const pair = market.find(`${base}/${quote}`);
  if (!pair) throw new Refusal(-1, 'unknown pair');
  const { high, low, grid_count } = gridAdviceFor(market, pair, events.now());
  return { top: high, bottom: low, row: grid_count };
};

/** Futures grids that the exchange offers ready-made for a while, by the name of their activity. */
const activities: Record<string, (exchange: Exchange) => object> = {
  first_grid: () => ({ ai_param_option: 'cons', quote_investment: task.amount, bonus_task_id: task.id }),
  // A rising and a falling grid at once.
  hedge_grid: (exchange) => {
    const grid = { ...rangeOf(exchange), leverage: '3', quote_investment: '150' };
    return { hm_order_type: 'future_hedge_grid', long: grid, short: grid };
  },
  hedge_advice: () => {
    const grid = { quote_investment: '150' };
    return { hm_order_type: 'future_hedge_grid', ai_param_option: 'cons', long: grid, short: grid };
  },
  ready_grid: (exchange) => ({ ai_param_option: 'fix', quote_investment: '200', ...rangeOf(exchange) }),
};
const notStarted = 22;

const refusal = (reasons: object) => ({
  register_success: false,
  collect_success: false,
  failed_info: reasons,
});

const collect = (asked: Asked) =>
  once(asked, asked.params, () => {
    const { world, userId, params } = asked;
    const known = granted(world).get(userId);
    if (params.task !== task.id) return refusal({ register_fail_reason: 'task_time_invalid' });
    if (known) {
      const order = gridOfBonus(asked, known);
      return {
        ...refusal({ collect_fail_reason: 'exist_not_used_bonus' }),
        ...(order && { hm_order_id: order, user_bonus_id: known }),
      };
    }
    const id = grantBonus(asked, task.amount, task.description);
    granted(world).set(userId, id);
    return { register_success: true, collect_success: true, user_bonus_id: id, failed_info: {} };
  });

export const riskLessService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    app.get(
      '/future_grid_v4/activity/',
      forAnybody(world, ({ exchange, query: { copy_type = '' } }) => {
        const own = activities[copy_type];
        if (!own) throw new Refusal(notStarted, 'the activity has not started');
        const now = exchange.events.now();
        return {
          hm_order_type: 'future_grid_v4',
          base,
          quote,
          trend: 'long',
          leverage: '5',
          copy_type,
          start_time: now - day,
          end_time: now + 7 * day,
          ...own(exchange),
        };
      }),
    );
    app.post('/bonus/task/:task/', forTrader(world, collect));
  },
};
