import { map, type Observable, of, switchMap } from 'rxjs';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import type { ChangeOutcome } from '@/change/reportOutcome';
import {
  dataOf,
  defineRecord,
  flag,
  flagOf,
  id as idField,
  optionalPart,
  recordsOf,
  text,
  textOf,
  time,
  toDecimalText,
  toEnumValue,
} from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { sendChange } from '@/network/request/ask';
import { type Bonus, BonusAPI, bonusKey, bonusPath, bonusUrl, toBonus } from './bonuses';
import { type FailedTask, refusalOf, withRemoteText } from './taskResults';
import { BonusConditionType, BonusStatus } from './terms';

/** A campaign that gives those who register in time a bonus. */
const toTask = defineRecord({ task_id: idField(), start_time: time(), end_time: time() });
type BonusTask = ReturnType<typeof toTask>;

/** How a user stands with a task. */
export interface BonusTaskRegisterResult {
  task_registered: boolean;
  /** Without an id it is only promised. */
  bonus?: Bonus;
  task?: BonusTask;
  failed_reason?: string;
}

interface BonusCondition {
  type: BonusConditionType;
  coin: string;
  amount: string;
  /** How much of it has been deposited. */
  reached: string;
}

export interface BonusTaskState extends BonusTaskRegisterResult {
  /** It can be collected now. */
  sendable: boolean;
  /** Why not. */
  refusal?: FailedTask;
  conditions: BonusCondition[];
}

const toResult: (answer: unknown) => BonusTaskRegisterResult = defineRecord({
  task_registered: flag(),
  bonus: optionalPart(toBonus),
  task: optionalPart(toTask),
  failed_reason: text(),
});

const toConditions = (value: unknown): BonusCondition[] =>
  recordsOf(value).flatMap(({ type, coin, amount, reached }) => {
    const known = toEnumValue(BonusConditionType, type);
    return known === 'unknown'
      ? []
      : [
          {
            type: known,
            coin: textOf(coin) ?? 'USDT',
            amount: toDecimalText(amount),
            reached: toDecimalText(reached),
          },
        ];
  });

const refusalFor = (reason: unknown): Observable<FailedTask | undefined> => {
  const told = textOf(reason);
  return told ? withRemoteText(refusalOf([told])) : of(undefined);
};

/** What a task promises: guests may ask too, and nobody is registered by that. */
export const bonusTask = (taskId: string): Question<BonusTaskRegisterResult> => ({
  key: [...bonusKey, 'task', taskId],
  ask: () => BonusAPI.getTask(taskId).pipe(map(toResult)),
});

/** Whether a bonus can be collected, and what that still takes. */
export const bonusTaskState = (bonusId: string): Question<BonusTaskState> => ({
  key: [...bonusKey, 'state', bonusId],
  ask: () =>
    BonusAPI.checkBonusTaskState(bonusId).pipe(
      switchMap((answer) => {
        const { fail_reason, sendable, conditions } = dataOf(answer);
        return refusalFor(fail_reason).pipe(
          map((refusal) => ({
            ...toResult(answer),
            sendable: flagOf(sendable),
            refusal,
            conditions: toConditions(conditions),
          })),
        );
      }),
    ),
});

export const oneBonus = (bonusId: string): Question<Bonus> => ({
  key: [...bonusKey, 'one', bonusId],
  ask: () => BonusAPI.getDetail(bonusId).pipe(map(toBonus)),
});

export const taskLockKey = (taskId: string) => `bonusTask/${taskId}`;

/** Registers the user for a task. A refusal comes as a result too, with its reason. */
export const bonusTaskRegister = (
  taskId: string,
  tell: (end: ChangeOutcome<BonusTaskRegisterResult>) => void,
) =>
  change({
    lockKey: taskLockKey(taskId),
    what: 'rewards.register',
    choice: taskId,
    basis: basisNotDeclared,
    steps: async (id, { send }) => {
      const result = await send(
        (once) =>
          sendChange(bonusUrl(`task/${encodeURIComponent(id)}/register/`), {}, { once }).pipe(map(toResult)),
        () =>
          BonusAPI.getTask(id).pipe(
            map(toResult),
            map((found) => (found.task_registered ? found : undefined)),
          ),
      );
      void queries.refresh(bonusKey);
      return result;
    },
    tell,
  });

/** What came of collecting: the bonus, or why there is none. */
type Collected = { refusal?: FailedTask };

const toCollected = (answer: unknown): Observable<Collected> => {
  const { collect_success, collect_fail_reason } = dataOf(answer);
  if (flagOf(collect_success)) return of({});
  const reason = textOf(collect_fail_reason);
  return withRemoteText(refusalOf(reason ? [reason] : [])).pipe(map((refusal) => ({ refusal })));
};

/** Once it has been collected, its status says so for good. */
const findCollected = (bonusId: string): Observable<Collected | undefined> =>
  BonusAPI.getDetail(bonusId).pipe(
    map(toBonus),
    map(({ status }) => (status === BonusStatus.un_use || status === BonusStatus.used ? {} : undefined)),
  );

export const bonusLockKey = (bonusId: string) => `bonus/${bonusId}`;

/** Collects a bonus: from then on an order can be paid with it. */
export const collectBonus = (bonusId: string, tell: (end: ChangeOutcome<Collected>) => void) =>
  change({
    lockKey: bonusLockKey(bonusId),
    what: 'rewards.collect',
    choice: bonusId,
    basis: basisNotDeclared,
    steps: async (id, { send }) => {
      const result = await send(
        (once) => sendChange(bonusPath(id, 'collect/'), {}, { once }).pipe(switchMap(toCollected)),
        () => findCollected(id),
      );
      // The button turns into the next step, not back into itself.
      await queries.refresh(bonusKey);
      return result;
    },
    tell,
  });
