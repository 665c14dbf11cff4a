/*
 * Runs the product page against the sandbox, and the amount form by itself. Tests of the page
 * start with `open`, which shows product 201, and continue with `openSheet`, which taps a button
 * and returns queries bound to the dialog. They cover investing, redeeming, a lost response and a
 * balance that can't be read. Tests of the form use `openForm` instead, which passes the limits
 * directly. Where a profit is needed, the sandbox's clock and the app's server time are both moved
 * by a day, as they are set separately.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { earnLockKey } from '@/earn/money/changeEarn';
import { getUserUnclaimedProfitV2 } from '@/earn/requests/holdings';
import { noon, sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { StakingModuleTag } from '@/earn/terms';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AmountForm } from './AmountForm';
import EarnProductPage from './EarnProductPage';

/**
 * Shared by the tests below, which use it to move the clock and to make requests fail.
 */
const sandbox = sandboxAtNoonForTests();

/** Opens flexible savings in USDT, of which the demo user has 1,200. */
const open = () =>
  openPageForTests({ Home: () => 'Home', FMDetailPage: EarnProductPage }, 'FMDetailPage', {
    productId: '201',
  });
/**
 * Discards the sheet of an earlier step first, because `findByRole('dialog')` fails if it finds
 * more than one.
 */
const openSheet = async (user: Awaited<ReturnType<typeof open>>, name: string) => {
  // Sheets don't close by themselves here, as animations don't run.
  act(discardSheets);
  // A string has to match the whole name, so "Invest" doesn't find a button that reads "Invest 100
  // USDT".
  await user.click(await screen.findByRole('button', { name }));
  // Bound to the dialog, because the button that opened the sheet has the same name as the sheet's
  // own button while that shows no amount.
  return within(await screen.findByRole('dialog'));
};

test('invests, earns for a day, and redeems everything with the profit', async () => {
  const user = await open();
  await screen.findByText('1,200.00 USDT');
  const into = await openSheet(user, 'Invest');
  await user.type(await into.findByRole('textbox', { name: 'Amount' }), '100');
  // The amount becomes part of the button's name once it is accepted, so finding the button by
  // this name also checks the input.
  await user.click(into.getByRole('button', { name: 'Invest 100 USDT' }));
  // The holding grows from 1,200 to 1,300. Waiting for it also ensures that the investment is
  // complete before the clock moves.
  await screen.findByText('1,300.00 USDT');

  await sandbox.simulate('clock', { shift: day });
  // Has to move by the same span as the sandbox's clock above, or the app and the sandbox would
  // disagree about the day.
  syncServerTime(noon + day);
  const out = await openSheet(user, 'Redeem');
  // Leaves 5 USDT, less than the minimum investment of 10.
  await user.type(await out.findByRole('textbox', { name: 'Amount' }), '1295');
  // The upper end is the holding of 1,300 minus the 10 that have to stay invested: 1,290. The
  // 1,295 typed above lies between that and the whole holding, so it is rejected, while "All" is
  // accepted.
  await out.findByText(/^Enter 10 to 1,290 USDT/);
  await user.click(out.getByText('All'));
  // Redeeming everything always collects the profit.
  const withProfit = out.getByRole('checkbox', { checked: true });
  // Checked and locked: the user can't redeem everything and leave the profit behind.
  expect(withProfit.getAttribute('aria-disabled')).toBe('true');
  // Redeeming is free, so it needs no confirmation. The displayed payout doesn't include the profit.
  expect(out.getByText('You get back').parentElement?.textContent).toContain('1,300 USDT');
  await user.click(out.getByRole('button', { name: 'Redeem 1,300 USDT' }));
  await screen.findByText('Back in your balance: 1,300 USDT');
  // Both the holding and the profit are empty.
  await waitFor(() => expect(screen.getAllByText('0.00 USDT')).toHaveLength(2));
});

