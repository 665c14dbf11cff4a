/*
 * Checks that changes to the user's money go through only on terms that the user has seen. The
 * tests load current terms from the sandbox, then make the shown and the current ones differ: by
 * moving the price, by altering the displayed copy, or by replacing a reply with a spy. They then
 * run the change and examine its outcome, where a refusal over outdated terms appears as
 * `OutdatedError`. The last tests cover payouts that drop during a redemption, and outcomes that
 * must be looked up because the response was lost.
 */
import { defer, firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { tryAllPrices } from '@/change/pricesForTests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as asking from '@/component/alert/showQuestion';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { DCAutoApi } from './dual/bot/autoRequests';
import { redeemDualBot } from './dual/bot/changeDualBot';
import { DCMV2 } from './dual/DCMV2';
import { dualBots } from './dual/dualForTests';
import { changeManaged } from './dual/managed/changeManaged';
import { DualCoinMgrAPI, type ManagedProduct } from './dual/managed/DualCoinMgrAPI';
import { isOrderEarlyRedeemable } from './dual/orders/earlyRedemption';
import { investDual } from './dual/orders/investDual';
import { readRedeemed } from './dual/orders/investmentRequests';
import { redeemEarly } from './dual/orders/redeemEarly';
import { getRedeemInfo } from './dual/orders/redeemInfo';
import { startDualBot } from './dual/strategies/startDualBot';
import { changeLoan } from './lending/changeLoan';
import { operationOf } from './lending/loanState';
import { StructuredLendApi } from './lending/StructuredLendApi';
import { takeLoan } from './lending/takeLoan';
import { invest } from './money/invest';
import { redeem } from './money/redeem';
import { earnProduct } from './products/productQueries';
import { noon, sandboxAtNoonForTests } from './sandboxAtNoonForTests';
import type { EarnProduct, StakingModuleTag } from './terms';

const sandbox = sandboxAtNoonForTests();

const ignoreOutcome = () => {};
/**
 * Throws on an empty list, so missing sandbox data fails the test here instead of reaching the
 * tested change as undefined.
 */
const firstOf = <Row,>([first]: readonly Row[]): Row => {
  if (first === undefined) throw new Error('There is none');
  return first;
};
const loans = async () => (await firstValueFrom(StructuredLendApi.getRunningSLendOrders())).orders;
const dualProduct = async () => {
  // "USDXO" is the currency of the index price.
  const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;
  return firstOf(await firstValueFrom(DCMV2.queryProductsV2(pair)));
};
/** Takes a new loan. `whileReading` runs after the terms are loaded, and before the user confirms them. */
const borrow = async (whileReading: () => Promise<unknown>) => {
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  // `mode` is taken out and put back below, so that it is a string even if the rule has none.
  const { mode = '', ...rule } = firstOf(modeRules);
  // Has to stay between loading and `takeLoan`: the product passed on then still carries the terms
  // from before the move.
  await whileReading();
  return takeLoan({
    product: firstOf(products),
    rule: { ...rule, mode },
    amount: '0.01',
    isAutoRepaid: true,
  });
};

/** Opens each sheet, lets the price of BTC move, and then confirms. */
const sheets: Record<string, (move: () => Promise<unknown>) => Promise<ChangeOutcome>> = {
  'a new loan': borrow,
  'a loan that is paid back': async (move) => {
    // "close" repays a loan before its term ends.
    const loan = (await loans()).find((order) => operationOf(order) === 'close');
    // Moves the price while the question is open, and then consents. Moving it before `changeLoan`
    // is called would test a loan that was already read at the new price.
    const confirmLater = async () => {
      await move();
      return true;
    };
    // `defer` runs `confirmLater` when the confirmation is subscribed to, and turns its promise
    // into the observable that `changeLoan` is given here.
    return changeLoan(loan?.order_id ?? '', 'close', () => defer(confirmLater));
  },
  'a dual investment': async (move) => {
    // Loaded before the move, so the investment is made with the product as it was displayed.
    const product = await dualProduct();
    await move();
    return investDual({ product, investTag: 'dualCoin', amount: '100' }, ignoreOutcome);
  },
  'a dual bot': async (move) => {
    const product = await dualProduct();
    await move();
    const inputs = { lowestRate: '5', longestPeriod: '30' };
    return startDualBot(
      { kind: 'price_limit', product, amount: '100', inputs, reinvests: true },
      ignoreOutcome,
    );
  },
  'a managed investment': async (move) => {
    // The product's own minimum serves as the amount below, so the test doesn't depend on a fixed
    // sum being large enough.
    const product = firstOf(await firstValueFrom(DualCoinMgrAPI.queryProducts()));
    await move();
    // The last argument is the success text.
    return changeManaged('invest', product, product.invest_min, '');
  },
};

// For a new loan, 0.95 and 1.05 are 5% away from the shown price and exceed the allowed 1%, while
// 1.005 is only 0.5% away. A rise is refused just like a fall.
test.each<[name: keyof typeof sheets, factor: number, isSent: boolean]>([
  // The amount of a loan depends on the price, which may have moved by up to 1% in either direction.
  ['a new loan', 0.95, false],
  ['a new loan', 1.05, false],
  ['a new loan', 1.005, true],
  // Debts and strike prices don't depend on the price, so all of these are sent.
  ['a loan that is paid back', 0.95, true],
  ['a loan that is paid back', 1.05, true],
  ['a dual investment', 0.95, true],
  ['a dual investment', 1.05, true],
  ['a dual bot', 0.95, true],
  ['a dual bot', 1.05, true],
  ['a managed investment', 0.95, true],
  ['a managed investment', 1.05, true],
])(
  '%s with the price at %d of the shown one is sent as shown, or not at all',
  async (name, factor, isSent) => {
    // A name that isn't in `sheets` gives an undefined outcome, which fails the match below
    // instead of passing unnoticed.
    const outcome = await sheets[name]?.(async () => {
      await sandbox.simulate('price', { coin: 'BTC', factor });
      // The new price applies from the next second on.
      await sandbox.simulate('clock', { shift: 2000 });
    });
    expect(outcome).toMatchObject(
      isSent ? { status: 'accepted' } : { status: 'rejected', error: new OutdatedError() },
    );
  },
);

// `debt` and `collateral` are factors for the figures of the loan after the confirmation. A debt
// that is 0.5% higher still passes, one that is 2% higher doesn't, and 1% less collateral is
// already refused.
test.each<{ change: string; debt: number; collateral: number; returnedCoin?: string; isSent: boolean }>([
  { change: 'a day of interest', debt: 1.005, collateral: 1, isSent: true },
  { change: 'a much higher debt', debt: 1.02, collateral: 1, isSent: false },
  { change: 'less returned collateral', debt: 1, collateral: 0.99, isSent: false },
  { change: 'another returned coin', debt: 1, collateral: 1, returnedCoin: 'XRP', isSent: false },
])('a loan with $change since the confirmation is paid back: $isSent', async (factors) => {
  // Only a loan that can be closed before its end fits the operation `close` that is tested below.
  const loan = firstOf((await loans()).filter((order) => operationOf(order) === 'close'));
  // Reports the unchanged loan until `confirm` replaces the reply. Figures read before and after
  // the confirmation therefore differ by the given factors only.
  const readLoan = vi.spyOn(StructuredLendApi, 'getOrderStatusById').mockReturnValue(of(loan));
  const confirm = () => {
    // The amounts are decimal strings, so they are converted for the multiplication and back
    // again.
    const repay_amount = String(Number(loan.repay_amount) * factors.debt);
    const return_amount = String(Number(loan.return_amount) * factors.collateral);
    const return_coin = factors.returnedCoin ?? loan.return_coin;
    readLoan.mockReturnValue(of({ ...loan, repay_amount, return_amount, return_coin }));
    return of(true);
  };
  expect(await changeLoan(loan.order_id, 'close', confirm)).toMatchObject(
    factors.isSent ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 },
  );
});

