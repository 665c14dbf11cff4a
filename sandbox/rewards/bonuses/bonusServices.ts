// Simulates the services for bonuses.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { servicesFor, type World } from '../../core/service';
import { extraMarginOf, investmentOf } from '../../exchange/kinds/futuresTerms';
import { formatMoney } from '../../exchange/money';
import { pageOf } from '../../exchange/pages';
import {
  authenticatedRoute,
  idempotent,
  optionalAuthRoute,
  type PublicRequestContext,
  type RequestContext,
} from '../../exchange/services/authenticatedRoute';
import {
  type Bonus,
  bonusToWire,
  collectBonus,
  giveBonus,
  hasBonusExpired,
  ownBonuses,
  paidByBonus,
  statusOf,
} from './bonuses';
import {
  type BonusPurpose,
  collectProblemOf,
  conditionsOf,
  forcedErrorsIn,
  registerProblemOf,
  type Task,
  taskOf,
  tasksIn,
  taskToWire,
} from './tasks';

// A task is a promotion. Users register for it to get its bonus, collect the bonus, and can then pay for one bot or position.

/** Finds a bonus by its own id or that of its task, because web pages only know the task. */
const findBonus = (context: RequestContext, id: unknown): Bonus => {
  const bonus = ownBonuses(context).find((candidate) => candidate.id === id || candidate.taskId === id);
  if (!bonus) throw new RejectedRequestError(-1, 'unknown bonus');
  return bonus;
};

const bonusOfTask = ({ world, userId }: PublicRequestContext, { id }: Task): Bonus | undefined =>
  userId === undefined ? undefined : ownBonuses({ world, userId }).find(({ taskId }) => taskId === id);

/** Bonus of a task, and whether the user takes part. Unknown tasks return no details. */
const taskResponseOf = (context: PublicRequestContext, task: Task | undefined) => {
  if (!task) return { task_registered: false };
  const bonus = bonusOfTask(context, task);
  const offeredBonus = {
    bonus_id: '',
    bonus_amount: task.amount,
    bonus_coin: 'USDT',
    bonus_copywriting: task.description,
    support_type: task.use,
    kyc_level: task.kycLevel,
  };
  return {
    task_registered: bonus !== undefined,
    bonus: bonus ? bonusToWire(context, bonus) : offeredBonus,
    task: taskToWire(task),
  };
};

const register = (context: RequestContext) => {
  const task = taskOf(context.world, context.params.id);
  if (!task || bonusOfTask(context, task)) return taskResponseOf(context, task);
  const failed_reason = registerProblemOf(context, task);
  if (!failed_reason) giveBonus(context, task);
  return { ...taskResponseOf(context, task), ...(failed_reason && { failed_reason }) };
};

/** Reason why a bonus can't be collected now, if any. */
const problemOf = (context: RequestContext, bonus: Bonus): string | undefined => {
  if (hasBonusExpired(context, bonus)) return 'task_time_invalid';
  if (bonus.isCollected) return 'exist_not_used_bonus';
  const { deposit } = taskOf(context.world, bonus.taskId) ?? {};
  return collectProblemOf(context, { ...bonus, deposit });
};

const taskState = (context: RequestContext) => {
  const bonus = findBonus(context, context.params.id);
  const task = taskOf(context.world, bonus.taskId);
  const fail_reason = problemOf(context, bonus);
  return {
    task_registered: true,
    bonus: bonusToWire(context, bonus),
    ...(task && { task: taskToWire(task) }),
    sendable: !fail_reason,
    ...(fail_reason && { fail_reason }),
    conditions: conditionsOf(context, task ?? {}),
  };
};

const collect = (context: RequestContext) => {
  const bonus = findBonus(context, context.params.id);
  const collect_fail_reason = problemOf(context, bonus);
  if (!collect_fail_reason) collectBonus(context, bonus);
  return {
    collect_success: !collect_fail_reason,
    ...(collect_fail_reason && { collect_fail_reason }),
    bonus: bonusToWire(context, bonus),
  };
};

const rejectRegistration = (register_fail_reason: string) => ({
  register_success: false,
  collect_success: false,
  failed_info: { register_fail_reason },
});

/** Registers for a task and collects its bonus in one request. */
const registerAndCollect = (context: RequestContext) => {
  const task = taskOf(context.world, context.params.id);
  if (!task) return rejectRegistration('task_time_invalid');
  const existingBonus = bonusOfTask(context, task);
  const registerProblem = existingBonus ? undefined : registerProblemOf(context, task);
  if (registerProblem) return rejectRegistration(registerProblem);

  const bonus = existingBonus ?? giveBonus(context, task);
  const collectedResponse = {
    register_success: true,
    collect_success: true,
    user_bonus_id: bonus.id,
    failed_info: {},
  };
  // Used bonuses count as collected. By the bot's id, the app recognizes them: it shows an error with a link to the bot.
  if (bonus.usedBy) return { ...collectedResponse, hm_order_id: bonus.usedBy };
  const collect_fail_reason = problemOf(context, bonus);
  if (collect_fail_reason)
    return {
      // Users who have already collected the bonus can't register again. All others stay registered, and can collect it later.
      register_success: !bonus.isCollected,
      collect_success: false,
      failed_info: { collect_fail_reason },
    };
  collectBonus(context, bonus);
  return collectedResponse;
};

