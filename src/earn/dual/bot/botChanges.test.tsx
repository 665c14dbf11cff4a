/*
 * Runs the changes of dual investment bots against a simulated server: creating, adjusting,
 * closing, resuming, redeeming, and moving money in or out. Most tests start a bot, then lose a
 * response, drop a request or move the clock into the next round, and compare the reported outcome
 * with what the server holds afterwards. The main rule under test is that a change with an unclear
 * outcome is neither made twice nor reported as done without proof. The tests share the sandbox's
 * clock, and `confirmMock` answers for the user.
 */
import { firstValueFrom, map, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { ErrorManager } from '@/base/error/ErrorManager';
import { loadRejectionTexts, registerRejections } from '@/base/error/rejectionTexts';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import * as searches from '@/change/recovery/search';
import { rejections } from '@/change/rejections/rejections';
import * as asking from '@/component/alert/showQuestion';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualBots, dualOrders } from '@/earn/dual/dualForTests';
import type { DualEntry } from '@/earn/dual/dualQueries';
import type { StructuredOrder } from '@/earn/dual/orders/orderTerms';
import { strategyProducts } from '@/earn/dual/products/fixPrice';
import type { DualBotChoice } from '@/earn/dual/strategies/createOrder';
import { startDualBot } from '@/earn/dual/strategies/startDualBot';
import type { DualCoinType } from '@/earn/dual/terms';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { BCBotApi, DCAutoApi } from './autoRequests';
import { checkOrderCloseable } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { adjustDualBot, redeemDualBot } from './changeDualBot';
import { closeDualBot, resumeDualBot } from './endDualBot';
import { cancelDualTransfer, transferDualBot } from './transferDualBot';

/** The user's confirmation. It is called with the end of the current investment. */
const confirmMock = vi.hoisted(() => vi.fn());
// Vitest moves this call above the imports, so `confirmMock` has to come from `vi.hoisted` to
// exist by then.
vi.mock('./confirmClose', () => ({ confirmClose: confirmMock }));

const sandbox = sandboxAtNoonForTests();
beforeEach(() => {
  // The reset clears recorded calls and leftover one-time answers, so each test can compare the
  // complete `mock.calls`. Unless a test says otherwise, the user confirms.
  confirmMock.mockReset().mockReturnValue(of(true));
});

/**
 * The server still carries out the request, and only its response goes missing, once. A second
 * request to the same path would be answered normally, so a wrongly repeated change would show up
 * in the bot's data.
 */
const loseAnswer = (path: string) =>
  sandbox.simulate('faults', { path: `/FM_HOST/${path}/`, kind: 'lostResponse', times: 1 });
/**
 * `staleTime: 0` asks for the current list instead of a cached one, which would hide a bot that
 * was just created.
 */
const bots = () => queries.fetch({ ...dualBots, staleTime: 0 });

/** `side`: the invested coin, BTC ("DUAL_BASE") or USDT ("DUAL_CURRENCY"). */
type BotDraft = Omit<DualBotChoice, 'product'> & { side: DualCoinType };
/**
 * Starts a bot with the first product that matches the strategy, the pair and the inputs. `side`
 * only serves to find the product; it isn't passed on separately.
 */
const start = async ({ side, ...choice }: BotDraft) => {
  // "USDXO" is the currency of the index price.
  const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: side };
  const [product] = await queries.fetch(strategyProducts(choice.kind, pair, choice.inputs));
  if (!product) throw new Error('There is no product');
  return startDualBot({ ...choice, product }, () => {});
};

// Inputs as in the form: distances and rates in percent, periods in days.
const terms = { lowestRate: '1', longestPeriod: '7' };
const cycle: BotDraft = {
  kind: 'adv_cycle_buy',
  side: 'DUAL_CURRENCY',
  inputs: { buyDistance: '1', highestPrice: '90000' },
  amount: '200',
  reinvests: true,
};
/**
 * Takes over the side, the amount of 200 USDT and `reinvests` from `cycle`, but replaces its
 * inputs completely.
 */
