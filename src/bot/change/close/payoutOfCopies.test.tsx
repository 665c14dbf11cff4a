import { expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { openWithLoan } from '../../../../sandbox/exchange/futures/loan';
import { formatMoney, money } from '../../../../sandbox/exchange/money';
import { closingSheetOf } from './closingSheet';
import { finalPayout } from './finalPayout';
import { amountsIn, btc, leg, lockedGrid, open, perpetual, ratesFor, requests } from './payoutsForTests';

const { TO_QUOTE } = BotOrderCloseModel;

test.each([
  ['grid', perpetual, { ...leg, trend: 'long' }],
  ['locked grid', { base: 'USDT.PERP', quote: 'BTC' }, lockedGrid],
])('a copied %s with withdrawn profit pays out what the sheet promised', (_, pair, request) => {
  const { exchange, priceOf, step, shown } = open();
  const { holdings, ledger } = exchange;
  const leaderBot = holdings.create('2', 'future_grid_v4', request);
  leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  const copy = holdings.create('1', 'future_grid_v4', {
    ...request,
    copy_from: leaderBot.id,
    copy_type: 'copy_trade',
  });
  for (const factor of [1.05, 0.96, 1.15]) step(factor);
  holdings.act('1', copy.id, 'take_profit', {});
  step(1.1);
  const wire = holdings.toWire(copy);
  // Some servers omit the share that the leader has received so far.
  const wireWithoutShare = {
    ...wire,
    hm_order_data: { ...wire.hm_order_data, given_share_profit: undefined },
  };
  const promised = [wire, wireWithoutShare].flatMap((variant) => {
    const { rows, options } = closingSheetOf(shown(variant), ratesFor(priceOf, pair));
    return amountsIn(
      [...rows, ...(options[0]?.rows ?? [])].find(({ about }) => about === 'returned')?.value ?? '',
    );
  });
  const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', pair.quote)));
  const before = availableBalance();
  holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
  const payout = {
    coin: pair.quote,
    amount: expect.closeTo(availableBalance() - before, pair.quote === 'BTC' ? 7 : 1),
  };
  expect(promised).toEqual([payout, payout]);
});

// Price factors and actions before the reduction, then the price factor between it and the closing.
test.each([
  ['at a loss, and closed at a loss', [0.9], 0.97],
  ['at a loss, and closed with a gain', [0.9], 1.4],
  ['with a gain, and closed with more', [1.15], 1.1],
  ['with a gain, and closed at a loss', [1.15], 0.7],
  ['at a loss, after profit was taken out', [1.05, 0.96, 1.15, 'take_profit', 0.8], 1.5],
] as const)(
  'a copied grid that was reduced %s pays out what the sheet promised',
  (_, stepsBeforeReduction, last) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings, ledger } = exchange;
    const leaderBot = holdings.create('2', 'future_grid_v4', { ...leg, trend: 'long' });
    leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
    const follow = { copy_from: leaderBot.id, copy_type: 'copy_trade' };
    const copy = holdings.create('1', 'future_grid_v4', { ...leg, trend: 'long', ...follow });
    for (const one of stepsBeforeReduction) {
      if (typeof one === 'number') step(one);
      else holdings.act('1', copy.id, one, {});
    }
    holdings.act('1', copy.id, 'reduce', { amount: '0.003', skip_loss_check: true });
    step(last);
    const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
    const wire = holdings.toWire(copy);
    const wireWithoutShare = {
      ...wire,
      hm_order_data: { ...wire.hm_order_data, given_share_profit: undefined },
    };
    const running = [wire, wireWithoutShare].map(shown);
    const promised = running.flatMap((bot) => {
      const { rows } = closingSheetOf(bot, ratesFor(priceOf, perpetual));
      return amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
    });
    const before = availableBalance();
    holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
    const payout = expect.closeTo(availableBalance() - before, 1);
    expect(promised.map(({ amount }) => amount)).toEqual([payout, payout]);
    expect(running.map((bot) => finalPayout(shown(holdings.toWire(copy)), bot)?.amount)).toEqual([
      payout,
      payout,
    ]);
  },
);

