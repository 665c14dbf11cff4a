/*
 * Tests the bonus services over HTTP, as the demo user, against one sandbox that runs for the
 * whole file. Nothing is reset between tests: registrations, collected bonuses and the identity
 * level carry over. Tests that register successfully therefore use different tasks, and a new one
 * should pick a task that is still untouched.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAuthHeaders } from '../../contracts/demoAuthHeaders';
import { type Sandbox, startSandbox } from '../../startSandbox';

let sandbox: Sandbox;
// The fixed start time keeps the periods of the tasks independent of the day on which the tests
// run. Months count from 0 here, so 5 is June.
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

const ask = async (method: 'GET' | 'POST', bonusPath: string) => {
  const path = `tradingBotApiHost/bonus/${bonusPath}`;
  const response = await fetch(`${sandbox.origin}/${path}`, {
    method,
    headers: { ...demoAuthHeaders(method, path), 'Content-Type': 'application/json' },
    ...(method === 'POST' && { body: '{}' }),
  });
  const { code, data } = await response.json();
  // Holds for rejected registrations and collections too: they are normal responses that carry
  // their reason in `data`.
  expect(code).toBe(0);
  return data;
};
const statusOf = async (id: string) => (await ask('GET', `${id}/`)).status;

test('the demo user has a bonus in each state', async () => {
  const [openBonuses, pastBonuses] = [await ask('GET', ''), await ask('GET', 'records/')];
  // The first list holds bonuses that are neither used nor expired, the records hold the rest, so
  // only both together can show all four states.
  const statuses = [...openBonuses.future_grid_bonus_list, ...pastBonuses.results].map(
    ({ status }) => status,
  );
  expect(new Set(statuses)).toEqual(new Set(['un_use', 'un_collect', 'used', 'expired']));
  // The status only changes to "expired" a day after the end time. This bonus ended two hours ago (±50 seconds).
  expect(openBonuses.future_grid_bonus_list).toContainEqual(
    expect.objectContaining({
      status: 'un_use',
      expire_time: expect.closeTo(sandbox.clock.now() - 7_200_000, -5),
    }),
  );
  // Id of the grid that the used bonus paid for.
  expect(pastBonuses.results.find(({ status }: { status: string }) => status === 'used').hm_order_id).toMatch(
    /\d/,
  );
});

test('a task grants one bonus, which can be used after it is collected', async () => {
  const announcedTask = await ask('GET', 'task/first_position/');
  expect(announcedTask).toMatchObject({
    task_registered: false,
    bonus: { bonus_id: '', bonus_amount: '15' },
  });
  const { bonus } = await ask('POST', 'task/first_position/register/');
  // The empty body has no client id, so this is no replay of the first response: the service runs
  // again, finds the bonus of the task and returns it instead of giving another.
  const secondRegistration = await ask('POST', 'task/first_position/register/');
  expect(secondRegistration).toMatchObject({ task_registered: true, bonus: { bonus_id: bonus.bonus_id } });
  expect(await statusOf(bonus.bonus_id)).toBe('un_collect');
  // Asking for the state only reports whether collecting would succeed; the bonus stays
  // uncollected until the next request.
  expect(await ask('GET', `${bonus.bonus_id}/task_state/`)).toMatchObject({ sendable: true });
  expect(await ask('POST', `${bonus.bonus_id}/collect/`)).toMatchObject({
    collect_success: true,
    bonus: { status: 'un_use' },
  });
  // A second attempt fails, whether the collected bonus is used or not.
  expect(await ask('POST', `${bonus.bonus_id}/collect/`)).toMatchObject({
    collect_success: false,
    collect_fail_reason: 'exist_not_used_bonus',
  });
});

// The tasks are defined in `tasks.ts`.
test.each([
  ['coming_soon', 'task_time_invalid'],
  ['long_over', 'task_time_invalid'],
  ['newcomers', 'only_newly_user'],
  ['invited', 'only_invited'],
  ['new_to_futures', 'only_no_future_traded'],
])('rejects users who are not eligible for the task %s', async (task, failed_reason) => {
  // Both routes run the same check but name the reason differently. The rejection comes before a
  // bonus is given, so the second request starts without a registration as well.
  expect(await ask('POST', `task/${task}/register/`)).toMatchObject({
    task_registered: false,
    failed_reason,
  });
  // This request registers for the task and collects the bonus at once.
  expect(await ask('POST', `task/${task}/`)).toMatchObject({
    register_success: false,
    failed_info: { register_fail_reason: failed_reason },
  });
});

test('a bonus cannot be collected until its conditions are met', async () => {
  // The level is lowered first so that the missing identity check is what blocks the bonus.
  // Registering still works, because this condition is only tested on collection.
  await sandbox.simulate('wallet/state', { kyc_level: 1 });
  const { bonus } = await ask('POST', 'task/verified_grid/register/');
  const rejection = { collect_success: false, collect_fail_reason: 'need_kyc' };
  expect(await ask('POST', `${bonus.bonus_id}/collect/`)).toMatchObject(rejection);
  await sandbox.simulate('wallet/state', { kyc_level: 2 });
  // The failed attempt has left the bonus uncollected, so the same one can be collected once the
  // level is raised.
  expect(await ask('POST', `${bonus.bonus_id}/collect/`)).toMatchObject({ collect_success: true });

  const depositTask = await ask('POST', 'task/large_deposits/register/');
  const state = await ask('GET', `${depositTask.bonus.bonus_id}/task_state/`);
  expect(state).toMatchObject({ sendable: false, fail_reason: 'cumulative_deposit_not_enough' });
  // The task requires deposits of 250,000 USDT. The demo user has deposited 25,000 USDT and a few other coins.
  expect(Number(state.conditions[0].reached)).toBeGreaterThan(25_000);
});
