/*
 * Runs the page, or only the hook that counts open items, against a sandbox server, and checks
 * that data which fails to load is shown as unknown rather than as zero or none. Each test starts
 * its own sandbox, registers its closing and signs in to it before it renders anything. Gaps come
 * either from faults of the sandbox or from changed balance snapshots.
 */
import { renderHook, screen } from '@testing-library/react';
import { firstValueFrom, map } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import MoveUSPage from './MoveUSPage';
import { useMoveUSOrderCountInfo } from './openItems';

// The page prepares a move to the edition for the United States: it sells coins that can't move, and counts open items.
test('offers no coins for sale and shows no counts while requests fail', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  // Breaks one request for each half of the page, before it opens: the pairs behind the coins, and
  // the numbers of bots behind the counts.
  for (const path of ['/publicApiHost/spot_markets_us/', '/tradingBotApiHost/orders/statistical'])
    sandbox.faults.add({ path, kind: 'errorCode' });
  const user = await openPageForTests({ Start: () => 'Start', MoveUSPage }, 'MoveUSPage');
  await screen.findByText("We can't tell yet which coins move with you.");
  // One failed request is enough to blank all the rows, as the hook returns `counts` only when
  // each part is known.
  const countsError = await screen.findByText("We can't tell yet what is still running.");
  // One for each category of open items.
  expect(screen.getAllByText('--')).toHaveLength(6);
  expect(screen.queryByRole('checkbox')).toBeNull();
  expect(screen.queryByRole('button', { name: /^Sell/ })).toBeNull();

  // A tap on the message repeats the requests.
  sandbox.faults.clear();
  await user.click(countsError);
  expect(await screen.findByText('Open spot orders')).toBeTruthy();
  // Polls because the dashes stay until the last missing count has arrived.
  await expect.poll(() => screen.queryAllByText('--')).toEqual([]);
});

test('does not claim that no coin is available while a page of the coins is missing', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  sandbox.faults.add({ path: '/balanceApiHostV2/balances_full/detail', kind: 'errorCode' });
  // Kept before the spy replaces it, or the mock would call itself without end.
  const load = AssetAPILib.getBalancesFull;
  // The spot group comes back empty but announces more rows. The request for them hits the fault
  // above, so the list of coins can't count as complete.
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockImplementation((language) =>
    load(language).pipe(
      map((snapshot) => ({
        ...snapshot,
        bot_account: {
          ...snapshot.bot_account,
          detail: snapshot.bot_account?.detail?.map((group) =>
            group.type === 'spot' ? { ...group, list: [], has_more: true } : group,
          ),
        },
      })),
    ),
  );
  await openPageForTests({ Start: () => 'Start', MoveUSPage }, 'MoveUSPage');
  expect(await screen.findByText("We can't tell yet which coins move with you.")).toBeTruthy();
  // Checked after the failure message has appeared, so the note isn't absent merely because the
  // page is still loading.
  expect(screen.queryByText('None available in your spot account.')).toBeNull();
});

test('does not count missing balances as no products', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  const load = AssetAPILib.getBalancesFull;
  // The balances request itself succeeds here, and only the part with the products is absent. The
  // hook has to treat that as a failure, not as zero products.
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockImplementation((language) =>
    load(language).pipe(
      map((snapshot) => ({ ...snapshot, bot_account: undefined, circuit_breaker_tag: ['bot_account'] })),
    ),
  );
  await openPageForTests({ Start: () => 'Start', MoveUSPage }, 'MoveUSPage');
  expect(await screen.findByText("We can't tell yet what is still running.")).toBeTruthy();
  expect(screen.getAllByText('--')).toHaveLength(6);
});

test('counts open futures orders', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  const { result } = renderHook(useMoveUSOrderCountInfo);
  const futuresCount = () => result.current.counts?.futuresCount;
  // Waits for the first count, which is undefined until then, so that the later 1 can only come
  // from the new order.
  await expect.poll(futuresCount).toBe(0);
  const order = { symbol: 'BTC.PERP/USDT', side: 'BUY', type: 'LIMIT', position_side: 'BOTH' };
  // Waits for the reply before the retry, or the new count could be taken before the order exists.
  await firstValueFrom(postCustomOrder({ ...order, price: '20000', amount: '0.01' }));
  result.current.retry();
  await expect.poll(futuresCount).toBe(1);
});
