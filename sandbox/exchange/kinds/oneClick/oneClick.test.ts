/*
 * Drives simulated one-click futures positions from the user's side and checks how they open,
 * change and close. A helper opens an exchange and returns closures that share its ledger, market
 * and clock, so a price step in a test reaches the positions opened through them. Tests usually
 * open a position, send actions or move the price, then compare the bot's record, status and end
 * reason with what was expected. Price factors multiply up from step to step, so the expected
 * levels depend on the order of the calls. The last test buys on the spot market instead.
 */
import { expect, test } from 'vitest';
import { second } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import { fullBalancesOf } from '../../balances/balances';
import { balancesStatOf } from '../../balances/balancesStat';
import { readBot } from '../../bots/botLists';
import { openWithLoan } from '../../futures/loan';
import { formatMoney, money } from '../../money';
import { checkBooks, openExchange, user } from '../forTests';

/** Slippage below the spread of the order book, so that nothing is filled. */
const noSlippage = '0.00000001';

const openPositions = () => {
  const { exchange, jump } = openExchange();
  const { holdings, market, events } = exchange;
  const pair = market.find('BTC.PERP/USDT')!;
  /** By default, opens a position of 100 USDT with a leverage of 10. Both types of one-click positions work the same. */
  const open = (details: JsonObject = {}, type = 'futures_lite') => {
    const request = { base: 'BTC.PERP', quote: 'USDT', side: 'BUY', mode: 'Market', leverage: '10' };
    // `details` is spread last, so a test can replace the side, mode, leverage or investment as
    // well as add fields.
    const position = holdings.create(user, type, { ...request, quote_invest: '100', ...details });
    const read = () => ({ ...position.bot.record() }) as JsonObject;
    const list = (name: string) => {
      const page: JsonObject = { ...readBot(exchange, position, name, {}) };
      return page.results as JsonObject[];
    };
    return {
      position,
      read,
      list,
      // Carries no sign: the SELL case below expects a positive number, too.
      positionSize: () => Number(read().position_qty),
      act: (action: string, body: JsonObject = {}) => holdings.act(user, position.id, action, body),
    };
  };
  return {
    exchange,
    jump,
    open,
    free: () => Number(formatMoney(exchange.ledger.balance(`${user}/spot`, 'USDT'))),
    /** Price relative to the current one. */
    at: (factor: number) => (market.price(pair, events.now()) * factor).toFixed(pair.decimals),
    /** Multiplies the price by a factor, and lets two seconds pass. */
    step: (factor: number) => {
      // Factors accumulate: `step(1.05)` and then `step(0.99)` leave the price at about 1.0395
      // times its start. `at` also uses the price at the time of its call, so levels relative to
      // the opening must be computed before the first step.
      market.stepCoin('BTC', factor, events.now());
      jump(2 * second);
      checkBooks(exchange);
    },
  };
};

test('each market step waits at its slippage until the user raises it', () => {
  const { exchange, jump, open } = openPositions();
  const { read, positionSize, act, list, position } = open({ slippage: noSlippage });
  /** Expects that a step is waiting because of its slippage, and raises it. `status` is the step. */
  const raiseSlippage = (status: string) => {
    expect(read()).toMatchObject({ sub_state: status, slippage: noSlippage });
    // A market order leaves the opening state at "Filled" even while its trade waits, so the
    // rejection comes from the check for a current step. That check runs before the minimum is
    // compared, so the amount of 50 doesn't matter here.
    expect(() => act('add_position', { quote_invest: '50' })).toThrow('being changed');
    act('slippage', { slippage: '0.01', status });
    jump(second);
    expect(read().sub_state).toBe('running');
    checkBooks(exchange);
  };
  raiseSlippage('open');
  const size = positionSize();
  expect(size).toBeGreaterThan(0);
  // The step brings its own slippage, so the 0.01 allowed for the opening doesn't carry over and
  // it has to wait again.
  act('add_position', { quote_invest: '100', slippage: noSlippage });
  raiseSlippage('add_position');
  expect(positionSize() / size).toBeCloseTo(2, 1);
  // Despite its name, this action is the user's: it closes a part of the position.
  act('liquidate', { quantity: String(size), slippage: noSlippage });
  raiseSlippage('reduce_position');
  expect(positionSize() / size).toBeCloseTo(1, 1);
  // With a slippage, `cancel` starts a "close" step and the bot ends only once the size is 0.
  // Without one, it would end at once at any price.
  act('cancel', { slippage: noSlippage });
  expect(position.status).toBe('open');
  raiseSlippage('close');
  expect(position).toMatchObject({
    status: 'canceled',
    reason: 'user_cancel',
    finalRecord: { is_settling: true },
  });
  // A position counts as being settled for two seconds after its end.
  jump(3 * second);
  expect(position.finalRecord).toMatchObject({ is_settling: false });
  // Exactly one closing record is expected. When the bot ends after the "close" step, its size is
  // already 0 and its trades show that it was closed, so no takeover is noted.
  expect(list('position_records').map(({ type }) => type)).toEqual([
    'CLOSE_POSITION_MANUAL',
    'REDUCE_POSITION',
    'ADD_POSITION',
    'OPEN_POSITION',
  ]);
});

