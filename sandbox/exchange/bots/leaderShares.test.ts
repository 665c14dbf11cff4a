/*
 * Runs copies of shared bots on a simulated exchange and compares what reaches the leader's spot
 * account with the copy's total profit. The first test moves prices once and cancels the copy; the
 * second takes one copy through a rise, a fall and another rise, withdrawing profit after each.
 * Both record the balances after the copy has been funded, so the investment must be subtracted
 * again to get a profit.
 */
import { expect, test } from 'vitest';
import { day } from '../../core/spans';
import { usdPriceOf } from '../core';
import { checkBooks, openExchange, user } from '../kinds/forTests';
import { formatMoney, money, multiply, sumOf } from '../money';
import { copyOf } from './copies';

/** Result in the test's title, factor of all prices, and the leader's share of the total profit. */
const endings: [string, number, number][] = [
  ['a tenth of a profit', 1.03, 0.1],
  ['nothing of a loss', 0.9, 0],
];
test.each([
  ...endings.map((ending) => ['copy_bot', ...ending] as const),
  ...endings.map((ending) => ['grid_v5', ...ending] as const),
])('the leader of a copied %s receives %s', (type, _, factor, profitShare) => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  // `allShared` also runs the deferred publications, so the shared bots needn't exist before this
  // call.
  const leader = holdings.allShared().find(({ kind }) => kind.type === type)!;
  const copy = holdings.create(user, type, copyOf(leader, '2000'));
  const ledgerAccount = `${leader.userId}/spot`;
  const leadersBalance = ledger.balance(ledgerAccount, 'USDT');
  const usersBalance = ledger.balance(`${user}/spot`, 'USDT');
  for (const coin of ['ETH', 'BTC', 'SOL']) market.stepCoin(coin, factor, events.now());
  jump(5000);
  holdings.act(user, copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const leadersShare = Number(formatMoney(ledger.balance(ledgerAccount, 'USDT') - leadersBalance));
  // The 2000 had left the user's account before `usersBalance` was read. If 2054 comes back and
  // the leader gets 6, the total profit is 2054 + 6 - 2000 = 60, and 6 is a tenth of it.
  const totalProfit =
    Number(formatMoney(ledger.balance(`${user}/spot`, 'USDT') - usersBalance)) + leadersShare - 2000;
  // Without a real gain or loss, the next check could pass with zeros on both sides.
  expect(Math.sign(totalProfit)).toBe(Math.sign(factor - 1));
  expect(leadersShare).toBeCloseTo(totalProfit * profitShare, 9);
  const wire = holdings.toWire(copy).hm_order_data;
  // The record states the agreed ratio even if a loss leaves nothing to share.
  expect(wire).toMatchObject({ share_ratio: '0.1', given_share_profit: expect.any(String) });
  expect(Number(wire.given_share_profit)).toBeCloseTo(leadersShare, 9);
  checkBooks(exchange);
});

test('a copy shares each profit only once, at withdrawals and at its end', () => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'grid_v5')!;
  const price = market.price(leader.pair, events.now());
  // Replaces the leader's range. The price steps alone lead to about 1.05, 0.89 and 1.16 times
  // this price, which stays within it.
  const range = { top: (price * 1.3).toFixed(2), bottom: (price * 0.7).toFixed(2), row: 80 };
  const copy = holdings.create(user, 'grid_v5', { ...copyOf(leader, '5000'), ...range });
  const [userAccount, leaderAccount] = [`${user}/spot`, `${leader.userId}/spot`];
  const usdtOf = (ledgerAccount: string) => ledger.balance(ledgerAccount, 'USDT');
  const start = { own: usdtOf(userAccount), leaders: usdtOf(leaderAccount) };
  const sharedProfit = () => usdtOf(leaderAccount) - start.leaders;
  /** Total profit of the copy so far, including the leader's share. */
  const totalProfit = () => {
    // Once the copy has ended, its account is empty and only the two balances count, so the same
    // formula gives the final profit.
    const coins = ledger.coinsOf(copy.ledgerAccount);
    const value = sumOf(coins, ([coin, amount]) => multiply(usdPriceOf(exchange, coin), amount));
    return value + usdtOf(userAccount) - start.own + sharedProfit() - money(5000);
  };
  /** Changes the price, and returns the profits after it. `shared` is what the leader has received so far. */
  const stateAfter = (time: number, factor: number) => {
    market.stepCoin('ETH', factor, events.now());
    jump(time);
    return { withdrawable: copy.bot.extractable!(), total: totalProfit(), shared: sharedProfit() };
  };
  const takeProfit = () => {
    const balanceBefore = usdtOf(userAccount);
    holdings.act(user, copy.id, 'take_profit', {});
    return usdtOf(userAccount) - balanceBefore;
  };

  const afterRise = stateAfter(10 * day, 1.05);
  // The leader's part is capped by a tenth of the total profit, so the full 10% of the withdrawal
  // is only due if the total isn't smaller.
  expect(afterRise.total).toBeGreaterThan(afterRise.withdrawable);
  // The leader receives 10%.
  expect(takeProfit()).toBe(afterRise.withdrawable - afterRise.withdrawable / 10n);
  expect(sharedProfit()).toBe(afterRise.withdrawable / 10n);

  const afterFall = stateAfter(8 * day, 0.85);
  // Realized profit can be withdrawn although the remaining coins have lost more than that.
  expect(afterFall.withdrawable).toBeGreaterThan(0n);
  expect(afterFall.total).toBeLessThan(0n);
  // The leader receives nothing while the copy makes a total loss.
  expect(takeProfit()).toBe(afterFall.withdrawable);
  expect(sharedProfit()).toBe(afterFall.shared);

  const afterSecondRise = stateAfter(12 * day, 1.3);
  expect(afterSecondRise.total).toBeGreaterThan(afterRise.total);
  // However much this pays the leader, the end only adds what is still missing. With 2 paid before
  // and a final profit of 300, both steps together pay 28.
  takeProfit();
  holdings.act(user, copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const finalProfit = totalProfit();
  expect(finalProfit).toBeGreaterThan(0n);
  expect(sharedProfit()).toBe(finalProfit / 10n);
  // The ledger, the leader's counter and the copy's record must agree on the same payments.
  expect(leader.received).toBe(sharedProfit());
  expect(holdings.toWire(copy).hm_order_data.given_share_profit).toBe(formatMoney(sharedProfit()));
  checkBooks(exchange);
});
