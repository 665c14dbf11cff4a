/*
 * Alters what the user has been shown between the reading of a sheet and the yes, then checks
 * whether the money is sent, refused with an `OutdatedError`, or held back by a question. The
 * functions in `sheets` await a `move` callback after reading and before sending, so that one
 * table can drive loans, bots and investments alike. Prices are moved in the shared `sandbox`,
 * while shown rates are edited by hand and service answers are faked by spies. Where an answer
 * times out or gets lost, the outcome has to come from the records.
 */
import { defer, firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { tryAllPrices } from '@/change/pricesForTests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as asking from '@/component/alert/ask';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { DCAutoApi } from './dual/bot/autoRequests';
import { redeemDualBot } from './dual/bot/changeDualBot';
import { DCMV2, readRedeemed } from './dual/DCMV2';
import { dualBots } from './dual/dualForTests';
import { changeManaged } from './dual/managed/changeManaged';
import { DualCoinMgrAPI, type ManagedProduct } from './dual/managed/DualCoinMgrAPI';
import { investDual } from './dual/orders/investDual';
import { redeemEarly } from './dual/orders/redeemEarly';
import { getRedeemInfo } from './dual/orders/redeemInfo';
import { isOrderEarlyRedeemable } from './dual/orders/timeToLeave';
import { startDualBot } from './dual/strategies/startDualBot';
import type { DualOrder } from './dual/terms';
import { changeLoan, operationOf } from './lending/changeLoan';
import { type SLendOrder, StructuredLendApi } from './lending/StructuredLendApi';
import { takeLoan } from './lending/takeLoan';
import { invest } from './money/invest';
import { redeem } from './money/redeem';
import { noon, noonForTests } from './noonForTests';
import { earnProduct } from './products/questions';
import type { EarnProduct, StakingModuleTag } from './terms';

const sandbox = noonForTests();

const silent = () => {};
/**
 * Throws on an empty list, so that a test stops at the absent row instead of handing `undefined`
 * to the code under test.
 */
const firstOf = <Row,>([first]: readonly Row[]): Row => {
  if (first === undefined) throw new Error('There is none');
  return first;
};
const loans = async () => (await firstValueFrom(StructuredLendApi.getRunningSLendOrders())).orders;
const dualProduct = async () => {
  // The base is the coin whose price the tests move, so the move does concern this product.
  const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;
  return firstOf(await firstValueFrom(DCMV2.queryProductsV2(pair)));
};
const borrow = async (whileReading: () => Promise<unknown>) => {
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  const { mode = '', ...rule } = firstOf(modeRules);
  // Has to stay between reading and sending. Any earlier, the sheet would already hold the new
  // price; any later, the loan would be out before the change.
  await whileReading();
  return takeLoan({
    product: firstOf(products),
    rule: { ...rule, mode },
    amount: '0.01',
    isPaidByItself: true,
  });
};

/** The price of bitcoins moves while a sheet is read, and then its user says yes. */
const sheets: Record<string, (move: () => Promise<unknown>) => Promise<ChangeOutcome>> = {
  'a new loan': borrow,
  'a loan that is paid back': async (move) => {
    const loan = (await loans()).find((order) => operationOf(order) === 'close');
    // Here the price moves while the question is open, and the yes follows once the move is
    // complete.
    const lateYes = async () => {
      await move();
      return true;
    };
    // `defer` runs `lateYes` on subscription, so nothing moves before `changeLoan` really asks.
    return changeLoan(loan?.order_id ?? '', 'close', () => defer(lateYes));
  },
  'a dual investment': async (move) => {
    const product = await dualProduct();
    await move();
    return investDual({ product, investTag: 'dualCoin', amount: '100' }, silent);
  },
  'a dual bot': async (move) => {
    const product = await dualProduct();
    await move();
    const inputs = { lowestRate: '5', longestPeriod: '30' };
    return startDualBot({ kind: 'price_limit', product, amount: '100', inputs, reinvests: true }, silent);
  },
  'a managed investment': async (move) => {
    const product = firstOf(await firstValueFrom(DualCoinMgrAPI.queryProducts()));
    await move();
    return changeManaged('invest', product, product.invest_min, '');
  },
};

// For a new loan the size of the move decides: half a percent (1.005) passes, while 5 percent
// stops it in either direction.
test.each<[name: keyof typeof sheets, factor: number, isSent: boolean]>([
  // What is lent hangs on the price.
  ['a new loan', 0.95, false],
  ['a new loan', 1.05, false],
  ['a new loan', 1.005, true],
  // What is owed doesn't, nor at which price coins change hands.
  ['a loan that is paid back', 0.95, true],
  ['a loan that is paid back', 1.05, true],
  ['a dual investment', 0.95, true],
  ['a dual investment', 1.05, true],
  ['a dual bot', 0.95, true],
  ['a dual bot', 1.05, true],
  ['a managed investment', 0.95, true],
  ['a managed investment', 1.05, true],
])(
  '%s, with the price at %d of what it was: sent as it was shown, or not at all',
  async (name, factor, isSent) => {
    // A misspelt name yields `undefined`, which matches neither outcome, so the test fails instead
    // of passing unnoticed.
    const end = await sheets[name]?.(async () => {
      await sandbox.turn('price', { coin: 'BTC', factor });
      await sandbox.turn('clock', { shift: 2000 });
    });
    expect(end).toMatchObject(isSent ? { end: 'accepted' } : { end: 'refused', error: new OutdatedError() });
  },
);

// This time the sheet is altered and the service stays as it is. Interest is a cost, so having
// been told a higher rate than the real one is no reason to stop, but having been told a lower one
// is.
test.each([
  ['1', true],
  ['0.0001', false],
])('a new loan whose sheet has told a rate of %s: sent is %s', async (apr, isSent) => {
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  const { mode = '', ...rule } = firstOf(modeRules);
  const product = { ...firstOf(products), apr };
  const end = await takeLoan({ product, rule: { ...rule, mode }, amount: '0.01', isPaidByItself: true });
  expect(end).toMatchObject(isSent ? { end: 'accepted' } : { error: new OutdatedError(), done: 0 });
});

// A falling price is the worse direction: at 0.95, the 0.01 BTC in `borrow` are worth 5 percent
// less than the sheet assumed.
tryAllPrices({ 'a new loan': { worse: 0.95, act: borrow } }, async (factor) => {
  await sandbox.turn('price', { coin: 'BTC', factor });
  await sandbox.turn('clock', { shift: 2000 });
});

// The fourth column overrides what was shown; the product itself stays the same. A flexible rate
// may have been shown slightly too high, but for a fixed term even a small excess is refused, as
// are a shorter term and fees that weren't shown.
test.each<[string, StakingModuleTag, id: string, seen: Partial<EarnProduct>, isSent: boolean]>([
  ['as much', 'fmFlexible', '201', {}, true],
  ['a little more', 'fmFlexible', '201', { twenty_four_hour_apr: '5.3' }, true],
  ['much more', 'fmFlexible', '201', { twenty_four_hour_apr: '8' }, false],
  ['a little more for a whole term', 'bitfinexFixedTrade', '401', { apr: '0.0601' }, false],
  ['as much for a shorter term', 'bitfinexFixedTrade', '401', { lock_days: 3 }, false],
  ['as much, and was free to leave', 'fsArbitrageV2', '301', { redeem_fees: [] }, false],
])('money goes into a product that has shown %s: %s %s', async (_, tag, id, shown, isSent) => {
  const product = await queries.fetch(earnProduct(tag, id));
  // The line keeps the product as fetched, so the difference can be noticed in `seen` alone.
  const money = { tag, seen: { ...product, ...shown }, lines: [{ product, amount: '100' }], tell: silent };
  const end = { end: isSent ? 'accepted' : 'refused' };
  expect(await invest(money)).toMatchObject(end);
});

test.each<[StakingModuleTag, id: string, now: Partial<EarnProduct>]>([
  ['bitfinexFixedTrade', '401', { apr: undefined }],
  ['fsArbitrageV2', '301', { twenty_four_hour_apr: '0' }],
])('a rate that nobody promises any more stops the money: %s', async (tag, id, now) => {
  const product = await queries.fetch(earnProduct(tag, id));
  // Set after the first fetch, which still needs the real answer. From here on, `invest` gets the
  // changed product if it asks again.
  const latest = vi.spyOn(queries, 'fetch').mockResolvedValue({ ...product, ...now });
  const ended = await invest({ tag, seen: product, lines: [{ product, amount: '100' }], tell: silent });
  // Restored before the assertion, so that a failure there doesn't leave `fetch` faked for later
  // tests.
  latest.mockRestore();
  expect(ended).toEqual({ end: 'refused', done: 0, error: new OutdatedError() });
});

test('money goes into no part that its product has dropped', async () => {
  const [tag, id] = ['fsArbitrageV2', '301'] as const;
  const product = await queries.fetch(earnProduct(tag, id));
  // This part is listed in what was seen but not in the service's answer, as if it had been
  // dropped in the meantime.
  const part = { ...product, product_id: '302' };
  const seen = { ...product, composite_products: [part] };
  const lines = [{ product: part, amount: '100' }];
  expect(await invest({ tag, seen, lines, compositeId: id, tell: silent })).toMatchObject({
    error: new OutdatedError(),
  });
});

test.each<[string, (product: ManagedProduct) => ManagedProduct[]]>([
  ['as much', (product) => [product]],
  ['nobody knows how much', (product) => [{ ...product, apr: 'NaN' }]],
  ['nothing: it is gone', () => []],
])('a managed product that pays %s by now', async (pays, now) => {
  const product = firstOf(await firstValueFrom(DualCoinMgrAPI.queryProducts()));
  // Kept from before the spy: calling `Network.get` inside the fake would call the fake again,
  // without end.
  const { get } = Network;
  const told = now(product);
  // Replaces the list of products and nothing else, so the investment itself still takes its usual
  // way.
  vi.spyOn(Network, 'get').mockImplementation((options) =>
    options.url.endsWith('management/products/') ? (of(told) as never) : get(options),
  );
  const end = await changeManaged('invest', product, product.invest_min, '');
  vi.mocked(Network.get).mockRestore();
  expect(end).toMatchObject(
    pays === 'as much' ? { end: 'accepted' } : { error: new OutdatedError(), done: 0 },
  );
});

test('money leaves at the price that was shown only, whatever the product pays by now', async () => {
  const [tag, id] = ['fsArbitrageV2', '301'] as const;
  const product = await queries.fetch(earnProduct(tag, id));
  const lines = [{ product, amount: '100' }];
  // Puts money in first, so that there is something to redeem.
  await invest({ tag, seen: product, lines, tell: silent });
  const seen = { ...product, twenty_four_hour_apr: '99' };
  // Hiding the fees must stop the redemption. This attempt comes first because a refusal leaves
  // the money in place for the next one, which shows the real fees and passes despite the rate of
  // 99.
  expect(await redeem({ tag, seen: { ...seen, redeem_fees: [] }, lines, tell: silent })).toMatchObject({
    error: new OutdatedError(),
  });
  expect(await redeem({ tag, seen, lines, tell: silent })).toMatchObject({ end: 'accepted' });
});

test.each([0.95, 1.05])(
  'a dual bot that is left with the price at %d of what it was pays what was shown, or asks',
  async (factor) => {
    const bot = firstOf((await queries.fetch(dualBots)).filter(({ current_invest }) => current_invest));
    const round = bot.current_invest;
    if (!round) throw new Error('It has invested nothing');
    const paysNow = async () =>
      Number(
        getRedeemInfo(round, await firstValueFrom(DCMV2.redemption(round.client_dual_id))).finalSettlement,
      );
    const shown = await paysNow();
    await sandbox.turn('price', { coin: bot.base, factor });
    const paid = await paysNow();
    // The user says no, so a question ends in `stopped`, and `accepted` proves that none stood in
    // the way.
    const ask = vi.spyOn(asking, 'ask').mockReturnValue(of(false));
    const { end } = await redeemDualBot(bot, String(shown));
    // Which direction of the price lowers the payment depends on the bot, so it is measured rather
    // than assumed. If 100 was shown and 97 is paid now, one question is expected; with 103, none.
    const isLess = paid < shown;
    expect([end, ask.mock.calls.length]).toEqual(isLess ? ['stopped', 1] : ['accepted', 0]);
    // Asks the service as well, since the returned outcome alone wouldn't prove that the bot was
    // closed or kept.
    const { sub_state } = await firstValueFrom(DCAutoApi.order(bot.hm_order_id));
    expect(sub_state === 'redeem_closed').toBe(!isLess);
  },
);

/**
 * Reads the records anew on each call, so an investment that an earlier call has ended can't be
 * picked again once it stops being redeemable.
 */
const leave = async (shown: string) => {
  const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }));
  return redeemEarly(firstOf(records.filter(isOrderEarlyRedeemable)), shown);
};