const buyDipBot: BotDraft = {
  ...cycle,
  kind: 'price_limit_market_bound',
  inputs: { distance: '1', ...terms },
};
/**
 * The strategy is the same as for buying at a dip. The invested coin turns it into a sale, so the
 * amount is now in BTC.
 */
const takeProfitBot: BotDraft = { ...buyDipBot, side: 'DUAL_BASE', amount: '0.01' };

test.each([
  ['buys and sells in cycles', cycle, 'dualCoinAuto'],
  ['buys at a dip, reinvesting until then', buyDipBot, 'dualCoinAuto'],
  ['buys at a dip, investing only once', { ...buyDipBot, reinvests: false }, 'autoManualBuytheDip'],
  ['sells at a gain', takeProfitBot, 'takeProfitAuto'],
])('creates only one bot that %s if the response is lost', async (_, draft, invest_tag) => {
  const botsBefore = await bots();
  await loseAnswer('dual_auto/invest');
  expect(await start(draft)).toMatchObject({ status: 'accepted' });
  const botsAfter = await bots();
  // "accepted" alone could also follow from sending the request again. Exactly one additional bot
  // shows that the first request was recognized as the one that succeeded.
  expect(botsAfter).toHaveLength(botsBefore.length + 1);
  // The new bot is expected at the head of the list. Its tag depends on more than the strategy:
  // `price_limit_market_bound` appears above with three different tags, depending on the side and
  // on `reinvests`.
  expect(botsAfter[0]).toMatchObject({
    sub_order_type: draft.kind,
    origin_dual_type: draft.side,
    invest_tag,
  });
  // Amounts are decimal strings, so they are compared as numbers: "0.010" would equal "0.01".
  expect(Number(botsAfter[0]?.current_invest_amount)).toBe(Number(draft.amount));
});

test('finds a bot after a lost response before its first order is filled', async () => {
  const botsBefore = await bots();
  await loseAnswer('dual_auto/invest');
  // Taken before the spy replaces the method. Otherwise the mock would call itself.
  const queryRecords = DCMV2.queryDaulStructuredRecords;
  // Replaces the totals of each listed entry, so that a new bot appears with an investment of 0
  // instead of its 200 USDT. The search for the bot must not depend on that amount.
  const unfilled = (entry: StructuredOrder<DualEntry>) => ({
    ...entry,
    data: { ...entry.data, auto_static: { investment: '0' } },
  });
  const records = vi
    .spyOn(DCMV2, 'queryDaulStructuredRecords')
    .mockImplementation((query) =>
      queryRecords(query).pipe(map((page) => ({ ...page, records: page.records.map(unfilled) }))),
    );
  const { status } = await start(buyDipBot);
  // Restored before the list is read again, so that the count below doesn't pass through the mock.
  records.mockRestore();
  expect(status).toBe('accepted');
  expect(await bots()).toHaveLength(botsBefore.length + 1);
});

// Unlike a purchase at a dip, which stays a bot with its own tag even if it invests only once,
// this sale is sent to `dual/invest`. The fault is therefore set on that path.
test('creates a sale without reinvestment as a single investment, and only once if the response is lost', async () => {
  const orders = () => queries.fetch({ ...dualOrders, staleTime: 0 });
  const listsBefore = [await bots(), (await orders()).records];
  await loseAnswer('dual/invest');
  expect(await start({ ...takeProfitBot, reinvests: false })).toMatchObject({ status: 'accepted' });
  const listsAfter = [await bots(), (await orders()).records];
  // The number of bots stays the same, and the number of single investments grows by exactly one.
  expect(listsAfter.map(({ length }) => length)).toEqual([
    listsBefore[0]?.length,
    Number(listsBefore[1]?.length) + 1,
  ]);
});

/**
 * Reads the bot directly by its id. Many tests deliberately keep an older copy as well, to act
 * like a screen that hasn't been updated.
 */
