import { defer, EMPTY, firstValueFrom, from, of, switchMap, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { botData, isAwaitingTrigger } from '@/bot/card/botState';
import { executeOrder } from '@/bot/copy/orderActions';
import { createOrder } from '@/bot/create/createOrder';
import { copiedPosition } from '@/bot/detail/openPosition';
import { rounds } from '@/bot/detail/records/rounds';
import { openingOf } from '@/bot/futuresGrid/records/adjustments';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { startAfterDelay } from '@/bot/martingale/signals';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { compareEditInfo } from '@/bot/rebalance/compareEditInfo';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as alerts from '@/component/alert/AlertOb';
import * as toasts from '@/component/toast/toast';
import * as allToasts from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { hour } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { Network } from '@/network/request/Network';
import { hosts, sendChange } from '@/network/request/requests';
import { notifyUserChange } from '@/network/user/userChange';
import { randomId } from '@/platform/proof/randomId';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { adjustSpotGrid } from './adjust/adjustSpotGrid';
import { changeablePurchasesOf, changePurchase } from './adjust/recurringPlan';
import { changeRoundSignal, roundSignalOf } from './adjust/roundSignal';
import { changeTrailing, hasMovingOption } from './adjust/trailing';
import { AlreadyDoneError } from './alreadyDone';
import { changeBasket } from './basket/changeBasket';
import { hasLeftovers, payOutLeftovers } from './basket/payOutLeftovers';
import { cancelOrderObservable } from './botActions';
import { withoutImpossibleTopUp } from './botErrors';
import { postChange } from './changeBot';
import { cancelSingleOrder } from './close/closeRequest';
import { closeSeveral, type CloseSeveralOptions } from './close/closeSeveral';
import { coinsToSell, sellNow } from './close/sellNow';
import { saveGroup } from './group/botGroups';
import { arbitrageFunds } from './money/arbitrageFunds';
import { calcLiquidatePriceAfterMargin } from './money/arbitrageMargin';
import { changeFSAAutoSettleFlag, isAutoSettled } from './money/autoSettlement';
import { perpetualOf } from './money/perpetualOf';
import { transferableFundsOf } from './money/transferableFundsOf';
import * as transferAssets from './money/transferAssets';
import { transferFunds } from './money/transferFunds';
import { pauseSpotGrid, resumeSpotGrid } from './pause/pauseSpotGrid';
import { smartRebalanceUpdatePortfolio } from './portfolioSettings';
import { closePosition } from './position/closePosition';
import { reduceSmartTrade, tradedSizeOf } from './position/reduceSmartTrade';
import { copyForTests } from './publish/publishForTests';
import { readBot } from './readBot';
import { isBeyondOpeningLimit } from './start/openingLimit';
import { abandonBot, recoverBot } from './start/startAgain';
import { changeCopyStop } from './stops/copyStops';
import { changePercentStop, percentStopsOf } from './stops/percentStops';
import type { TransferResult } from './transferOfBot';

/**
 * All tests share this server: bots that one test changes or closes stay so for the next ones. `simulate` changes its clock and
 * prices, or how the next requests fail.
 */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

/** Accepts every stop. */
const acceptStop = () => undefined;

const running = async (type: string) => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  return orders;
};
const firstOf = async (type: string, is = (_bot: ExchangeOrder) => true) => {
  const bot = (await running(type)).find(is);
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};
const latestOf = async (bot: Parameters<typeof readBot>[0]) => {
  const latest = await firstValueFrom(readBot(bot));
  if (!latest) throw new Error('The bot is gone');
  return latest;
};
const isTrading = (bot: ExchangeOrder) => bot.innerStatus === 'running' && !isAwaitingTrigger(bot);
const move = (
  bot: ExchangeOrder,
  direction: 'in' | 'out',
  amount: string,
  money = transferableFundsOf(bot),
) => {
  if (!money) throw new Error('Its money can not move');
  return transferFunds(bot, money, { direction, amount }, { onAccepted: () => {}, onOutcome: () => {} });
};
const done: { status: string; reply: TransferResult } = { status: 'accepted', reply: { state: 'done' } };

test('closes a part of the position of a smart trade, and keeps its money in the bot', async () => {
  const bot = await firstOf('futures_smart_trade');
  const [size, account] = [tradedSizeOf(bot), await availableUsdt()];
  expect(await reduceSmartTrade(bot, '0.05', () => {})).toMatchObject({ status: 'accepted' });
  expect(tradedSizeOf(await latestOf(bot)).toFixed()).toBe(size.minus('0.05').toFixed());
  expect(await availableUsdt()).toBe(account);
});

/** Adds margin. Returns the new liquidation price, and the one that the sheet predicts. */
const liquidationAfterAdding = async (bot: ExchangeOrder) => {
  const before = perpetualOf(bot);
  if (!before || !('swapPosition' in before)) throw new Error('It holds no perpetual');
  const predicted = calcLiquidatePriceAfterMargin(before, new SafeDecimal(before.swapInitMargin).plus(50));
  expect(await move(bot, 'in', '50')).toEqual(done);
  const price = Number(perpetualOf(await latestOf(bot))?.liquidatedPrice);
  return { price, predicted: Number(predicted) };
};