test('an investment can be sent again after a lost response, although it exceeds the balance', async () => {
  const into = await openSheet(await open(), 'Invest');
  const amount = '99999999';
  await userEvent.type(await into.findByRole('textbox', { name: 'Amount' }), amount);
  // Still rejected here: the button is disabled and its name lacks the amount. This is the state
  // that the lost request has to change.
  expect(into.getByRole('button', { name: 'Invest' })).toHaveProperty('disabled', true);
  // The lost request may have reduced the balance, so the same amount isn't checked again.
  const dedupeKey = [{ coin: 'USDT', product_id: '201', amount }];
  // Registers the lost request under the lock of product 201, with the same coin, product and
  // amount as in the form. The amount is the typed text, without separators.
  const resolveLostRequest = await simulateLostResponse(earnLockKey('201'), dedupeKey);
  const button = await into.findByRole('button', { name: 'Invest 99,999,999 USDT' });
  // The balance is still far too small, so only the match with the lost request can have enabled
  // the button.
  expect(button).toHaveProperty('disabled', false);
  await resolveLostRequest();
});

test('collects the selected profit, even if the balance can’t be read after redeeming', async () => {
  // The day passes before the page opens, so the profit is already there when the sheet first
  // loads.
  await sandbox.simulate('clock', { shift: day });
  syncServerTime(noon + day);
  const user = await open();
  const out = await openSheet(user, 'Redeem');
  await user.click(await out.findByText('All'));
  // Fails if the profit isn't selected.
  out.getByRole('checkbox', { checked: true });
  // Set only now, after the sheet has read the balance. If it failed from the start, the sheet
  // would offer "Try again" instead of the form, as in the last test.
  await sandbox.simulate('faults', { path: '/stakingHost/balance', kind: 'errorCode' });
  await user.click(out.getByRole('button', { name: 'Redeem 1,200 USDT' }));
  await screen.findByText('Back in your balance: 1,200 USDT');
  const unclaimed = await firstValueFrom(
    getUserUnclaimedProfitV2('USDT', ['201'], StakingModuleTag.fmFlexible),
  );
  // Expects exactly one entry, with nothing left in it. An empty list would fail, too. `Number`
  // makes the comparison independent of how the zero is written.
  expect(unclaimed.map(({ amount }) => Number(amount))).toEqual([0]);
});

/** `max`: the most that the product still accepts. `available`: balance of the user. */
const openForm = (max: number, available: number) => {
  // The minimum is fixed at 1, so a test chooses which limit applies through the other two values
  // alone.
  const limits = {
    min: new SafeDecimal(1),
    max: new SafeDecimal(max),
    available: new SafeDecimal(available),
  };
  const props = {
    title: 'Invest',
    action: String,
    text: '',
    onChange: vi.fn(),
    // For the "All" button, which these tests don't use.
    maxAmount: 0,
    hint: '',
    rows: [],
  };
  const form = (
    <AmountForm
      {...props}
      product={{ product_id: '1', coin: 'USDT' }}
      limits={limits}
      onSend={vi.fn()}
      onDone={vi.fn()}
    />
  );
  return openPageForTests({ Home: () => form }, 'Home');
};

test('suggests a deposit if the balance is empty', async () => {
  // With no upper limit, the empty balance is the only obstacle.
  const user = await openForm(Infinity, 0);
  await user.click(screen.getByRole('button', { name: 'Deposit USDT' }));
  // An option of the sheet that opens.
  expect(await screen.findByText('Bank transfer')).toBeTruthy();
});

test('shows that a limit is reached before an amount is typed', async () => {
  // The balance of 50 would cover the minimum of 1, so the message can only come from the product,
  // which accepts nothing more.
  await openForm(0, 50);
  expect(screen.getByText('Limit reached')).toBeTruthy();
});

test('shows an error if the holding fails to load, not "0" or "sold out"', async () => {
  // Set before the page opens, so that not even the first read succeeds and there is no earlier
  // holding to display.
  await sandbox.simulate('faults', { path: '/stakingHost/balance', kind: 'errorCode' });
  const user = await open();
  await screen.findByRole('alert');
  // Checked after the alert has appeared. During loading, the text would be missing anyway and the
  // check would prove nothing.
  expect(screen.queryByText('0 USDT')).toBeNull();
  const sheet = await openSheet(user, 'Invest');
  await sheet.findByRole('button', { name: 'Try again' });
  // Without a known balance there is no field for an amount, only the offer to load again.
  expect(sheet.queryByRole('textbox')).toBeNull();
});
