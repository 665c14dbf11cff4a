import { expect, test } from 'vitest';
import { day, minute } from '../../../core/spans';
import { createMarket } from '../../../market/market';
import type { JsonObject } from '../../../market/wire';
import { formatMoney } from '../../money';
import { checkBooks, openExchange, start, user } from '../forTests';

const market = createMarket(1);
const price = market.price(market.find('BTC.PERP/USDT')!, start);
/** The initial price times a factor. */
const at = (factor: number) => (price * factor).toFixed(1);

const grid = {
  base: 'BTC.PERP',
  quote: 'USDT',
  top: at(1.1),
  bottom: at(0.9),
  row: 30,
  grid_type: 'geometric',
  leverage: '3',
  quote_investment: '3000',
};
const gridRequests: Record<string, JsonObject> = {
  rising: { ...grid, trend: 'long' },
  falling: { ...grid, trend: 'short', extra_margin_amount: '200' },
  neutral: { ...grid, trend: 'no_trend' },
  'coin-margined': {
    ...grid,
    base: 'USDT.PERP',
    quote: 'BTC',
    top: (1.1 / price).toFixed(8),
    bottom: (0.9 / price).toFixed(8),
    trend: 'short',
    quote_investment: '0.1',
  },
};

const open = (request: JsonObject, type = 'future_grid_v4') => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger } = exchange;
  // A `Holding`: the stored data of the bot. Its own property `bot` is the running bot.
  const bot = holdings.create(user, type, request);
  const coin = String(request.quote);
  return {
    exchange,
    jump,
    bot,
    read: () => bot.bot.record() as JsonObject,
    cash: () => Number(formatMoney(ledger.balance(`${user}/spot`, coin))),
    /** Returns the preview of a change. */
    check: (action: string, body: JsonObject = {}) =>
      holdings.check(user, bot.id, action, body) as JsonObject,
    act: (action: string, body: JsonObject = {}) => holdings.act(user, bot.id, action, body) as JsonObject,
    /** Multiplies the price of BTC by a factor, and fills the orders that it reaches. */
    step: (factor: number) => {
      exchange.market.stepCoin('BTC', factor, exchange.events.now());
      jump(2000);
    },
  };
};
/** The user's total value if the bot ended now without fees. */
const totalValueOf = ({ read, cash, exchange, bot }: ReturnType<typeof open>) => {
  const { margin_balance, position, position_open_price } = read();
  const now = Number(formatMoney(exchange.priceOf(bot.pair)));
  return cash() + Number(margin_balance) + (now - Number(position_open_price)) * Number(position);
};
/** Profit as the app calculates it from the bot's record, including withdrawn profit. */
const profitOf = (setup: ReturnType<typeof open>) => {
  const { quote_investment, extra_margin, profit_withdrawn } = setup.read();
  const paid = Number(quote_investment) + Number(extra_margin);
  return totalValueOf(setup) - setup.cash() - paid + Number(profit_withdrawn);
};

const changes: [name: string, action: string, body: JsonObject][] = [
  ['gets money', 'adjust_params', { quote_investment: '0.05', extra_margin_amount: '0.01' }],
  ['gets another number of rows', 'adjust_params', { row: 20 }],
  ['reinvests its profit or loss', 'adjust_params', { row: 25, is_reinvest: true }],
  // `no_reset_investment` overrides `is_reinvest`.
  [
    'keeps its investment with another number of rows',
    'adjust_params',
    { row: 25, is_reinvest: true, no_reset_investment: true },
  ],
  ['gets a higher leverage', 'leverage', { leverage: '5' }],
  ['gets a lower leverage', 'leverage', { leverage: '2' }],
  ['is reduced', 'reduce', {}],
];

test('the position of a short grid does not exceed its investment, however low the range is', () => {
  const { position, position_open_price } = open({ ...grid, trend: 'short', bottom: at(0.4) }).read();
  const positionValue = Math.abs(Number(position) * Number(position_open_price));
  // At most 3000 at a leverage of 3.
  expect(positionValue).toBeGreaterThan(8500);
  expect(positionValue).toBeLessThanOrEqual(9000);
});