// Price factors and actions. The leader's share is due when profit is withdrawn or reinvested, and at the end.
test.each([
  ['withdrawn and reinvested', [1.05, 0.96, 1.15, 'take', 'reinvest', 1.02]],
  ['reinvested, then lost', [1.15, 'reinvest', 0.9]],
  [
    'reinvested twice and withdrawn later',
    [1.1, 'reinvest', 1.05, 0.97, 1.08, 'take', 1.03, 'reinvest', 1.02],
  ],
  ['reinvested after a reduction', [1.1, 'reduce', 1.05, 'reinvest', 1.04]],
] as const)('all figures of a grid count since its start after profit was %s', (_, acts) => {
  const { exchange, priceOf, step, shown } = open();
  const { holdings, ledger } = exchange;
  const leaderBot = holdings.create('2', 'future_grid_v4', { ...leg, trend: 'long' });
  leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  const follow = { copy_from: leaderBot.id, copy_type: 'copy_trade' };
  const copy = holdings.create('1', 'future_grid_v4', { ...leg, trend: 'long', ...follow });
  const actions = {
    take: { name: 'take_profit', body: {} },
    reinvest: { name: 'adjust_params', body: { is_reinvest: true } },
    reduce: { name: 'reduce', body: { amount: '0.003' } },
  };
  for (const act of acts) {
    if (typeof act === 'number') step(act);
    else
      for (const { id, userId } of [copy, leaderBot])
        holdings.act(userId, id, actions[act].name, actions[act].body);
  }
  for (const holding of [copy, leaderBot]) {
    const { id, userId, ledgerAccount } = holding;
    /** Sum of all transfers out of the bot's account to `to`, minus those back. */
    const movedTo = (to: string) =>
      ledger.journal.reduce((sum, move) => {
        const amount = Number(formatMoney(move.amount));
        if (move.from === ledgerAccount && move.to === to) return sum + amount;
        return move.to === ledgerAccount && move.from === to ? sum - amount : sum;
      }, 0);
    const running = shown(holdings.toWire(holding));
    const runningProfit = totalProfitOf(running)?.profit;
    const { rows } = closingSheetOf(running, ratesFor(priceOf, perpetual));
    const [promised] = amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
    const fee = Number(rows.find(({ title }) => title === 'Fees (about)')?.value.replace(/[^\d.]/g, ''));
    const paidBefore = movedTo(`${userId}/spot`);
    holdings.act(userId, id, 'cancel', { close_sell_model: TO_QUOTE });
    const payout = movedTo(`${userId}/spot`) - paidBefore;
    const ended = shown(holdings.toWire(holding));
    expect({
      promised: promised?.amount,
      result: finalPayout(ended, running)?.amount,
      endedProfit: totalProfitOf(ended)?.profit,
      runningProfit,
    }).toEqual({
      promised: expect.closeTo(payout, 1),
      result: expect.closeTo(payout, 6),
      endedProfit: expect.closeTo(movedTo(`${userId}/spot`), 6),
      // Before the leader's share and the closing fee.
      runningProfit: expect.closeTo(
        movedTo(`${userId}/spot`) + (userId === '1' ? movedTo('2/spot') : 0) + fee,
        1,
      ),
    });
  }
  expect(ledger.check()).toEqual([]);
});

test.each([
  ['a gain', 1.1],
  ['a loss', 0.9],
])(
  'a copied grid that a bonus has paid for pays out its profit, shared with the leader, after %s',
  (_, factor) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings, ledger } = exchange;
    const request = { ...leg, trend: 'long' };
    const leaderBot = holdings.create('2', 'future_grid_v4', request);
    leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
    const paid = { copy_from: leaderBot.id, copy_type: 'copy_trade', investment_from: 'FUTURE_GRID_BONUS' };
    const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
    const before = availableBalance();
    const copy = openWithLoan(exchange, '1', { coin: 'USDT', amount: money(1000), allowed: [] }, () =>
      holdings.create('1', 'future_grid_v4', { ...request, ...paid }),
    );
    step(factor);
    const { rows } = closingSheetOf(shown(holdings.toWire(copy)), ratesFor(priceOf, perpetual));
    const [promised] = amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
    holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
    const payout = availableBalance() - before;
    expect(promised?.amount).toBeCloseTo(payout, 1);
    const result = totalProfitOf(shown(holdings.toWire(copy)))?.profit ?? Number.NaN;
    // The exchange covers losses.
    expect(result).toBeCloseTo(payout, 6);
  },
);

