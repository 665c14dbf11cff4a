/*
 * Runs the reminder requests against a local sandbox server, first as a signed-in user, then
 * without valid access. The steps of the first test build on each other: the id returned on
 * creation is looked for in the list and then deleted.
 */
import { firstValueFrom, of } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import {
  createRemindRequest,
  deleteRemindRequest,
  queryRemindList,
  queryRemindUserConf,
  updateRemindUserConf,
} from './remindRequests';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());

test('a user sets, reads and deletes reminders, and chooses how to be told', async () => {
  lendForTests(sandbox.origin, signedIn);
  const asked = { base: 'BTC', quote: 'USDT', type: 'price_above', value: '70000.5', repeat: false } as const;
  const { id } = await firstValueFrom(createRemindRequest(asked));
  expect(await firstValueFrom(queryRemindList())).toMatchObject([{ ...asked, id }]);
  await firstValueFrom(deleteRemindRequest(id));
  expect(await firstValueFrom(queryRemindList())).toEqual([]);
  // The reminder is gone by now, so deleting it again is an error, not a silent success.
  await expect(firstValueFrom(deleteRemindRequest(id))).rejects.toMatchObject({ code: 404 });

  await firstValueFrom(updateRemindUserConf({ email: true }));
  // Only `email` was sent. `push` keeps its value, so an update doesn't reset the other choice.
  expect(await firstValueFrom(queryRemindUserConf())).toEqual({ push: true, email: true });
});

test('nobody else has reminders', async () => {
  lendForTests(sandbox.origin);
  await expect(firstValueFrom(queryRemindList())).rejects.toMatchObject({ code: 401 });
  // This token is present but unknown to the server, and must fail just like a missing one.
  lendForTests(sandbox.origin, { getAccessToken: () => of('stolen') });
  await expect(firstValueFrom(queryRemindList())).rejects.toMatchObject({ code: 401 });
});
