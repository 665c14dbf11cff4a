/*
 * Answers the app's requests about bonuses and the tasks that give them, and lets tests change
 * tasks and refusals. A request goes from its route to a task or to one of the user's own bonuses,
 * then through a check that yields a reason or nothing. Without a reason, giveBonus adds a bonus
 * or collectBonus marks it as collected. Reasons travel as fields of a normal answer, while an
 * unknown bonus is thrown as a Refusal. A bonus must be given before it can be collected;
 * registerAndCollect does both.
 */
import { Refusal } from '../account/Refusal';
import { servicesFor, type World } from '../core/service';
import { pageOf } from '../exchange/pages';
import {
  type Asked,
  authenticatedRoute,
  once,
  optionalAuthRoute,
  type Question,
} from '../exchange/services/authenticatedRoute';
import { type Bonus, bonusToWire, collectBonus, giveBonus, isOver, ownBonuses, statusOf } from './bonuses';
import {
  collectProblemOf,
  conditionsOf,
  refusalsIn,
  registerProblemOf,
  type Task,
  taskOf,
  tasksIn,
  taskToWire,
  type Use,
} from './tasks';

/** A bonus by its id, or by that of its task: web pages know no user's bonus. */
const findBonus = (asked: Asked, id: unknown): Bonus => {
  const bonus = ownBonuses(asked).find((own) => own.id === id || own.taskId === id);
  if (!bonus) throw new Refusal(-1, 'unknown bonus');
  return bonus;
};

const bonusOfTask = ({ world, userId }: Question, { id }: Task): Bonus | undefined =>
  userId === undefined ? undefined : ownBonuses({ world, userId }).find(({ taskId }) => taskId === id);

/** What a task gives, and whether the reader takes part. One that nobody knows has nothing to tell. */
const standingOf = (asked: Question, task: Task | undefined) => {
  if (!task) return { task_registered: false };
  const bonus = bonusOfTask(asked, task);
  // Before registration there is no bonus to show, so the offer comes from the task. It has no
  // status and no expire_time, which bonusToWire adds once a bonus exists.
  const promised = {
    bonus_id: '',
    bonus_amount: task.amount,
    bonus_coin: 'USDT',
    bonus_copywriting: task.description,
    support_type: task.use,
    kyc_level: task.kycLevel,
  };
  return {
    task_registered: bonus !== undefined,
    bonus: bonus ? bonusToWire(asked, bonus) : promised,
    task: taskToWire(task),
  };
};

/**
 * Taking part can be repeated: where the user has a bonus for this task, the standing is returned
 * before the checks, and no second bonus is given.
 */
const register = (asked: Asked) => {
  const task = taskOf(asked.world, asked.params.id);
  if (!task || bonusOfTask(asked, task)) return standingOf(asked, task);
  const failed_reason = registerProblemOf(asked, task);
  if (!failed_reason) giveBonus(asked, task);
  // Looks the bonus up again, so that one given just above appears with its id and task_registered
  // is true.
  return { ...standingOf(asked, task), ...(failed_reason && { failed_reason }) };
};

/** Why a bonus can't be collected now; nothing when it can. */
const problemOf = (asked: Asked, bonus: Bonus): string | undefined => {
  // Comes first, so a bonus that was collected and has run out since still gets this reason.
  if (bonus.isCollected) return 'exist_not_used_bonus';
  // Counts from the exact end, although statusOf calls a bonus expired only a day later. One that
  // ended an hour ago still reads un_collect, but can't be collected.
  if (isOver(asked, bonus)) return 'task_time_invalid';
  // A bonus doesn't store the deposit, so it is read from the task; without a task it stays
  // undefined. The kycLevel is the bonus's own copy, which later changes of the task don't reach.
  const { deposit } = taskOf(asked.world, bonus.taskId) ?? {};
  return collectProblemOf(asked, { ...bonus, deposit });
};

const taskState = (asked: Asked) => {
  const bonus = findBonus(asked, asked.params.id);
  const task = taskOf(asked.world, bonus.taskId);
  const fail_reason = problemOf(asked, bonus);
  return {
    task_registered: true,
    bonus: bonusToWire(asked, bonus),
    ...(task && { task: taskToWire(task) }),
    sendable: !fail_reason,
    ...(fail_reason && { fail_reason }),
    conditions: conditionsOf(asked, task ?? {}),
  };
};

const collect = (asked: Asked) => {
  const bonus = findBonus(asked, asked.params.id);
  const collect_fail_reason = problemOf(asked, bonus);
  if (!collect_fail_reason) collectBonus(asked, bonus);
  return {
    collect_success: !collect_fail_reason,
    ...(collect_fail_reason && { collect_fail_reason }),
    bonus: bonusToWire(asked, bonus),
  };
};

const refuse = (reasons: object) => ({
  register_success: false,
  collect_success: false,
  failed_info: reasons,
});

