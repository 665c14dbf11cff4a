import { act, screen, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { kycData, refreshKycData } from '@/account/kyc/kycSlice';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import EarnProductPage from '@/earn/screens/product/EarnProductPage';
import FSABonusCouponCenterPage from './FSABonusCouponCenterPage';
import FSABonusCouponHistoryPage from './FSABonusCouponHistoryPage';

// Each test has a new sandbox.
const sandbox = sandboxAtNoonForTests();
// Only verified users can use coupons.
beforeEach(async () => {
  refreshKycData({ origin: 'test' });
  await vi.waitUntil(() => kycData.read() !== null);
});

/** Stands for the earn tab, which opens after a coupon was applied. */
const Tabs = () => 'Savings with their rates';
const pages = {
  Home: () => 'Home',
  main: Tabs,
  FSABonusCouponCenterPage,
  FSABonusCouponHistoryPage,
  FSArbitrageV2Deposit: EarnProductPage,
};
const openSheet = async (press: () => Promise<void>) => {
  // Sheets don't close by themselves here, as animations don't run.
  act(discardSheets);
  await press();
  return within(await screen.findByRole('dialog'));
};

test('applies a coupon to a product without one, and opens the list with the new rate', async () => {
  const user = await openPageForTests(pages, 'FSABonusCouponCenterPage');
  await user.click(await screen.findByRole('tab', { name: 'Savings' }));
  const [firstUseButton] = await screen.findAllByRole('button', { name: 'Use' });
  const sheet = await openSheet(() => user.click(firstUseButton!));
  // The demo user's USDT savings have a coupon, the BTC savings have none.
  const unavailable = await sheet.findByRole('radio', { name: /USDT savings/ });
  expect(unavailable.getAttribute('aria-disabled')).toBe('true');
  expect(sheet.getByRole('radio', { name: /BTC savings/ }).getAttribute('aria-checked')).toBe('true');
  await user.click(sheet.getByRole('button', { name: 'Confirm' }));
  await screen.findByText(/^Your coupon is in use. Time left: \d+D/);
  await screen.findByText('Savings with their rates');
});

test('applies a coupon to a part of a portfolio, and opens the list of products', async () => {
  const user = await openPageForTests(pages, 'FSABonusCouponCenterPage');
  await user.click(await screen.findByRole('tab', { name: 'Arbitrage' }));
  const [firstUseButton] = await screen.findAllByRole('button', { name: 'Use' });
  const sheet = await openSheet(() => user.click(firstUseButton!));
  await user.click(await sheet.findByRole('radio', { name: /Own mix/ }));
  await user.click(sheet.getByRole('button', { name: 'Confirm' }));
  // A second sheet asks for the part of the portfolio.
  await user.click(await screen.findByRole('button', { name: 'Use the coupon here' }));
  expect(await screen.findByText('Savings with their rates')).toBeTruthy();
});

test('the expected bonus of a portfolio is that of its best part', async () => {
  // The portfolio "Own mix". The demo user has invested in two of its parts.
  const user = await openPageForTests(pages, 'FSArbitrageV2Deposit', { productId: '311' });
  const entry = await screen.findByRole('button', { name: '2 coupons can raise your rate' });
  const sheet = await openSheet(() => user.click(entry));
  const [expectedBonus] = await sheet.findAllByText(/^Brings about/);
  await user.click(sheet.getByRole('button', { name: 'Use this coupon' }));
  await screen.findByRole('button', { name: 'Use the coupon here' });
  const bonuses = screen.getAllByRole('radio', { name: /\/USDT/ }).map((row) => {
    // A row ends with the yearly rate of the last day, the expected one, and the invested amount.
    const [, rate, investedAmount] = /([\d.]+)%.*%(\d+)$/.exec(row.textContent) ?? [];
    // The first coupon in the list raises the rate by 10% for 3 days.
    return ((Number(investedAmount) * Number(rate)) / 100) * 0.1 * (3 / 365);
  });
  expect(bonuses).toHaveLength(2);
  expect(Number(/[\d.]+/.exec(expectedBonus?.textContent ?? '')?.[0])).toBeCloseTo(Math.max(...bonuses), 4);
});

test('a product offers its coupons, and then shows the active one', async () => {
  // ETH arbitrage, without an active coupon.
  const user = await openPageForTests(pages, 'FSArbitrageV2Deposit', { productId: '302' });
  const entry = await screen.findByRole('button', { name: '2 coupons can raise your rate' });
  const sheet = await openSheet(() => user.click(entry));
  await user.click(await sheet.findByRole('radio', { name: /× 1.2/ }));
  await user.click(sheet.getByRole('button', { name: 'Use this coupon' }));
  const activeCouponButton = await screen.findByRole('button', { name: /^Bonus coupon/ });
  const details = await openSheet(() => user.click(activeCouponButton));
  expect(await details.findByText('× 1.2')).toBeTruthy();
});

test('shows an error instead of an empty list if coupons fail to load', async () => {
  await sandbox.simulate('faults', { path: '/stakingHost/bonus_coupon/list', kind: 'errorCode' });
  await openPageForTests(pages, 'FSABonusCouponHistoryPage');
  await screen.findByRole('button', { name: 'Try again' });
  expect(screen.queryByText('No past coupons here')).toBeNull();
});
