/*
 * Runs investing, redeeming and changing a portfolio through its pages, against a sandbox that is
 * restarted for each test. The tests act through roles and visible texts, as a user would. Those
 * that complete or break off a movement of money then load the product again and compare the
 * amounts of its parts, in the order BTC, ETH, SOL. Stub screens reveal where the navigation has
 * ended.
 */
import { act, render, screen, within, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack } from '@/base/route/navigation';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { earnLockKey } from '@/earn/money/changeEarn';
import { principalOf } from '@/earn/products/holdingOf';
import { earnProduct } from '@/earn/products/productQueries';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import EarnProductPage from '@/earn/screens/product/EarnProductPage';
import { queries } from '@/network/query/queries';
import FSACompositeProductChangePortfolioConfirmPage from './FSACompositeProductChangePortfolioConfirmPage';
import { FSACompositeProductInvestAIRecommend } from './FSACompositeProductInvestAIRecommend';
import FSACompositeProductInvestPage from './FSACompositeProductInvestPage';
import FSACompositeProductRedeemConfirmPage from './FSACompositeProductRedeemConfirmPage';
import FSACompositeProductRedeemSelectPage from './FSACompositeProductRedeemSelectPage';

/** Restarted for each test, so all of them begin with the same investments: see `fetchInvestedAmount`. */
const sandbox = sandboxAtNoonForTests();
// Sheets don't close by themselves here, as animations don't run.
beforeEach(() => act(discardSheets));

/**
 * The real pages are registered together because they lead to each other, such as from the
 * selection of parts to the confirmation. The strings are stubs for destinations, and tests wait
 * for these texts.
 */
const pages = {
  Home: () => 'Home',
  FSArbitrageV2Deposit: () => 'The portfolio',
  FSAResultPage: () => 'What next?',
  FSACompositeProductInvestPage,
  FSACompositeProductRedeemSelectPage,
  FSACompositeProductRedeemConfirmPage,
  FSACompositeProductChangePortfolioConfirmPage,
};
/** Opens a page for the portfolio 311. */
const open = (page: keyof typeof pages, params = {}) =>
  openPageForTests(pages, page, { productId: '311', ...params });

/** Invested amounts in the parts of the portfolio: at first 300 USDT in BTC (312), 150 in ETH (313) and none in SOL (314). */
const fetchInvestedAmount = async () => {
  // With `staleTime: 0`, the product is requested again. A cached one could still have the amounts
  // from before the orders.
  const { composite_products: parts = [] } = await queries.fetch({
    ...earnProduct('fsArbitrageV2', '311'),
    staleTime: 0,
  });
  // Plain numbers let `toEqual` compare the amounts with literals.
  return parts.map((part) => principalOf(part).toNumber());
};

test('distributes an amount over the parts, and confirms the orders that are sent', async () => {
  // Read before investing, so that the expectation at the end is relative to the start.
  const [btc = 0, eth = 0, sol = 0] = await fetchInvestedAmount();
  const user = await open('FSACompositeProductInvestPage');
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '1010');
  await user.click(screen.getByRole('button', { name: 'Invest 1,010 USDT' }));
  // SOL has the highest rate, and a quota of 1,000 USDT. The other 10 USDT are below the minimum of the second part.
  await user.click(await screen.findByRole('button', { name: 'Continue' }));
  const sheet = within(await screen.findByRole('dialog', { name: 'Your investment' }));
  expect(sheet.getByText('1,000 USDT')).toBeTruthy();
  await user.click(sheet.getByRole('button', { name: 'Invest' }));
  await screen.findByText('The portfolio');
  // Only SOL grows, from 0 to 1,000. The 10 USDT left over from 1,010 went into no part, so BTC
  // keeps 300 and ETH 150.
  expect(await fetchInvestedAmount()).toEqual([btc, eth, sol + 1000]);
});

test('says that a portfolio takes no more money before the user enters an amount', async () => {
  const product = await queries.fetch(earnProduct('fsArbitrageV2', '311'));
  // Without any part, as if none took more money.
  render(<FSACompositeProductInvestAIRecommend product={product} parts={[]} text="" onChange={() => {}} />);
  expect(screen.getByText('Limit reached')).toBeTruthy();
  expect(screen.queryByText('Enter an amount to see how it would be spread')).toBeNull();
});

test('the page of a part shows the amount invested in it', async () => {
  // Doesn't use `open`, because this needs the real product page on the route that `pages` fills
  // with a stub, and the BTC part instead of the portfolio.
  await openPageForTests(
    { Home: () => 'Home', FSArbitrageV2Deposit: EarnProductPage },
    'FSArbitrageV2Deposit',
    {
      productId: '312',
    },
  );
  await screen.findByText('300.00 USDT');
  expect(screen.getByRole('button', { name: 'Redeem' })).toBeTruthy();
});

