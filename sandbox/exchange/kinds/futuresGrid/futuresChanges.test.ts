import { expect, test } from 'vitest';
import { day } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import { formatMoney } from '../../money';
import { checkBooks } from '../forTests';
import { at, gridRequests, openBot } from './gridsForTests';

const kinds = ['rising', 'falling', 'neutral', 'coin-margined'] as const;

/** Opens a grid that has traded for some time. */
const openGrid = (kind: (typeof kinds)[number]) => {
  const bot = openBot(gridRequests[kind]);
  const { exchange, holding, read, cash, jump, step } = bot;
  jump(2 * day);
  step(1.01);
  /** The user's total value if the bot ended now without fees. */
  const totalValue = () => {
    const { margin_balance, position, position_open_price } = read();
    const currentPrice = Number(formatMoney(exchange.priceOf(holding.pair)));
    const unrealizedProfit = (currentPrice - Number(position_open_price)) * Number(position);
    return cash() + Number(margin_balance) + unrealizedProfit;
  };
  /** Profit as the app calculates it from the bot's record, including withdrawn profit. */
  const profit = () => {
    const { quote_investment, extra_margin, profit_withdrawn } = read();
    const paid = Number(quote_investment) + Number(extra_margin);
    return totalValue() - cash() - paid + Number(profit_withdrawn);
  };
  /** Converts BTC to the grid's quote coin, with a price of 10,000 USDT. */
  const inQuote = (btc: number) => (kind === 'coin-margined' ? btc : btc * 10_000);
  return { ...bot, totalValue, profit, inQuote, maxFees: inQuote(0.003) };
};

/** Changes the grid, and expects the result that its preview says. Returns the preview. */
const changeAsPreviewed = (grid: ReturnType<typeof openGrid>, action: string, body: JsonObject) => {
  const { exchange, holding, read, check, act, totalValue, maxFees } = grid;
  const valueBefore = totalValue();
  const preview = check(action, body);
  expect(preview).toMatchObject({ check_result: true });
  act(action, body);
  const record = read();
  expect(record).toMatchObject({
    position: preview.estimate_position_after,
    position_open_price: preview.estimate_position_open_price_after,
  });
  for (const direction of ['up', 'down'])
    expect(Number(record[`estimate_liquidation_price_${direction}`])).toBeCloseTo(
      Number(preview[`estimate_liquidation_price_${direction}_after`]),
      holding.pair.decimals - 2,
    );
  // Only fees are paid. The value can't increase, except by rounding.
  const addedValue = totalValue() - valueBefore;
  expect(addedValue).toBeLessThan(maxFees * 1e-6);
  expect(addedValue).toBeGreaterThan(-maxFees);
  checkBooks(exchange);
  return preview;
};

/** Expects that the grid still trades and ends without losing money in between. */
const expectSoundEnd = ({ exchange, holding, jump, act }: ReturnType<typeof openGrid>) => {
  jump(day);
  if (holding.status === 'open') act('cancel');
  checkBooks(exchange);
};

const changesWithoutProfit: [name: string, action: string, body: JsonObject][] = [
  ['gets another number of rows', 'adjust_params', { row: 20 }],
  // `no_reset_investment` overrides `is_reinvest`.
  [
    'keeps its investment with another number of rows',
    'adjust_params',
    { row: 25, is_reinvest: true, no_reset_investment: true },
  ],
  ['gets a higher leverage', 'leverage', { leverage: '5' }],
  ['gets a lower leverage', 'leverage', { leverage: '2' }],
];
test.each(
  kinds.flatMap((kind) => changesWithoutProfit.map(([name, ...change]) => [kind, name, ...change] as const)),
)('a %s grid that %s keeps its profit', (kind, _name, action, body) => {
  const grid = openGrid(kind);
  const profitBefore = grid.profit();
  changeAsPreviewed(grid, action, body);
  expect(Math.abs(grid.profit() - profitBefore)).toBeLessThan(grid.maxFees);
  expectSoundEnd(grid);
});

