import { expect, test } from 'vitest';
import { day, minute } from '../../../core/spans';
import type { Item } from '../../../market/wire';
import { debtsOf } from '../../ledger';
import { type Money, money, sumOf, textOf } from '../../money';
import { checkBooks, openExchange, user } from '../forTests';

const btc = { base: 'BTC', quote: 'USDT' };
const open = (type: string, asked: Item) => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  const price = market.price(market.find('BTC/USDT')!, events.now());
  const range = { ...btc, top: (price * 1.2).toFixed(2), bottom: (price * 0.8).toFixed(2), row: 20 };
  const bot = holdings.create(user, type, { ...range, grid_type: 'geometric', earn_coin: 'USDT', ...asked });
  return {
    exchange,
    bot,
    jump,
    debt: (coin: string) => -ledger.balance(debtsOf(bot.ledgerAccount), coin),
    record: (): Item => holdings.toWire(bot).hm_order_data,
    /** Lets the price fall or rise; a grid trades at one line a second. */
    move: (factor: number) => {
      market.stepCoin('BTC', factor, events.now());
      jump(minute);
    },
  };
};

const long = { trend: 'long', leverage: '3', quote_total_investment: '1000' };
const short = { ...long, trend: 'short' };
const onCoins = { ...long, earn_coin: 'BTC', base_total_investment: '0.1', quote_total_investment: '0' };

// A bitcoin costs 68,960.71.
test.each<[type: string, asked: Item, coin: string, loan: number]>([
  ['gridLeverage', long, 'USDT', 2000],
  ['gridLeverageShort', short, 'BTC', 0.02900202],
  ['gridLoan', { ...long, leverage: '0.5' }, 'USDT', 500],
  ['gridLoan', { ...onCoins, leverage: '1' }, 'USDT', 6896.071],
  ['gridLoan', { ...onCoins, leverage: '1', trend: 'short' }, 'BTC', 0.1],
])('%s with %j owes %s %d, and pays all of it back at its end', (type, asked, coin, wanted) => {
  const { exchange, bot, jump, debt, record } = open(type, asked);
  const loan = money(String(record().loan_amount));
  expect(Number(textOf(loan))).toBe(wanted);
  jump(day);
  checkBooks(exchange);
  // A day has 24 hours, and one has just begun.
  const hourly = loan / 100_000n;
  const interest = (hourly - (hourly % money('0.00000001'))) * 25n;
  expect(debt(coin)).toBe(loan + interest);

  exchange.holdings.act(user, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  expect(debt(coin)).toBe(0n);
  checkBooks(exchange);
  // Its user has gained what its trades have brought, less the interest: to the last digit.
  const traded = (sign: Money, of: 'amount' | 'value') =>
    sumOf(bot.history.trades, (trade) => (trade.side === 'buy' ? sign : -sign) * trade[of]);
  const fees = sumOf(bot.history.trades, ({ fee }) => fee);
  const gained = { BTC: traded(1n, 'amount'), USDT: traded(-1n, 'value') - fees };
  for (const [name, first] of [['BTC', '1'] as const, ['USDT', '100000'] as const])
    expect(exchange.ledger.balance(`${user}/spot`, name)).toBe(
      money(first) + gained[name] - (name === coin ? interest : 0n),
    );
});

test.each<[type: string, asked: Item, safe: number, last: number]>([
  // Of the 3,000 dollars, 2,105 must be left for a debt of 2,000.
  ['gridLeverage', long, 0.8, 0.8],
  ['gridLeverageShort', short, 1.15, 1.35],
])('%s is closed where it can just pay its debt', (type, asked, safe, last) => {
  const { exchange, bot, move, record } = open(type, asked);
  const told = () => {
    const { estimate_liquidation_price_down: down, estimate_liquidation_price_up: up } = record();
    return Number(down ?? up);
  };
  const first = told();
  move(safe);
  expect(bot.status).toBe('open');
  expect(Math.abs(told() / first - 1)).toBeLessThan(0.001);
  move(last);
  expect(bot).toMatchObject({ status: 'canceled', reason: 'force_liquidation' });
  checkBooks(exchange);
  expect(exchange.ledger.balance(`${user}/spot`, 'USDT')).toBeGreaterThanOrEqual(money('99000'));
});

test('a grid that bets on a falling price ends with a loss above, and with a gain below', () => {
  for (const [factor, reason] of [[1.1, 'loss_stop'] as const, [0.85, 'profit_stop'] as const]) {
    const { bot, move } = open('gridLeverageShort', { ...short, loss_stop: '73000', profit_stop: '62000' });
    expect(bot.status).toBe('open');
    move(factor);
    expect(bot).toMatchObject({ status: 'canceled', reason });
  }
});

test('a debt that a fall leaves unpaid is not the user’s', () => {
  const { exchange, move } = open('gridLeverage', { ...long, leverage: '5' });
  move(0.3);
  checkBooks(exchange);
  expect(exchange.ledger.balance(`${user}/spot`, 'USDT')).toBe(money('99000'));
});

test.each<[string, Item, string]>([
  ['gridLeverage', { ...long, leverage: '4' }, 'no such loan'],
  ['gridLeverage', { ...long, base: 'XRP' }, 'no such loan'],
  ['gridLeverage', { ...long, quote_total_investment: '5' }, 'at least'],
  ['gridLeverage', { ...long, condition: '900000' }, 'left the range'],
])('%s with %j is refused: %s', (type, asked, why) => {
  expect(() => open(type, asked)).toThrow(why);
});
