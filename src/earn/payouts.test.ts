/*
 * Opens all investments in `kinds` on one funded exchange, moves the prices, ends the investments
 * one by one and checks that the money they paid out equals what was shown for them. The ledger's
 * journal is the yardstick: transfers between an investment and the spot account are netted by
 * coin, then compared with the preview and the record. As all investments share one journal, each
 * is told apart by its ledger account and by the journal's length right after its start.
 */
import { expect, test } from 'vitest';
import { user } from '../../sandbox/exchange/kinds/forTests';
import type { Entry } from '../../sandbox/exchange/ledger';
import { formatMoney } from '../../sandbox/exchange/money';
import type { DCAutoSubOrderType } from './dual/bot/autoTerms';
import type { DualCoinType } from './dual/terms';
import { dualBots, dualInvestment } from './dualInvestmentsForTests';
import { type CoinSum, loan, openFundedExchange, product, type StartInvestment } from './investmentsForTests';
import type { StakingModuleTag } from './terms';

/** Typed as a complete record, so that a missing kind doesn't compile. */
const kinds: Record<
  StakingModuleTag | DualCoinType | Exclude<DCAutoSubOrderType, 'unknown'> | 'loan',
  StartInvestment[]
> = {
  // Staking of ETH: without a term, for 30 days with an extra rate, and for 90 days.
  staking: [product('101', '10'), product('102', '10'), product('103', '10')],
  // Savings in USDT and in BTC.
  fmFlexible: [product('201', '1000'), product('203', '1')],
  fsArbitrageV2: [product('301', '1000')],
  bitfinexFixedTrade: [product('401', '1000')],
  loan: [
    loan({ product_id: 'BTC-90', mode: 'steady' }),
    loan({ product_id: 'BTC-30', mode: 'steady' }),
    loan({ product_id: 'BTC-30', mode: 'steady', auto_repay: true }),
    loan({ product_id: 'BTC-90', mode: 'high' }),
  ],
  DUAL_BASE: [dualInvestment('DUAL_BASE')],
  DUAL_CURRENCY: [dualInvestment('DUAL_CURRENCY')],
  // These limits allow any strike price.
  cycle_buy: dualBots('cycle_buy', 'DUAL_CURRENCY', { buy_price: '1000000', sell_price: '1' }),
  adv_cycle_buy: dualBots('adv_cycle_buy', 'DUAL_CURRENCY', {}),
  target_return: dualBots('target_return', 'DUAL_BASE', { target_return: '0.2' }),
  price_limit: dualBots('price_limit', 'DUAL_BASE', {}),
  price_limit_bound: dualBots('price_limit_bound', 'DUAL_CURRENCY', { price_limit_bound: '0.1' }),
  price_limit_market_bound: dualBots('price_limit_market_bound', 'DUAL_BASE', { bound_min: '0.1' }),
};

/** What an investment has paid to the spot account, minus what it has taken from there. */
const receivedFrom = (ledgerAccount: string, entries: readonly Entry[]): ReadonlyMap<string, number> => {
  const spot = `${user}/spot`;
  // The slash keeps apart accounts that merely begin alike: for `a/1`, the account `a/1/x`
  // matches, but `a/10` doesn't.
  const isInvestment = (account: string) =>
    account === ledgerAccount || account.startsWith(`${ledgerAccount}/`);
  const received = new Map<string, number>();
  const add = (coin: string, amount: number) => received.set(coin, (received.get(coin) ?? 0) + amount);
  for (const { from, to, coin, amount } of entries) {
    // Transfers that don't touch the spot account are skipped. If 12 comes in and 5 goes out
    // again, the coin's net amount is 7.
    if (isInvestment(from) && to === spot) add(coin, Number(formatMoney(amount)));
    if (from === spot && isInvestment(to)) add(coin, -Number(formatMoney(amount)));
  }
  return received;
};

/** Whether the app shows the amounts that were received, up to rounding. */
const isSamePayout = (shown: readonly CoinSum[], received: ReadonlyMap<string, number>) =>
  ['USDT', 'BTC', 'ETH'].every((coin) => {
    // A coin missing on either side counts as 0, so a payout in a coin that isn't shown is a
    // mismatch too.
    const shownAmount = shown.reduce((sum, one) => sum + (one.coin === coin ? one.amount : 0), 0);
    const tolerance = coin === 'USDT' ? 0.01 : 5e-7;
    return Math.abs(shownAmount - (received.get(coin) ?? 0)) < tolerance;
  });

test.each([
  ['risen', 1.1],
  ['fallen', 0.85],
])('all products pay out the amounts that their sheets and records show after prices %s', (_, factor) => {
  const sandbox = openFundedExchange();
  const { ledger } = sandbox.exchange;
  // All investments start before the first step, so they go through the same price changes.
  const openInvestments = Object.entries(kinds).flatMap(([kind, starters]) =>
    starters.map((start, index) => {
      const investment = start(sandbox);
      // Later entries don't include the invested amount.
      return { investment, name: `${kind} ${index}`, firstEntry: ledger.journal.length };
    }),
  );
  // Together, these steps take 30 days.
  sandbox.step(1.02);
  sandbox.step(factor);
  const mismatches = openInvestments.flatMap(({ investment, name, firstEntry }) => {
    // The preview has to be read before `end`, and the record after it.
    const previewed = investment.previewPayout();
    investment.end();
    const received = receivedFrom(investment.ledgerAccount, ledger.journal.slice(firstEntry));
    const recorded = investment.recordedPayout();
    // An investment without a preview or record passes that comparison. An empty list doesn't: it
    // requires that nothing was received.
    const isCorrect = [previewed, recorded].every((shown) => !shown || isSamePayout(shown, received));
    // Collecting mismatches instead of asserting here makes a failure list all wrong investments
    // at once.
    return isCorrect ? [] : [{ name, previewed, recorded, received: [...received] }];
  });
  expect(mismatches).toEqual([]);
  expect(ledger.check()).toEqual([]);
});
