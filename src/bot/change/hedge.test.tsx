/*
 * Moves money in and out of a hedge, a futures bot with a long and a short grid, and closes one of
 * its two sides. The money tests compare the USDT balance before and after, so an accepted request
 * alone isn't enough to pass. Previews are rendered as hooks, and their result feeds the next
 * request. Records are read again after a change, as `bot` keeps the values from when it was
 * fetched.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { fetchOrderIncomes, getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { toRecordList } from '@/network/answer/fields';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { firstOf } from './changesForTests';
import { cancelSingleOrder } from './close/closeRequest';
import { closingSheetOf } from './close/closingSheet';
import { useCheckInfo, useHedgeGridMarginCheckInfo } from './money/hedgeTransfers';
import {
  accepted,
  gridExchangeForTests,
  ignoreOutcome,
  moveMargin,
  read,
  withdraw,
} from './runningGridsForTests';

gridExchangeForTests();

// The demo account has a hedge from the start: two grids, one long and one short, with a shared margin.
test('adds and withdraws the shared margin of a hedge', async () => {
  const bot = await firstOf('future_hedge_grid');
  // The previews below need a price.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: bot.base, q: bot.quote, p: 1, u: 1, c: 0 }]);
  const before = await availableUsdt();
  expect(await moveMargin(bot, { direction: 'in', amount: '60' })).toMatchObject({
    reply: { state: 'done' },
  });
  expect(before - (await availableUsdt())).toBeCloseTo(60, 6);
  const { results } = await firstValueFrom(getCopyBotOrderOperationList({ ...bot, orderId: bot.id }));
  // A hedge expects its margin as a number, unlike all other bots.
  expect(toRecordList(results)[0]).toMatchObject({ action: 'transfer', params: { amount: 60 } });
  // Asks for the 60 that were just added, so this preview has to accept the amount.
  const margin = renderHook(() => useHedgeGridMarginCheckInfo(bot, { direction: 'out', amount: '60' }));
  // More than the profit: the rejection contains the maximum.
  const profit = renderHook(() => useCheckInfo(bot, '1000000'));
  await waitFor(() => {
    expect(margin.result.current.info).toMatchObject({ check_result: true });
    expect(profit.result.current.info).toMatchObject({ check_result: false });
  });
  // The limit comes from the rejected preview of 1,000,000 and is withdrawn further down, which
  // tests that the stated maximum can really be paid out.
  const maxAmount = profit.result.current.info?.max_amount ?? '0';
  margin.unmount();
  profit.unmount();
  // Reads the bot again, as its margin has grown by 60 since `bot` was fetched.
  expect(await moveMargin(await read(bot), { direction: 'out', amount: '60' })).toMatchObject({
    reply: { state: 'done' },
  });
  // Back at the starting balance, so the last difference below contains only the withdrawn profit.
  expect(await availableUsdt()).toBeCloseTo(before, 6);
  expect(await withdraw(bot, maxAmount)).toMatchObject({
    reply: { state: 'done' },
  });
  expect((await availableUsdt()) - before).toBeCloseTo(Number(maxAmount), 6);
});

test('each grid of a hedge has its own funding payments', async () => {
  const bot = await firstOf('future_hedge_grid');
  // Counts the funding payments of one side, or of the whole bot if `trend` is left out.
  const paid = async (trend?: string) => {
    const { results } = await firstValueFrom(
      fetchOrderIncomes(bot.id, bot.orderType, undefined, ['funding_fee'], trend),
    );
    return toRecordList(results).length;
  };
  const [long, short] = [await paid('long'), await paid('short')];
  // Both sides need payments for the sum below to prove something: if `trend` had no effect, n + n
  // = n would still hold for n = 0.
  expect(long).toBeGreaterThan(0);
  expect(short).toBeGreaterThan(0);
  expect(long + short).toBe(await paid());
});

test('closes one grid of a hedge, with the payout of that grid in the sheet', async () => {
  const bot = await firstOf('future_hedge_grid');
  const price = bot.exchangeGridV4FuturesHedgeGridOrder?.short?.initPrice ?? 0;
  const botWithProfit = calcGridOrderProfit(bot, price);
  const rates = { price, dollarPrice: 1, spotFee: 0, spotTakerFee: 0, futuresFee: 0.0005 };
  // Takes the rows by position. A missing `back` stays undefined and fails the comparison below,
  // while the others fall back to 0.
  const [cost = 0, total = 0, fee = 0, back] = closingSheetOf(botWithProfit, rates, 'short').rows.map(
    ({ value }) => Number.parseFloat(value),
  );
  const side = botWithProfit.exchangeGridV4FuturesHedgeGridOrder?.short;
  expect(total).toBeCloseTo(side?.totalProfit ?? 0, 1);
  expect(fee).toBeLessThan(0);
  // The fee is already negative, so it is added: a cost of 100, a profit of 5 and a fee of -0.2
  // give 104.8 back.
  expect(back).toBeCloseTo(cost + total + fee, 1);
  expect(await cancelSingleOrder(bot, { side: 'short', onOutcome: ignoreOutcome })).toMatchObject(accepted);
  const { isRunning, exchangeGridV4FuturesHedgeGridOrder: after } = await read(bot);
  // The bot as a whole goes on while its long grid runs.
  expect([isRunning, after?.long?.isRunning, after?.short?.isRunning]).toEqual([true, true, false]);
});
