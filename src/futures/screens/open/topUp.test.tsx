/*
 * Tests which way to more money `useTopUp` offers, and when `reportOrOfferTopUp` shows it instead
 * of the plain outcome of an order. The first test goes through a whole cycle on the shared test
 * exchange: it gets demo money, invests it and asks again. The others mock the balance, the
 * verification data or the notice, so each covers a single decision.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as accountService from '@/account/client/AccountService';
import type { KycData } from '@/account/kyc/KycData';
import { refreshKycData } from '@/account/kyc/kycSlice';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { loadRejectionTexts, registerRejections } from '@/base/error/rejectionTexts';
import { $st } from '@/base/texts/translate';
import { rejections } from '@/change/rejections/rejections';
import * as alerts from '@/component/alert/showPersistentNotice';
import * as toasts from '@/component/toast/toast';
import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import * as sheets from '@/wallet/views/walletSheets';
import { reportOrOfferTopUp } from './reportOrOfferTopUp';
import { useTopUp } from './useTopUp';

shareExchangeForTests();
const symbol = pairForTests('BTC.PERP/USDT');

test('for one-click positions, offers demo money in demo pairs, else a transfer from futures', async () => {
  // VAVERU is the demo currency.
  const demoPair = pairForTests('BTC.PERP/VAVERU');
  const form = renderHook(() => ({
    available: useOneClickBalance(demoPair.quote),
    demoTopUp: useTopUp(demoPair, { isOneClick: true }),
    realTopUp: useTopUp(symbol, { isOneClick: true }),
  })).result;
  // The demo balance must have loaded as 0 first, or the later change to 10000 wouldn't prove that
  // the button granted anything.
  await waitFor(() => expect(form.current.available).toBe('0'));
  // A deposit is offered only if the futures account is known to be empty, so one with money or
  // still unloaded gives the transfer.
  expect(form.current.realTopUp.text).toBe('transfer_button_title');
  act(form.current.demoTopUp.onPress);
  await waitFor(() => expect(form.current.available).toBe('10000'));

  await queries.fetch(leverageTiersOf(demoPair.symbol));
  const position = {
    symbol: demoPair,
    side: 'BUY',
    leverage: 10,
    mode: 'Market',
    available: '10000',
  } as const;
  // Invests the whole 10000, so the demo balance is 0 again. With money left, the second request
  // below would be reported as a success, as `reportDemoMoney` goes by the balance after the
  // request.
  const outcome = await openOneClick({ ...position, investInfo: { invest: '10000' } }, () => {});
  expect(outcome.status).toBe('accepted');
  await waitFor(() => expect(form.current.available).toBe('0'));
  // The exchange accepts a second request, but grants nothing.
  const showToast = vi.spyOn(toasts, 'toast');
  act(form.current.demoTopUp.onPress);
  await waitFor(() => expect(showToast).toHaveBeenCalledWith($st('transfer_no_assets')));
});

// Manual positions are paid from the futures account, so only money in other accounts can be transferred. `bot_account` is the
// total of these others.
test.each([
  ['an unknown total', undefined, 'transfer_button_title'],
  ['a positive total that may be in other accounts', { total_in_usdt: '5' }, 'transfer_button_title'],
  [
    'money in the futures account only',
    { total_in_usdt: '5', bot_account: { total_in_usdt: '0' } },
    'word_deposit',
  ],
  ['no money at all', { total_in_usdt: '0' }, 'word_deposit'],
  [
    'a total of 0 while an account is missing',
    { total_in_usdt: '0', circuit_breaker_tag: ['bot_account'] },
    'transfer_button_title',
  ],
])('with %s, the button is %s', (_what, known, text) => {
  // `isOneClick` is false here, so the mocked balances decide. An unknown total becomes NaN, which
  // differs from 0, so the transfer stays on offer. In the third row, the '0' of `bot_account`
  // takes precedence over the '5' of all accounts, which gives the deposit. In the last, the total
  // is 0 too, but the non-empty `circuit_breaker_tag` makes it unreliable.
  vi.spyOn(fullBalanceOf('en'), 'read').mockReturnValue(known);
  expect(renderHook(() => useTopUp(symbol)).result.current.text).toBe(text);
});

test('users who are exempt from verification can deposit at once', async () => {
  // A known total of 0 turns the button into a deposit, the only one that depends on verification.
  vi.spyOn(fullBalanceOf('en'), 'read').mockReturnValue({ total_in_usdt: '0' });
  vi.spyOn(accountService, 'getKycData').mockReturnValue(
    of({ kycLevel: 0, userLevel: 99 } as Required<KycData>),
  );
  const showDepositSheet = vi.spyOn(sheets, 'showDepositSheet').mockReturnValue(undefined as never);
  const { result } = renderHook(() => useTopUp(symbol));
  // `onPress` keeps the verification state of the render that created it. So the data is refreshed
  // within `act`, and `result.current` is read afterwards; an `onPress` taken earlier could still
  // navigate to the verification page.
  act(() => refreshKycData({ origin: 'test' }));
  result.current.onPress();
  expect(showDepositSheet).toHaveBeenCalledOnce();
});

test('an order above the balance offers a top-up, other errors do not', async () => {
  // Registering only hands over a loader. The texts must be loaded before the first report, as the
  // choice between notice and plain report depends on what `rejectionOf` finds for the code.
  registerRejections(async () => ({ rejections }));
  await loadRejectionTexts();
  const alert = vi.spyOn(alerts, 'showPersistentNotice').mockReturnValue(undefined as never);
  const [onPress, onOutcome] = [vi.fn(), vi.fn()];
  const report = reportOrOfferTopUp({ text: 'transfer_button_title', onPress }, onOutcome);
  const rejectedWith = (code: number) => ({ status: 'rejected', error: { code }, done: 0 }) as const;
  // Another reason than the balance.
  report(rejectedWith(-2011));
  expect(onOutcome).toHaveBeenCalledExactlyOnceWith(rejectedWith(-2011));
  // The balance is too low.
  report(rejectedWith(-2010));
  // Still the one call from before: the notice replaces the report, so the user isn't told twice.
  expect(onOutcome).toHaveBeenCalledOnce();
  const [notice] = alert.mock.calls[0] ?? [];
  // Fails with a clear message if no notice was shown, and narrows the type for the lines below.
  if (typeof notice !== 'object') throw new Error('No way is shown');
  expect(notice.next?.text).toBe('Transfer');
  // Pressing the button of the notice must end in the `onPress` of the top-up, after open sheets
  // are dismissed.
  notice.next?.open();
  expect(onPress).toHaveBeenCalledOnce();
  // Prop trading: the user has other money, and a deposit would not help.
  reportOrOfferTopUp(undefined, onOutcome)(rejectedWith(-2010));
  expect(alert).toHaveBeenCalledOnce();
  // The error is replaced as a whole: its code is gone, and a plain message without a way to add
  // funds remains.
  expect(onOutcome).toHaveBeenLastCalledWith({
    ...rejectedWith(-2010),
    error: { message: 'There is not enough money available' },
  });
});