/** Repeated requests with the same client id get the first response. */
const changeRoute = (world: World, action: string, act: (context: RequestContext) => object) =>
  authenticatedRoute(world, (context) =>
    context.body.client_order_id === undefined && context.body.unique_id === undefined
      ? act(context)
      : idempotent(context, { action, ...context.params }, () => act(context)),
  );

const isUsedOrExpired = (context: RequestContext, bonus: Bonus) =>
  ['used', 'expired'].includes(statusOf(context, bonus));

interface TaskChange {
  id: string;
  startsIn?: number;
  endsIn?: number;
  kycLevel?: number;
}

const text = { type: 'string' };
const integer = { type: 'integer' };
const body = (properties: object, required: string[] = []) => ({
  schema: { body: { type: 'object', additionalProperties: false, required, properties } },
});

/** Bonuses and their tasks. */
export const bonusServices = servicesFor({
  tradingBotApiHost: (app, world) => {
    app.get(
      '/bonus/',
      authenticatedRoute(world, (context) => {
        const currentBonuses = ownBonuses(context).filter((bonus) => !isUsedOrExpired(context, bonus));
        const listOf = (use: BonusPurpose) =>
          currentBonuses.filter((bonus) => bonus.use === use).map((bonus) => bonusToWire(context, bonus));
        return {
          futures_lite_bonus_list: listOf('open_futures_lite'),
          future_grid_bonus_list: listOf('copy_future_grid'),
        };
      }),
    );
    app.get(
      '/bonus/records/',
      authenticatedRoute(world, (context) => {
        const { support_type } = context.query;
        const pastBonuses = ownBonuses(context)
          .filter((bonus) => isUsedOrExpired(context, bonus))
          .filter(({ use }) => !support_type || use === support_type);
        return pageOf(
          pastBonuses.toReversed().map((bonus) => bonusToWire(context, bonus)),
          context.query,
        );
      }),
    );
    app.get(
      '/bonus/:id/',
      authenticatedRoute(world, (context) => bonusToWire(context, findBonus(context, context.params.id))),
    );
    app.get('/bonus/:id/task_state/', authenticatedRoute(world, taskState));
    app.post('/bonus/:id/collect/', changeRoute(world, 'collect bonus', collect));
    app.get(
      '/bonus/task/:id/',
      optionalAuthRoute(world, (context) => taskResponseOf(context, taskOf(world, context.params.id))),
    );
    app.post('/bonus/task/:id/register/', changeRoute(world, 'register for task', register));
    app.post('/bonus/task/:id/', changeRoute(world, 'take task', registerAndCollect));
  },
  balanceApiHost: (app, world) => {
    // Bonuses in running bots.
    app.get(
      '/trial_fund/',
      authenticatedRoute(world, ({ exchange, userId }) => ({
        strategies: exchange.holdings
          .of(userId)
          .filter(({ status, request }) => status === 'open' && request.investment_from === paidByBonus)
          .map(({ id, request }) => {
            const amount = formatMoney(investmentOf(request) + extraMarginOf(request));
            return { coin: 'USDT', init_balance: amount, used: amount, balance: { strategy_id: id } };
          }),
      })),
    );
  },
  configHost: (app) => {
    // Texts for reasons that the app doesn't know.
    app.get('/bonus_reason_texts.json', () => ({
      '1008_error_name': {
        en: 'The name on your papers is not the one of your account.',
        de: 'Der Name in Ihren Papieren ist nicht der Ihres Kontos.',
      },
    }));
  },
  sandbox: (app, world) => {
    /**
     * Changes a task. `startsIn` and `endsIn` are milliseconds from now:
     * `{ "id": "first_grid", "startsIn": 60000, "endsIn": 120000, "kycLevel": 2 }`.
     */
    app.post<{ Body: TaskChange }>(
      '/bonuses/task',
      body({ id: text, startsIn: integer, endsIn: integer, kycLevel: integer }, ['id']),
      ({ body: { id, startsIn, endsIn, kycLevel } }) => {
        const now = world.clock.now();
        const task = tasksIn(world).find((candidate) => candidate.id === id);
        if (!task) throw Object.assign(new Error('unknown task'), { statusCode: 404 });
        if (startsIn !== undefined) task.startTime = now + startsIn;
        if (endsIn !== undefined) task.endTime = now + endsIn;
        if (kycLevel !== undefined) task.kycLevel = kycLevel;
        return taskToWire(task);
      },
    );
    /** Rejects all users with a reason: `{ "collect": "1006_error_region" }`. `{}` ends the rejections. */
    app.post<{ Body: { register?: string; collect?: string } }>(
      '/bonuses/rejections',
      body({ register: text, collect: text }),
      ({ body: { register: toRegister, collect: toCollect } }) =>
        Object.assign(forcedErrorsIn(world), { register: toRegister, collect: toCollect }),
    );
  },
});
