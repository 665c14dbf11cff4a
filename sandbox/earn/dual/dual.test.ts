import { expect, test } from 'vitest';
import { checkBooks, day, openExchange, start, user } from '../../exchange/kinds/forTests';
import { textOf } from '../../exchange/money';
import type { Item } from '../../market/wire';
import { dualAutoBot } from './dualAutoKind';
import { dualInvestment } from './dualKind';
import { type DualType, offersOf, quoteOf } from './dualProducts';

const open = (type: DualType, distance: number, request: object = {}) => {
  const opened = openExchange();
  const { exchange } = opened;
  const offer = offersOf(exchange, 'BTC', start).find(
    (known) => known.type === type && known.distance === distance,
  );
  if (!offer) throw new Error('There is no product');
  const amount = type === 'DUAL_BASE' ? { base_amount: '0.5' } : { currency_amount: '1000' };
  const first = {
    base: 'BTC',
    product_id: offer.product_id,
    ...amount,
    ...quoteOf(offer, start),
    ...request,
  };
  const free = (coin: string) => Number(textOf(exchange.ledger.balance(`${user}/spot`, coin)));
  return { ...opened, offer, first, free };
};

test.each([
  ['DUAL_BASE', 0.12],
  ['DUAL_BASE', 0.01],
  ['DUAL_CURRENCY', 0.12],
  ['DUAL_CURRENCY', 0.01],
] as const)('a %s investment at %d pays by the price of its end, once it is collected', (type, distance) => {
  const { exchange, jump, offer, first, free } = open(type, distance);
  const { id, bot } = exchange.holdings.create(user, dualInvestment.type, first);
  const collect = () => exchange.holdings.act(user, id, 'collect', {});
  const [btc, usdt] = [free('BTC'), free('USDT')];
  expect(collect).toThrow('another state');
  jump(offer.expireTime - start + day);
  const record: Item = { ...bot.record() };
  const [strike, price] = [Number(record.strike), Number(record.delivery_price)];
  const grown = (type === 'DUAL_BASE' ? 0.5 : 1000) * (1 + Number(record.base_settle_ratio));
  const isBase = type === 'DUAL_BASE' ? price < strike : price <= strike;
  const inBase = type === 'DUAL_BASE' ? grown : grown / strike;
  const inCurrency = type === 'DUAL_BASE' ? grown * strike : grown;
  collect();
  expect(free('BTC') - btc).toBeCloseTo(isBase ? inBase : 0, 7);
  expect(free('USDT') - usdt).toBeCloseTo(isBase ? 0 : inCurrency, 3);
  checkBooks(exchange);
});

test('a price of an hour ago, or too little money, is refused', () => {
  const { exchange, jump, first } = open('DUAL_CURRENCY', 0.05);
  const create = (request: Item) => () => exchange.holdings.create(user, dualInvestment.type, request);
  expect(create({ ...first, currency_amount: '1' })).toThrow('at least');
  jump(3_600_000);
  expect(create(first)).toThrow('something else');
  jump(day);
  expect(create(first)).toThrow('no longer offered');
});

test('who leaves early is asked again when it pays less than was shown', () => {
  const { exchange, jump, first, free } = open('DUAL_CURRENCY', 0.05);
  const { id } = exchange.holdings.create(user, dualInvestment.type, first);
  const redeem = (body: object) => exchange.holdings.act(user, id, 'redeem', body);
  jump(60_000);
  expect(redeem({ redeem_amount: '1000' })).toMatchObject({ status: 'PROFIT_DECLINE' });
  expect(redeem({ redeem_amount: '1000', ignore_check_profit: true })).toEqual({ status: 'SUCCESS' });
  expect(free('USDT')).toBeGreaterThan(99_900);
  checkBooks(exchange);
});

test('a bot goes from one investment to the next; a month in one jump and one in steps end alike', () => {
  const ends = [1, 30].map((steps) => {
    const { exchange, jump, first } = open('DUAL_CURRENCY', 0.01);
    const { id, bot } = exchange.holdings.create(user, dualAutoBot.type, {
      base: 'BTC',
      sub_order_type: 'adv_cycle_buy',
      conf: { longest_period: 3 },
      first_invest: first,
    });
    for (let step = 0; step < steps; step += 1) jump((30 * day) / steps);
    const record: Item = { ...bot.record() };
    expect(Number(record.round)).toBeGreaterThan(5);
    exchange.holdings.act(user, id, 'cancel', {});
    jump(4 * day);
    checkBooks(exchange);
    return [record.hold_base_amount, record.hold_currency_amount, exchange.ledger.coinsOf(`${user}/spot`)];
  });
  expect(ends[0]).toEqual(ends[1]);
});
