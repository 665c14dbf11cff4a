/*
 * Runs the changes of earn products against a simulated exchange, and compares balances, holdings
 * and records before and after them. All tests share this exchange and its state, so they depend
 * on their order: investments of one test are still there in the next. Most therefore compare with
 * an amount read at their start instead of a fixed one. Faults are set up just before the change
 * that should meet them, and the app's clock has to follow the exchange whenever that is shifted.
 */
import { firstValueFrom } from 'rxjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import * as banner from '@/component/banner/showSuccessBanner';
import type { BonusCouponState } from '@/earn/coupons/bonusCoupon';
import { activeCoupons } from '@/earn/coupons/couponList';
import { principalOf } from '@/earn/products/holdingOf';
import { earnHoldings, earnProduct, unclaimedProfits } from '@/earn/products/productQueries';
import { getFsaBonusCouponList } from '@/earn/requests/coupons';
import { getUserStakingHistory } from '@/earn/requests/records';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { changePortfolio } from './changePortfolio';
import { claim } from './claim';
import { applyCoupon } from './coupon';
import { invest as investIn } from './invest';
import { investmentSuccess } from './investmentSuccess';
import { redeem as redeemFrom } from './redeem';

/**
 * Months count from 0, so 4 is May. Noon is far from midnight UTC, around which transactions are
 * rejected.
 */
const noon = Date.UTC(2026, 4, 6, 12);
const exchange = exchangeForTests({ startTime: noon });
/**
 * The app keeps its own server time. Without this call after a shift, it would go on judging by
 * the old time.
 */
const followClock = () => syncServerTime(exchange.now());
beforeAll(followClock);

const { fmFlexible, fsArbitrageV2, staking } = StakingModuleTag;
const savings = { product_id: '201', coin: 'USDT' };
// Arbitrage with BTC and with ETH. Both are paid in USDT.
const btc = { product_id: '301', coin: 'USDT' };
const eth = { product_id: '302', coin: 'USDT' };

/**
 * `staleTime: 0` forces a new request, as a cached holding would hide what the change has done. A
 * product without a holding counts as 0.
 */
const fetchInvestedAmount = async (tag: StakingModuleTag, id: string) => {
  const holdings = await queries.fetch({ ...earnHoldings(tag), staleTime: 0 });
  return Number(holdings.get(id)?.amount ?? 0);
};
/** Amount in parts of portfolio 311, such as 312 (BTC) and 314 (SOL). It is reported with the portfolio itself. */
const fetchAmountInParts = async (...ids: string[]) => {
  const { composite_products: parts = [] } = await queries.fetch({
    ...earnProduct(fsArbitrageV2, '311'),
    staleTime: 0,
  });
  const selectedParts = parts.filter(({ product_id }) => ids.includes(product_id));
  return selectedParts.reduce((sum, part) => sum + principalOf(part).toNumber(), 0);
};
/**
 * Passing this replaces the default report to the user. The tests check the returned outcome
 * instead.
 */
const onOutcome = vi.fn();

/** `displayedProduct` is the product that the sheet displayed. The functions below fetch it. */
type WithoutProduct<Move> = Omit<Move, 'displayedProduct'>;
type Investment = Parameters<typeof investIn>[0];
type Redemption = Parameters<typeof redeemFrom>[0];
/** Fetches the current product, as opening its sheet does. */
const fetchProduct = ({ tag, lines, portfolioId }: WithoutProduct<Investment | Redemption>) =>
  queries.fetch({ ...earnProduct(tag, portfolioId ?? lines[0]?.product.product_id ?? ''), staleTime: 0 });
/**
 * Fetching the product immediately before investing keeps the displayed terms equal to the current
 * ones, which `invest` requires as its precondition.
 */
const invest = async (money: WithoutProduct<Investment>) =>
  investIn({ ...money, displayedProduct: await fetchProduct(money) });
const redeem = async (money: WithoutProduct<Redemption>) =>
  redeemFrom({ ...money, displayedProduct: await fetchProduct(money) });

/**
 * The result is negative if the step spends money: investing 1000.5 gives -1000.5. Subtracting
 * decimals and rounding to 8 places keeps the exact comparisons with `toBe` free of floating-point
 * errors.
 */
