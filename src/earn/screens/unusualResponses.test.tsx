import { act, screen, within } from '@testing-library/react';
import type { ComponentType } from 'react';
import { expect, test } from 'vitest';
import { refreshKycData } from '@/account/kyc/kycSlice';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import FSABonusCouponCenterPage from './coupons/FSABonusCouponCenterPage';
import { DaulOrderListPage } from './dual/orders/DaulOrderListPage';
import DCFMTrialFundPage from './dual/trial/DCFMTrialFundPage';
import StructuredLendOrderPage from './lending/StructuredLendOrderPage';
import EarnProductPage from './product/EarnProductPage';
import { FMStakingPage } from './tab/FMStakingPage';

// The pages with unusual, but valid responses.

const { simulate } = sandboxAtNoonForTests();

const Running = () => <DaulOrderListPage isOver={false} />;
const pages = {
  Running,
  DCFMTrialFundPage,
  FSABonusCouponCenterPage,
  FMStakingPage,
  StructuredLendOrderPage,
  FSArbitrageV2Deposit: EarnProductPage,
  FMStakingDetailPage: EarnProductPage,
} satisfies Record<string, ComponentType>;
const open = (name: keyof typeof pages, params?: object) =>
  openPageForTests({ Home: () => 'Home', ...pages }, name, params);

/** Factor by which a coupon raises a rate, such as "× 1.2". */
const couponFactor = /^× 1\.\d/;

// `kind` is the change that the sandbox makes to its responses: see `sandbox/contracts/responseVariants`. The expected text proves
// that the page has loaded. The forbidden one would be a guess at the missing value.
test.each<
  [
    condition: string,
    kind: string,
    page: keyof typeof pages,
    expectedText: string | RegExp,
    forbiddenText: RegExp,
  ]
>([
  // One of the sandbox user's bots has invested 400 USDT.
  ['numbers are strings', 'swappedTypes', 'Running', '400.00', /NaN/],
  // The states of bots are unknown, too.
  ['the kind of a bot is unknown', 'unknownValues', 'Running', /Another strategy$/, /Being placed|Sell|Buy/],
  // Heading of the requirements for trial money.
  ['optional fields are null', 'nulls', 'DCFMTrialFundPage', 'What it takes', /NaN/],
  // Profit of a product for trial money.
  ['decimals are strings', 'swappedTypes', 'DCFMTrialFundPage', /^\+0\.\d{4} USDT$/, /NaN/],
  ['the state of a coupon is unknown', 'unknownValues', 'FSABonusCouponCenterPage', couponFactor, /^Use$/],
  // The decimals of the factor can be missing, too. 1970 is the year of the time 0.
  ['a coupon has no term', 'missingNumbers', 'FSABonusCouponCenterPage', /^× 1\b/, /NaN|1970/],
  // One of the sandbox user's loans is overdue.
  [
    'the state of a loan is unknown',
    'unknownValues',
    'StructuredLendOrderPage',
    /^Your ETH can be sold/,
    /Overdue/,
  ],
  // Without its term, a product may not be described as "Redeem any time".
  ['terms and rates are missing', 'missingNumbers', 'FMStakingPage', '--', /NaN|\b0(\.00)?%|any time/],
  ['loans have no amounts', 'missingNumbers', 'StructuredLendOrderPage', 'Overdue', /NaN|1970|\b0(\.00)? /],
])('if %s (%s), %s shows %s', async (_, kind, page, expectedText, forbiddenText) => {
  await simulate('responses', { kind });
  await open(page);
  expect((await screen.findAllByText(expectedText)).length).toBeGreaterThan(0);
  expect(screen.queryAllByText(forbiddenText)).toEqual([]);
});

test('a debt of unknown amount can’t be paid', async () => {
  // Closes sheets that the previous test has left open.
  act(discardSheets);
  await simulate('responses', { kind: 'missingNumbers' });
  const user = await open('StructuredLendOrderPage');
  await user.click(await screen.findByRole('button', { name: 'Pay back' }));
  const sheet = within(await screen.findByRole('dialog'));
  await sheet.findByText(/^A figure that this needs isn't known/);
  expect(sheet.getByRole('button', { name: 'Pay --' }).getAttribute('aria-disabled')).toBe('true');
});

test('money that may be locked isn’t shown as free, and redeeming it asks for confirmation', async () => {
  act(discardSheets);
  // The server then doesn't report whether a stake was renewed, and so is still locked.
  await simulate('responses', { kind: 'noAssumedFields' });
  // The form for redeeming opens only for verified users.
  refreshKycData({ origin: 'test' });
  // Product 102 is ETH, staked for 30 days.
  const user = await open('FMStakingDetailPage', { productId: '102' });
  await screen.findByText(/^Perhaps until 2026/);
  expect(screen.queryByText('Free now')).toBeNull();
  await user.click(await screen.findByRole('button', { name: 'Redeem' }));
  await user.click(await screen.findByRole('button', { name: /^Redeem 0\.\d+ ETH/ }));
  await screen.findByText('Redeem before the end?');
});

const pagesWithoutAssumedFields: [keyof typeof pages, object | undefined, string | RegExp][] = [
  ['FSABonusCouponCenterPage', undefined, 'Use'],
  // An arbitrage product, with the profit of earlier days.
  ['FSArbitrageV2Deposit', { productId: '301' }, /^\+0\.\d+/],
  ['DCFMTrialFundPage', undefined, 'What it takes'],
];
test.each(pagesWithoutAssumedFields)(
  '%s works without the fields that no real server has confirmed',
  async (page, params, expectedText) => {
    await simulate('responses', { kind: 'noAssumedFields' });
    await open(page, params);
    expect((await screen.findAllByText(expectedText)).length).toBeGreaterThan(0);
  },
);