test('added margin moves the liquidation price as the sheet predicts', async () => {
  const { price, predicted } = await liquidationAfterAdding(await firstOf('futures_smart_trade'));
  expect(price).toBeGreaterThan(0);
  expect(price).toBeCloseTo(predicted, 0);
});

// Type of the bot, and whether withdrawals are tested, too.
test.each([
  ['grid_v5', false],
  ['martingale', true],
  ['futures_martingale', true],
  ['smart_rebalance', true],
  ['copy_bot', true],
  ['smart_copy', true],
  ['futures_smart_trade', true],
  ['fsa', false],
  ['cm_fsa', false],
])('%s: additions are taken from the account, withdrawals are paid to it', async (type, canReturn) => {
  const bot = await firstOf(
    type,
    (one) => one.quote === 'USDT' && isTrading(one) && transferableFundsOf(one) !== undefined,
  );
  const before = await availableUsdt();
  expect(await move(bot, 'in', '200')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 200, 4);
  if (!canReturn) return;
  expect(await move(await latestOf(bot), 'out', '10')).toEqual(done);
  // A portfolio sells coins for this, and pays fees.
  expect(await availableUsdt()).toBeCloseTo(before - 190, 1);
});

test.each(['fsa', 'futures_martingale', 'futures_smart_trade'])(
  '%s: withdraws no margin if another device has changed it since the sheet opened',
  async (type) => {
    const displayedBot = await firstOf(type, isTrading);
    const margin = arbitrageFunds(displayedBot, 'margin') ?? transferableFundsOf(displayedBot);
    await move(displayedBot, 'in', '50', margin);
    const bot = await latestOf(displayedBot);
    expect(await move(bot, 'out', '10', margin)).toEqual(done);
    // `bot` doesn't include this withdrawal, as if another device had made it.
    const before = await availableUsdt();
    expect(await move(bot, 'out', '20', margin)).toMatchObject({ error: expect.any(OutdatedError) });
    expect(await availableUsdt()).toBe(before);
    expect(await move(await latestOf(bot), 'out', '20', margin)).toEqual(done);
  },
);

/** Settings for the earlier versions of spot grids, "gridV3" and "gridV4". */
const olderGrid = {
  base: 'BTC',
  quote: 'USDT',
  bottom: '30000',
  top: '120000',
  row: 10,
  grid_type: 'arithmetic',
  trend: 'long',
  earn_coin: 'USDT',
  base_total_investment: '0',
  quote_total_investment: '500',
};

test('adding funds to a copy keeps the range that its leader hides', async () => {
  const open = async (copyFrom?: string) => {
    const gridProParam = { type: 'gridV4', ...olderGrid };
    const { orderId } = await firstValueFrom(createOrder({ gridProParam, copyFrom, copyType: 'copy_trade' }));
    return firstOf('gridV4', ({ id }) => id === orderId);
  };
  const leader = await open();
  const named = { hm_order_id: leader.id, hm_order_type: leader.orderType };
  // Only the response has these two fields, not the request.
  const {
    shared_id: _id,
    enable_share_ratio: _,
    ...settings
  } = await firstValueFrom(GridV4FuturesShareRatio.getOrderShareInfo(leader.id, leader.orderType));
  await firstValueFrom(
    GridV4FuturesShareRatio.submitOrderShareInfo({ ...settings, ...named, parameter_hidden: true }),
  );
  const copy = await open(leader.id);
  // The copy's record doesn't contain the range.
  expect(runningGridOf(copy)).toMatchObject({ high: Number.NaN, number: Number.NaN });
  expect(await move(copy, 'in', '100')).toEqual(done);
  for (const bot of [copy, leader]) await firstValueFrom(cancelOrderObservable(bot));
});

test('withdraws money from a copied portfolio whose leader hides its shares', async () => {
  const copy = await copyForTests(await firstOf('smart_rebalance'), { amount: '800', isHidden: true });
  // The maximum depends on the shares, so only the server knows it.
  expect(transferableFundsOf(copy)).not.toHaveProperty('requestMax');
  const before = await availableUsdt();
  expect(await move(copy, 'out', '50')).toEqual(done);
  // The bot sells coins for it.
  expect(await availableUsdt()).toBeCloseTo(before + 50, 0);
  await cancelSingleOrder(copy);
});

test('funds can be added to an older spot grid until it closes', async () => {
  await firstValueFrom(createOrder({ gridProParam: { type: 'gridV3', ...olderGrid } }));
  const bot = await firstOf('gridV3');
  const before = await availableUsdt();
  expect(await move(bot, 'in', '100')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 100, 4);

  await firstValueFrom(cancelOrderObservable(bot));
  const money = transferableFundsOf(bot);
  const onResult = vi.fn();
  if (money)
    await transferFunds(
      bot,
      money,
      { direction: 'in', amount: '10' },
      { onAccepted: () => {}, onOutcome: onResult },
    );
  const error = 'bot_order_cancel_fail_by_order_canceled_already';
  expect(onResult).toHaveBeenCalledWith({ status: 'rejected', done: 0, error });
});