const latest = ({ hm_order_id }: DualAutoBotOrder) => firstValueFrom(DCAutoApi.order(hm_order_id));
/** Creates a bot and waits for its first investment. */
const running = async (draft = cycle) => {
  await start(draft);
  // Without this minute, the first investment could still be in the process of being placed.
  sandbox.clock.shift(minute);
  const [bot] = await bots();
  if (!bot) throw new Error('Nothing runs');
  return bot;
};
/** Transfers into or out of a bot, both pending and completed. */
const transfersOf = async (bot: DualAutoBotOrder) => {
  const { transfer_bill: bill } = await latest(bot);
  const { list } = await firstValueFrom(BCBotApi.trade(bot.hm_order_id));
  // A pending transfer is returned alone. The trades are only used if none is pending, and the
  // prefix leaves out entries for rounds, such as "open".
  const moved = bill?.type ? [bill] : list.filter(({ type }) => type.startsWith('transfer'));
  return moved.map(({ type, amount }) => `${type} ${amount}`);
};

test('applies each change of a running bot only once if its response is lost', async () => {
  // The only required input of this strategy is a distance, which a running bot can change.
  const bot = await running({ ...cycle, kind: 'price_limit_bound', inputs: { distance: '1' } });
  // Takes the expected status first, then the path whose response is lost and the change to make.
  // Each step reads the bot again, as the previous step has changed it.
  const endsAs = (end: string) => async (path: string, act: (bot: DualAutoBotOrder) => Promise<unknown>) => {
    await loseAnswer(`dual_auto/${path}`);
    expect(await act(await latest(bot))).toMatchObject({ status: end });
  };
  const accepted = endsAs('accepted');
  // The record of a pending transfer doesn't show who has requested it.
  const unknown = endsAs('unknown');
  await accepted('params', (latestBot) => adjustDualBot(latestBot, { distance: '2' }));
  // `prepare_conf` has the settings that apply from the next round.
  const { hm_order_conf, prepare_conf } = await latest(bot);
  // The later spread wins, so a prepared setting overrides the current one. The input of 2 percent
  // is stored as the fraction "0.02".
  expect({ ...hm_order_conf, ...prepare_conf }.price_limit_bound).toBe('0.02');

  await unknown('invest/invest_in', (latestBot) => transferDualBot('in', latestBot, '50'));
  expect(await transfersOf(bot)).toEqual(['transfer_in 50']);
  // Clears the deposit before the withdrawal is requested, as a bot with a pending transfer
  // doesn't take another one.
  await accepted('transfer/cancel', cancelDualTransfer);
  await unknown('invest/invest_out', (latestBot) => transferDualBot('out', latestBot, '60'));
  expect(await transfersOf(bot)).toEqual(['transfer_out 60']);
  await accepted('transfer/cancel', cancelDualTransfer);
  expect(await transfersOf(bot)).toEqual([]);

  // A closed bot ends with its current investment, and can be resumed until then. A redeemed one ends immediately.
  await accepted('close', closeDualBot);
  sandbox.clock.shift(minute);
  await accepted('close/cancel', resumeDualBot);
  // "0" accepts any payout.
  await accepted('redeem', (latestBot) => redeemDualBot(latestBot, '0'));
  expect(await latest(bot)).toMatchObject({ sub_state: 'redeem_closed' });
});

test('does not report a lost deposit as done if another device makes the same one, and sends no second one', async () => {
  const bot = await running();
  const { transfer } = DCAutoApi;
  // The server receives the deposit with the request id of another device, and this device gets no response.
  const lost = vi.spyOn(DCAutoApi, 'transfer').mockImplementationOnce((way, id, amount) =>
    transfer(way, id, amount, 'another device').pipe(
      map(() => {
        throw new TypeError('The response is lost');
      }),
    ),
  );
  expect(await transferDualBot('in', bot, '50')).toMatchObject({ status: 'unknown' });
  // The second attempt finds a pending deposit of 50, but can't tell whose it is. It has to stay
  // "unknown", and the call count below shows that nothing more was sent.
  expect(await transferDualBot('in', bot, '50')).toMatchObject({ status: 'unknown' });
  expect(lost).toHaveBeenCalledOnce();
  expect(await transfersOf(bot)).toEqual(['transfer_in 50']);
}, 20_000);