// The current rate is between these two. A lower rate than the displayed one needs no new confirmation.
test.each([
  ['1', true],
  ['0.0001', false],
])('a new loan whose sheet has shown a rate of %s is sent: %s', async (apr, isSent) => {
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  const { mode = '', ...rule } = firstOf(modeRules);
  // Changes only the copy that counts as displayed, while the sandbox keeps its own rate. A shown
  // rate of 1 is above the current one, so the loan is cheaper than promised and is sent. With
  // 0.0001 the user would pay more than was shown.
  const product = { ...firstOf(products), apr };
  const outcome = await takeLoan({ product, rule: { ...rule, mode }, amount: '0.01', isAutoRepaid: true });
  expect(outcome).toMatchObject(isSent ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 });
});

// Sends no loan if its price is missing or has become worse. `worse`: factor of the BTC price at which it is less favourable.
tryAllPrices({ 'a new loan': { worse: 0.95, act: borrow } }, async (factor) => {
  await sandbox.simulate('price', { coin: 'BTC', factor });
  await sandbox.simulate('clock', { shift: 2000 });
});

// The current rates are 5.2% for product 201, and 6% for 401, whose rate is a fraction. A variable rate may be up to a tenth
// lower than the displayed one, that of a fixed term not at all.
test.each<[string, StakingModuleTag, id: string, seen: Partial<EarnProduct>, isSent: boolean]>([
  ['the current rate', 'fmFlexible', '201', {}, true],
  ['a slightly higher rate', 'fmFlexible', '201', { twenty_four_hour_apr: '5.3' }, true],
  ['a much higher rate', 'fmFlexible', '201', { twenty_four_hour_apr: '8' }, false],
  ['a slightly higher rate for a fixed term', 'bitfinexFixedTrade', '401', { apr: '0.0601' }, false],
  ['a shorter term', 'bitfinexFixedTrade', '401', { lock_days: 3 }, false],
  ['no redemption fee', 'fsArbitrageV2', '301', { redeem_fees: [] }, false],
])('checks an investment whose sheet has shown %s: %s %s', async (_, tag, id, displayedTerms, isSent) => {
  // The fetched product has the current terms. `displayedTerms` changes only the displayed copy,
  // not the product in `lines`. With 5.3 shown and 5.2 current, the rate is about 2% lower and
  // passes; with 8 shown it is 35% lower and is refused. For the fixed term, 0.06 instead of
  // 0.0601 is already too little.
  const product = await queries.fetch(earnProduct(tag, id));
  const money = {
    tag,
    displayedProduct: { ...product, ...displayedTerms },
    lines: [{ product, amount: '100' }],
    onOutcome: ignoreOutcome,
  };
  const expected = { status: isSent ? 'accepted' : 'rejected' };
  expect(await invest(money)).toMatchObject(expected);
});

