/*
 * Tests manual, trial and managed investments from purchase to payout on a simulated exchange.
 * `open` builds the exchange and adds shortcuts for the user's spot balance and actions;
 * `createInvestment` also places an order. The tests then move the clock with `jump`, since fills,
 * payouts and deadlines depend on it, and compare balances with the order's record. Each test
 * opens its own exchange, so no balance or time carries over between them.
 */
import { expect, test } from 'vitest';
import { day, hour, second } from '../../core/spans';
import { recordOf } from '../../exchange/bots/bot';
import { checkBooks, openExchange, user } from '../../exchange/kinds/forTests';
import { houseAccount } from '../../exchange/ledger';
import { formatMoney, money } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import { dualInvestment } from './dualKind';
import type { DualType } from './dualProducts';
import { type DualChoice, dualPurchaseRequest } from './dualRequests';
import { dualTrial, trialFund } from './dualTrial';
import { dualManaged } from './managed/managedKind';

// The user of `openExchange` has 100,000 USDT and 1 BTC.
const open = () => {
  const setup = openExchange();
  const { exchange } = setup;
  // Returns formatted text. The tests compare it directly, convert it with `money` for exact sums,
  // or with `Number` for rough comparisons.
  const free = (coin: string) => formatMoney(exchange.ledger.balance(`${user}/spot`, coin));
  const act = (id: string, action: string, body: object = {}) =>
    exchange.holdings.act(user, id, action, body);
  return { ...setup, free, act };
};
/** `distance`: fraction between the current price and the strike price. `days`: minimum term. */
const choiceOf = (type: DualType, details: Partial<DualChoice> = {}): DualChoice => ({
  base: 'BTC',
  type,
  amount: type === 'DUAL_BASE' ? '0.5' : '1000',
  distance: 0.05,
  days: 1,
  ...details,
});
const createInvestment = (type: DualType, details?: Partial<DualChoice>) => {
  const setup = open();
  const request = dualPurchaseRequest(setup.exchange, choiceOf(type, details));
  const order = setup.exchange.holdings.create(user, dualInvestment.type, request);
  return { ...setup, request, order };
};

test('the payout of an investment is credited when the user collects it', () => {
  for (const type of ['DUAL_BASE', 'DUAL_CURRENCY'] as const) {
    const { exchange, jump, order, free, act } = createInvestment(type);
    // Read after the purchase, so the invested amount is already missing here, and the later
    // difference is the whole payout, not just its interest.
    const balancesBefore = { BTC: money(free('BTC')), USDT: money(free('USDT')) };
    expect(() => act(order.id, 'collect')).toThrow('another state');
    jump(2 * day);
    const { base_settlement, currency_settlement } = recordOf(order);
    act(order.id, 'collect');
    // A payout is in one coin, and the settlement of the other is "0". Adding both settlements
    // therefore holds on whichever side of the strike price the term ends.
    expect(free('BTC')).toBe(formatMoney(balancesBefore.BTC + money(String(base_settlement))));
    expect(free('USDT')).toBe(formatMoney(balancesBefore.USDT + money(String(currency_settlement))));
    checkBooks(exchange);
  }
});

test('supports investments in other stablecoins, and between two coins', () => {
  const { exchange, jump, act, free } = open();
  exchange.ledger.move(houseAccount, `${user}/spot`, 'USDC', money(500), 'deposit');
  const choices = [
    choiceOf('DUAL_CURRENCY', { currency: 'USDC', amount: '500' }),
    choiceOf('DUAL_CURRENCY', { base: 'ETH', currency: 'BTC', amount: '0.2' }),
  ];
  const orders = choices.map((choice) =>
    exchange.holdings.create(user, dualInvestment.type, dualPurchaseRequest(exchange, choice)),
  );
  expect(free('USDC')).toBe('0');
  expect(free('BTC')).toBe('0.8');
  jump(2 * day);
  const records = orders.map((order) => recordOf(order));
  for (const { id } of orders) act(id, 'collect');
  // USDXO is the dollar, in which the price index is measured.
  expect(records.map(({ quote, currency }) => `${quote} ${currency}`)).toEqual(['USDXO USDC', 'BTC BTC']);
  // Holds for both outcomes: if the payout is in the other coin of the pair, this settlement is
  // "0", and so is the balance, as the user has no USDC left and never had ETH.
  expect(free('USDC')).toBe(records[0]?.currency_settlement);
  expect(free('ETH')).toBe(records[1]?.base_settlement);
  checkBooks(exchange);
});

