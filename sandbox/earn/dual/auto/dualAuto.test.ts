import { expect, test } from 'vitest';
import { day, second } from '../../../core/spans';
import { botsOf } from '../../../exchange/balances/balanceValues';
import { recordOf } from '../../../exchange/bots/bot';
import { checkBooks, openExchange, user } from '../../../exchange/kinds/forTests';
import { houseAccount } from '../../../exchange/ledger';
import { divide, formatMoney, money, multiply, roundDown } from '../../../exchange/money';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import { dualProfitsOf } from '../dualProfits';
import { dualBotRequest, type DualChoice } from '../dualRequests';
import type { DualBotKind } from './chooseOffer';
import { dualAutoBot } from './dualAutoKind';

// The user of `openExchange` has 100,000 USDT and 1 BTC. An investment is filled after ten seconds, and can be redeemed then.
/** A strike price about 1% from the market price, with the shortest term. */
const buying: DualChoice = { base: 'BTC', type: 'DUAL_CURRENCY', amount: '1000', distance: 0.01, days: 0 };
const selling: DualChoice = { ...buying, type: 'DUAL_BASE', amount: '0.5' };

/** Starts a bot. The kinds `cycle_buy` and `adv_cycle_buy` buy and sell in turn, others end once their coins were converted. */
const open = (choice: DualChoice, kind: DualBotKind, conf: JsonObject, details: JsonObject = {}) => {
  const setup = openExchange();
  const { exchange } = setup;
  const request = { ...dualBotRequest(exchange, choice, kind, conf), ...details };
  const bot = exchange.holdings.create(user, dualAutoBot.type, request);
  const record = () => recordOf(bot);
  const round = () => {
    const { current_invest } = record();
    if (!isJsonObject(current_invest)) throw new Error('It has no round');
    return current_invest;
  };
  return {
    ...setup,
    bot,
    record,
    round,
    /** Balance of the user's spot account. */
    free: (coin: string) => formatMoney(exchange.ledger.balance(`${user}/spot`, coin)),
    act: (action: string, body: object = {}) => exchange.holdings.act(user, bot.id, action, body),
    /** Advances to the next round. */
    endRound: () => setup.jump(Number(round().expire_time) - exchange.events.now() + 60 * second),
  };
};
/** Buys and sells at any price, each day. `chooseOffer.ts` shows the settings of each kind of bot. */
const anyPrice = { buy_price: '1000000', sell_price: '1', longest_period: 1 };

interface Sum {
  coin: string;
  amount: bigint;
}
/** Expected payout of a round: BTC below the strike price, otherwise USDT. `base_settle_ratio` is the interest, 0.01 for 1%. */
const paymentOf = (
  { coin, amount }: Sum,
  { strike, base_settle_ratio }: JsonObject,
  isAbove: boolean,
): Sum => {
  const [price, amountWithInterest] = [
    money(String(strike)),
    multiply(amount, money(1) + money(String(base_settle_ratio))),
  ];
  if (isAbove)
    return {
      coin: 'USDT',
      amount: roundDown(coin === 'BTC' ? multiply(amountWithInterest, price) : amountWithInterest, 4),
    };
  return {
    coin: 'BTC',
    amount: roundDown(coin === 'BTC' ? amountWithInterest : divide(amountWithInterest, price), 8),
  };
};

test('the balance of a cycling bot matches the payouts of its rounds exactly', () => {
  const { exchange, bot, record, round, endRound, act } = open(buying, 'cycle_buy', anyPrice);
  const outcomes = new Set<string>();
  const interest: Sum[] = [];
  let balance: Sum = { coin: 'USDT', amount: money(1000) };
  const playRound = () => {
    const terms = round();
    endRound();
    const isAbove = exchange.priceOf(bot.pair, Number(terms.expire_time)) >= money(String(terms.strike));
    outcomes.add(`${balance.coin} ${isAbove ? 'above' : 'below'}`);
    const payoutWithoutInterest = paymentOf(balance, { ...terms, base_settle_ratio: '0' }, isAbove);
    balance = paymentOf(balance, terms, isAbove);
    interest.unshift({ coin: balance.coin, amount: balance.amount - payoutWithoutInterest.amount });
  };
  for (let rounds = 1; rounds <= 30; rounds += 1) {
    expect(record().round).toBe(rounds);
    playRound();
    expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([[balance.coin, balance.amount]]);
  }
  expect([...outcomes].toSorted()).toEqual(['BTC above', 'BTC below', 'USDT above', 'USDT below']);
  // Only interest counts as profit, not the price difference between purchases and sales.
  expect(dualProfitsOf({ exchange, userId: user }).map(({ coin, amount }) => ({ coin, amount }))).toEqual(
    interest,
  );

  const spot = new Map(exchange.ledger.coinsOf(`${user}/spot`));
  // Closes the bot at the end of its round, which is paid to the spot account.
  act('cancel');
  playRound();
  spot.set(balance.coin, (spot.get(balance.coin) ?? 0n) + balance.amount);
  expect(new Map(exchange.ledger.coinsOf(`${user}/spot`))).toEqual(spot);
  checkBooks(exchange);
});