// Each row gives the terms that replace the current ones after the product was displayed, so here
// the displayed copy stays intact and the later reading changes.
test.each<[StakingModuleTag, id: string, now: Partial<EarnProduct>]>([
  ['bitfinexFixedTrade', '401', { apr: undefined }],
  // 0 means that the rate is unknown.
  ['fsArbitrageV2', '301', { twenty_four_hour_apr: '0' }],
])('rejects an investment whose rate is no longer known: %s', async (tag, id, currentTerms) => {
  const product = await queries.fetch(earnProduct(tag, id));
  // Replaces `fetch` only after the displayed product was read with the real one. From here on,
  // each fetch returns the product without a known rate.
  const latest = vi.spyOn(queries, 'fetch').mockResolvedValue({ ...product, ...currentTerms });
  const outcome = await invest({
    tag,
    displayedProduct: product,
    lines: [{ product, amount: '100' }],
    onOutcome: ignoreOutcome,
  });
  // Restored before the assertion, so that a failed one doesn't leave the mock in place for later
  // tests.
  latest.mockRestore();
  expect(outcome).toEqual({ status: 'rejected', done: 0, error: new OutdatedError() });
});

test('rejects an investment in a part that was removed from its product', async () => {
  const [tag, id] = ['fsArbitrageV2', '301'] as const;
  const product = await queries.fetch(earnProduct(tag, id));
  // A copy of the product under another id. Only the displayed product lists it as a part, so the
  // investment refers to something that the current product has to be checked for.
  const part = { ...product, product_id: '302' };
  const displayedProduct = { ...product, composite_products: [part] };
  const lines = [{ product: part, amount: '100' }];
  expect(
    await invest({ tag, displayedProduct, lines, portfolioId: id, onOutcome: ignoreOutcome }),
  ).toMatchObject({
    error: new OutdatedError(),
  });
});

