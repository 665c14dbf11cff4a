import { expect, test } from 'vitest';
import { day } from '../../../core/spans';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Holding, recordOf } from '../../bots/bot';
import { formatMoney } from '../../money';
import { checkBooks, openExchange, user } from '../forTests';

/** Positions of a bot, the latest first. A round is one position, from its purchase to its sale. */
const roundsOf = ({ bot }: Holding): JsonObject[] => {
  const page = bot.lists?.rounds?.({});
  return jsonObjectsIn(isJsonObject(page) ? page.results : undefined);
};

test('a futures bot follows its signal, and additional margin can be withdrawn again', () => {
  const { exchange, jump } = openExchange();
  const { holdings } = exchange;
  const request = { base: 'ETH.PERP', quote: 'USDT', amount: '200', leverage: '3' };
  const copy = holdings.create(user, 'smart_copy', request);
  const transferMargin = (direction: string, amount: string) =>
    holdings.act(user, copy.id, 'transfer', { type: 'margin', direction, amount });
  for (let i = 0; i < 10; i += 1) jump(day);
  expect(copy.history.trades.length).toBeGreaterThan(0);
  transferMargin('in', '50');
  expect(() => transferMargin('out', '1000')).toThrow('at most');
  transferMargin('out', '40');
  checkBooks(exchange);
  holdings.act(user, copy.id, 'cancel', {});
  checkBooks(exchange);
});

test('a futures bot ends at its stop-loss', () => {
  const { exchange, jump } = openExchange();
  const { holdings, market, events } = exchange;
  const request = { base: 'ETH.PERP', quote: 'USDT', amount: '200', leverage: '3', loss_stop_ratio: '-0.3' };
  const copy = holdings.create(user, 'smart_copy', request);
  /** Purchases and sales alternate, so the last trade of an odd number is a purchase. */
  const isHolding = () => copy.history.trades.length % 2 === 1;
  for (let i = 0; i < 400 && !isHolding(); i += 1) jump(day / 24);
  expect(isHolding()).toBe(true);
  // With a leverage of 3, this is a loss of 45%.
  market.stepCoin('ETH', 0.85, events.now());
  jump(5000);
  expect([copy.status, copy.reason]).toEqual(['canceled', 'loss_stop']);
  // The purchase, and the sale that closed the position.
  expect(roundsOf(copy)[0]).toMatchObject({ alert_orders: [{}, { trigger_source: 'LOSS_STOP' }] });
  checkBooks(exchange);
});

test.each([
  ['ends at its take-profit', 0, 'canceled'],
  // The profit is 45% of the first investment, but only 15% of the new one.
  ['continues if more margin has moved its take-profit', 400, 'open'],
])('a futures bot %s', (_, addedMargin, status) => {
  const { exchange, jump } = openExchange();
  const { holdings, market, events } = exchange;
  const request = { base: 'ETH.PERP', quote: 'USDT', amount: '200', leverage: '3', profit_stop_ratio: '0.3' };
  const copy = holdings.create(user, 'smart_copy', request);
  // Until the bot holds a position.
  for (let i = 0; i < 400 && copy.history.trades.length % 2 === 0; i += 1) jump(day / 24);
  if (addedMargin)
    holdings.act(user, copy.id, 'transfer', { type: 'margin', direction: 'in', amount: String(addedMargin) });
  // With a leverage of 3, this is a profit of 45%.
  market.stepCoin('ETH', 1.15, events.now());
  jump(5000);
  expect([copy.history.trades.length % 2, copy.status]).toEqual([Number(status === 'open'), status]);
});

test.each([
  ['a coin', 'ETH', 1],
  ['a futures position', 'ETH.PERP', 3],
])('sells %s once when the user closes it, and buys again at the next signal', (_, base, leverage) => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  const copy = holdings.create(user, 'smart_copy', { base, quote: 'USDT', amount: '300', leverage });
  const step = (factor: number) => {
    market.stepCoin('ETH', factor, events.now());
    jump(5000);
  };
  const close = (round: number) => holdings.act(user, copy.id, 'liquidate', { round: String(round) });
  const sides = () => copy.history.trades.map(({ side }) => side);
  const cash = () => Number(formatMoney(ledger.balance(copy.ledgerAccount, 'USDT')));
  jump(day);
  // Rises until the signal starts and the bot buys.
  while (sides().length % 2 === 0) step(1.05);
  const round = roundsOf(copy).length;
  const count = sides().length;
  step(1.1);
  close(round);
  expect(() => close(round)).toThrow('closed');
  const [bought, sold] = copy.history.trades.slice(-2);
  expect([bought?.side, sold?.side, sold?.amount]).toEqual(['buy', 'sell', bought?.amount]);
  // Continues with the whole remaining balance, which matches the profit in its record.
  const { profit, unrealized_profit, total_profit } = recordOf(copy);
  expect([Number(profit), Number(unrealized_profit), 300 + Number(total_profit)]).toEqual([
    expect.closeTo(cash() - 300, 9),
    expect.closeTo(0, 9),
    expect.closeTo(cash(), 9),
  ]);
  checkBooks(exchange);

  // The signal has not changed, so the bot doesn't buy again.
  step(1.1);
  expect([copy.status, sides().length]).toEqual(['open', count + 1]);
  // The fall ends the signal, and the rise starts the next one.
  step(0.5);
  step(3);
  expect(sides().at(-1)).toBe('buy');
  // A repeated request for the earlier position must not close the new one.
  expect(() => close(round)).toThrow('closed');
  const [latest, earlier] = roundsOf(copy);
  expect(latest).toMatchObject({ round: round + 1, status: 'running' });
  expect(earlier).toMatchObject({
    alert_orders: [{ trigger_source: 'SIGNAL' }, { trigger_source: 'MANUAL' }],
  });
  expect(Number(earlier?.nominal_leverage)).toBeCloseTo(leverage, 2);
  checkBooks(exchange);
});