// The market price is multiplied by this factor after the strike price was set.
test.each([
  ['below the market price', 1.2],
  ['above the market price', 0.9],
])('values coins with a strike price %s at the lower of both prices', (_, factor) => {
  const { exchange, bot, round, jump } = open(selling, 'price_limit_market_bound', {
    bound_min: '0',
    target_min: '0',
    longest_period: 1,
  });
  jump(60 * second);
  exchange.market.stepCoin('BTC', factor, exchange.events.now());
  jump(second);
  const strike = money(String(round().strike));
  const price = exchange.priceOf(bot.pair);
  expect(price > strike).toBe(factor > 1);
  const valuedBot = botsOf(exchange, user).find(({ row }) => row.hm_order_id === bot.id);
  // Above the strike price, the coins will be sold at that price. Below it, the bot keeps them.
  const expectedValue = multiply(money('0.5'), price > strike ? strike : price);
  expect(Number(formatMoney(valuedBot?.value ?? 0n))).toBeCloseTo(Number(formatMoney(expectedValue)), 6);
});

test('has the same result whether a month passes in one jump or in steps', () => {
  const finalRecords = [1, 30].map((steps) => {
    const { exchange, record, jump } = open(buying, 'adv_cycle_buy', { longest_period: 3 });
    for (let step = 0; step < steps; step += 1) jump((30 * day) / steps);
    checkBooks(exchange);
    return record();
  });
  expect(finalRecords[0]).toEqual(finalRecords[1]);
  expect(Number(finalRecords[0]?.round)).toBeGreaterThan(5);
});

/** The strike price is so far away that no round ends with a conversion, which would end the bot. */
const distantInvestment = { ...buying, distance: 0.12 };
const distantConf = { bound_min: '0.1', target_min: '0', longest_period: 2 };

test('a bot that is being closed can be resumed, and otherwise ends with its round', () => {
  const { exchange, jump, record, endRound, act, free } = open(
    distantInvestment,
    'price_limit_market_bound',
    distantConf,
  );
  jump(60 * second);
  const close = () => {
    act('cancel');
    expect(record()).toMatchObject({ sub_state: 'running', prepare_state: 'prepare_close' });
    jump(10 * second);
    expect(record()).toMatchObject({ sub_state: 'user_closed', prepare_state: 'none' });
  };
  close();
  act('resume');
  endRound();
  expect(record()).toMatchObject({ sub_state: 'running', round: 2 });
  close();
  // The 1,000 invested USDT are paid out at the end of the round.
  expect(free('USDT')).toBe('99000');
  endRound();
  // The profit in its record matches the paid amount.
  const income = formatMoney(money(free('USDT')) - money(100_000));
  expect(record()).toMatchObject({
    sub_state: 'user_closed',
    strategy_state: 'closed',
    auto_static: { investment: '1000', income },
  });
  checkBooks(exchange);
});

test('an early redemption is paid after a delay, and not possible in the last hour', () => {
  const { exchange, jump, bot, record, round, act, free } = open(selling, 'price_limit', distantConf);
  jump(60 * second);
  const { client_dual_id, expire_time } = round();
  const quotedPayout: JsonObject = {
    ...bot.bot.lists?.redemption?.({ client_dual_id: String(client_dual_id) }),
  };
  // The payout is lower than this amount.
  expect(act('redeem', { redeem_amount: '0.6' })).toMatchObject({ status: 'PROFIT_DECLINE' });
  expect(act('redeem', { redeem_amount: quotedPayout.redeem_base_amount })).toEqual({ status: 'SUCCESS' });
  expect(record()).toMatchObject({ sub_state: 'redeem_closed', true_strategy_state: 'waitRelease' });
  expect(free('BTC')).toBe('0.5');
  jump(60 * second);
  expect(record()).toMatchObject({ sub_state: 'redeem_closed', strategy_state: 'closed' });
  expect(free('BTC')).toBe(formatMoney(money('0.5') + money(String(quotedPayout.redeem_base_amount))));
  checkBooks(exchange);

  // A new exchange with the same start time and prices, so that its round ends at the same time.
  const lastHour = open(selling, 'price_limit', distantConf);
  lastHour.jump(Number(expire_time) - lastHour.exchange.events.now() - 1800 * second);
  expect(() => lastHour.act('redeem', { redeem_amount: '0' })).toThrow('another state');
});