test.each(
  Object.keys(gridRequests).flatMap((kind) =>
    changes.map(([name, action, body]) => [kind, name, action, body] as const),
  ),
)(
  'a %s grid that %s changes as its preview says, and loses nothing but fees',
  (kind, _, action, requestedChange) => {
    const request = gridRequests[kind]!;
    const setup = open(request);
    const { jump, step, check, act, read, exchange, bot } = setup;
    jump(2 * day);
    step(1.01);
    // The amounts of `changes` are in BTC. In USDT, they are 10,000 times as high.
    const factor = request.quote === 'BTC' ? 1 : 10_000;
    const moneyFields = ['quote_investment', 'extra_margin_amount'].filter((name) => requestedChange[name]);
    const body = {
      ...requestedChange,
      ...Object.fromEntries(
        moneyFields.map((name) => [name, String(Number(requestedChange[name]) * factor)]),
      ),
      ...(action === 'reduce' && { amount: String(Math.abs(Number(read().position)) / 3) }),
    };
    const before = { worth: totalValueOf(setup), profit: profitOf(setup), position: Number(read().position) };
    const preview = check(action, body);
    expect(preview).toMatchObject({ check_result: true });
    act(action, body);
    const after = read();
    expect(after).toMatchObject({
      position: preview.estimate_position_after,
      position_open_price: preview.estimate_position_open_price_after,
    });
    // A reduction closes as much as requested, although the grid has traded on the way to the current price.
    const closedAmount = Math.abs(before.position - Number(after.position));
    expect(action !== 'reduce' || Math.abs(closedAmount - Number(body.amount)) < 1e-6).toBe(true);
    for (const direction of ['up', 'down'])
      expect(Number(after[`estimate_liquidation_price_${direction}`])).toBeCloseTo(
        Number(preview[`estimate_liquidation_price_${direction}_after`]),
        bot.pair.decimals - 2,
      );
    // Only fees are paid, which are below 0.003 BTC or 30 USDT. The value can't increase, except by rounding.
    const fees = factor * 0.003;
    expect(totalValueOf(setup) - before.worth).toBeLessThan(fees * 1e-6);
    expect(totalValueOf(setup) - before.worth).toBeGreaterThan(-fees);
    // The profit stays the same, unless it is reinvested or partly withdrawn.
    const isReset = requestedChange.is_reinvest === true && !requestedChange.no_reset_investment;
    // A reduction pays out a part of the investment (`estimate_investment`) with its profit.
    const { estimate_return, estimate_investment } = preview;
    const returnedProfit = action === 'reduce' ? Number(estimate_return) - Number(estimate_investment) : 0;
    expect(Math.abs(profitOf(setup) - (isReset ? 0 : before.profit - returnedProfit))).toBeLessThan(fees);
    checkBooks(exchange);
    jump(day);
    if (bot.status === 'open') act('cancel');
    checkBooks(exchange);
  },
);

test.each([
  ['rising', 'down'],
  ['falling', 'up'],
  ['neutral', 'down'],
  ['neutral', 'up'],
])('liquidates a %s grid at the price of its record, with the price going %s', (kind, direction) => {
  const { read, step, bot, exchange } = open({ ...gridRequests[kind], leverage: '10' });
  const liquidationPrice = Number(read()[`estimate_liquidation_price_${direction}`]);
  const sign = direction === 'up' ? 1 : -1;
  expect(Math.sign(liquidationPrice - price)).toBe(sign);
  // Almost to the liquidation price, in small steps, as grid orders change the position on the way.
  for (let now = price; (liquidationPrice * (1 - sign * 0.006) - now) * sign > 0; now *= 1 + sign * 0.004)
    step(1 + sign * 0.004);
  expect(bot.status).toBe('open');
  for (let i = 0; i < 4; i += 1) step(1 + sign * 0.004);
  expect(bot).toMatchObject({ status: 'canceled', reason: 'force_liquidation' });
  checkBooks(exchange);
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
  const { check, act, read, cash } = open({ ...gridRequests.rising, quote_investment: '80' });
  const before = [read(), cash()];
  expect(check(action, body)).toMatchObject({ check_result: false, reason });
  expect(() => act(action, body)).toThrow(reason);
  expect([read(), cash()]).toEqual(before);
});