// While a deposit is pending, its record doesn't say who requested it. Once it has become a trade,
// it has a `client_order_id`, which can be matched with the first request.
test('finds a lost deposit among the trades once the round has ended, and sends no second one', async () => {
  const bot = await running();
  await loseAnswer('dual_auto/invest/invest_in');
  // The search for the deposit times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  expect(await transferDualBot('in', bot, '50')).toMatchObject({ status: 'unknown' });
  // The price is now above the strike price, so the bot keeps its USDT, and the deposit joins it.
  await sandbox.simulate('price', { coin: 'BTC', factor: 1.1 });
  // One minute after the end of the round, the deposit has moved from `transfer_bill` to the
  // trades.
  sandbox.clock.set(Number(bot.current_invest?.expire_time) + minute);
  // `isEarlier`: this is the outcome of the first request.
  expect(await transferDualBot('in', await latest(bot), '50')).toMatchObject({ isEarlier: true });
  expect(await transfersOf(bot)).toEqual(['transfer_in 50']);
});

test('reports that it is too late to cancel if the request was lost', async () => {
  const bot = await running();
  await transferDualBot('in', bot, '50');
  // Keeps the bot as it was while the deposit was pending. Cancelling with this older copy is what
  // a user would do whose screen still shows the transfer.
  const waiting = await latest(bot);
  /** Unlike with `loseAnswer`, the request doesn't arrive at the server. */
  const lose = (path: string) =>
    sandbox.simulate('faults', { path: `/FM_HOST/dual_auto/${path}/`, kind: 'drop', times: 1 });
  // The price is now above the strike price, so the bot keeps its USDT, and the deposit joins it.
  await sandbox.simulate('price', { coin: 'BTC', factor: 1.1 });
  // Used for two rounds in turn, so it reads the bot each time: the second round has a later
  // `expire_time`.
  const endRound = async () =>
    sandbox.clock.set(Number((await latest(bot)).current_invest?.expire_time) + minute);
  await endRound();
  await lose('transfer/cancel');
  const joined = { status: 'rejected', error: 'Too late to cancel' };
  // Since the request never arrived, the rejection can't come from the server's reply to it. It
  // has to follow from the bot's new state, in which the deposit is no longer pending.
  expect(await cancelDualTransfer(waiting)).toMatchObject(joined);

  await closeDualBot(bot);
  // Read while the close is still pending. After the next call the bot is closed, so there is
  // nothing left to resume.
  const closing = await latest(bot);
  await endRound();
  await lose('close/cancel');
  const closed = { status: 'rejected', error: 'This bot is closed already.' };
  expect(await resumeDualBot(closing)).toMatchObject(closed);
});

test('shows the user’s own payout if a copied bot pays less than confirmed', async () => {
  const bot = await running();
  // The user declines the lower payout, so the bot has to keep running, as the last check
  // confirms.
  const askAgain = vi.spyOn(asking, 'showQuestion').mockReturnValue(of(false));
  // The user confirmed 900 of the bot's payout of 1000. `calculate` returns what they would get now.
  await redeemDualBot(bot, '1000', { confirmed: '900', calculate: () => '123' });
  // The second argument of `showQuestion` renders the sheet. It is called here with handlers that
  // do nothing, and the result is searched as text.
  const [, render] = askAgain.mock.calls[0] ?? [];
  const sheet = render?.({ answer: () => {}, answerWith: () => () => {}, close: () => {} });
  // Both amounts have to appear, in either order: the confirmed 900 and the current 123. The bot's
  // whole payout of 1,000 must not, as it isn't what this user gets.
  expect(JSON.stringify(sheet)).toMatch(/900.*123|123.*900/);
  expect(JSON.stringify(sheet)).not.toContain('1,000');
  expect(await latest(bot)).not.toMatchObject({ sub_state: 'redeem_closed' });
});

