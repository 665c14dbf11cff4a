/*
 * Tests the arbitrage screens against a sandbox whose clock starts at noon. Some tests open the
 * whole product page and act as a user would; others render a single component, or call the title
 * function directly. Faults, clock shifts and investments have to be set up before the page opens,
 * as its first requests should already meet them. Posters are replaced by a spy, so that the tests
 * can inspect what would be shared.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { kycData, refreshKycData } from '@/account/kyc/kycSlice';
import { openPageForTests } from '@/account/views/openPageForTests';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { userRateOf } from '@/earn/coupons/userRateOf';
import { invest } from '@/earn/money/invest';
import { earnProduct } from '@/earn/products/productQueries';
import { noon, sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import EarnProductPage from '@/earn/screens/product/EarnProductPage';
import { StakingModuleTag } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { syncServerTime } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import * as posters from '@/share/openPoster';
import { FSAProductCard } from './FSAProductCard';
import { NextProfit } from './NextProfit';
import { arbitrageRateTitle } from './rateTitles';

/**
 * Times in the tests are relative to its `noon`.
 */
const sandbox = sandboxAtNoonForTests();

/** Opens the page of a product: 303 and 305 trade a single pair, 305 only for VIP members. 321 is a portfolio. */
const open = (productId: string) =>
  openPageForTests({ Home: () => 'Home', FSArbitrageV2Deposit: EarnProductPage }, 'FSArbitrageV2Deposit', {
    productId,
  });

test('the profits of a portfolio show the rates of its parts, and link to its rebalancing', async () => {
  const user = await open('321');
  // The current day is expanded, with its paid profits and the next one.
  await screen.findByText(/Expected profit/);
  // The pattern requires the name of the part in front of the rates. More than one match is
  // expected, since the next payment and the paid ones of the day each list them.
  const rates = await screen.findAllByText(/^BTC\/USDT: .*% a year, funding rate 0\.\d+%$/);
  expect(rates.length).toBeGreaterThan(1);
  // `getAllByText` already throws without a match. The condition only narrows the type of the
  // first element.
  const [link] = screen.getAllByText('How the money was moved');
  if (link) await user.click(link);
  await screen.findByText('Before');
  // Matches texts that consist of a percentage alone, such as "12.50%". Several products, each
  // with a share before and after, give more than five.
  expect(screen.getAllByText(/^\d+\.\d\d%$/).length).toBeGreaterThan(5);
});

test('a profit that is paid while the page is open moves to the paid ones', async () => {
  // Three seconds before the next profit, at 16:00.
  const shift = 4 * hour - 3000;
  // 4 hours after noon less 3 seconds is 15:59:57. The sandbox moves first, then the app's clock
  // is set to the same moment, so both agree on which payment is next.
  await sandbox.simulate('clock', { shift });
  syncServerTime(noon + shift);
  await open('321');
  // After that payment, the next one is due at midnight. The page isn't checked before the payment, as on a slow machine it can
  // open too late.
  const later = new Date(noon + 12 * hour).getHours();
  // The hour is computed in the time zone of the machine, as the page displays local time. Where
  // midnight is hour 0, padding makes it "00:00".
  const text = new RegExp(`^${String(later).padStart(2, '0')}:00 · Expected profit`);
  // The query retries until the text appears, which bridges the seconds before the payment.
  expect(await screen.findByText(text)).toBeTruthy();
});

test('a VIP product names its audience to users without a known VIP level', async () => {
  // Investing requires a verified identity.
  refreshKycData({ origin: 'test' });
  // The refresh isn't awaitable here, so the test polls until the data has arrived.
  await expect.poll(() => kycData.read()).not.toBeNull();
  // With this request failing, the VIP level stays unknown, although the identity is verified.
  await sandbox.simulate('faults', { path: '/rebateHost/vip/', kind: 'errorCode' });
  const user = await open('305');
  await user.click(await screen.findByRole('button', { name: 'Invest' }));
  await screen.findByText('For VIP members');
  // The note takes the place of the form, so there is no field for an amount.
  expect(screen.queryByRole('textbox')).toBeNull();
});