test('rejects outdated rates, low amounts and terms that end within an hour', () => {
  const { exchange, jump } = open();
  // The clock starts at midnight (UTC), so with `days: 0` a term can be chosen that ends at 08:00
  // on the same day.
  const request = dualPurchaseRequest(exchange, choiceOf('DUAL_CURRENCY', { days: 0 }));
  const create = (changed: JsonObject) => () => exchange.holdings.create(user, dualInvestment.type, changed);
  expect(create({ ...request, currency_amount: '1' })).toThrow('at least');
  // The rate has changed since the request was created, so the error says that the product pays something else.
  jump(hour);
  expect(create(request)).toThrow('something else');
  // It is 07:30 (UTC) now, and the term ends at 08:00.
  jump(6.5 * hour);
  expect(create(request)).toThrow('no longer offered');
});

test('an order can be canceled while it is placed, and redeemed later after confirming a lower payout', () => {
  const { exchange, jump, order, request, free, act } = createInvestment('DUAL_CURRENCY');
  // No time has passed since the purchase, so the order is still "SUBMITTED". It would be filled
  // after 10 seconds, and could then no longer be canceled.
  act(order.id, 'cancel');
  expect(free('USDT')).toBe('100000');
  expect(recordOf(order)).toMatchObject({ investment_state: 'CANCELLED' });

  // The same request is still valid, because the clock has not moved and the rate in it is
  // therefore still current.
  const { id } = exchange.holdings.create(user, dualInvestment.type, request);
  // The order has been placed by now.
  jump(60 * second);
  expect(() => act(id, 'cancel')).toThrow('another state');
  // After a minute, hardly any interest has accrued, but the fee of 0.1% applies: about 999 of the
  // 1000 USDT would be paid. As this is less than the amount in the request, the user must confirm
  // it. The order keeps running until then, so the second request can succeed.
  expect(act(id, 'redeem', { redeem_amount: '1000' })).toMatchObject({ status: 'PROFIT_DECLINE' });
  const confirmedRequest = { redeem_amount: '1000', ignore_check_profit: true };
  expect(act(id, 'redeem', confirmedRequest)).toEqual({ status: 'SUCCESS' });
  expect(Number(free('USDT'))).toBeGreaterThan(99_900);
  checkBooks(exchange);
});

test('the user can collect the profit of lent money for a limited time', () => {
  const { exchange, jump, free, act } = open();
  // The strike price is so close that the price can end on either side of it.
  const choice = choiceOf('DUAL_CURRENCY', { distance: 0.01 });
  const startTrial = () =>
    exchange.holdings.create(user, dualTrial.type, dualPurchaseRequest(exchange, choice));
  const coins = ['BTC', 'USDT'];
  const paidIn = new Set<string>();
  // Repeated until there were payouts in both coins.
  for (let round = 0; round < 30 && paidIn.size < 2; round += 1) {
    const trial = startTrial();
    jump(2 * day);
    // Read after the end of the term but before collecting, so that an increase can only come from
    // `collect`.
    const balancesBefore = coins.map(free);
    act(trial.id, 'collect');
    const paidCoins = coins.filter((coin, index) => Number(free(coin)) > Number(balancesBefore[index]));
    expect(paidCoins).toEqual([Number(recordOf(trial).base_settlement) ? 'BTC' : 'USDT']);
    paidIn.add(paidCoins.join());
  }
  expect(paidIn.size).toBe(2);
  // Read before the trial starts. The comparison at the end thus shows both that the trial cost
  // the user nothing and that the expired profit was not credited.
  const balanceBefore = free('USDT');
  const expiredTrial = startTrial();
  jump(2 * day + trialFund.expire_span_time);
  expect(() => act(expiredTrial.id, 'collect')).toThrow('not running');
  expect(free('USDT')).toBe(balanceBefore);
  checkBooks(exchange);
});

test('managed investments earn interest each day, and can be redeemed in parts', () => {
  const { exchange, jump, free, act } = open();
  const request = { product_id: 'managed-btc', amount: '36500' };
  const { id, ledgerAccount } = exchange.holdings.create(user, dualManaged.type, request);
  jump(day);
  // One day's interest at 8.5% a year.
  expect(exchange.ledger.balance(ledgerAccount, 'USDT')).toBe(money('36508.5'));
  // The investment grows to 37,008.5 USDT, and redeeming 8.5 leaves 37,000. The user then has
  // 100,000 - 36,500 - 500 + 8.5 = 63,008.5. Redeeming the rest leaves exactly the interest of 8.5
  // as profit.
  act(id, 'invest', { amount: '500' });
  act(id, 'redeem', { amount: '8.5' });
  expect(free('USDT')).toBe('63008.5');
  act(id, 'redeem', { amount: '37000' });
  expect(free('USDT')).toBe('100008.5');
  checkBooks(exchange);
});