test('does not report a lost redemption as done if another device has redeemed the bot for less', async () => {
  const bot = await running();
  const { redeem } = DCAutoApi;
  // This request never arrives. Another device accepts any payout.
  vi.spyOn(DCAutoApi, 'redeem').mockImplementationOnce((request) =>
    redeem({ ...request, redeem_amount: '0' }, 'another device').pipe(
      map(() => {
        throw new TypeError('The response is lost');
      }),
    ),
  );
  // The bot is redeemed, but not on the terms of this user, who expected at least 1000. Finding
  // `redeem_closed` is therefore not enough to report success.
  expect(await redeemDualBot(bot, '1000')).toMatchObject({ error: { message: $st('dual_redeem_too_late') } });
  expect(await latest(bot)).toMatchObject({ sub_state: 'redeem_closed' });
});

test.each([
  ['leaving a bot early', (bot: DualAutoBotOrder) => redeemDualBot(bot, '0')],
  ['adding money to a bot', (bot: DualAutoBotOrder) => transferDualBot('in', bot, '50')],
])('%s is rejected once the next round has begun', async (_, act) => {
  const bot = await running();
  // Settled above the strike price, the bot keeps its USDT and reinvests it.
  await sandbox.simulate('price', { coin: 'BTC', factor: 1.1 });
  sandbox.clock.set(Number(bot.current_invest?.expire_time) + minute);
  // `bot` is still the copy from the previous round. What the user agreed to was about that round,
  // so the change must not be applied to the new one.
  expect(await act(bot)).toMatchObject({ status: 'rejected', error: new OutdatedError() });
  expect(await latest(bot)).toMatchObject({ sub_state: 'running' });
});

test('closing a bot that another device has closed says that it has changed', async () => {
  // Registers the texts for rejections and loads them, so that the error below can be turned into
  // a sentence for the user.
  registerRejections(async () => ({ rejections }));
  await loadRejectionTexts();
  const bot = await running();
  expect(await closeDualBot(bot)).toMatchObject({ status: 'accepted' });
  // The first call stands for the other device. `bot` was read before it and still looks as if it
  // could be closed, so the second call runs into the server's changed state.
  const outcome = await closeDualBot(bot);
  const error = outcome.status === 'rejected' ? outcome.error : undefined;
  expect(ErrorManager.localizeError(error).message).toBe(
    'This has changed or ended in the meantime. Please look at it again.',
  );
});

test('changes the criteria, although the next investment has started since the form opened', async () => {
  const bot = await running();
  sandbox.clock.set(Number(bot.current_invest?.expire_time) + minute);
  // Unlike a deposit or a redemption, this change isn't tied to the round that was displayed, as
  // new criteria apply from the next investment on. The older copy of the bot is therefore
  // accepted.
  expect(await adjustDualBot(bot, { buyDistance: '2' })).toMatchObject({ status: 'accepted' });
});

test('asks again with the new end date if the next investment starts before the user confirms', async () => {
  const bot = await running();
  const end = bot.current_invest?.expire_time ?? 0;
  // The user confirms after the investment is settled.
  confirmMock.mockImplementationOnce(() => {
    sandbox.clock.set(end + minute);
    return of(true);
  });
  expect(await closeDualBot(bot)).toMatchObject({ status: 'accepted' });
  const { current_invest: nextRound } = await latest(bot);
  expect(confirmMock.mock.calls).toEqual([
    // Not a copy.
    [end, false],
    [nextRound?.expire_time, false],
  ]);
  // Makes sure that a new round has really begun. Otherwise both questions could name the same
  // date and the check above would prove little.
  expect(nextRound?.expire_time).toBeGreaterThan(end);
});

// Only an explicit share of "0" prevents the warning. A missing share counts as a possible one, so
// the user is warned rather than surprised.
test.each([
  ['0.1', true],
  // The server can omit the share.
  [undefined, true],
  ['0', false],
])('closing a copy with a leader’s share of %s warns about it: %s', async (share_ratio, isWarned) => {
  // The user declines, as only the arguments of the question matter here.
  confirmMock.mockReturnValueOnce(of(false));
  await closeDualBot({ ...(await running()), copy_from: '7', share_ratio });
  expect(confirmMock.mock.calls).toEqual([[expect.any(Number), isWarned]]);
});