/** What an investment pays while it is being left, and how often its user is asked: from half a percent less on. */
const promisedSums = {
  'who leaves for less is asked each time': { paid: ['100.5', '99.8', '98.1'], questions: 2 },
  'who leaves for a little less is asked once that adds up': {
    paid: ['100.5', '100.1', '99.9'],
    questions: 1,
  },
};

test.each(Object.entries(promisedSums))('%s, and sends the newest figure', async (_, { paid, questions }) => {
  const [shown = '', ...lower] = paid;
  const ask = vi.spyOn(asking, 'ask').mockReturnValue(of(true));
  // The answers queued below are used up first, then this success ends the exchange. Two declines
  // therefore make three requests.
  const send = vi.spyOn(DCMV2, 'redeem').mockReturnValue(of({ status: 'SUCCESS' }));
  for (const sum of lower) {
    // Both amounts are equal, so the figure is the same whichever currency is paid out.
    const currentRefundInfo = {
      dual_type: 'DUAL_CURRENCY',
      redeem_currency_amount: sum,
      redeem_base_amount: sum,
    } as const;
    send.mockReturnValueOnce(of({ status: 'PROFIT_DECLINE', currentRefundInfo }));
  }
  expect(await leave(shown)).toMatchObject({ end: 'accepted' });
  // Each sum is compared with the last one that the user agreed to, not with the last one sent.
  // From 100.5 to 100.1 is 0.4 percent less, so nobody is asked; 99.9 is just 0.2 percent below
  // 100.1, but 0.6 percent below 100.5, which takes a question.
  expect(ask).toHaveBeenCalledTimes(questions);
  expect(send.mock.calls.map(([{ redeem_amount }]) => redeem_amount)).toEqual(paid);
});