test('the redemption fee of a recent investment is the same in the form and the confirmation', async () => {
  refreshKycData({ origin: 'test' });
  await expect.poll(() => kycData.read()).not.toBeNull();
  const product = await queries.fetch(earnProduct('fsArbitrageV2', '303'));
  // Invests just before the page opens, so the holding is recent enough for the fee.
  await invest({ tag: 'fsArbitrageV2', displayedProduct: product, lines: [{ product, amount: 100 }] });
  const user = await open('303');
  await user.click(await screen.findByRole('button', { name: 'Redeem' }));
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '100');
  // 0.3% of 100, the fee within 3 days.
  await screen.findByText('Up to 0.30 USDT');
  // The button repeats the amount typed, so finding it also proves that the form has taken over
  // the 100.
  await user.click(screen.getByRole('button', { name: 'Redeem 100 USDT' }));
  // The confirmation shows the same amounts as the form.
  for (const figure of ['Up to 0.30 USDT', '99.70 USDT'])
    await waitFor(() => expect(screen.getAllByText(figure)).toHaveLength(2));
});

test('without an investment, the expected rate can be shared, and the rebalancing opened', async () => {
  // Replaces the function, so no poster opens and its argument can be checked.
  const shared = vi.spyOn(posters, 'openPoster').mockReturnValue(undefined);
  const product = await queries.fetch(earnProduct('fsArbitrageV2', '321'));
  // Without the page around it, the component needs its own host for sheets, or the one opened by
  // the link wouldn't be rendered.
  render(
    <>
      <NextProfit product={product} />
      <SheetsForTests />
    </>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Share' }));
  expect(shared).toHaveBeenCalledWith(
    expect.objectContaining({ main: expect.objectContaining({ label: 'Expected yearly rate' }) }),
  );
  await userEvent.click(screen.getByRole('button', { name: 'How the money was moved' }));
  await screen.findByText('Before');
});

test('shares the rate of the last day without the coupon of the user', async () => {
  const shared = vi.spyOn(posters, 'openPoster').mockReturnValue(undefined);
  const tag = StakingModuleTag.fsArbitrageV2;
  const product = await queries.fetch(earnProduct(tag, '303'));
  const holding = { product_id: '303', coin: 'USDT', amount: '100', profit_24h: '0.1' };
  // 90%, passed as the displayed rate. The shared value must come from the product without coupons
  // instead, which `userRateOf` yields when called without any.
  const rateWithCoupon = new SafeDecimal(0.9);
  render(<FSAProductCard {...{ tag, product, holding }} rate={rateWithCoupon} />);
  await userEvent.click(screen.getByRole('button', { name: 'Share' }));
  const value = percentText(userRateOf(tag, product), $num);
  // Makes sure that the expected value is a real figure. Otherwise, two equal placeholders for an
  // unknown rate could pass as a match.
  expect(value).toMatch(/^\d/);
  expect(shared).toHaveBeenCalledWith(
    expect.objectContaining({
      main: expect.objectContaining({ label: 'Yearly rate of the last 24 hours', value }),
    }),
  );
});

// Coupons apply to the portfolio 321 or to its part 322. `isNext`: the title is for the expected rate instead of the past one.
test.each([
  [[], false, 'Yearly rate of the last 24 hours'],
  [[], true, 'Expected yearly rate'],
  [['321'], false, 'Yearly rate of the last 24 hours, with your coupon'],
  [['322'], true, 'Expected yearly rate, with your coupon'],
])('titles the rate of a portfolio with coupons on %j', async (ids, isNext, title) => {
  const product = await queries.fetch(earnProduct('fsArbitrageV2', '321'));
  // Only the keys matter, as the title merely asks whether a product has a coupon. For '322', the
  // portfolio 321 itself has none, but its part does, so the note is added.
  const coupons = new Map(ids.map((id) => [id, {} as BonusCoupon]));
  expect(arbitrageRateTitle(product, isNext, { st: $st, coupons })).toBe(title);
});
