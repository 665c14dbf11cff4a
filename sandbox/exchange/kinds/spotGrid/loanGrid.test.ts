import { expect, test } from 'vitest';
import { day, minute } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import { debtAccountOf } from '../../ledger';
import { formatMoney, type Money, money, sumOf } from '../../money';
import { checkBooks, openExchange, user } from '../forTests';

const btc = { base: 'BTC', quote: 'USDT' };
const open = (type: string, settings: JsonObject) => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  const price = market.price(market.find('BTC/USDT')!, events.now());
  const range = { ...btc, top: (price * 1.2).toFixed(2), bottom: (price * 0.8).toFixed(2), row: 20 };
  const bot = holdings.create(user, type, {
    ...range,
    grid_type: 'geometric',
    earn_coin: 'USDT',
    ...settings,
  });
  return {
    exchange,
    bot,
    jump,
    debt: (coin: string) => -ledger.balance(debtAccountOf(bot.ledgerAccount), coin),
    record: (): JsonObject => holdings.toWire(bot).hm_order_data,
    /** Changes the price. Grids trade at one line a second, so this takes a minute. */
    move: (factor: number) => {
      market.stepCoin('BTC', factor, events.now());
      jump(minute);
    },
  };
};

const long = { trend: 'long', leverage: '3', quote_total_investment: '1000' };
const short = { ...long, trend: 'short' };
const coinInvestment = {
  ...long,
  earn_coin: 'BTC',
  base_total_investment: '0.1',
  quote_total_investment: '0',
};

// One BTC costs 68,960.71 USDT. `gridLeverage` borrows the investment times (leverage - 1), `gridLoan` the investment times the
// leverage.
test.each<[type: string, settings: JsonObject, coin: string, loan: number]>([
  ['gridLeverage', long, 'USDT', 2000],
  ['gridLeverageShort', short, 'BTC', 0.02900202],
  ['gridLoan', { ...long, leverage: '0.5' }, 'USDT', 500],
  ['gridLoan', { ...coinInvestment, leverage: '1' }, 'USDT', 6896.071],
  ['gridLoan', { ...coinInvestment, leverage: '1', trend: 'short' }, 'BTC', 0.1],
])('%s with %j has a loan of %s %d, and repays it with interest', (type, settings, coin, expectedLoan) => {
  const { exchange, bot, jump, debt, record } = open(type, settings);
  const loan = money(String(record().loan_amount));
  expect(Number(formatMoney(loan))).toBe(expectedLoan);
  jump(day);
  checkBooks(exchange);
  // 0.001% an hour, rounded down to 8 decimals. 25 payments, as the first one is due at the start.
  const hourlyInterest = loan / 100_000n;
  const interest = (hourlyInterest - (hourlyInterest % money('0.00000001'))) * 25n;
  expect(debt(coin)).toBe(loan + interest);

  exchange.holdings.act(user, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  expect(debt(coin)).toBe(0n);
  checkBooks(exchange);
  // The result of the trades minus interest is the user's profit, to the last digit.
  // `sign` is that of purchases, which increase the BTC balance and reduce the USDT balance.
  const tradeResult = (sign: Money, of: 'amount' | 'value') =>
    sumOf(bot.history.trades, (trade) => (trade.side === 'buy' ? sign : -sign) * trade[of]);
  const fees = sumOf(bot.history.trades, ({ fee }) => fee);
  const tradeResults = { BTC: tradeResult(1n, 'amount'), USDT: tradeResult(-1n, 'value') - fees };
  for (const [name, initialBalance] of [['BTC', '1'] as const, ['USDT', '100000'] as const])
    expect(exchange.ledger.balance(`${user}/spot`, name)).toBe(
      money(initialBalance) + tradeResults[name] - (name === coin ? interest : 0n),
    );
});

// The second factor applies to the price after the first one.
test.each<[type: string, settings: JsonObject, safeFactor: number, liquidationFactor: number]>([
  // The grid is worth 3,000 USDT at the start. Its debt of 2,000 USDT may be at most 95% of its value, so the limit is 2,105 USDT.
  ['gridLeverage', long, 0.8, 0.8],
  // Its debt is in BTC, so it is liquidated when the price rises.
  ['gridLeverageShort', short, 1.15, 1.35],
])(
  'liquidates %s at the price of its record, where it can still repay the loan',
  (type, settings, safeFactor, liquidationFactor) => {
    const { exchange, bot, move, record } = open(type, settings);
    const liquidationPrice = () => {
      const { estimate_liquidation_price_down: down, estimate_liquidation_price_up: up } = record();
      return Number(down ?? up);
    };
    const priceBefore = liquidationPrice();
    move(safeFactor);
    expect(bot.status).toBe('open');
    // The price of the record already considers the grid's trades on the way there, so they don't change it.
    expect(Math.abs(liquidationPrice() / priceBefore - 1)).toBeLessThan(0.001);
    move(liquidationFactor);
    expect(bot).toMatchObject({ status: 'canceled', reason: 'force_liquidation' });
    checkBooks(exchange);
    // At most the investment of 1000 is lost.
    expect(exchange.ledger.balance(`${user}/spot`, 'USDT')).toBeGreaterThanOrEqual(money('99000'));
  },
);

test('a short grid has its stop-loss above the price and its take-profit below', () => {
  for (const [factor, reason] of [[1.1, 'loss_stop'] as const, [0.85, 'profit_stop'] as const]) {
    const { bot, move } = open('gridLeverageShort', { ...short, loss_stop: '73000', profit_stop: '62000' });
    expect(bot.status).toBe('open');
    move(factor);
    expect(bot).toMatchObject({ status: 'canceled', reason });
  }
});

test('the user does not pay a debt that remains after a liquidation', () => {
  const { exchange, move } = open('gridLeverage', { ...long, leverage: '5' });
  move(0.3);
  checkBooks(exchange);
  // Only the investment of 1000 is lost.
  expect(exchange.ledger.balance(`${user}/spot`, 'USDT')).toBe(money('99000'));
});

// Loans exist for BTC, ETH and SOL, with a leverage of 1.5, 2, 3 or 5. `condition` is the price at which the grid starts, here
// far outside its range.
test.each<[string, JsonObject, string]>([
  ['gridLeverage', { ...long, leverage: '4' }, 'no such loan'],
  ['gridLeverage', { ...long, base: 'XRP' }, 'no such loan'],
  ['gridLeverage', { ...long, quote_total_investment: '5' }, 'at least'],
  ['gridLeverage', { ...long, condition: '900000' }, 'left the range'],
])('rejects %s with %j: %s', (type, settings, message) => {
  expect(() => open(type, settings)).toThrow(message);
});