test.each([
  ['FIX_AMOUNT', 300, 600, 900],
  ['FIX_RATIO', 0, 600, 600],
  // With FIX_AMOUNT, free funds wait for the leader's next strategy. With FIX_RATIO, running strategies already include them.
  ['FIX_RATIO', 300, 20, 300],
])(
  'a copy by %s with %d in strategies and %d free has an investment of %d',
  (follow_type, atWork, free, invested) => {
    const copy = convertToExchangeOrder({
      hm_order_id: '1',
      hm_order_type: 'copy_bot',
      copy_type: 'copy_trade',
      copy_from: '2',
      hm_order_data: {
        follow_type,
        running_order_quote_investment: atWork,
        usable_quote_amount: free,
      },
    });
    expect(Number(copy && transferableFundsOf(copy)?.invested)).toBe(invested);
  },
);

test('changes the range of a running spot grid without adding funds', async () => {
  const bot = await firstOf('grid_v5', (one) => one.quote === 'USDT' && isTrading(one));
  const grid = runningGridOf(bot);
  if (!grid) throw new Error('This is no grid');
  const price = (grid.high + grid.low) / 2;
  const range = { top: (grid.high * 1.02).toFixed(2), bottom: grid.low.toFixed(2), row: String(grid.number) };
  const symbol = pairForTests(bot.symbol, { amount: 6 });
  // 0.001 is the fee rate.
  const form = rangeFormOf(bot, grid, symbol, range, price, '0.001');
  const before = await availableUsdt();
  const questions = { askPrice: () => of(true), confirm: () => of(range) };
  expect(
    await adjustSpotGrid(
      bot,
      () => form,
      grid,
      questions,
      () => {},
    ),
  ).toMatchObject({ status: 'accepted' });
  const after = await firstValueFrom(readBot(bot));
  expect(after && runningGridOf(after)?.high).toBe(Number(range.top));
  expect(await availableUsdt()).toBe(before);
});

test('a plan makes an extra purchase and reports its final result', async () => {
  const bot = await firstOf('enhanced_aip');
  const before = await availableUsdt();
  expect(await move(bot, 'in', '200')).toEqual(done);
  // Quantities are rounded down, so the purchase costs slightly less than 200.
  expect(before - (await availableUsdt())).toBeGreaterThan(195);
  await simulate('bots/transfer', { delay: 500, end: 'error' });
  expect(await move(bot, 'in', '200')).toEqual({ status: 'accepted', reply: { state: 'failed' } });
});

test('a pending stop order can be cancelled', async () => {
  const order = { base: 'BTC', quote: 'USDT', type: 'market', side: 'buy', stop: '900000', quantity: '90' };
  const url = `${hosts().TRADE_HOST}/orders/stop_limit_pro/`;
  await firstValueFrom(sendChange(url, order, { signature: true }));
  const bot = await firstOf('stop_limit_pro');
  expect(await cancelSingleOrder(bot, { onOutcome: () => {} })).toMatchObject({ status: 'accepted' });
  expect((await firstValueFrom(readBot(bot)))?.isRunning).toBe(false);
});

