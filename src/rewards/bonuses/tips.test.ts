/*
 * Checks which texts and buttons the sheets for bonus tasks get. The clock stands still at 1000,
 * so the start and end times passed to `taskResult` decide whether a task is early, running or
 * over. The translators return text ids instead of real texts, so the expected values are ids,
 * followed by the inserted values where the remaining time matters.
 */
import { expect, test, vi } from 'vitest';
import type { Translate } from '@/base/texts/translate';
import type { BonusTaskRegisterResult } from './tasks';
import {
  BonusPlatformType,
  getBonusClaimSuccessTipsConfig,
  getBonusRegisterFailedTipsConfig,
  getBonusUnloginTipsConfig,
} from './tips';

// Milliseconds, like the times below.
vi.useFakeTimers({ now: 1000 });

/** Returns the text id. */
const st = ((id: string) => id) as Translate;
const bonus = { bonus_copywriting: 'For you', bonus_amount: '5' };
/**
 * The bonus has neither a status nor an expiry time, so it counts as not collected and the task's
 * end alone limits the remaining time.
 */
const taskResult = (start_time: number, end_time: number, failed_reason?: string) =>
  ({
    task_registered: false,
    bonus,
    task: { task_id: '1', start_time, end_time },
    failed_reason,
  }) as BonusTaskRegisterResult;

const [title, defaultText] = ['bonus_task_register_failed_title', 'bonus_task_register_failed_default'];
// The clock only matters for `task_time_invalid`: the last row's task ended at 999, yet it keeps
// the default title because its reason is another one.
test.each([
  [taskResult(0, 2000, 'only_invited'), title, 'bonus_task_register_failed_only_invited'],
  // Despite its id, the text says that only users without futures trades can take part.
  [taskResult(0, 2000, 'only_no_future_traded'), title, 'bonus_task_register_failed_only_future_traded'],
  [taskResult(1001, 2000, 'task_time_invalid'), `${title}_start`, 'bonus_task_register_failed_not_start'],
  [taskResult(0, 999, 'task_time_invalid'), `${title}_end`, 'bonus_task_register_failed_after_end'],
  // Both limits are inclusive.
  [taskResult(1000, 1000, 'task_time_invalid'), title, defaultText],
  // An unknown reason, with the name of a method that all objects have.
  [taskResult(0, 999, 'toString'), title, defaultText],
])('%j shows the error "%s"', (data, heading, text) => {
  const { textDesc, btnType, ...rest } = getBonusRegisterFailedTipsConfig({ data, $st: st });
  expect([rest.title, textDesc, btnType]).toEqual([heading, [text], ['gotIt']]);
});

test('without task data, the reason is unknown and support is suggested', () => {
  // The reason stays set to show that the missing task takes precedence over it.
  const data = { ...taskResult(0, 0, 'only_invited'), task: undefined };
  expect(getBonusRegisterFailedTipsConfig({ data, $st: st }).btnType).toEqual(['cancel', 'support']);
});

test('guests see when a task starts, and web pages describe its bonus', () => {
  const early = getBonusUnloginTipsConfig({ data: taskResult(1001, 2000), $st: st });
  expect(early).toMatchObject({ textDesc: [`${title}_start`], tips: 'bonus_task_register_failed_not_start' });
  // An empty `textDesc` matches only an empty array, so this also proves that no heading is shown.
  expect(getBonusUnloginTipsConfig({ data: taskResult(0, 2000), $st: st })).toMatchObject({
    textDesc: [],
    tips: '',
  });
  // H5 are web pages of campaigns.
  const onWeb = { data: taskResult(0, 2000), $st: st, platformType: BonusPlatformType.H5 };
  expect(getBonusUnloginTipsConfig(onWeb)).toMatchObject({ tips: 'For you' });
  expect(getBonusClaimSuccessTipsConfig(onWeb).btnType).toEqual(['goForBill']);
});

test('the remaining time ends with the task or its bonus, and is missing if the end is unknown', () => {
  const withValues = ((id: string, values: object = {}) =>
    [id, ...Object.values(values)].join(' ')) as Translate;
  // An end of 999 leaves -1 ms, which must appear as zeros and not as a negative time.
  const tipsOf = (end_time: number) =>
    getBonusClaimSuccessTipsConfig({ data: taskResult(0, end_time), $st: withValues }).tips;
  // Days, hours, minutes and seconds.
  expect(tipsOf(999)).toBe('bonus_task_claim_success_tips_h5 00 00 00 00');
  expect(tipsOf(Number.NaN)).toBe('');
  const data = taskResult(0, 90_000);
  // The bonus expires before the task ends: 31,000 - 1,000 leaves 30 seconds, while the task's end
  // would leave 89.
  const expiring = { ...data, bonus: { ...bonus, expire_time: 31_000 } } as typeof data;
  expect(getBonusClaimSuccessTipsConfig({ data: expiring, $st: withValues }).tips).toMatch(/00 00 00 30$/);
});
