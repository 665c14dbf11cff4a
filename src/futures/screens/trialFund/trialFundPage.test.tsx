import { screen, within } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { TrialFundAPI } from '@/futures/trialFund/TrialFundAPI';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import FuturesTrialFundPage from './FuturesTrialFundPage';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  // Only users with a futures account (`isEnableManualAccount`) see the coupons.
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
});
afterEach(() => {
  vi.restoreAllMocks();
  discardSheets();
  return sandbox.close();
});

test('does not claim that a coupon of unknown value needs no money', async () => {
  const coupon = { coupon_id: '1', reward_usdt: 'NaN', kyc_level: 0, status: 'AVAILABLE', expire_time: 0 };
  vi.spyOn(TrialFundAPI, 'getCouponList').mockReturnValue(of([{ ...coupon, discount_rate: '0.5' }]));
  await openPageForTests({ Home: () => 'Home', FuturesTrialFundPage }, 'FuturesTrialFundPage');
  expect(await screen.findByText(/^Needs --/)).toBeTruthy();
});

test('redeems a coupon once after a lost response, and asks before replacing a fund with other terms', async () => {
  const user = await openPageForTests({ Home: () => 'Home', FuturesTrialFundPage }, 'FuturesTrialFundPage');
  sandbox.faults.add({
    path: '/balanceApiHostV2/trial_fund/reward_coupon/redeem',
    kind: 'lostResponse',
    times: 1,
  });
  const redeem = async (place: number) =>
    user.click((await screen.findAllByRole('button', { name: 'Redeem', busy: false })).at(place)!);
  // The first coupon is worth 10 USDT. The last one is worth 5 USDT, and pays another share of the fees.
  await redeem(0);
  await screen.findByText('10 USDT');
  await screen.findByText('Redeemed');

  await redeem(-1);
  const sheet = within(await screen.findByRole('dialog'));
  // The new fund, and the user's own funds that it requires.
  expect(sheet.getAllByText('5 USDT')).toHaveLength(2);
  const replace = sheet.getByRole('button', { name: 'Replace' });
  expect(replace).toHaveProperty('disabled', true);
  // The replaced fund of 10 USDT goes back to the exchange.
  await user.type(sheet.getByRole('textbox', { name: 'To confirm, enter what goes back' }), '10');
  await user.click(replace);
  expect(await screen.findByText('Returned')).toBeTruthy();
});