test('closing a bot whose last investment was rejected names no end date', async () => {
  const bot = await running();
  const rejected = { investment_state: 'REJECTED', dual_filled: '0' } as const;
  confirmMock.mockReturnValueOnce(of(false));
  // A rejected investment keeps its `expire_time`, but it isn't running, so that date would be
  // misleading. The `&&` leaves a missing investment undefined instead of building one from the
  // two overrides.
  await closeDualBot({
    ...bot,
    current_invest: bot.current_invest && { ...bot.current_invest, ...rejected },
  });
  expect(confirmMock.mock.calls).toEqual([[undefined, false]]);
});

test('reports the new end date if the next investment starts before the request arrives', async () => {
  const bot = await running();
  const end = bot.current_invest?.expire_time ?? 0;
  const { close } = DCAutoApi;
  // Here the round changes even later than in the test with two questions: the user has confirmed
  // the old date, and the clock moves just before the request is passed on.
  vi.spyOn(DCAutoApi, 'close').mockImplementationOnce((...about) => {
    sandbox.clock.set(end + minute);
    return close(...about);
  });
  const outcome = await closeDualBot(bot);
  const { current_invest: nextRound } = await latest(bot);
  expect(nextRound?.expire_time).toBeGreaterThan(end);
  // The reply has the end of the round that the close really applies to, not the date that the
  // user confirmed.
  expect(outcome).toMatchObject({ status: 'accepted', reply: nextRound?.expire_time });
});

// An unknown outcome is remembered so that a repeated attempt doesn't act twice. Once the change
// has been undone, that memory must not pass for the result of a new request, or the second
// attempt would do nothing.
test('repeats a change that was undone after its response was lost', async () => {
  const bot = await running();
  const step = async (act: (bot: DualAutoBotOrder) => Promise<{ status: string }>) =>
    (await act(await latest(bot))).status;
  /** The bot can't be read either, so the outcome is unknown. */
  const unanswered = async (path: string, act: typeof closeDualBot | typeof cancelDualTransfer) => {
    await loseAnswer(`dual_auto/${path}`);
    // Until a return value is set, the spy passes calls through, so the next line still reads the
    // real bot.
    const fetchBot = vi.spyOn(DCAutoApi, 'order');
    const displayedBot = await latest(bot);
    // The first read, before the request is sent, still works.
    fetchBot.mockReturnValueOnce(of(displayedBot));
    // Applies once the single answer above is used up: the first read succeeds, and later ones
    // fail, including those that look for the outcome.
    fetchBot.mockReturnValue(throwError(() => new Error('offline')));
    const { status } = await act(displayedBot);
    // Lets the following steps read the bot again.
    fetchBot.mockRestore();
    return status;
  };
  expect(await unanswered('close', closeDualBot)).toBe('unknown');
  expect(await step(resumeDualBot)).toBe('accepted');
  expect(await step(closeDualBot)).toBe('accepted');
  // Shows that the second close reached the server. "accepted" alone could have been taken over
  // from the first one, which was resumed.
  expect(checkOrderCloseable(await latest(bot))).toBe(false);
  // Resumed so that the bot has a next round, which a deposit needs.
  expect(await step(resumeDualBot)).toBe('accepted');

  const add = (displayedBot: DualAutoBotOrder) => transferDualBot('in', displayedBot, '50');
  expect(await unanswered('invest/invest_in', add)).toBe('unknown');
  expect(await step(cancelDualTransfer)).toBe('accepted');
  expect(await step(add)).toBe('accepted');
  // The first deposit was cancelled and the second one is pending. An empty list would mean that
  // the second was never sent.
  expect(await transfersOf(bot)).toEqual(['transfer_in 50']);
}, 40_000);
