import { map, type Observable, of, switchMap } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import {
  defineRecord,
  flag,
  id as idField,
  optionalNested,
  text,
  time,
  toBoolean,
  toDecimalText,
  toEnumValue,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { sendChange } from '@/network/request/requests';
import { type Bonus, BonusAPI, bonusKey, bonusPath, bonusUrl, toBonus } from './bonuses';
import { type FailedTask, taskErrorOf, withServerText } from './taskErrors';
import { BonusConditionType, BonusStatus } from './terms';

// How users get a bonus: they take part in its task (`bonusTaskRegister`), make any required deposits (`bonusTaskState`), and then
// collect it (`collectBonus`).

/** A campaign that grants a bonus for taking part in time. */
const toTask = defineRecord({ task_id: idField(), start_time: time(), end_time: time() });
type BonusTask = ReturnType<typeof toTask>;

/**
 * Whether the user takes part in a task, and the bonus for it. Returned by the registration, but also by queries that only read.
 */
export interface BonusTaskRegisterResult {
  task_registered: boolean;
  /** Has an empty id until it is granted. */
  bonus?: Bonus;
  task?: BonusTask;
  /** Why the user can't take part: a `BonusRegisterFailedReason`. */
  failed_reason?: string;
}

interface BonusCondition {
  type: BonusConditionType;
  coin: string;
  /** Required deposit. */
  amount: string;
  /** Amount that was deposited so far. */
  depositedAmount: string;
}

/** Adds whether the user can collect the bonus now, and what is missing. */
export interface BonusTaskState extends BonusTaskRegisterResult {
  /** Whether the bonus can be collected now. */
  sendable: boolean;
  /** The reason if it can't be collected. */
  taskError?: FailedTask;
  conditions: BonusCondition[];
}

const toResult: (response: unknown) => BonusTaskRegisterResult = defineRecord({
  task_registered: flag(),
  bonus: optionalNested(toBonus),
  task: optionalNested(toTask),
  failed_reason: text(),
});

const toConditions = (value: unknown): BonusCondition[] =>
  toRecordList(value).flatMap(({ type, coin, amount, reached: depositedAmount }) => {
    const conditionType = toEnumValue(BonusConditionType, type);
    if (conditionType === 'unknown') return [];
    return {
      type: conditionType,
      coin: toOptionalText(coin) ?? 'USDT',
      amount: toDecimalText(amount),
      depositedAmount: toDecimalText(depositedAmount),
    };
  });

const rejectionFor = (reason: unknown): Observable<FailedTask | undefined> => {
  const reasonCode = toOptionalText(reason);
  return reasonCode ? withServerText(taskErrorOf([reasonCode])) : of(undefined);
};

/** Reads a task without taking part in it. Works for guests, too. */
export const bonusTask = (taskId: string): ServerQuery<BonusTaskRegisterResult> => ({
  key: [...bonusKey, 'task', taskId],
  queryFn: () => BonusAPI.getTask(taskId).pipe(map(toResult)),
});

/** Whether a bonus can be collected, and the deposits that it requires. */
export const bonusTaskState = (bonusId: string): ServerQuery<BonusTaskState> => ({
  key: [...bonusKey, 'state', bonusId],
  queryFn: () =>
    BonusAPI.checkBonusTaskState(bonusId).pipe(
      switchMap((response) => {
        // `fail_reason`: why the bonus can't be collected. `failed_reason` in `toResult`: why the user can't take part.
        const { fail_reason, sendable, conditions } = toRecordOrEmpty(response);
        return rejectionFor(fail_reason).pipe(
          map((taskError) => ({
            ...toResult(response),
            sendable: toBoolean(sendable),
            taskError,
            conditions: toConditions(conditions),
          })),
        );
      }),
    ),
});

export const oneBonus = (bonusId: string): ServerQuery<Bonus> => ({
  key: [...bonusKey, 'one', bonusId],
  queryFn: () => BonusAPI.getDetail(bonusId).pipe(map(toBonus)),
});

export const taskLockKey = (taskId: string) => `bonusTask/${taskId}`;

/**
 * Takes part in a task; `collectBonus` then collects its bonus. If the server refuses the user, the outcome is "accepted"
 * nevertheless: check `task_registered` and `failed_reason`.
 */
export const bonusTaskRegister = (
  taskId: string,
  handleOutcome: (outcome: ChangeOutcome<BonusTaskRegisterResult>) => void,
) =>
  change({
    lockKey: taskLockKey(taskId),
    kind: 'rewards.register',
    choice: taskId,
    precondition: noPrecondition('registers the user once'),
    steps: async (id, { send }) => {
      const result = await send(
        (requestId) =>
          sendChange(bonusUrl(`task/${encodeURIComponent(id)}/register/`), {}, { once: requestId }).pipe(
            map(toResult),
          ),
        // After a lost response: the task, if the user takes part in it.
        () =>
          BonusAPI.getTask(id).pipe(
            map(toResult),
            map((found) => (found.task_registered ? found : undefined)),
          ),
      );
      void queries.refresh(bonusKey);
      return result;
    },
    onOutcome: handleOutcome,
  });

/** `taskError` is undefined if the bonus was collected. */
type CollectResult = { taskError?: FailedTask };

const toCollectResult = (response: unknown): Observable<CollectResult> => {
  const { collect_success, collect_fail_reason } = toRecordOrEmpty(response);
  if (toBoolean(collect_success)) return of({});
  const reason = toOptionalText(collect_fail_reason);
  return withServerText(taskErrorOf(reason ? [reason] : [])).pipe(map((taskError) => ({ taskError })));
};

/** Checks by its status whether a bonus was collected. `un_use` is a collected bonus that wasn't used yet. */
const findCollected = (bonusId: string): Observable<CollectResult | undefined> =>
  BonusAPI.getDetail(bonusId).pipe(
    map(toBonus),
    map(({ status }) => (status === BonusStatus.un_use || status === BonusStatus.used ? {} : undefined)),
  );

export const bonusLockKey = (bonusId: string) => `bonus/${bonusId}`;

/** Collects a bonus, so that it can be used for an order. */
export const collectBonus = (
  bonusId: string,
  handleOutcome: (outcome: ChangeOutcome<CollectResult>) => void,
) =>
  change({
    lockKey: bonusLockKey(bonusId),
    kind: 'rewards.collect',
    choice: bonusId,
    precondition: noPrecondition('collects a bonus once'),
    steps: async (id, { send }) => {
      const result = await send(
        (requestId) =>
          sendChange(bonusPath(id, 'collect/'), {}, { once: requestId }).pipe(switchMap(toCollectResult)),
        () => findCollected(id),
      );
      // Waits for the new data, so that the button changes directly to the next step.
      await queries.refresh(bonusKey);
      return result;
    },
    onOutcome: handleOutcome,
  });