test('new settings and transfers apply from the next round on', () => {
  const conf = { target_return: '0.2', target_min: '0.01', longest_period: 2 };
  const { exchange, record, round, endRound, act, free } = open(
    { ...selling, distance: 0.12, amount: '0.2' },
    'target_return',
    conf,
  );
  act('adjust_params', { conf: { target_return: '0.1', target_min: '', target_max: '0.15' } });
  expect(record()).toMatchObject({
    hm_order_conf: conf,
    prepare_conf: { target_return: '0.1', target_min: '', target_max: '0.15' },
  });
  act('invest', { amount: '0.3' });
  // Only one transfer can be pending.
  expect(() => act('take_out', { amount: '0.1' })).toThrow('another state');
  act('cancel_transfer');
  expect(free('BTC')).toBe('0.8');
  act('invest', { amount: '0.3' });
  expect(free('BTC')).toBe('0.5');
  expect(record()).toMatchObject({
    hold_base_amount: '0.2',
    transfer_bill: { type: 'transfer_in', amount: '0.3', coin: 'BTC' },
  });

  endRound();
  const nextRecord = record();
  // The empty text has removed `target_min`.
  expect(nextRecord.hm_order_conf).toEqual({ target_return: '0.1', target_max: '0.15', longest_period: 2 });
  expect([nextRecord.prepare_conf, nextRecord.transfer_bill]).toEqual([undefined, undefined]);
  expect(nextRecord.auto_static).toMatchObject({ investment: '0.5' });
  // The investment of 0.2, its interest, and the deposit of 0.3.
  expect(Number(round().base_filled)).toBeGreaterThan(0.5);

  act('take_out', { amount: '0.1' });
  endRound();
  expect(free('BTC')).toBe('0.6');
  expect(record().auto_static).toMatchObject({ investment: '0.4' });
  checkBooks(exchange);
});

test('rejects a new bot with an outdated rate', () => {
  const { exchange, jump } = openExchange();
  const request = dualBotRequest(exchange, buying, 'cycle_buy', anyPrice);
  jump(3600 * second);
  // The error says that the product pays something else by now.
  expect(() => exchange.holdings.create(user, dualAutoBot.type, request)).toThrow('something else');
});

test('a pending deposit is returned completely when a copy ends', () => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger } = exchange;
  // User 2 copies a bot of the first user.
  ledger.move(houseAccount, '2/spot', 'USDT', money(1000), 'deposit');
  const nearbyInvestment = { ...buying, amount: '500' };
  const conf = { bound_min: '0', target_min: '0', longest_period: 1 };
  const request = dualBotRequest(exchange, nearbyInvestment, 'price_limit_market_bound', conf);
  const leader = holdings.create(user, dualAutoBot.type, request);
  leader.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  const copy = holdings.create('2', dualAutoBot.type, { ...request, copy_from: leader.id });
  jump(60 * second);
  const freeUsdt = () => formatMoney(ledger.balance('2/spot', 'USDT'));
  const usdtBefore = freeUsdt();
  holdings.act('2', copy.id, 'invest', { amount: '200' });
  expect(freeUsdt()).not.toBe(usdtBefore);
  // Below the strike price, the round ends with a purchase, and so does the copy.
  exchange.market.stepCoin('BTC', 0.9, exchange.events.now());
  jump(3 * day);
  expect(recordOf(copy)).toMatchObject({ sub_state: 'changed', strategy_state: 'closed' });
  expect(freeUsdt()).toBe(usdtBefore);
  // The leader gets a share of the profit in BTC, but nothing of the returned deposit.
  expect(ledger.journal.filter(({ why }) => why === 'profit_share').map(({ coin }) => coin)).toEqual(['BTC']);
  checkBooks(exchange);
});