const receivedAmountOf = async (step: () => Promise<unknown>) => {
  const balanceBefore = new SafeDecimal(await availableUsdt());
  await step();
  const receivedAmount = new SafeDecimal(await availableUsdt()).minus(balanceBefore);
  return receivedAmount.toDecimalPlaces(8, SafeDecimal.ROUND_HALF_UP).toNumber();
};
/** Unclaimed profit of the savings product. */
const fetchUnclaimedProfit = async () => {
  // A missing entry gives `NaN` instead of 0, so a test can't mistake it for a profit that was
  // collected.
  const profits = await queries.fetch({ ...unclaimedProfits(fmFlexible, 'USDT', ['201']), staleTime: 0 });
  return Number(profits.get('201')?.amount);
};

test('the expected interest of an investment includes its coupon', async () => {
  // `investmentSuccess` only reads coupons that are already loaded. Without this request, it could
  // calculate with the normal rate.
  await queries.fetch({ ...activeCoupons(fmFlexible), staleTime: 0 });
  const product = await fetchProduct({ tag: fmFlexible, lines: [{ product: savings, amount: '100' }] });
  // Interest for one day: 5.2% a year × 1.15, by the coupon that the demo account uses. Without it, this would be 0.014.
  expect(investmentSuccess(fmFlexible, product, [{ ...savings, amount: '100' }]).content).toContain(
    '0.0164 USDT',
  );
});

test('promises no profit at a negative funding rate, even if the last day had profit', () => {
  const successAt = (expected_apr: string) =>
    investmentSuccess(
      fsArbitrageV2,
      {
        ...btc,
        product_name: 'BTC/USDT',
        lock_days: 0,
        twenty_four_hour_apr: '5',
        product_funding_rate: { expected_apr },
      } as EarnProduct,
      [{ ...btc, amount: '100' }],
    ).content;
  expect(successAt('4')).toContain('a day');
  // The interest isn't positive, so both the start and the daily amount are left out, and the
  // empty text becomes `undefined`.
  expect(successAt('-1')).toBeUndefined();
});

test('redeeming returns the exact investment and its profit', async () => {
  // Running bots would change the balance.
  await exchange.simulate('clock', { isFrozen: true });
  const dayPasses = async () => {
    await exchange.simulate('clock', { shift: day });
    followClock();
  };
  // The account may already have savings, so all later amounts are relative to these.
  const initial = await fetchInvestedAmount(fmFlexible, '201');
  const line = (amount: Numeric) => ({ tag: fmFlexible, lines: [{ product: savings, amount }], onOutcome });
  expect(await receivedAmountOf(() => invest(line('1000.5')))).toBe(-1000.5);
  expect(await fetchInvestedAmount(fmFlexible, '201')).toBe(initial + 1000.5);

  // From noon to noon, one midnight passes, and with it one payout of profit.
  await dayPasses();
  const profitBefore = await fetchUnclaimedProfit();
  expect(profitBefore).toBeGreaterThan(0);
  expect(await receivedAmountOf(() => claim({ tag: fmFlexible, productIds: ['201'], onOutcome }))).toBe(
    profitBefore,
  );

  // The claim has emptied the profit. Another day brings a new one, which the two redemptions
  // below need: the first must leave it alone, and the second must include it.
  await dayPasses();
  expect(await receivedAmountOf(() => redeem(line('500.5')))).toBe(500.5);
  // Of the 1000.5, 500 are left. Redeeming everything collects the profit, too.
  const fullAmount = new SafeDecimal(initial + 500).plus(await fetchUnclaimedProfit()).toNumber();
  // The expected sum had to be read before this call, which resets the profit to 0.
  expect(await receivedAmountOf(() => redeem(line(initial + 500)))).toBe(fullAmount);
  expect([await fetchInvestedAmount(fmFlexible, '201'), await fetchUnclaimedProfit()]).toEqual([0, 0]);
  // Later tests use the same exchange and need its clock running again.
  await exchange.simulate('clock', { isFrozen: false });
});

test('invests once if the response is lost', async () => {
  const investedBefore = await fetchInvestedAmount(fsArbitrageV2, '301');
  const batch = [
    { product: btc, amount: '100' },
    { product: eth, amount: '60' },
    // Lines without an amount are ignored.
    { product: savings, amount: '' },
  ];
  // The exchange carries out the request, but the app gets no response and has to search for the
  // result. Sending the orders again would raise the holding by 200 instead of 100.
  await exchange.simulate('faults', { path: '/stakingHost/stake_batch', kind: 'lostResponse', times: 1 });
  expect(await invest({ tag: fsArbitrageV2, lines: batch, onOutcome })).toMatchObject({ status: 'accepted' });
  expect(await fetchInvestedAmount(fsArbitrageV2, '301')).toBe(investedBefore + 100);
});