test('a link without parts opens their selection', async () => {
  const user = await open('FSACompositeProductRedeemConfirmPage');
  const allCheckbox = await screen.findByRole('checkbox', { name: 'All' });
  // Without a button to redeem, this is the selection and not the confirmation that was opened.
  expect(screen.queryByRole('button', { name: /^Redeem/ })).toBeNull();
  await user.click(allCheckbox);
  await user.click(screen.getByRole('button', { name: 'Continue' }));
  // Continuing leads to the confirmation again, this time with parts.
  await screen.findByRole('button', { name: /^Redeem/ });
});

test('redeems one part partially, and another completely that the user has added later', async () => {
  const user = await open('FSACompositeProductRedeemSelectPage');
  await user.click(await screen.findByRole('checkbox', { name: /ETH/ }));
  await user.click(screen.getByRole('button', { name: 'Continue' }));
  // By default, all 150 USDT of ETH are redeemed. Pressing this text opens the sheet that changes
  // the amount.
  await user.click(await screen.findByText('of 150 USDT'));
  const sheet = within(await screen.findByRole('dialog'));
  const amount = await sheet.findByRole('textbox');
  await user.clear(amount);
  await user.type(amount, '100');
  await user.click(sheet.getByRole('button', { name: 'Take 100 USDT out' }));
  // The total follows the change: 100 instead of 150.
  await screen.findByRole('button', { name: 'Redeem 100 USDT' });
  // `goBack` is called directly and not through `user`, so `act` has to apply the resulting
  // updates before the next step.
  act(goBack);
  await user.click(screen.getByRole('checkbox', { name: 'All' }));
  await user.click(screen.getByRole('button', { name: 'Continue' }));
  // All 300 of the first part, and 100 of the second.
  const redeem = await screen.findByRole('button', { name: 'Redeem 400 USDT' });
  // The button can appear while it is still disabled, and a click would then have no effect.
  await waitFor(() => expect(redeem).toHaveProperty('disabled', false));
  await user.click(redeem);
  await screen.findByText('What next?');
  // BTC: 300 - 300 = 0. ETH: 150 - 100 = 50, which shows that the changed amount survived going
  // back to the selection.
  expect(await fetchInvestedAmount()).toEqual([0, 50, 0]);
});

test('a link that names a single product as a portfolio opens the page of that product', async () => {
  await open('FSACompositeProductInvestPage', { productId: '322' });
  // This stub stands for the route `FSArbitrageV2Deposit`, which shows portfolios and single
  // products alike, so its text appears for 322 too.
  expect(await screen.findByText('The portfolio')).toBeTruthy();
});

// `partIds` are the parts to redeem, here ETH. Its 150 USDT are planned for SOL, the part with the highest rate.
test('a portfolio change that fails after redeeming opens the investment form with the planned parts', async () => {
  const user = await open('FSACompositeProductChangePortfolioConfirmPage', { partIds: ['313'] });
  const button = await screen.findByRole('button', { name: 'Change portfolio' });
  // The moved money is a new investment, for which redemption fees apply again.
  expect(screen.getByText(/^Leaving within 3 days costs/)).toBeTruthy();
  // Set after the page has loaded, and for a single request. The redemption still succeeds, and
  // the investment that follows it fails.
  await sandbox.simulate('faults', { path: '/stakingHost/stake', kind: 'errorCode', times: 1 });
  await user.click(button);
  await screen.findByText(/The money is back in your balance/);
  // The form starts with the 150 USDT that were redeemed from ETH.
  expect(await screen.findByRole('textbox', { name: 'Amount' })).toHaveProperty('value', '150');
  expect(screen.getByText('SOL/USDT')).toBeTruthy();
  expect(screen.queryByText('ETH/USDT')).toBeNull();
  // ETH is already redeemed and SOL received nothing, so only the 300 in BTC remain invested.
  expect(await fetchInvestedAmount()).toEqual([300, 0, 0]);
});

// Together, the parts accept less than 26,000 USDT.
test.each([
  ['can be repeated, although it may have reduced the balance', '20000', /^Invest 20,000 USDT$/, false],
  ['is rejected if it exceeds the quota', '26000', /^Invest$/, true],
])('an amount whose response was lost %s', async (_, amount, name, isDisabled) => {
  // Prepared before the page opens, with the portfolio's lock key and the same amount that is
  // typed below.
  await simulateLostResponse(earnLockKey('311'), amount);
  const user = await open('FSACompositeProductInvestPage');
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), amount);
  // An accepted amount is part of the button's name. Above the quota, the name is just "Invest"
  // and the button is disabled.
  expect(await screen.findByRole('button', { name })).toHaveProperty('disabled', isDisabled);
  expect(screen.queryAllByRole('alert')).toHaveLength(isDisabled ? 1 : 0);
});