/** Registers and collects in one. What a bonus has paid already is named beside both successes. */
const registerAndCollect = (asked: Asked) => {
  const task = taskOf(asked.world, asked.params.id);
  if (!task) return refuse({ register_fail_reason: 'task_time_invalid' });
  const known = bonusOfTask(asked, task);
  const register_fail_reason = known ? undefined : registerProblemOf(asked, task);
  if (register_fail_reason) return refuse({ register_fail_reason });
  // The bonus stays given even if collecting fails below. The next call then finds it as known and
  // tries only to collect.
  const bonus = known ?? giveBonus(asked, task);
  const done = { register_success: true, collect_success: true, user_bonus_id: bonus.id, failed_info: {} };
  // Must come before problemOf, which would answer exist_not_used_bonus for a used bonus, as that
  // is collected too.
  if (bonus.usedBy) return { ...done, hm_order_id: bonus.usedBy };
  const collect_fail_reason = problemOf(asked, bonus);
  // A bonus that can't be collected yet gives register_success true and collect_success false. One
  // collected earlier but not used gives false for both.
  if (collect_fail_reason)
    return { ...refuse({ collect_fail_reason }), register_success: !bonus.isCollected };
  collectBonus(asked, bonus);
  return done;
};

/** The same request again gets the first answer, where it bears an id of its own. */
const change = (world: World, action: string, act: (asked: Asked) => object) =>
  authenticatedRoute(world, (asked) =>
    asked.body.client_order_id === undefined && asked.body.unique_id === undefined
      ? act(asked)
      : once(asked, { action, ...asked.params }, () => act(asked)),
  );

/**
 * Of the demo user's first bonuses, the one that ended two hours ago is still open, as a day must
 * pass first; the one that ended 20 days ago is past.
 */
const isPast = (asked: Asked, bonus: Bonus) => ['used', 'expired'].includes(statusOf(asked, bonus));

/**
 * startsIn and endsIn count from now and may be negative, which puts a time in the past. A field
 * left out keeps the task's value.
 */
interface TaskChange {
  id: string;
  startsIn?: number;
  endsIn?: number;
  kycLevel?: number;
}

const text = { type: 'string' };
const whole = { type: 'integer' };
const body = (properties: object, required: string[] = []) => ({
  schema: { body: { type: 'object', additionalProperties: false, required, properties } },
});

/** Bonuses, and the tasks that give them. */
export const bonusServices = servicesFor({
  tradingBotApiHost: (app, world) => {
    app.get(
      '/bonus/',
      authenticatedRoute(world, (asked) => {
        const open = ownBonuses(asked).filter((bonus) => !isPast(asked, bonus));
        const listOf = (use: Use) =>
          open.filter((bonus) => bonus.use === use).map((bonus) => bonusToWire(asked, bonus));
        return {
          futures_lite_bonus_list: listOf('open_futures_lite'),
          future_grid_bonus_list: listOf('copy_future_grid'),
        };
      }),
    );
    app.get(
      '/bonus/records/',
      authenticatedRoute(world, (asked) => {
        const { support_type } = asked.query;
        const past = ownBonuses(asked)
          .filter((bonus) => isPast(asked, bonus))
          .filter(({ use }) => !support_type || use === support_type);
        // Bonuses are stored in the order they were given, so reversing before paging puts the
        // newest on the first page.
        return pageOf(
          past.toReversed().map((bonus) => bonusToWire(asked, bonus)),
          asked.query,
        );
      }),
    );
    app.get(
      '/bonus/:id/',
      authenticatedRoute(world, (asked) => bonusToWire(asked, findBonus(asked, asked.params.id))),
    );
    app.get('/bonus/:id/task_state/', authenticatedRoute(world, taskState));
    app.post('/bonus/:id/collect/', change(world, 'collect bonus', collect));
    app.get(
      '/bonus/task/:id/',
      optionalAuthRoute(world, (asked) => standingOf(asked, taskOf(world, asked.params.id))),
    );
    app.post('/bonus/task/:id/register/', change(world, 'register for task', register));
    app.post('/bonus/task/:id/', change(world, 'take task', registerAndCollect));
  },
  configHost: (app) => {
    app.get('/bonus_reason_texts.json', () => ({
      '1008_error_name': {
        en: 'The name on your papers is not the one of your account.',
        de: 'Der Name in Ihren Papieren ist nicht der Ihres Kontos.',
      },
    }));
  },
  sandbox: (app, world) => {
    /** With times from now on: `{ "id": "first_grid", "startsIn": 60000, "endsIn": 120000, "kycLevel": 2 }`. */
    app.post<{ Body: TaskChange }>(
      '/bonuses/task',
      body({ id: text, startsIn: whole, endsIn: whole, kycLevel: whole }, ['id']),
      ({ body: { id, startsIn, endsIn, kycLevel } }) => {
        const now = world.clock.now();
        const task = tasksIn(world).find((known) => known.id === id);
        if (!task) throw Object.assign(new Error('unknown task'), { statusCode: 404 });
        // Changes the shared task itself, so later requests see it. Bonuses given before keep the
        // end and level copied from the task.
        if (startsIn !== undefined) task.startTime = now + startsIn;
        if (endsIn !== undefined) task.endTime = now + endsIn;
        if (kycLevel !== undefined) task.kycLevel = kycLevel;
        return taskToWire(task);
      },
    );
    /** With what everybody is refused until told otherwise: `{ "collect": "1006_error_region" }`, `{}` for nothing. */
    app.post<{ Body: { register?: string; collect?: string } }>(
      '/bonuses/refusals',
      body({ register: text, collect: text }),
      ({ body: { register: toRegister, collect: toCollect } }) =>
        Object.assign(refusalsIn(world), { register: toRegister, collect: toCollect }),
    );
  },
});