test.each([
  ['the whole position', undefined, 'close'],
  ['a part', '0.01', 'reduce_position'],
])('a stop for %s closes at its slippage or better', (_name, amount, status) => {
  const { exchange, jump, open, at, step } = openPositions();
  // Without an `amount`, the stop closes everything in a "close" step. A smaller quantity than the
  // position makes it a "reduce_position" step, after which the bot goes on.
  const loss = { mode: 'simple_price', details: [{ value: at(0.99) }], amount, slippage: noSlippage };
  const { read, act, position, positionSize } = open({ tp_sl_params: { loss } });
  const size = positionSize();
  exchange.market.stepCoin('BTC', 0.98, exchange.events.now());
  jump(second);
  expect(read()).toMatchObject({ sub_state: status, slippage: noSlippage });
  expect(positionSize()).toBe(size);
  // Zero has to lift the limit, not tighten it: the tiny slippage before filled nothing, yet the
  // step is expected to finish after this.
  act('slippage', { slippage: '0', status });
  step(1);
  expect(position.status).toBe(amount ? 'open' : 'canceled');
  expect(positionSize()).toBeCloseTo(amount ? size - Number(amount) : 0, 8);
});

test.each([
  [false, 'open'],
  [true, 'canceled'],
])(
  'cancels the rest of a partly filled limit order; also closes the filled part: %s',
  (close_position, status) => {
    const { exchange, open, at, free, step } = openPositions();
    const before = free();
    // Worth 40,000 USDT at a leverage of 10. Limit orders above 20,000 are filled in two parts.
    const partlyFilled = open({ mode: 'Limit', price: at(0.98), quote_invest: '4000' });
    const waiting = open({ mode: 'Limit', price: at(0.9) });
    // Passes the limit at 0.98 but not the one at 0.9. Only two seconds go by, less than the five
    // between the two parts, so the rest of the large order is still pending when it is canceled.
    step(0.97);
    expect(partlyFilled.read()).toMatchObject({
      limit_order_status: 'PartialFilled',
      is_waiting_limit: false,
    });
    partlyFilled.act('cancel', { close_position });
    // This order is still waiting, so `close_position` makes no difference: the bot ends in both
    // cases.
    waiting.act('cancel', { close_position });
    expect([partlyFilled.position.status, waiting.position.reason]).toEqual([status, 'CANCEL_LIMIT']);
    // Half of the order was filled.
    const remainingInvestment = status === 'open' ? 2000 : 0;
    // Divided by 1000 to allow for fees and for the loss of the closed part.
    expect((before - free()) / 1000).toBeCloseTo(remainingInvestment / 1000, 0);
    checkBooks(exchange);
  },
);

test('rejects a post-only order that would trade at once', () => {
  const { open, at } = openPositions();
  const order = { mode: 'Limit', post_only: true };
  expect(() => open({ ...order, price: at(1.01) })).toThrow('the order would not wait');
  // A buy limit waits for a fall, so 1 % below the price it rests, while 1 % above it could trade
  // immediately.
  expect(open({ ...order, price: at(0.99) }).read()).toMatchObject({ is_waiting_limit: true });
});

test('an order that follows the book stops at its limit', () => {
  const { open, at, step } = openPositions();
  // Follows the fifth best bid, up to `up_price`.
  const followingOrder = {
    mode: 'Limit',
    tag: 'bbo_chase_order_book_with_level',
    bbo_param: '5',
    bbo_same_side: true,
  };
  const { read, positionSize } = open({ ...followingOrder, up_price: at(1.02) });
  const price = () => Number((read().portfolio as JsonObject[])[0]?.price);
  // The limit is computed before any step, as `at(1.02)` would give a higher price later.
  const [firstPrice, priceLimit] = [price(), Number(at(1.02))];
  step(1.01);
  // Lets two seconds pass, after which the order follows the book.
  step(1);
  expect(price() / firstPrice).toBeCloseTo(1.01, 3);
  // The price is now about 1.01 × 1.05 = 1.0605 times its start, above the limit of 1.02, so the
  // order stays at its limit unfilled.
  step(1.05);
  step(1);
  expect([price(), positionSize()]).toEqual([priceLimit, 0]);
  // Brings the price to about 1.0605 × 0.95 = 1.0075 times its start. That is below the limit, so
  // the buy order fills.
  step(0.95);
  expect(positionSize()).toBeGreaterThan(0);
});