test.each(kinds)('a %s grid that gets money keeps its profit', (kind) => {
  const grid = openGrid(kind);
  const profitBefore = grid.profit();
  changeAsPreviewed(grid, 'adjust_params', {
    quote_investment: String(grid.inQuote(0.05)),
    extra_margin_amount: String(grid.inQuote(0.01)),
  });
  expect(Math.abs(grid.profit() - profitBefore)).toBeLessThan(grid.maxFees);
  expectSoundEnd(grid);
});

test.each(kinds)('a %s grid that reinvests its profit or loss starts again from 0', (kind) => {
  const grid = openGrid(kind);
  changeAsPreviewed(grid, 'adjust_params', { row: 25, is_reinvest: true });
  expect(Math.abs(grid.profit())).toBeLessThan(grid.maxFees);
  expectSoundEnd(grid);
});

test.each(kinds)('a %s grid that is reduced pays out a part of its investment and profit', (kind) => {
  const grid = openGrid(kind);
  const profitBefore = grid.profit();
  const positionBefore = Number(grid.read().position);
  const amount = Math.abs(positionBefore) / 3;
  const { estimate_return, estimate_investment } = changeAsPreviewed(grid, 'reduce', {
    amount: String(amount),
  });
  // Exactly the requested amount, although the grid has traded on the way to the current price.
  const closedAmount = Math.abs(positionBefore - Number(grid.read().position));
  expect(Math.abs(closedAmount - amount)).toBeLessThan(1e-6);
  const paidProfit = Number(estimate_return) - Number(estimate_investment);
  expect(Math.abs(grid.profit() - (profitBefore - paidProfit))).toBeLessThan(grid.maxFees);
  expectSoundEnd(grid);
});

// Some reasons are misspelled, as the servers send them.
test.each<[reason: string, action: string, body: JsonObject]>([
  ['LESS_THAN_MIN_INVESTMENT', 'adjust_params', { row: 90 }],
  ['PRICE_RANGE_INVAILD', 'adjust_params', { top: at(0.8) }],
  // The same limit has two reasons: this one if the range or the number of rows changes, too.
  ['GREATE_THAN_MAX_INVESTMENT', 'adjust_params', { row: 20, quote_investment: '90000000' }],
  ['EXCEED_NOTIONAL_LIMIT', 'adjust_params', { quote_investment: '90000000' }],
  // Only a change that does nothing but reinvest needs a profit.
  ['PROFIT_LESS_THAN_ZERO', 'adjust_params', { is_reinvest: true }],
  ['INVALID_LEVERAGE', 'leverage', { leverage: '900' }],
  ['REDUCE_TOO_MUCH', 'reduce', { amount: '1' }],
  ['CONDITION_LESS_THAN_LIQUIDATION_PRICE', 'reduce', { amount: '0.01', condition: '10000' }],
])('rejects a change with the reason %s of its preview, and changes nothing', (reason, action, body) => {
  // Too little for a grid with 90 rows.
  const { check, act, read, cash } = openBot({ ...gridRequests.rising, quote_investment: '80' });
  const before = [read(), cash()];
  expect(check(action, body)).toMatchObject({ check_result: false, reason });
  expect(() => act(action, body)).toThrow(reason);
  expect([read(), cash()]).toEqual(before);
});

test('rejects negative additions, and changes of a paused grid', () => {
  const { act, check, exchange } = openBot(gridRequests.rising);
  expect(() => act('adjust_params', { quote_investment: '-500' })).toThrow('invalid amount');
  expect(() => act('adjust_params', { extra_margin_amount: '-5' })).toThrow('invalid amount');
  act('pause', { is_pause_immediate: true });
  expect(check('reduce', { amount: '0.01' })).toMatchObject({ reason: 'INVALID_STATUS' });
  expect(check('pause_resume', { type: 'resume' })).toMatchObject({ check_result: true });
  checkBooks(exchange);
});