test('a retry with another renewal setting changes the setting instead of investing twice', async () => {
  const eth90Days = { product_id: '103', coin: 'ETH' };
  const stake = (repeat: boolean) =>
    invest({ tag: staking, lines: [{ product: eth90Days, amount: '0.37' }], repeat, onOutcome });
  await exchange.simulate('faults', { path: '/stakingHost/stake', kind: 'lostResponse', times: 1 });
  // All three searches for the result fail, too.
  await exchange.simulate('faults', { path: '/stakingHost/transactions', kind: 'errorCode', times: 3 });
  // With no response and no successful search, the app can't tell whether it has invested. It has
  // to keep the request in mind for the retry.
  expect(await stake(true)).toMatchObject({ status: 'unknown' });
  // The renewal setting isn't part of what identifies a repeated investment. So the app finds the
  // first one, sees that it renews, and only sends the new setting.
  expect(await stake(false)).toMatchObject({ status: 'accepted' });
  const { records } = await firstValueFrom(getUserStakingHistory('103', 'stake', 1, 50, staking));
  // The amount 0.37 singles out this investment. Exactly one record with `false` shows both that
  // nothing was invested twice and that the setting was changed.
  expect(records.filter(({ amount }) => amount === '0.37').map(({ repeat }) => repeat)).toEqual([false]);
});

test('finds an investment after a lost response if records lack the product id', async () => {
  // Leaves out fields that real servers may not send, such as the product id.
  await exchange.simulate('responses', { kind: 'noAssumedFields' });
  await exchange.simulate('faults', { path: '/stakingHost/stake', kind: 'lostResponse', times: 1 });
  const lines = [{ product: savings, amount: '37' }];
  const outcome = await invest({ tag: fmFlexible, lines, onOutcome });
  // Restored before the assertion, so that a failure doesn't leave later tests with incomplete
  // responses.
  await exchange.simulate('responses', { kind: 'unchanged' });
  expect(outcome).toMatchObject({ status: 'accepted' });
});

test('invests once if the amount is distributed differently after a lost response', async () => {
  const sol = { product_id: '314', coin: 'USDT' };
  const portfolioPart = { product_id: '312', coin: 'USDT' };
  // The total of 120 goes to one product as a whole, or to two as 60 each. `distributedTotal`
  // stays the same, and the app recognizes the repeated request by it although the orders differ.
  const spreadOver = (...products: (typeof sol)[]) =>
    invest({
      tag: fsArbitrageV2,
      lines: products.map((product) => ({ product, amount: 120 / products.length })),
      portfolioId: '311',
      distributedTotal: '120',
      onOutcome,
    });
  // Adds up both parts, as the check must hold wherever the money went.
  const fetchInvestedInBoth = () => fetchAmountInParts('312', '314');
  const investedBefore = await fetchInvestedInBoth();
  await exchange.simulate('faults', { path: '/stakingHost/stake_batch', kind: 'lostResponse', times: 1 });
  // All three searches for the result fail, too.
  await exchange.simulate('faults', { path: '/stakingHost/transactions', kind: 'errorCode', times: 3 });
  expect(await spreadOver(sol)).toMatchObject({ status: 'unknown' });
  // Clears the data in memory, like a restart of the app. Then the same total is distributed by new rates.
  notifyUserChange();
  // `isEarlier` tells that this is the result of the first request. The new distribution was not
  // sent.
  expect(await spreadOver(portfolioPart, sol)).toMatchObject({ status: 'accepted', isEarlier: true });
  expect(await fetchInvestedInBoth()).toBe(investedBefore + 120);
});

test('finds a claim after a lost response if the first part of the portfolio had no profit', async () => {
  await exchange.simulate('faults', {
    path: '/stakingHost/claim_all_profits_batch',
    kind: 'lostResponse',
    times: 1,
  });
  // The demo account has earned profit with 312. It has invested in 314 only in the test above, and that hasn't paid yet.
  const parts = { productIds: ['314', '312'], portfolioId: '311' };
  // The order of the ids matters: a search for a claim of only the first product, 314, would find
  // nothing.
  expect(await claim({ tag: fsArbitrageV2, ...parts, onOutcome })).toMatchObject({ status: 'accepted' });
});