test('rejects negative additions, and changes of a paused grid', () => {
  const { act, check, exchange } = open(gridRequests.rising!);
  expect(() => act('adjust_params', { quote_investment: '-500' })).toThrow('invalid amount');
  expect(() => act('adjust_params', { extra_margin_amount: '-5' })).toThrow('invalid amount');
  act('pause', { is_pause_immediate: true });
  expect(check('reduce', { amount: '0.01' })).toMatchObject({ reason: 'INVALID_STATUS' });
  expect(check('pause_resume', { type: 'resume' })).toMatchObject({ check_result: true });
  checkBooks(exchange);
});

test('delayed additions and reductions wait for their price, and are recorded even if they fail', () => {
  const { act, check, read, step, cash, bot, exchange } = open(gridRequests.rising!);
  const delayedAddition = { type: 'invest_in_trigger', quote_investment: '500' };
  act('adjust_params', { ...delayedAddition, condition: at(0.9) });
  // Replaces the first addition.
  act('adjust_params', { ...delayedAddition, condition: at(0.98) });
  const reduction = { amount: '0.02', condition: at(1.05) };
  const pnl = (body: JsonObject) => Number(check('reduce', body).estimate_pnl);
  // The estimated profit is for the price of the condition.
  expect(pnl(reduction) - pnl({ amount: '0.02' })).toBeCloseTo(price * 0.05 * 0.02, 0);
  act('reduce', reduction);
  // Direction -1: the price has to fall to the condition.
  expect(read()).toMatchObject({
    invest_in_triggers: [{ condition: at(0.98), condition_direction: '-1' }],
    invest_out_triggers: [{ condition: at(1.05), condition_direction: '1' }],
  });
  step(0.97);
  expect(read()).toMatchObject({ quote_investment: '3500', invest_in_triggers: [] });
  act('adjust_params', { ...delayedAddition, quote_investment: '20000', condition: at(1) });
  exchange.ledger.empty(`${user}/spot`, 'house', 'withdrawal');
  // Meets both conditions: the addition fails for lack of money, the reduction succeeds.
  step(1.1);
  expect(read()).toMatchObject({ invest_in_triggers: [], invest_out_triggers: [] });
  expect(Number(read().quote_investment)).toBeLessThan(3500);
  // The balance was empty, so this is the payout of the reduction.
  expect(cash()).toBeGreaterThan(100);
  const { results } = bot.bot.lists!.adjust_record_list!({}) as { results: JsonObject[] };
  // An addition is recorded as `adjust_params` once it has reached its price.
  expect(results.map(({ type, status }) => `${String(type)} ${String(status)}`)).toEqual(
    expect.arrayContaining([
      'partial_liquidation success',
      'invest_in_trigger error',
      'adjust_params success',
      'open success',
    ]),
  );
  checkBooks(exchange);
});

test('a coin-margined grid returns USDT if the user chooses so', () => {
  const { exchange, bot, cash, read } = open(gridRequests['coin-margined']!);
  const usdtBalance = () => Number(formatMoney(exchange.ledger.balance(`${user}/spot`, 'USDT')));
  const [coinsBefore, usdtBefore] = [cash(), usdtBalance()];
  exchange.holdings.act(user, bot.id, 'cancel', { close_sell_model: 'TO_USDT' });
  expect(cash()).toBe(coinsBefore);
  // The record has the payout in BTC.
  expect((usdtBalance() - usdtBefore) / price).toBeCloseTo(Number(read().unlock_quote_amount), 3);
  checkBooks(exchange);
});

test('margin of a coin-margined grid can be paid in USDT', () => {
  const { exchange, act, cash, read } = open(gridRequests['coin-margined']!);
  const usdtBalance = () => Number(formatMoney(exchange.ledger.balance(`${user}/spot`, 'USDT')));
  const [coinsBefore, usdtBefore] = [cash(), usdtBalance()];
  act('transfer', { type: 'margin', direction: 'in', coin: 'USDT', amount: '100' });
  expect(cash()).toBe(coinsBefore);
  expect(usdtBefore - usdtBalance()).toBeCloseTo(100, 1);
  // 100 USDT minus the trading fee of 0.05%.
  expect(Number(read().extra_margin) * price).toBeCloseTo(99.95, 0);
  checkBooks(exchange);
});