test('parts of a position have stops of their own, and all stops are recorded', () => {
  const { open, at, step } = openPositions();
  const { read, positionSize, act, list, position } = open({
    tp_sl_params: { loss: { mode: 'simple_price', details: [{ value: at(0.95) }] } },
  });
  const size = positionSize();
  const partialStop = { mode: 'simple_price', amount: String(size / 2), conf_type: 'profit' };
  act('add_tpsl', { ...partialStop, value: at(1.5) });
  act('add_tpsl', { ...partialStop, value: at(1.9) });
  const lists = read().tp_sl_params_v3 as { profit_conf_list: JsonObject[] };
  const [editedStop, canceledStop] = lists.profit_conf_list;
  act('edit_tpsl', { ...partialStop, id: editedStop?.id, value: at(1.01) });
  act('cancel_tpsl', { id: canceledStop?.id });
  step(1.02);
  expect(positionSize() / size).toBeCloseTo(0.5, 1);
  // 1.02 × 0.9 = 0.918 is below the stop at 0.95, which has no amount and therefore closes the
  // remaining half and ends the bot.
  step(0.9);
  expect(position.reason).toBe('loss_stop');
  expect(list('tpsl_records')).toMatchObject([
    { status: 'cancelled', is_partial: true },
    { status: 'triggered', is_partial: true, conf_type: 'profit' },
    { status: 'triggered', is_partial: false, conf_type: 'loss' },
  ]);
});

test.each([
  ['BUY', 1.02],
  ['SELL', 0.98],
])('closes the filled part of a %s position at its take-profit, while the rest waits', (side, factor) => {
  const { open, at, step } = openPositions();
  const { read, positionSize, position } = open({
    side,
    // Fills the nearest level of the order book only.
    quote_invest: '18000',
    slippage: '0.00001',
    tp_sl_params: { profit: { mode: 'simple_price', details: [{ value: at(factor) }] } },
  });
  expect(positionSize()).toBeGreaterThan(0);
  // The opening step is still waiting for the rest, yet the stop must already watch the part that
  // was filled.
  expect(read().sub_state).toBe('open');
  // Goes twice as far as the take-profit: to 1.04 for a target of 1.02, or to 0.96 for 0.98.
  step(2 * factor - 1);
  expect(position).toMatchObject({ status: 'canceled', reason: 'profit_stop' });
  // The rest isn't opened any more.
  step(1 / factor);
  expect(positionSize()).toBe(0);
});

test('a trailing stop that follows the price keeps its best price when the position changes', () => {
  const { open, at, step } = openPositions();
  const trailing = { mode: 'simple_trailing', trailing: { draw_down: '0.02', trigger_rate: '0.3' } };
  const { read, act, position } = open({ tp_sl_params: { profit: trailing } });
  expect(read().is_triggered_trailing).toBe(false);
  // The trailing starts at a profit of 0.3 × 100 = 30 USDT, which takes a rise of about 3 % on
  // 1,000 USDT, plus fees.
  step(1.05);
  expect(read().is_triggered_trailing).toBe(true);
  step(0.99);
  act('add_position', { quote_invest: '100' });
  act('transfer', { type: 'margin', direction: 'in', amount: '10' });
  // Far below the prices that follow, so that only the trailing stop can end the position.
  const loss = { mode: 'simple_price', details: [{ value: at(0.9) }] };
  act('tpsl', { tpsl: { profit: trailing, loss } });
  // A wider distance doesn't make it wait for its start again.
  act('tpsl', {
    tpsl: { profit: { ...trailing, trailing: { draw_down: '0.03', trigger_rate: '0.3' } }, loss },
  });
  expect(read().is_triggered_trailing).toBe(true);
  // The price is now about 1.0239. That is under 1.05 × 0.98 = 1.029, where the old distance would
  // have closed, but above 1.05 × 0.97 = 1.0185, where the wider one does.
  step(0.985);
  expect(position.status).toBe('open');
  step(0.98);
  expect(position).toMatchObject({ status: 'canceled', reason: 'profit_stop' });
});