test('a portfolio change that fails after the redemption reports that one step succeeded', async () => {
  const [investedBefore, balanceBefore] = [await fetchAmountInParts('312'), await availableUsdt()];
  const outcome = await changePortfolio({
    portfolioId: '311',
    displayedProduct: await queries.fetch({ ...earnProduct(fsArbitrageV2, '311'), staleTime: 0 }),
    redeemedLines: [{ product: { product_id: '312', coin: 'USDT' }, amount: '100' }],
    // Below the minimum of the part.
    investedLines: [{ product: { product_id: '314', coin: 'USDT' }, amount: '1' }],
    onOutcome,
  });
  // `done` counts the steps before the failure, here the redemption. It isn't undone, so 100 less
  // is invested in 312, and the balance has risen.
  expect(outcome).toMatchObject({ status: 'rejected', done: 1, error: { code: 40021103 } });
  expect(await fetchAmountInParts('312')).toBe(investedBefore - 100);
  expect(await availableUsdt()).toBeGreaterThan(balanceBefore);
});

test('a redemption succeeds even if a later step fails', async () => {
  const line = { tag: fsArbitrageV2, lines: [{ product: eth, amount: '100' }] };
  // Makes sure that there are at least 100 to redeem.
  await invest({ ...line, onOutcome });
  const investedBefore = await fetchInvestedAmount(fsArbitrageV2, '302');
  // The balances are read after a redemption, to collect the profit of products that are now empty.
  await exchange.simulate('faults', { path: '/stakingHost/balance', kind: 'errorCode', times: 1 });
  // The failed reading leaves no trace in the reply, whereas the test below expects an
  // `optionalStepError`.
  expect(await redeem({ ...line, onOutcome })).toEqual({ status: 'accepted', reply: {} });
  expect(await fetchInvestedAmount(fsArbitrageV2, '302')).toBe(investedBefore - 100);
});

test('reports the redemption, and that the profit wasn’t collected if it can’t be read', async () => {
  await invest({ tag: fmFlexible, lines: [{ product: savings, amount: '100' }], onOutcome });
  const out = { tag: fmFlexible, lines: [{ product: savings, amount: '50' }] };
  // Replaces the banner, so that nothing is displayed and its message can be checked.
  const showBanner = vi.spyOn(banner, 'showSuccessBanner').mockReturnValue(undefined);
  await exchange.simulate('faults', { path: '/stakingHostV2/profit_unclaimed', kind: 'errorCode', times: 1 });
  // Without `onOutcome`, the default report runs, which shows the banner.
  const outcome = await redeem({ ...out, withProfit: true });
  expect(outcome).toMatchObject({ status: 'accepted', reply: { optionalStepError: { code: -1 } } });
  expect(showBanner).toHaveBeenCalledWith({
    title: 'Back in your balance: 50 USDT',
    content: 'Your profit may still have to be collected.',
  });
});

test('a coupon can be applied once', async () => {
  const coupons = await firstValueFrom(getFsaBonusCouponList(1, 50, { moduleTag: fmFlexible }));
  const use = (state: BonusCouponState) => {
    const coupon = coupons.records.find((record) => record.state === state);
    if (!coupon) throw new Error(`There is no coupon that is ${state}`);
    return applyCoupon({ coupon, productId: '203', tag: fmFlexible, onOutcome });
  };
  // This coupon was used before.
  expect(await use('settled')).toMatchObject({ status: 'rejected', error: { code: 1702 } });
  const outcome = await use('unused');
  // Active coupons are looked up by product. The same `txid` under 203 shows that the coupon was
  // applied to the chosen product.
  const used = await queries.fetch({ ...activeCoupons(fmFlexible), staleTime: 0 });
  expect(outcome).toMatchObject({ status: 'accepted', reply: { txid: used.get('203')?.txid } });
});

test('sends nothing without an amount, or while profits are paid out', async () => {
  // One record per page is enough, as only the total count is compared.
  const rows = async () =>
    (await firstValueFrom(getUserStakingHistory('201', '', 1, 1, fmFlexible))).pagination.total_rows;
  const rowsBefore = await rows();
  expect(await invest({ tag: fmFlexible, lines: [{ product: savings, amount: '0' }], onOutcome })).toEqual({
    status: 'stopped',
    done: 0,
  });
  // Half a minute before profits are paid out at midnight UTC.
  syncServerTime(Math.ceil(exchange.now() / day) * day - 30_000);
  // Only the app's clock was moved, to 23:59:30. With the 2 seconds that `areTransactionsPausedAt`
  // adds for delivery, midnight is 28 seconds away, which is within the pause of one minute.
  expect(
    await invest({ tag: fmFlexible, lines: [{ product: savings, amount: '100' }], onOutcome }),
  ).toMatchObject({ status: 'rejected', error: { code: 'settling' } });
  followClock();
  // The count covers both attempts: neither has left a record.
  expect(await rows()).toBe(rowsBefore);
});
