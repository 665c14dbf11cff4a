/*
 * Runs the wallet's own request code against a sandbox server and compares the answers with each
 * other and with known values. One sandbox is started before the tests and shared by them, so what
 * one test changes, such as a transfer or a withdrawal, is still there for the next. The first
 * three tests wait for single answers through `get`. The last one listens on a socket while it
 * moves the sandbox's clock forward itself.
 */
import { firstValueFrom, type Observable } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { AccountService } from '@/account/client/AccountService';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { signedIn } from '../../../sandbox/core/signedIn';
import type { JsonObject } from '../../../sandbox/market/wire';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { smallWithdrawal } from '../../../sandbox/wallet/smallWithdrawal';
import { AssetAPILib } from './AssetAPILib';
import { mergeData } from './sections';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1, 12) });
  // Stops the sandbox's clock, so that its prices stay the same.
  sandbox.clock.set(sandbox.clock.now(), true);
  // Has to follow the start of the sandbox, which provides the origin.
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

/**
 * Takes the first value and unsubscribes. The promise rejects if the request fails or completes
 * without a value, which fails the test.
 */
const get = <Value>(response$: Observable<Value>) => firstValueFrom(response$);
const api = new AssetAPIImpl();

test('reads the same total value from all balance requests, also after a transfer', async () => {
  // Adds up the groups and, if there is one, the futures account, which `mergeData` returns
  // outside `list`. Each call also checks this sum against the total in the same answer.
  const totalValue = async () => {
    const { total, list, futuresAccount } = mergeData(await get(AssetAPILib.getBalancesFull('en')));
    const groups = [...list, ...(futuresAccount ? [futuresAccount] : [])];
    const sum = groups.reduce((all, { total_in_usdt }) => all + Number(total_in_usdt), 0);
    // Despite its name, `totalInUSD` is in USDT.
    expect(Number(total.totalInUSD)).toBeCloseTo(sum, 6);
    return sum;
  };
  const before = await totalValue();
  // With 6 digits, `toBeCloseTo` accepts differences below 0.0000005, which leaves room for
  // rounding errors of the added numbers.
  expect((await get(AssetAPILib.getBalanceV2$())).total?.totalInUSD).toBeCloseTo(before, 6);
  const request = { coin: 'USDT', amount: '12.5' } as const;
  // In transfers, "bot" is the spot account, and "trader" the futures account.
  const transferRequest = { ...request, from_account_type: 'bot', target_account_type: 'trader' } as const;
  // Both requests have the same id.
  await get(AssetAPILib.transfer(transferRequest, '1'.repeat(32)));
  // If this one were executed too, the futures account would hold 4025 instead of the 4012.5
  // expected below.
  await get(AssetAPILib.transfer(transferRequest, '1'.repeat(32)));
  // A transfer only moves money between the user's accounts, so the sum must not change.
  expect(await totalValue()).toBeCloseTo(before, 6);
  const { traderAccount } = await get(AssetAPILib.getBalanceV2$());
  // 4000 from the sandbox, and the transfer, which was executed only once.
  expect(traderAccount).toMatchObject([{ currency: 'USDT', free: 4012.5 }]);
});

test('reads coins, addresses and all states of deposits and withdrawals', async () => {
  const coins = await get(api.requestAllBrokerCoinsV2());
  const ripple = coins.find(({ currency }) => currency === 'XRP_XRP');
  expect(ripple).toMatchObject({ supportDeposit: true, withdraw_memo: true, tradeConfirmation: 2 });
  expect(await get(api.requestCoinAddress('XRP_XRP'))).toMatchObject({ tag: expect.stringMatching(/^\d+$/) });
  // Requests the records of all coins (empty code) since the beginning (0).
  const statesOf = async (type: string) =>
    new Set((await get(api.fetchDepositWithdrawHistoryV2('', type, 0))).map(({ status }) => status));
  // Sets ignore order and repeated records, but a state that is absent or additional fails the
  // test.
  expect(await statesOf('deposit')).toEqual(
    new Set(['reviewing', 'irregular', 'risk', 'failed', 'returned', 'complete']),
  );
  expect(await statesOf('withdraw')).toEqual(
    new Set(['processing', 'canceled', 'tr_exception', 'failed', 'complete']),
  );
});

test('cancels a verified withdrawal', async () => {
  // The verification passes without any codes.
  await sandbox.simulate('verification', { steps: [] });
  // `ext`: "other" requests a verification without passkeys.
  const verificationRequest = { usage: 'withdraw', biz_params: smallWithdrawal, ext: 'other' };
  // The answer's `txn_id` ties the withdrawal below to this verification, so this request has to
  // come first.
  const mfa = await get(AccountService.generateMfaParams(verificationRequest));
  const { txn_id } = mfa as { txn_id: string };
  const { id } = (await get(AccountService.withdraw({ ...smallWithdrawal, txn_id }))) as { id: string };
  await get(AssetAPILib.withdrawCancel(id));
  // Relies on the newest record coming first. Comparing `id` makes sure that it is the withdrawal
  // made above.
  const [latest] = await get(api.fetchDepositWithdrawHistoryV2('USDT_TRC20', 'withdraw', 0));
  expect(latest).toMatchObject({ id, status: 'canceled', canCancel: false });
});

test('receives each step of a deposit from the stream, and the balance after the last one', async () => {
  // Only the first "http" is replaced, which would also turn "https" into "wss".
  const address = `${sandbox.origin.replace('http', 'ws')}/TRADE_ORDERS/stream?tk=${demoAccount.awsToken}`;
  const socket = new WebSocket(address);
  const steps: string[] = [];
  let balanceUpdates = 0;
  socket.on('message', (text) => {
    const { channel, data } = JSON.parse(String(text)) as { channel: string; data: JsonObject };
    if (channel === 'velkor_wallet') steps.push(`${String(data.status)} ${String(data.confirmations)}`);
    if (channel === 'balance') balanceUpdates += 1;
  });
  // The server sends a first message when the socket is connected.
  await new Promise((resolve) => socket.once('message', resolve));
  // Started only once the socket delivers messages, so that the first step isn't missed.
  await sandbox.simulate('wallet/deposit', { code: 'BTC_BTC', amount: '0.01' });
  // Status and number of confirmations.
  for (const expected of ['NOTIFIED 0', 'NOTIFIED 1', 'RECEIVED 2', 'CONFIRMED 2']) {
    // Messages arrive asynchronously, so this retries until the latest step is the expected one.
    await expect.poll(() => steps.at(-1)).toBe(expected);
    // Read once, without polling: the balance message must have arrived by the time the last step
    // is seen, and not during an earlier step.
    expect(balanceUpdates).toBe(expected.startsWith('CONFIRMED') ? 1 : 0);
    // The sandbox advances a deposit every 10 seconds.
    sandbox.clock.shift(10_000);
  }
  socket.close();
});