// The functions return what the list of managed products contains at the time of the check: the
// same product, one whose rate can't be read as a number, or nothing at all.
test.each<[string, (product: ManagedProduct) => ManagedProduct[]]>([
  ['as much', (product) => [product]],
  ['an unknown rate', (product) => [{ ...product, apr: 'NaN' }]],
  ['no rate, as it is gone', () => []],
])(
  'sends an investment in a managed product only if it still pays as much: now %s',
  async (pays, currentTerms) => {
    const product = firstOf(await firstValueFrom(DualCoinMgrAPI.queryProducts()));
    // Keeps the real method, because calling `Network.get` within the mock would call the mock
    // again without end.
    const { get } = Network;
    const listed = currentTerms(product);
    // Replaces the reply of the product list only. Other requests made with `get` still reach the
    // sandbox.
    vi.spyOn(Network, 'get').mockImplementation((options) =>
      options.url.endsWith('management/products/') ? (of(listed) as never) : get(options),
    );
    const outcome = await changeManaged('invest', product, product.invest_min, '');
    vi.mocked(Network.get).mockRestore();
    expect(outcome).toMatchObject(
      pays === 'as much' ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 },
    );
  },
);

test('rejects to redeem if the fee has changed, but not if the rate has', async () => {
  const [tag, id] = ['fsArbitrageV2', '301'] as const;
  const product = await queries.fetch(earnProduct(tag, id));
  const lines = [{ product, amount: '100' }];
  // Invests first, so that there is a holding from which the redemptions below can take 100.
  await invest({ tag, displayedProduct: product, lines, onOutcome: ignoreOutcome });
  // Both attempts show a rate of 99. As the second one is accepted, the refusal of the first is
  // due to the fee alone.
  const displayedProduct = { ...product, twenty_four_hour_apr: '99' };
  expect(
    await redeem({
      tag,
      displayedProduct: { ...displayedProduct, redeem_fees: [] },
      lines,
      onOutcome: ignoreOutcome,
    }),
  ).toMatchObject({
    error: new OutdatedError(),
  });
  expect(await redeem({ tag, displayedProduct, lines, onOutcome: ignoreOutcome })).toMatchObject({
    status: 'accepted',
  });
});

test.each([0.95, 1.05])(
  'early redemption of a dual bot with the price at %d of the shown one pays as shown, or asks',
  async (factor) => {
    // Only a bot with a running investment has something to redeem early.
    const bot = firstOf((await queries.fetch(dualBots)).filter(({ current_invest }) => current_invest));
    const round = bot.current_invest;
    // The filter above doesn't narrow the type, so this check also lets `paysNow` use `round`
    // without handling undefined.
    if (!round) throw new Error('It has invested nothing');
    // Requests the redemption terms anew on each call, so the same round can be valued before and
    // after the price moves.
    const paysNow = async () =>
      Number(
        getRedeemInfo(round, await firstValueFrom(DCMV2.redemption(round.client_dual_id))).finalSettlement,
      );
    const shown = await paysNow();
    await sandbox.simulate('price', { coin: bot.base, factor });
    const currentPayout = await paysNow();
    // The user declines. If the question is asked, the redemption has to stop, and the bot must
    // stay open.
    const showQuestion = vi.spyOn(asking, 'showQuestion').mockReturnValue(of(false));
    const { status } = await redeemDualBot(bot, String(shown));
    // Compares the payouts instead of relying on the factor, because whether a higher price raises
    // or lowers the payout depends on the bot. An equal or higher payout needs no question.
    const isLess = currentPayout < shown;
    expect([status, showQuestion.mock.calls.length]).toEqual(isLess ? ['stopped', 1] : ['accepted', 0]);
    // Reads the bot again, so the test also proves that the reported status matches what happened
    // to the order.
    const { sub_state } = await firstValueFrom(DCAutoApi.order(bot.hm_order_id));
    expect(sub_state === 'redeem_closed').toBe(!isLess);
  },
);

/**
 * `shown` is the payout that the user is supposed to have seen. It is independent of the record,
 * so callers can choose one that is above or below the real payout.
 */
const redeemShown = async (shown: string) => {
  const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }));
  return redeemEarly(firstOf(records.filter(isOrderEarlyRedeemable)), shown);
};

/** The displayed payout, and then those that the service reports. Asks again if one is 0.5% below the last confirmed one. */
const payouts = {
  'a payout that drops clearly twice is confirmed twice': { paid: ['100.5', '99.8', '98.1'], questions: 2 },
  'a payout that drops slightly twice is confirmed once': {
    paid: ['100.5', '100.1', '99.9'],
    questions: 1,
  },
};