test('a neutral grid waits for its limit price after its upper stop', () => {
  const { act, step, bot, read } = open(gridRequests.neutral!);
  const stop = { type: 'stop-loss', stop_type: 'price_limit' };
  // `value`: the lower stop. `limit_high_price`: after the upper stop, the position is closed at this price.
  const prices = { value: at(0.7), stop_high_price: at(1.05), limit_high_price: at(1.02) };
  // An invalid entry rejects the whole list, so the stop in front of it isn't set either.
  expect(() => act('trigger_price', { list: [{ ...stop, ...prices }, { type: 'stop-it' }] })).toThrow(
    'stop-it',
  );
  expect(read().loss_stop).toBeUndefined();
  act('trigger_price', { list: [{ ...stop, ...prices }] });
  step(1.06);
  expect([bot.status, read().tpsl_close_pending]).toEqual(['open', true]);
  step(0.95);
  expect(bot).toMatchObject({ status: 'canceled', reason: 'loss_stop' });
});

test.each([
  ['falling', 0.85],
  ['rising', 1.15],
])('the range of a moving grid for a %s price follows it', (direction, factor) => {
  const { step, jump, read } = open({ ...gridRequests[direction]!, moving_trailing_up_param: '0.01' });
  step(factor);
  // The orders on the way are filled one after the other.
  jump(minute);
  const [top, bottom] = [Number(read().top), Number(read().bottom)];
  expect(top / bottom).toBeCloseTo(1.1 / 0.9, 3);
  const limit = direction === 'falling' ? bottom : top;
  expect(limit / price / factor).toBeCloseTo(direction === 'falling' ? 0.99 : 1.01, 2);
});

test('a fully hedged grid sells futures for the value of its coins, wherever the price is in its range', () => {
  const { read } = open({
    ...gridRequests['coin-margined'],
    top: (1 / 0.99 / price).toFixed(8),
    bottom: (1 / 1.4 / price).toFixed(8),
    trend: 'long',
    leverage: '1',
    cate_type: 'FULLY_HEDGING',
  });
  const { position, position_open_price } = read();
  const value = Number(position) * Number(position_open_price);
  expect(value).toBeLessThanOrEqual(0.1);
  expect(value).toBeGreaterThan(0.099);
});

test('the take-profit of a neutral grid counts pairs of a purchase and a sale', () => {
  const { bot, read, step } = open({ ...gridRequests.neutral, profit_stop: '2', profit_stop_type: 'price' });
  // Four purchases.
  step(0.97);
  expect(bot.status).toBe('open');
  expect(read().trx_history).toBe(0);
  step(1.03);
  expect(bot).toMatchObject({ status: 'canceled', reason: 'profit_stop' });
  expect(read().trx_history).toBe(2);
});

test('a martingale bot has the liquidation price of its preview until the liquidation, and then ends with its loss', () => {
  const { base, quote } = grid;
  const steps = { price_scale_type: 'percentage', price_scale_param: '0.02', take_profit_ratio: '0.1' };
  const coin = { ...steps, base, trend: 'long', leverage: '20', safety_orders: 2, volume_scale: '1' };
  const request = { base, quote, total_invest: '500', portfolio: [coin] };
  const { step, bot, read, exchange } = open(request, 'futures_martingale');
  const { preview } = exchange.holdings.terms('futures_martingale', request);
  const expectedPrice = Number((preview as JsonObject).estimate_liquidation_price);
  // Fees and rounding cause small differences.
  const expectPreviewedPrice = () => expect(Number(read().maint_price) / expectedPrice).toBeCloseTo(1, 3);
  expectPreviewedPrice();
  step(0.97);
  expectPreviewedPrice();
  step(0.9);
  expect(bot).toMatchObject({ status: 'canceled', reason: 'force_liquidation' });
  expect(bot.bot.lists?.rounds?.({})).toMatchObject({ results: [{ status: 'finished' }] });
  expect(Number(read().profit)).toBeCloseTo(-500, 6);
  checkBooks(exchange);
});