test('after a time-out of the service, the investment itself tells whether it has ended', async () => {
  const timeOut = () => of(readRedeemed({ status: 'UPDATE_TIMEOUT' }));
  const { redeem: send } = DCMV2;
  // The real request goes through and only its answer is replaced, so the investment has ended
  // although the caller hears of a time-out.
  vi.spyOn(DCMV2, 'redeem').mockImplementationOnce((...request) =>
    defer(async () => {
      await firstValueFrom(send(...request));
      return firstValueFrom(timeOut());
    }),
  );
  // No payment can fall below a shown sum of 0, so no question interferes.
  expect(await leave('0')).toMatchObject({ end: 'accepted' });
  // Now nothing reaches the service. The investment goes on, and the outcome has to stay unknown
  // instead of being taken for a success or a refusal.
  vi.spyOn(DCMV2, 'redeem').mockImplementation(() => defer(timeOut));
  expect(await leave('0')).toMatchObject({ end: 'unknown' });
}, 40_000);

/**
 * Fails like an unreadable reply, which leaves open whether the request has arrived.
 */
const lost = () => throwError(() => malformedReplyError(undefined));
/** Their requests go astray, but for the records that they have left. */
const found = {
  'dual investment': async (investment_state: DualOrder['investment_state']) => {
    const product = await dualProduct();
    const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 1 }));
    // Product and time agree with the investment about to be sent, so that the record can be
    // recognised as its result. These fields are spread last and win over those of the older
    // record that serves as a template.
    const made = {
      client_dual_id: 'new',
      create_time: noon,
      product_id: product.product_id,
      investment_state,
    };
    vi.spyOn(DCMV2, 'invest').mockImplementation(lost);
    vi.spyOn(DCMV2, 'queryInvestRecordsV2').mockReturnValue(
      of({ has_more: false, records: [{ ...firstOf(records), client_order_id: undefined, ...made }] }),
    );
    return investDual({ product, investTag: 'dualCoin', amount: '100' }, silent);
  },
  loan: async (investment_state: SLendOrder['investment_state']) => {
    // Repeats the coin, amount and automatic repayment that `borrow` sends; with other values the
    // record would describe a different loan.
    const made = { order_id: 'new', create_time: noon, coin: 'BTC', amount: '0.01', auto_repay: true };
    // Has to run before the spy on `getRunningSLendOrders`, as `loans` reads through that method.
    const orders = [{ ...firstOf(await loans()), ...made, investment_state }];
    vi.spyOn(StructuredLendApi, 'createSLendOrder').mockImplementation(lost);
    vi.spyOn(StructuredLendApi, 'getRunningSLendOrders').mockReturnValue(of({ orders, next: undefined }));
    // Nothing moves here, so the state of the record alone decides the outcome.
    return borrow(async () => {});
  },
};

// Finding a record isn't enough: one that was cancelled or rejected proves that the request
// arrived, but also that no money is invested or lent.
test.each<[keyof typeof found, 'FILLED' | 'SUBMITTED' | 'REJECTED' | 'CANCELLED', ChangeOutcome['end']]>([
  ['dual investment', 'SUBMITTED', 'accepted'],
  ['dual investment', 'FILLED', 'accepted'],
  ['dual investment', 'CANCELLED', 'refused'],
  ['dual investment', 'REJECTED', 'refused'],
  ['loan', 'SUBMITTED', 'accepted'],
  ['loan', 'FILLED', 'accepted'],
  ['loan', 'CANCELLED', 'refused'],
  ['loan', 'REJECTED', 'refused'],
])('a %s that is found as %s after a lost answer is told as %s', async (kind, state, end) => {
  expect(await found[kind](state)).toMatchObject({ end });
});
