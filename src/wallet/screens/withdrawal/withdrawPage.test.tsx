/*
 * Tests the open withdrawal form: its choice of coin and chain, its notices, and the warnings
 * about the amount. Tests change the source of the data, which is a sandbox chain, a simulated
 * state or a mocked quota, and then refresh the app's cached copy, as the page shows a change only
 * after that. Chains, queries and the busy state outlive a single test, so changes to them are
 * undone at the end.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { navigationContainerRef } from '@/base/route/navigation';
import { setBusy } from '@/change/busy';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { queries } from '@/network/query/queries';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { refreshRemainingQuota } from '@/wallet/withdrawal/quotas';
import { chainCoins as sandboxCoins } from '../../../../sandbox/wallet/chainCoins';
import { dedupeKeyOf, withdrawalLockKey } from './submitWithdrawal';
import { shareWithdrawPageForTests } from './withdrawPageForTests';

const { getSandbox, signIn, openWithdrawPage } = shareWithdrawPageForTests();
/**
 * `filter` returns the sandbox's own objects, not copies. Setting `canWithdraw` on one of them
 * therefore changes what the sandbox serves.
 */
const chainsOf = (name: string) => sandboxCoins.filter(({ coin }) => coin === name);

// Internal transfers use any open chain, so they only show theirs after it has closed.
test.each([{}, { isToUser: true }])(
  'keeps a chain that closes, and offers the others: %j',
  async (params) => {
    signIn();
    const user = await openWithdrawPage({
      coin: 'ETH',
      ...params,
    });
    // The count of buttons below doesn't wait, so the balance has to be on the page first.
    await screen.findByText('Available');
    expect(screen.queryAllByRole('button', { name: /ERC20/ })).toHaveLength(params.isToUser ? 0 : 1);
    const [chain, other] = chainsOf('ETH');
    if (!chain) throw new Error('There is no chain');
    // Checks the premise of the test: with no other open chain, the page would have nothing to
    // offer.
    expect(other?.canWithdraw).toBe(true);
    chain.canWithdraw = false;
    // All tests share the sandbox's chains.
    onTestFinished(() => {
      // The refresh is returned so that the test runner waits for it, and the next test doesn't
      // start with the closed chain in the cache.
      chain.canWithdraw = true;
      return queries.refresh(chainCoins.key);
    });
    await queries.refresh(chainCoins.key);
    await screen.findByText(/^ETH can't be withdrawn on ERC20 at present/);
    await user.click(screen.getByRole('button', { name: /ERC20/ }));
    // Transfers to other users are free, and no network can be the wrong one.
    const sheet = await screen.findByRole('radiogroup', { name: 'Network' });
    // Checked in both directions: the text must be there for transfers to users, and absent
    // otherwise. A fee such as 0.001 doesn't match, as a space has to follow the 0.
    expect(/Fee 0 ETH/.test(sheet.textContent)).toBe(params.isToUser === true);
    expect(/may be lost/.test(sheet.textContent)).toBe(params.isToUser !== true);
    act(discardSheets);
  },
);

test("stores the selected coin in the page's parameters, so that a reload keeps it", async () => {
  signIn();
  const user = await openWithdrawPage();
  // A function, as `waitFor` has to read the current route again on each attempt.
  const paramsNow = () => navigationContainerRef.getCurrentRoute()?.params;
  // The page was opened without a coin, so USDT is the page's own choice, and is stored as well.
  await waitFor(() => expect(paramsNow()).toMatchObject({ coin: 'USDT' }));
  await user.click(await screen.findByRole('button', { name: /^USDT/ }));
  await user.click(await screen.findByRole('button', { name: 'BTC' }));
  await waitFor(() => expect(paramsNow()).toMatchObject({ coin: 'BTC', currency: chainsOf('BTC')[0]?.code }));
  act(discardSheets);
});

test('shows maintenance notices below all fields', async () => {
  signIn();
  // 4: withdrawals.
  await getSandbox().simulate('maintenance', { location: 4, content: 'ETH rests tonight.' });
  await openWithdrawPage({ coin: 'ETH' });
  const notice = await screen.findByText('ETH rests tonight.');
  for (const field of screen.getAllByRole('textbox'))
    expect(field.compareDocumentPosition(notice)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
  // Above the end of the scrolling content, as the footer has no space for it while the keyboard is open.
  const fees = screen.getByText('Withdrawal fees');
  // `compareDocumentPosition` tells where its argument is, seen from the element it is called on.
  // Here the fees follow the notice, while in the loop the notice follows the field. The exact
  // comparison also rules out that one contains the other, which would set a further bit.
  expect(notice.compareDocumentPosition(fees)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
});

test('hides the balance warning while the withdrawal is being sent, or unanswered', async () => {
  signIn();
  const user = await openWithdrawPage({ coin: 'USDT' });
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '99999999');
  await screen.findByText(/^At most/);
  // While the lock is busy, the form reports no problem of the amount. The text stays in the
  // field, so the alert is back as soon as the lock is released.
  act(() => setBusy(withdrawalLockKey, true));
  expect(screen.queryByRole('alert')).toBeNull();
  act(() => setBusy(withdrawalLockKey, false));
  expect(screen.getByRole('alert')).toBeTruthy();
  const coin = queries.read(chainCoins)?.find((row) => row.coinName === 'USDT' && row.withdraw_enabled);
  if (!coin) throw new Error('The coin is not known');
  // Equals what the form holds now: the typed amount, and neither address nor memo. Both therefore
  // give the same dedupe key, and the form treats its content as a retry, which isn't compared
  // with the balance.
  const unansweredWithdrawal = { coin, address: '', memo: '', amount: '99999999' };
  const resolveRequest = await simulateLostResponse(withdrawalLockKey, dedupeKeyOf(unansweredWithdrawal));
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
  // This notice also appears after a reload, when the form is empty.
  const notice = await screen.findByRole('button', { name: /^No answer arrived\..*History$/ });
  // Another amount isn't a retry.
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '9');
  // The digit is appended, which makes 999999999. The dedupe key then differs from the unanswered
  // one, and the balance counts again.
  await screen.findByRole('alert');
  await act(resolveRequest);
  await waitFor(() => expect(notice.isConnected).toBe(false));
});

test('rejects an amount above the daily limit before the verification', async () => {
  // In US dollars. The message rounds it down.
  const limits = vi.spyOn(AccountService, 'getDwRemainQuotas').mockReturnValue(of({ remain: '30.129' }));
  signIn();
  // Replaces a quota that an earlier test may have left in the cache with the mocked one.
  refreshRemainingQuota();
  const user = await openWithdrawPage({ coin: 'USDT' });
  const amount = await screen.findByRole('textbox', { name: 'Amount' });
  await user.type(amount, '30');
  // The limit is in dollars, so the test waits until the value of the coin is known. 30 USDT are
  // worth $30.00, which is below 30.129, while 31 are above it.
  await screen.findByText('≈ $30.00');
  await user.clear(amount);
  await user.type(amount, '31');
  const problem = await screen.findByRole('alert');
  // Rounding 30.129 to the nearest cent would give $30.13, which is more than the limit allows.
  expect(problem.textContent).toBe('At most $30.12 now.');
  limits.mockRestore();
  // Has to come after `mockRestore`, as it would otherwise fetch the mocked quota again.
  refreshRemainingQuota();
});