test.each(Object.entries(payouts))('%s, and sends the latest amount', async (_, { paid, questions }) => {
  // The first sum is the displayed one. The others become replies, so three sums mean two declines
  // and then a success.
  const [shown = '', ...lower] = paid;
  const showQuestion = vi.spyOn(asking, 'showQuestion').mockReturnValue(of(true));
  // The lasting reply is a success. The replies queued in the loop below are used up first, in
  // their order.
  const send = vi.spyOn(DCMV2, 'redeem').mockReturnValue(of({ status: 'SUCCESS' }));
  for (const sum of lower) {
    // Both coins get the same sum, so the result doesn't depend on the coin in which the order
    // pays.
    const currentRefundInfo = {
      dual_type: 'DUAL_CURRENCY',
      redeem_currency_amount: sum,
      redeem_base_amount: sum,
    } as const;
    send.mockReturnValueOnce(of({ status: 'PROFIT_DECLINE', currentRefundInfo }));
  }
  expect(await redeemShown(shown)).toMatchObject({ status: 'accepted' });
  // A drop from 100.5 to 99.8 is 0.7%, and from there to 98.1 it is 1.7%, which makes two
  // questions. A drop to 100.1 is only 0.4% and isn't asked about, so 100.5 remains the confirmed
  // sum. The next one, 99.9, is 0.6% below that and is asked about, although it is just 0.2% below
  // 100.1. Small drops can't add up unnoticed.
  expect(showQuestion).toHaveBeenCalledTimes(questions);
  // Each new attempt sends the sum reported last, even if the user wasn't asked about it.
  expect(send.mock.calls.map(([{ redeem_amount }]) => redeem_amount)).toEqual(paid);
});

test('after a timeout reported by the server, the record decides whether an order was redeemed', async () => {
  // Called only within `defer`, so an error thrown by `readRedeemed` would reach the caller
  // through the observable, like that of a real request.
  const timeOut = () => of(readRedeemed({ status: 'UPDATE_TIMEOUT' }));
  // Taken before the spy is set, so that the mock can still send the real request.
  const { redeem: send } = DCMV2;
  // This request reaches the server, the next one doesn't.
  vi.spyOn(DCMV2, 'redeem').mockImplementationOnce((...request) =>
    defer(async () => {
      // The redemption is completed before the timeout is reported, so the record already shows it
      // and the outcome is `accepted`.
      await firstValueFrom(send(...request));
      return firstValueFrom(timeOut());
    }),
  );
  // A confirmed payout of 0 accepts any current payout.
  expect(await redeemShown('0')).toMatchObject({ status: 'accepted' });
  // Nothing is sent this time, however often it is tried. The record shows no redemption, but a
  // timeout doesn't prove that there won't be one, so the outcome is `unknown` and not `rejected`.
  vi.spyOn(DCMV2, 'redeem').mockImplementation(() => defer(timeOut));
  expect(await redeemShown('0')).toMatchObject({ status: 'unknown' });
}, 40_000);

test.each<['FILLED' | 'SUBMITTED' | 'REJECTED' | 'CANCELLED', ChangeOutcome['status']]>([
  ['SUBMITTED', 'accepted'],
  ['FILLED', 'accepted'],
  ['CANCELLED', 'rejected'],
  ['REJECTED', 'rejected'],
])(
  'a dual investment that is found as %s after a lost response is reported as %s',
  async (investment_state, expected) => {
    const product = await dualProduct();
    // Has to be read before the spy on this query is set below. The record serves as a template
    // for the new order.
    const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 1 }));
    const created = {
      ...firstOf(records),
      client_dual_id: 'new',
      create_time: noon,
      product_id: product.product_id,
      investment_state,
      // The filled part of a cancelled order would stay invested.
      dual_filled: '0',
    };
    // The order exists although its response is unreadable. It takes over the id of the request,
    // by which it can be told apart from other orders.
    vi.spyOn(DCMV2, 'invest').mockImplementation((_, requestId) => {
      created.client_order_id = requestId;
      return throwError(() => malformedReplyError(undefined));
    });
    // Returns the same `created` object that the mock of `invest` changes, so the id set there is
    // visible in this reply.
    vi.spyOn(DCMV2, 'queryInvestRecordsV2').mockReturnValue(of({ has_more: false, records: [created] }));
    expect(await investDual({ product, investTag: 'dualCoin', amount: '100' }, ignoreOutcome)).toMatchObject({
      status: expected,
    });
  },
);