test.each([
  ['a gain', 1.3],
  ['a loss', 0.95],
])(
  'a bot that follows the signals of an expert pays out its profit less the promised share, after %s',
  (_, factor) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings, ledger } = exchange;
    const balanceOf = (user: string) => Number(formatMoney(ledger.balance(`${user}/spot`, 'USDT')));
    const before = { user: balanceOf('1'), expert: balanceOf('leader1') };
    // Strategy 1 belongs to an expert with a share of 10%.
    const bot = holdings.create('1', 'smart_copy', { ...btc, amount: '1000', kol_signal_id: '1' });
    // Purchases and sales alternate, so the bot holds coins after an odd number of trades.
    for (let i = 0; i < 50 && bot.history.trades.length % 2 === 0; i += 1) step(1, day);
    expect(bot.history.trades.length % 2).toBe(1);
    step(factor, 5000);
    const running = shown(holdings.toWire(bot));
    const { rows, options } = closingSheetOf(running, ratesFor(priceOf));
    const promised =
      [...rows, ...(options[0]?.rows ?? [])].find(({ about }) => about === 'returned')?.value ?? '';
    holdings.act('1', bot.id, 'cancel', { close_sell_model: TO_QUOTE });
    const profit = balanceOf('1') - before.user;
    expect(Math.sign(profit)).toBe(Math.sign(factor - 1));
    expect(amountsIn(promised)).toEqual([{ coin: 'USDT', amount: expect.closeTo(1000 + profit, 1) }]);
    const ended = shown(holdings.toWire(bot));
    expect(totalProfitOf(ended)?.profit).toBeCloseTo(profit, 6);
    expect(finalPayout(ended, running)?.amount).toBeCloseTo(1000 + profit, 6);
    expect(balanceOf('leader1') - before.expert).toBeCloseTo(Math.max(0, profit / 9), 6);
  },
);

test.each([
  ['gridV4', 2],
  ['grid_v5', 2],
  ['future_grid_v4', 2],
  // The loss of one side reduces the leader's share. After several withdrawals, the share of each would be unknown.
  ['future_hedge_grid', 1],
] as const)('withdrawn profit of a copied %s arrives without the share of its leader', (type, times) => {
  const { exchange, step, shown } = open();
  const { holdings, ledger } = exchange;
  const request = requests[type] ?? {};
  const leaderBot = holdings.create('2', type, request);
  leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  const copy = holdings.create('1', type, { ...request, copy_from: leaderBot.id, copy_type: 'copy_trade' });
  const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
  let received = 0;
  for (let time = 0; time < times; time += 1) {
    // Ends with a rise, so that the total profit covers the withdrawn profit.
    for (const factor of [1.05, 0.96, 1.15]) step(factor);
    const before = availableBalance();
    holdings.act('1', copy.id, 'take_profit', {});
    received += availableBalance() - before;
    const bot = shown(holdings.toWire(copy));
    const [last, ...others] = copy.history.transfers.toReversed();
    const arrived = receivedProfit(bot, last?.amount ?? Number.NaN).toNumber();
    expect(arrived).toBeGreaterThan(0);
    expect(arrived).toBeLessThan(Number(last?.amount));
    expect(arrived).toBeCloseTo(availableBalance() - before, 6);
    const all = SafeDecimal.sum(last?.amount ?? 0, ...others.map(({ amount }) => amount));
    expect(receivedProfit(bot, all).toNumber()).toBeCloseTo(received, 6);
  }
});
