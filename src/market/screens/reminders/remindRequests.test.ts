/*
 * Sends the requests for price alerts to a sandbox server and checks its answers, including
 * errors. The tests share one sandbox and run in order, so alerts and settings left by one are
 * seen by the next. Each test sets the dependencies itself, which decides the sign-in used for its
 * requests.
 */
import { firstValueFrom, of } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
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

test('creates, lists and deletes price alerts, and updates the notification settings', async () => {
  setDependenciesForTests(sandbox.origin, signedIn);
  const newReminder = {
    base: 'BTC',
    quote: 'USDT',
    type: 'price_above',
    value: '70000.5',
    repeat: false,
  } as const;
  await firstValueFrom(createRemindRequest(newReminder));
  const [reminder] = await firstValueFrom(queryRemindList());
  // Compared by subset, as the server adds an `id`. The value comes back as the same text, so
  // 70000.5 isn't rounded.
  expect(reminder).toMatchObject(newReminder);
  const id = reminder?.id ?? '';
  await firstValueFrom(deleteRemindRequest(id));
  expect(await firstValueFrom(queryRemindList())).toEqual([]);
  // A second deletion of the same alert is an error, not a silent success.
  await expect(firstValueFrom(deleteRemindRequest(id))).rejects.toMatchObject({ code: 404 });

  // Push notifications are on by default.
  await firstValueFrom(updateRemindUserConf({ email: true }));
  expect(await firstValueFrom(queryRemindUserConf())).toEqual({ push: true, email: true });
});

test('a price alert notifies once, or each time if it repeats', async () => {
  setDependenciesForTests(sandbox.origin, signedIn);
  // The price starts at about 68,000, so doubling it reaches the alerts.
  const high = { base: 'BTC', quote: 'USDT', type: 'price_above', value: '100000' } as const;
  await firstValueFrom(createRemindRequest({ ...high, repeat: false }));
  await firstValueFrom(createRemindRequest({ ...high, repeat: true }));
  const messagesUrl = `${getTradeDependencyInstance().getRunTimeHost().kolTApi}/notification_list`;
  const messageFilter = { group: 'market_remind', limit: 9 };
  // Reaches the price twice: first both alerts notify, then only the repeating one.
  for (const factor of [2, 0.5, 2]) {
    // From about 68,000, the factors lead to about 136,000, 68,000 and 136,000. The fall in
    // between is needed for the price to reach 100,000 a second time.
    await sandbox.simulate('price', { coin: 'BTC', factor });
    // A new price applies from the next second on.
    await sandbox.simulate('clock', { shift: 5000 });
  }
  // The alert without `repeat` is gone after it has notified. Array matching also checks the
  // length, so this relies on the first test having deleted its alert.
  expect(await firstValueFrom(queryRemindList())).toMatchObject([{ repeat: true }]);
  const uri = { page: 'CoinMarketPushPage', base: 'BTC', quote: 'USDT', notificationType: 'remind' };
  const response = Network.get({ url: messagesUrl, data: messageFilter, authType: AuthType.Access });
  // Two messages from the first rise and one from the second make three. The limit of 9 leaves
  // room for surplus messages, which would fail the test.
  expect(await firstValueFrom(response)).toMatchObject({ list: [{ uri }, { uri }, { uri }] });
});

test('rejects requests without a valid sign-in', async () => {
  setDependenciesForTests(sandbox.origin);
  await expect(firstValueFrom(queryRemindList())).rejects.toMatchObject({ code: 401 });
  // Now a token is sent, but the server doesn't accept it, which gives the same code as sending
  // none.
  setDependenciesForTests(sandbox.origin, { getAccessToken: () => of('stolen') });
  await expect(firstValueFrom(queryRemindList())).rejects.toMatchObject({ code: 401 });
});