test('names the price at which a stop by return is expected to close', () => {
  const { open, at } = openPositions();
  const { act, read } = open();
  // The return refers to the whole investment, 0.5 × 100 = 50 USDT, although the stop closes only
  // 0.001: `stopPriceOf` doesn't read the amount.
  act('add_tpsl', { conf_type: 'profit', mode: 'simple_rate', value: '0.5', amount: '0.001' });
  const [stop] = (read().tp_sl_params_v3 as { profit_conf_list: JsonObject[] }).profit_conf_list;
  // At a leverage of 10, a return of 50 % takes a rise of 5 %, and a little more for the fees.
  expect(Number(stop?.expected_price) / Number(at(1))).toBeCloseTo(1.051, 2);
});

test.each([
  ['locks in a profit', '20', 0.99],
  ['limits a loss', '-20', 0.96],
])('a stop-loss by amount %s', (_name, value, lastOpenFactor) => {
  const { open, step } = openPositions();
  const { act, position } = open();
  // A position of 1,000 USDT gains about 50.
  step(1.05);
  act('tpsl', { tpsl: { loss: { mode: 'simple_amount', details: [{ value }] } } });
  // Locking in 20 USDT puts the stop slightly above 1.02, and 1.05 × 0.99 = 1.0395 stays over it.
  // Limiting the loss to 20 puts it slightly above 0.98, and 1.05 × 0.96 = 1.008 stays over that.
  // The last step then leads to about 1.008 or 0.978, below the stop in each case.
  step(lastOpenFactor);
  expect(position.status).toBe('open');
  step(0.97);
  expect(position).toMatchObject({ status: 'canceled', reason: 'loss_stop' });
});

test.each([
  // 20 USDT at a leverage of 10 earn 10 USDT if the price rises by 5%, minus fees.
  ['the user keeps the profit of a bonus', false, 1.05, 5],
  ['the bonus covers a loss', false, 0.95, 0],
  ['the profit of lent funds goes back to the exchange', true, 1.05, 0],
])('%s', (_name, isProfitForExchange, factor, minProfit) => {
  const { exchange, open, free, step } = openPositions();
  const depositsToday = () => Number(balancesStatOf(exchange, user).today_deposit_withdraw.deposit_in_usd);
  const totalValue = () => Number(fullBalancesOf(exchange, user).total_in_usdt);
  const [before, depositsBefore, totalBefore] = [free(), depositsToday(), totalValue()];
  // `isProfitForExchange`: the profit goes back to the exchange, too.
  const loan = { coin: 'USDT', amount: money(20), isProfitForExchange };
  const holding = openWithLoan(exchange, user, loan, () => open({ quote_invest: '20' }).position);
  // The loan pays for the investment, so opening must leave the user's own balance untouched.
  expect(free()).toBe(before);
  // The loan isn't the user's money.
  expect(depositsToday()).toBe(depositsBefore);
  expect(totalValue()).toBeCloseTo(totalBefore, 6);
  checkBooks(exchange);
  step(factor);
  // Without a slippage, the bot ends within this call, so the balance can be compared right away.
  exchange.holdings.act(user, holding.id, 'cancel', {});
  checkBooks(exchange);
  const profit = free() - before;
  expect(profit).toBeGreaterThanOrEqual(minProfit);
  // Together with the line before, a minimum of 0 means a profit of exactly 0: the user neither
  // pays for the loss nor keeps the gain.
  expect(profit > 0).toBe(minProfit > 0);
});

test('funding payments have timestamps in milliseconds', () => {
  const { exchange, jump, open } = openPositions();
  const startTime = exchange.events.now();
  const { list } = open({}, 'futures_smart_trade');
  // Funding is paid every eight hours.
  jump(9 * 3600 * second);
  const times = list('incomes').map(({ timestamp }) => Number(timestamp));
  // Needed for the next check, as `Math.min()` of an empty list is `Infinity` and would pass it.
  expect(times.length).toBeGreaterThan(0);
  // Timestamps in seconds would be about a thousand times smaller than the start time and fail
  // here.
  expect(Math.min(...times)).toBeGreaterThan(startTime);
});

test('a spot market order pays the taker fee', () => {
  const { exchange, jump } = openExchange();
  const request = { base: 'BTC', quote: 'USDT', type: 'market', side: 'BUY', spending: '1000' };
  const { bot } = exchange.holdings.create(user, 'spot_lite', request);
  jump(second);
  const { cost, fee } = { ...bot.record() } as JsonObject;
  // Makes sure that nearly all of the 1,000 USDT was spent, so that the fee is measured on a real
  // purchase.
  expect(Number(cost)).toBeGreaterThan(990);
  expect(Number(fee) / Number(cost)).toBeCloseTo(0.001, 9);
  checkBooks(exchange);
});