test('adds funds once if the response is lost', async () => {
  const bot = await firstOf('grid_v5', isTrading);
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/grid_v5/${bot.id}/adjust_params/`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  expect(await move(bot, 'in', '50')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 50, 4);
});

test('a plan makes one extra purchase if the response is lost', async () => {
  const bot = await firstOf('enhanced_aip');
  const before = await availableUsdt();
  await simulate('faults', { path: '/kolTApi/order_action/invest_in', kind: 'lostResponse', times: 1 });
  expect(await move(bot, 'in', '60')).toMatchObject({ status: 'accepted' });
  expect(await availableUsdt()).toBeCloseTo(before - 60, 0);
});

// The result is the amount that has left the account, and the number of questions.
test.each([
  ['is found if it has arrived', 'smart_rebalance', 'lostResponse', [35, 0]],
  ['is sent again if another device has made the same one', 'smart_rebalance', 'drop', [70, 0]],
  // The history of extra purchases contains no request ids.
  ['is sent again after a question if records do not show who has made it', 'enhanced_aip', 'drop', [70, 1]],
])('a transfer without a response %s', async (_, type, kind, expected) => {
  const bot = await firstOf(type);
  const question = vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(true));
  const isPurchase = type === 'enhanced_aip';
  const path = isPurchase
    ? '/kolTApi/order_action/invest_in'
    : `/TRADE_HOST/orders/smart_rebalance/${bot.id}/transfer/`;
  const before = await availableUsdt();
  await simulate('faults', { path, kind, times: 1 });
  const records = vi.spyOn(transferAssets, 'transfersOf').mockReturnValue(throwError(() => new Error()));
  expect(await withoutWaiting(() => move(bot, 'in', '35'))).toMatchObject({ status: 'unknown' });
  records.mockRestore();

  const purchase = { hm_order_type: type, copy_hm_order_id: bot.id, action: 'invest_in', amount: '35' };
  const transfer = { type: 'investment', direction: 'in', amount: '35', coin: 'USDT' };
  if (kind === 'drop')
    await firstValueFrom(
      isPurchase ? executeOrder(purchase, randomId()) : postChange(bot, 'transfer', transfer),
    );
  expect(await move(await latestOf(bot), 'in', '35')).toMatchObject(done);
  expect([Math.round(before - (await availableUsdt())), question.mock.calls.length]).toEqual(expected);
});

test('reports a transfer that fails later, and rejects more than the available amount', async () => {
  const bot = await firstOf('martingale');
  await simulate('bots/transfer', { delay: 500, end: 'error' });
  expect(await move(bot, 'in', '20')).toEqual({
    status: 'accepted',
    reply: { state: 'failed', reason: 'the transfer has failed' },
  });
  expect(await move(bot, 'out', '999999')).toMatchObject({ status: 'rejected' });
});

test.each(['martingale', 'futures_martingale', 'smart_rebalance'])(
  '%s: sets and removes stops',
  async (type) => {
    const bot = await firstOf(type);
    const latest = async () => (await firstValueFrom(readBot(bot))) ?? bot;
    const stops = async () => percentStopsOf(await latest());
    expect(await changePercentStop(bot, 'takeProfit', '80', acceptStop)).toMatchObject({
      status: 'accepted',
    });
    expect(await changePercentStop(await latest(), 'stopLoss', '-60', acceptStop)).toMatchObject({
      status: 'accepted',
    });
    expect(await stops()).toEqual({ takeProfit: '80', stopLoss: '-60' });
    expect(await changePercentStop(await latest(), 'takeProfit', '', acceptStop)).toMatchObject({
      status: 'accepted',
    });
    expect(await stops()).toEqual({ takeProfit: '', stopLoss: '-60' });
  },
);

test('warns if the server accepts a stop without setting it', async () => {
  const bot = await firstOf('futures_martingale');
  const showToast = vi.spyOn(toasts, 'toast');
  const path = `/tradingBotApiHost/futures_martingale/${bot.id}/trigger_price/`;
  // Responds with success, but doesn't process the request.
  await simulate('faults', { path, kind: 'errorCode', code: 0, times: 1 });
  expect(await changePercentStop(bot, 'stopLoss', '-70', acceptStop)).toMatchObject({ status: 'accepted' });
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledWith('running_stop_differs', 6000));
});

test('finds a pause after a lost response in the record of the bot, which can be resumed only once', async () => {
  const bot = await firstOf('grid_v5', isTrading);
  await simulate('faults', {
    path: `/tradingBotApiHost/grid_v5/${bot.id}/pause/`,
    kind: 'lostResponse',
    times: 1,
  });
  expect(await pauseSpotGrid(bot)).toMatchObject({ status: 'accepted' });
  expect((await firstValueFrom(readBot(bot)))?.innerStatus).toBe('paused');
  // In the sandbox, the request that restarts a failed bot also resumes a paused one. The user must have seen the pause.
  expect(await recoverBot(bot)).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  expect(await recoverBot(await latestOf(bot))).toMatchObject({ status: 'accepted' });
  expect(await recoverBot(bot)).toMatchObject({ status: 'rejected' });
});

test('giving up a stopped bot does not close it if another device has restarted it', async () => {
  const bot = await firstOf('ig');
  const stopped: ExchangeOrder = { ...bot, state: 'canceled', isRunning: false };
  expect(await abandonBot(stopped)).toMatchObject({
    status: 'rejected',
    error: expect.any(OutdatedError),
  });
  expect((await latestOf(bot)).isRunning).toBe(true);
  // Once it has stopped again, the request is sent. The sandbox rejects it, as the bot has closed.
  await firstValueFrom(cancelOrderObservable(bot));
  expect(await abandonBot(stopped)).toMatchObject({ error: expect.any(AlreadyDoneError) });
});

test('a grid can be paused again after an unanswered pause and a restart', async () => {
  const bot = await firstOf('grid_v5', isTrading);
  const status = async () => (await firstValueFrom(readBot(bot)))?.innerStatus;
  await simulate('faults', {
    path: `/tradingBotApiHost/grid_v5/${bot.id}/pause/`,
    kind: 'lostResponse',
    times: 1,
  });
  const unansweredRequest = pauseSpotGrid(bot);
  await vi.waitFor(async () => expect(await status()).toBe('paused'));
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unansweredRequest;
  expect(await resumeSpotGrid(await latestOf(bot))).toMatchObject({ status: 'accepted' });
  expect(await status()).toBe('running');
  expect(await pauseSpotGrid(await latestOf(bot))).toMatchObject({ status: 'accepted' });
  expect(await status()).toBe('paused');
  await resumeSpotGrid(await latestOf(bot));
});

test('a smart trade sells once, without waiting for its price', async () => {
  // Buys for 100 USDT at the current price.
  const smartTradeParams = {
    base: 'BTC',
    quote: 'USDT',
    smart_type: 'smart_trade',
    buy: '0',
    amount: '100',
    profit_stop: '900000',
  };
  const before = await availableUsdt();
  await firstValueFrom(createOrder({ smartTradeParams }));
  await vi.waitFor(async () => expect(coinsToSell(await firstOf('smartTrade'))).toBeGreaterThan(0));
  const bot = await firstOf('smartTrade');
  await simulate('faults', { path: '/TRADE_HOST/order/take_profit', kind: 'lostResponse', times: 1 });
  expect(await sellNow(bot)).toMatchObject({ status: 'accepted' });
  expect(await availableUsdt()).toBeCloseTo(before, 0);
  expect(await sellNow(bot)).toMatchObject({ status: 'rejected' });
});

test.each(['spot', 'perpFutures'])(
  'closes the position of a signal (%s) once if the response is lost, and the bot continues',
  async (market) => {
    const bot = await firstOf('smart_copy', ({ exchangeSCOrder: copy }) => copy?.market === market);
    const read = async () => {
      const latest = await firstValueFrom(readBot(bot));
      const { records } = await firstValueFrom(rounds(bot));
      if (!latest?.exchangeSCOrder) throw new Error('The bot is gone');
      return { latest, records, position: copiedPosition(latest, records[0]) };
    };
    // The signal buys after the price has risen.
    for (let i = 0; i < 5 && !(await read()).position; i += 1) {
      await simulate('price', { coin: bot.base.replace('.PERP', ''), factor: 1.1 });
      // The new price applies from the next second on.
      await simulate('clock', { shift: 3000 });
    }
    const { position, records: before, latest: holder } = await read();
    const [bought] = before[0]?.trades ?? [];
    if (!position || !bought) throw new Error('It has bought nothing');
    const { amount, average, margin } = position;
    const { quoteOriginalInvestment = 0, profit: earlier = 0 } = holder.exchangeSCOrder ?? {};
    // The signal invests everything: the investment and earlier profits, less the fee.
    const expectedMargin = Number(quoteOriginalInvestment) + Number(earlier) - Number(bought.fee);
    expect([amount, average]).toEqual([Number(bought.amount), expect.closeTo(Number(bought.price), 6)]);
    expect(margin === undefined).toBe(market === 'spot');
    // Funding of the perpetual changes its margin slightly.
    expect((margin ?? expectedMargin) / expectedMargin).toBeCloseTo(1, 2);

    const path = `/tradingBotApiHost/smart_copy/${bot.id}/liquidate/`;
    await simulate('faults', { path, kind: 'lostResponse', times: 1 });
    expect(await closePosition(bot, position)).toMatchObject({ status: 'accepted' });
    const { latest, records, position: left } = await read();
    const { trades = [] } = records[0] ?? {};
    expect([latest.isRunning, left, records.length]).toEqual([true, undefined, before.length]);
    expect(trades.map(({ isBuy, source }) => [isBuy, source])).toEqual([
      [true, 'SIGNAL'],
      [false, 'MANUAL'],
    ]);
    const earned = records.reduce((sum, { profit }) => sum + Number(profit), 0);
    expect(latest.exchangeSCOrder?.profit).toBeCloseTo(earned, 9);
    expect(await closePosition(bot, position)).toMatchObject({ status: 'rejected' });
  },
);

test('a grid can skip its opening limit only if the price has passed it', async () => {
  const bot = await firstOf('grid_v5');
  /** The bot, as if it waited to open its position until the price is at most this limit. */
  const waitingUpTo = (open_position_buy_limit: string) => {
    const { originOrderData } = bot;
    const data = { ...botData(bot), trend: 'long', status: 'openPosition', open_position_buy_limit };
    return convertToExchangeOrder({ ...originOrderData, hm_order_data: data }) ?? bot;
  };
  // Pushes a price of 100. `WireTicker` explains the field names.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: bot.base, q: bot.quote, p: 100, u: 100, c: 0 }]);
  expect([isBeyondOpeningLimit(waitingUpTo('99')), isBeyondOpeningLimit(waitingUpTo('101'))]).toEqual([
    true,
    false,
  ]);
});

/** Skips the trading time of a portfolio, and the pauses between searches for a lost result. */
const withoutWaiting = async <Outcome>(act: () => Promise<Outcome>) => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  let isOver = false;
  const end = act().finally(() => (isOver = true));
  await vi.waitFor(async () => {
    await vi.advanceTimersByTimeAsync(1000);
    expect(isOver).toBe(true);
  });
  vi.useRealTimers();
  return end;
};

test('changes the coins and rule of a portfolio, each with one request', async () => {
  const bot = await firstOf('smart_rebalance');
  const portfolio = [
    { base: 'BTC', percent: '0.6' },
    { base: 'BNB', percent: '0.3' },
    // A part stays in the quote coin.
    { base: 'USDT', percent: '0.1' },
  ];
  const rule = { rebalance_enabled: true, rebalance_trigger_type: 'threshold', rebalance_param: '0.03' };
  const path = `/TRADE_HOST/orders/smart_rebalance/${bot.id}/update_`;
  // Loses two responses: that for the rule, and that for the coins.
  await simulate('faults', { path, kind: 'lostResponse', times: 2 });
  expect(await withoutWaiting(() => changeBasket(bot, { portfolio, rule }))).toMatchObject({
    status: 'accepted',
  });
  const latest = await firstValueFrom(readBot(bot));
  expect(latest && compareEditInfo(latest, portfolio, rule)).toEqual({ editCoin: false, editParam: false });
  // Rebalanced once, not twice.
  const count = (basket?: ExchangeOrder) => basket?.exchangeSROrder?.rebalanceRecordCount ?? 0;
  expect(count(latest)).toBe(count(bot) + 1);
});

test('changes the coins of a portfolio after the result of its new rule was found late', async () => {
  const bot = await firstOf('smart_rebalance');
  const portfolio = [
    { base: 'BTC', percent: '0.5' },
    { base: 'BNB', percent: '0.5' },
  ];
  const rule = { rebalance_enabled: true, rebalance_trigger_type: 'threshold', rebalance_param: '0.05' };
  const path = `/TRADE_HOST/orders/smart_rebalance/${bot.id}/`;
  await simulate('faults', { path: `${path}update_`, kind: 'lostResponse', times: 1 });
  const { post } = Network;
  onTestFinished(() => void Object.assign(Network, { post }));
  // The record can't be read after the request.
  Network.post = (options) => {
    Network.post = post;
    return defer(() => simulate('faults', { path, kind: 'errorCode', times: 3 })).pipe(
      switchMap(() => post(options)),
    );
  };
  const tap = () => withoutWaiting(() => changeBasket(botOrders.get(bot.id) ?? bot, { portfolio, rule }));
  // The rule is sent first. While its result is unknown, the coins aren't sent; the second tap sends them.
  expect(await tap()).toMatchObject({ status: 'unknown' });
  await firstValueFrom(readBot(bot));
  expect(await tap()).toMatchObject({ status: 'accepted' });
  const latest = await firstValueFrom(readBot(bot));
  expect(latest && compareEditInfo(latest, portfolio, rule)).toEqual({ editCoin: false, editParam: false });
});

test('does not replace shares of a portfolio that another device has changed', async () => {
  const bot = await firstOf('smart_rebalance');
  const sharesOf = (bitcoin: string, bnb: string) => [
    { base: 'BTC', percent: bitcoin },
    { base: 'BNB', percent: bnb },
  ];
  await firstValueFrom(smartRebalanceUpdatePortfolio(bot.id, sharesOf('0.4', '0.6'), true));
  const choice = { portfolio: sharesOf('0.7', '0.3'), rule: { rebalance_enabled: false } };
  expect(await withoutWaiting(() => changeBasket(bot, choice))).toMatchObject({
    status: 'rejected',
    error: expect.any(OutdatedError),
    done: 0,
  });
});

test('changes the amount and price limit of one coin in a plan', async () => {
  const bot = await firstOf('enhanced_aip');
  const [[base, before] = []] = changeablePurchasesOf(bot);
  if (!base || !before) throw new Error('It buys nothing');
  const newPurchase = { ...before, amount: '45', priceLimit: '90000' };
  expect(await changePurchase(bot, base, before, newPurchase)).toMatchObject({ status: 'accepted' });
  const latest = await firstValueFrom(readBot(bot));
  expect(latest && changeablePurchasesOf(latest)).toEqual(
    new Map([...changeablePurchasesOf(bot), [base, newPurchase]]),
  );
});

/** Where a bot offers the choice, its coins are sold, and it pays out its own quote coin. */
const closing: CloseSeveralOptions = { coins: 'sell', payout: 'coin' };

test('closing several bots pays out dollars for coin-margined ones if chosen', async () => {
  const grid = await firstOf('future_grid_v4', ({ quote }) => quote === 'BTC');
  const before = await availableUsdt();
  // `closeSeveral` returns the bots that are not closed.
  expect(await closeSeveral([grid], { ...closing, payout: 'dollars' }, ({ symbol }) => symbol)).toEqual([]);
  expect(await availableUsdt()).toBeGreaterThan(before + 100);
});

test('closing several bots continues after one that can not be closed', async () => {
  // The pair of this grid, DOT/BTC, is under maintenance in the sandbox.
  const [stuck, free] = [await firstOf('gridV4'), await firstOf('twap')];
  const left = await closeSeveral([stuck, free], closing, ({ symbol }) => symbol);
  expect(left.map(({ id }) => id)).toEqual([stuck.id]);
  expect((await firstValueFrom(readBot(stuck)))?.isRunning).toBe(true);
  expect((await firstValueFrom(readBot(free)))?.isRunning).toBe(false);
});

test('closing several bots keeps a group to which another device has added a bot', async () => {
  const order_list = (await running('grid_v5'))
    .slice(0, 2)
    .map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType }));
  await saveGroup({ name: 'One', order_list: order_list.slice(0, 1) });
  const selected = await firstOf('order_group');
  await saveGroup({ name: 'One', order_list }, selected);
  // The app receives the update after the user has selected the group.
  await firstValueFrom(readBot(selected));
  expect(await closeSeveral([selected], closing, ({ id }) => id)).toEqual([selected]);
  expect((await firstValueFrom(readBot(selected)))?.isRunning).toBe(true);
});

test.each(['grid_v5', 'gridV4'])(
  'a running %s and a new one accept a moving range with longer candles',
  async (type) => {
    const bot = await firstOf(type);
    const moving = {
      movingIndicatorType: 'sma',
      movingIndicatorInterval: '4h',
      movingIndicatorParam: '60',
      movingTrailingUpParam: '0.01',
    };
    expect(await changeTrailing(bot, moving)).toMatchObject({ status: 'accepted' });
    const latest = await firstValueFrom(readBot(bot));
    expect(latest && hasMovingOption(latest, moving)).toBe(true);
    const gridProParam = {
      ...olderGrid,
      type,
      moving_indicator_type: 'sma',
      moving_indicator_interval: '4h',
      moving_indicator_param: '60',
      moving_trailing_up_param: '0.01',
    };
    const { orderId } = await firstValueFrom(createOrder({ gridProParam }));
    expect(hasMovingOption(await firstOf(type, ({ id }) => id === orderId), moving)).toBe(true);
  },
);

test('closing several bots counts those that have already closed', async () => {
  const [ended, plan] = [await firstOf('grid_v5'), await firstOf('enhanced_aip')];
  for (const bot of [ended, plan]) await firstValueFrom(cancelOrderObservable(bot));
  // The app has read the record of the second bot only, so the first one still looks open.
  await firstValueFrom(readBot(plan));
  expect(await closeSeveral([ended, plan], closing, ({ symbol }) => symbol)).toEqual([]);
});

test('stops closing bots after a change of user, and shows no names of the last one', async () => {
  const [first, second] = [await firstOf('martingale'), await firstOf('smart_rebalance')];
  const nameOf = vi.fn(({ symbol }: ExchangeOrder) => symbol);
  const ending = closeSeveral([first, second], closing, nameOf);
  dispatch(AccountAction.init, { userId: '10000002' });
  expect(await ending).toEqual([]);
  expect(nameOf).not.toHaveBeenCalled();
  expect((await firstValueFrom(readBot(second)))?.isRunning).toBe(true);
});

test.each(['martingale', 'futures_martingale'])('%s: changes the signal of the next round', async (type) => {
  const bot = await firstOf(type);
  expect(await changeRoundSignal(bot, startAfterDelay('90'))).toMatchObject({ status: 'accepted' });
  const latest = await firstValueFrom(readBot(bot));
  expect(latest && roundSignalOf(latest)).toEqual(startAfterDelay('90'));
});

test('returns the initial position of a futures grid', async () => {
  const bot = await firstOf(
    'future_grid_v4',
    (one) => botData(one).trend === 'short' && !isAwaitingTrigger(one),
  );
  const opening = await firstValueFrom(from(openingOf(bot).queryFn()));
  expect(Number(opening?.base_amount)).toBeLessThan(0);
});

test('does not report a lost sale as completed if the bot was closed elsewhere', async () => {
  const amounts = { smart_type: 'smart_trade', buy: '0', amount: '100', profit_stop: '900000' };
  await firstValueFrom(createOrder({ smartTradeParams: { base: 'BTC', quote: 'USDT', ...amounts } }));
  await vi.waitFor(async () => expect(coinsToSell(await firstOf('smartTrade'))).toBeGreaterThan(0));
  const bot = await firstOf('smartTrade');
  // The server fails before it sells.
  await simulate('faults', { path: '/TRADE_HOST/order/take_profit', kind: 'serverError', times: 1 });
  const unansweredRequest = sellNow(bot);
  await firstValueFrom(cancelOrderObservable(bot));
  await firstValueFrom(readBot(bot));
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unansweredRequest;
  expect(await sellNow(bot)).toMatchObject({ status: 'rejected' });
});

const otherRule = { rebalance_enabled: true, rebalance_trigger_type: 'threshold', rebalance_param: '0.07' };
test.each<[string, string, (bot: ExchangeOrder) => Promise<ChangeOutcome>]>([
  ['resuming it', 'grid_v5', resumeSpotGrid],
  ['changing its next signal', 'futures_martingale', (bot) => changeRoundSignal(bot, roundSignalOf(bot))],
  ['removing its stop', 'copy_bot', (bot) => changeCopyStop(bot, 'takeProfit', '', acceptStop)],
  ['selling its funding income', 'cm_fsa', (bot) => changeFSAAutoSettleFlag(bot, isAutoSettled(bot))],
  ['changing its rule', 'smart_rebalance', (bot) => changeBasket(bot, { rule: otherRule })],
])('reports that a bot was closed elsewhere when %s', async (_, type, act) => {
  const bot = await firstOf(type);
  expect(await cancelSingleOrder(bot, { onOutcome: () => {} })).toMatchObject({ status: 'accepted' });
  // Shows all toasts, also those for errors.
  const showToast = vi.spyOn(allToasts, 'showToast');
  expect(await act(bot)).toMatchObject({ status: 'rejected' });
  expect(showToast.mock.calls.map(([text]) => text)).toEqual([
    'bot_order_cancel_fail_by_order_canceled_already',
  ]);
});

const { NOT_SELL, TO_QUOTE } = BotOrderCloseModel;
const [gridPath, martingalePath] = ['/tradingBotApiHost/grid_v5', '/TRADE_HOST/orders/martingale'];
test.each([
  ['success if the bot kept its coins', gridPath, NOT_SELL, 'order_cancel_success'],
  ['only the end if it sold them', gridPath, TO_QUOTE, 'bot_order_cancel_fail_by_order_canceled_already'],
  // Records of other types don't show what happened to the coins.
  [
    'only the end if that is unknown',
    martingalePath,
    NOT_SELL,
    'bot_order_cancel_fail_by_order_canceled_already',
  ],
])(
  'an unanswered closing that should keep the coins reports %s',
  async (_, path, close_sell_model, message) => {
    const bot = await firstOf(path.split('/').at(-1) ?? '');
    const closeElsewhere = async () => {
      await firstValueFrom(cancelOrderObservable(bot, { close_sell_model }));
      await simulate('faults', { path: `${path}/${bot.id}/cancel/`, kind: 'serverError', times: 1 });
      return NOT_SELL;
    };
    const showToast = vi.spyOn(toasts, 'toast');
    await cancelSingleOrder(bot, { choose: () => defer(closeElsewhere) });
    expect(showToast.mock.calls).toEqual([[message]]);
  },
);

test('pays out what a basket has left of a removed coin', async () => {
  const { orderId: id = '', orderType } = await firstValueFrom(
    createOrder({
      smartRebalance: {
        quote: 'USDT',
        investment: '200',
        portfolio: [
          { base: 'BTC', percent: '0.9' },
          { base: 'DOGE', percent: '0.1' },
        ],
        rebalance_enabled: false,
      },
    }),
  );
  // Its DOGE are worth too little for an order.
  await simulate('price', { coin: 'DOGE', factor: 0.01 });
  await simulate('clock', { shift: 2000 });
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
  await firstValueFrom(smartRebalanceUpdatePortfolio(id, portfolio));
  const bot = await latestOf({ id, orderType });
  expect(hasLeftovers(bot)).toBe(true);
  expect(await payOutLeftovers(bot)).toMatchObject({ status: 'accepted' });
  expect(hasLeftovers(await latestOf(bot))).toBe(false);
});

// Last, as it advances the clock until the signal opens a position.
test('shows how much margin a copied signal can return, and its liquidation price after a change', async () => {
  const openCopy = async () =>
    (await running('smart_copy')).find((bot) => Number(perpetualOf(bot)?.liquidatedPrice) > 0);
  for (let step = 0; step < 60 && !(await openCopy()); step += 1)
    await simulate('clock', { shift: 6 * hour });
  const bot = await openCopy();
  if (!bot) throw new Error('The signal has opened no position');
  const { price, predicted } = await liquidationAfterAdding(bot);
  expect(price).toBeCloseTo(predicted, 0);
  const latest = await latestOf(bot);
  const free = Number(await firstValueFrom(transferableFundsOf(latest)?.requestMax?.() ?? EMPTY));
  expect(await move(latest, 'out', String(free + 5))).toMatchObject({ status: 'rejected' });
  expect(await move(latest, 'out', String(Math.floor(free)))).toEqual(done);
});

test.each([
  ['the account', {}, '-2010'],
  ['a lead bot', { copy_bot_order_id: '7' }, ''],
  ['demo money', { quote: VIRTUAL_CURRENCY }, ''],
])('offers a deposit only if a missing balance is that of the account: %s', async (_, record, code) => {
  const bot = { ...(await firstOf('grid_v5')), id: 'withoutBalance', ...record };
  botOrders.put([bot]);
  // The error code decides whether a message has a button for deposits.
  const outcome = withoutImpossibleTopUp(bot.id, { status: 'rejected', error: { code: -2010 }, done: 0 });
  expect('error' in outcome && errorCodeOf(outcome.error)).toBe(code);
});
