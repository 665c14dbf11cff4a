/*
 * Plays price moves and user actions on a sandbox exchange, and compares the figures that the app
 * shows with the money that moves in the ledger. In the first test, a copy and its leader's bot go
 * through the same steps, then are closed one after the other: the promise comes from the running
 * record, the final figures from the ended one. The second test withdraws profit from a copy and
 * measures how the user's balance changes.
 */
import { expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { formatMoney } from '../../../../sandbox/exchange/money';
import { closingSheetOf } from './closingSheet';
import { openLeaderBot } from './copiesForTests';
import { finalPayout } from './finalPayout';
import { creationRequests, futuresGridRequest, perpetual, ratesFor } from './payoutsForTests';

/**
 * The keys are the words used in the steps below, the values are what the sandbox receives.
 * Reinvesting is sent as a change of parameters with a flag.
 */
const actions = {
  withdraw: { name: 'take_profit', body: {} },
  reinvest: { name: 'adjust_params', body: { is_reinvest: true } },
  reduce: { name: 'reduce', body: { amount: '0.003' } },
};

// Price factors and actions. The leader's share is due when profit is withdrawn or reinvested, and at the end.
test.each([
  ['withdrawn and reinvested', [1.05, 0.96, 1.15, 'withdraw', 'reinvest', 1.02]],
  ['reinvested, then lost', [1.15, 'reinvest', 0.9]],
  [
    'reinvested twice and withdrawn later',
    [1.1, 'reinvest', 1.05, 0.97, 1.08, 'withdraw', 1.03, 'reinvest', 1.02],
  ],
  ['reinvested after a reduction', [1.1, 'reduce', 1.05, 'reinvest', 1.04]],
] as const)('all figures of a grid count since its start after profit was %s', (_, steps) => {
  const { exchange, priceOf, advanceMarket, toDisplayedBot, leaderBot, copyRequest, promisedPayout } =
    openLeaderBot('future_grid_v4', { ...futuresGridRequest, trend: 'long' });
  const { holdings, ledger } = exchange;
  const copy = holdings.create('1', 'future_grid_v4', copyRequest);
  for (const step of steps) {
    // A number moves the market for both bots at once, and time by the default half a month. An
    // action has to be sent to both separately.
    if (typeof step === 'number') advanceMarket(step);
    else
      for (const { id, userId } of [copy, leaderBot])
        holdings.act(userId, id, actions[step].name, actions[step].body);
  }

  for (const holding of [copy, leaderBot]) {
    const { id, userId, ledgerAccount } = holding;
    /** Sum of all payments from the bot to a user, minus those back. */
    const paidTo = (user: string) =>
      ledger.journal.reduce((sum, { from, to, amount }) => {
        // Money paid in counts as negative: 1,000 invested, 50 withdrawn and 1,080 paid at the end
        // give a profit of 130.
        if (from === ledgerAccount && to === `${user}/spot`) return sum + Number(formatMoney(amount));
        if (from === `${user}/spot` && to === ledgerAccount) return sum - Number(formatMoney(amount));
        return sum;
      }, 0);
    // Has to be read before `cancel`, as the promise and the estimated fee belong to the running
    // bot.
    const runningBot = toDisplayedBot(holdings.toWire(holding));
    const { rows } = closingSheetOf(runningBot, ratesFor(priceOf, perpetual));
    // Removes the sign, the coin and the thousands separators, so the fee is positive. If the row
    // is missing, this is NaN, and the last check of the loop fails.
    const closingFee = Number(
      rows.find(({ title }) => title === 'Fees (about)')?.value.replace(/[^\d.]/g, ''),
    );
    const [promised] = promisedPayout(runningBot);
    // With 1,000 invested and 50 withdrawn, this is -950. Subtracting it from a final profit of
    // 130 leaves the 1,080 paid at closing.
    const paidBefore = paidTo(userId);
    holdings.act(userId, id, 'cancel', { close_sell_model: BotOrderCloseModel.TO_QUOTE });
    const endedBot = toDisplayedBot(holdings.toWire(holding));

    const profit = paidTo(userId);
    const payout = profit - paidBefore;
    // The promise is an estimate, so it may be off by up to 0.05. The figures of the ended bot
    // have to match the ledger far more closely.
    expect(promised?.amount).toBeCloseTo(payout, 1);
    expect(finalPayout(endedBot, runningBot)?.amount).toBeCloseTo(payout, 6);
    expect(totalProfitOf(endedBot)?.profit).toBeCloseTo(profit, 6);
    // While a bot is running, its profit includes what is deducted at the end.
    const leaderShare = holding === copy ? paidTo(leaderBot.userId) : 0;
    // The leader's share covers all payments from this copy's account since its start, not just
    // the one at closing.
    expect(totalProfitOf(runningBot)?.profit).toBeCloseTo(profit + leaderShare + closingFee, 1);
  }
  expect(ledger.check()).toEqual([]);
});

test.each([
  ['gridV4', 2],
  ['grid_v5', 2],
  ['future_grid_v4', 2],
  // The loss of one side reduces the leader's share. After several withdrawals, the share of each would be unknown.
  ['future_hedge_grid', 1],
] as const)(
  'withdrawn profit of a copied %s arrives without the share of its leader',
  (type, withdrawals) => {
    const { exchange, advanceMarket, toDisplayedBot, copyRequest, availableBalance } = openLeaderBot(
      type,
      creationRequests[type] ?? {},
    );
    const { holdings } = exchange;
    const copy = holdings.create('1', type, copyRequest);
    let receivedInTotal = 0;
    // The three factors multiply to about 1.16, so prices end a round about 16% higher than they
    // began it.
    for (let i = 0; i < withdrawals; i += 1) {
      // Ends with a rise, so that the total profit covers the withdrawn profit.
      for (const factor of [1.05, 0.96, 1.15]) advanceMarket(factor);
      const balanceBefore = availableBalance();
      holdings.act('1', copy.id, 'take_profit', {});
      const received = availableBalance() - balanceBefore;
      receivedInTotal += received;

      const bot = toDisplayedBot(holdings.toWire(copy));
      // These amounts still include the leader's share, which is why the displayed amount has to
      // be smaller than the latest of them.
      const withdrawn = copy.history.transfers.map(({ amount }) => amount);
      const latest = withdrawn.at(-1) ?? Number.NaN;
      const displayed = receivedProfit(bot, latest).toNumber();
      expect(displayed).toBeGreaterThan(0);
      expect(displayed).toBeLessThan(Number(latest));
      expect(displayed).toBeCloseTo(received, 6);
      // The deduction also has to work on the sum of several withdrawals, not only on a single
      // one.
      expect(receivedProfit(bot, SafeDecimal.sum(...withdrawn)).toNumber()).toBeCloseTo(receivedInTotal, 6);
    }
  },
);
