/*
 * Moves margin into and out of a running arbitrage, closes the bot, and compares the calculated
 * payout with what the account really received. The margin read after the transfers feeds both
 * later checks: the rows of the closing sheet and the final payout. All steps act on the same bot,
 * so the transfers have to come before the closing.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { addedMargin } from '@/bot/arbitrage/addedMargin';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { BotTransferUtils } from '@/bot/change/money/transferAssets';
import { readBot } from '@/bot/change/readBot';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { queries } from '@/network/query/queries';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { closingSheetOf } from './closingSheet';
import { finalPayout } from './finalPayout';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('reads the added margin of an arbitrage from its income list, and includes it in the payout', async () => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: ['fsa'] }));
  const [bot] = orders;
  if (!bot) throw new Error('No arbitrage runs');
  // `staleTime: 0` makes each call load the value again. Otherwise the second reading could be the
  // cached one from before the transfers.
  const added = () => queries.fetch({ ...addedMargin(bot), staleTime: 0 });
  const before = await added();
  for (const [direction, amount] of [
    ['in', '50'],
    ['out', '10'],
  ] as const) {
    const request = { type: 'margin', direction, amount, coin: 'USDT' } as const;
    await firstValueFrom(BotTransferUtils.transferAssetWithCheck(bot.orderType, bot.id, request));
  }
  const margin = await added();
  // 50 in and 10 out leave 40 more than before. The comparison is relative, so the bot may already
  // have added margin at the start.
  expect(margin).toBe(before + 40);

  // Only the titles are compared, so any prices will do.
  const rates = { price: 1, dollarPrice: 1, spotFee: 0, spotTakerFee: 0, futuresFee: 0 };
  const titles = (totalMargin?: number) =>
    closingSheetOf(bot, { ...rates, addedMargin: totalMargin }).rows.map(({ title }) => title);
  expect(titles(margin)).toContain('grid_futures_dynamic_margin');
  expect(titles()).not.toContain('grid_futures_dynamic_margin');

  // Read before the closing, because `finalPayout` takes the bot's running state as well as the
  // profit of the ended one.
  const running = await firstValueFrom(readBot(bot));
  // Taken after the transfers and directly before the closing, so that the difference covers the
  // payout alone.
  const balanceBefore = await availableUsdt();
  await firstValueFrom(cancelOrderObservable(bot));
  const ended = await firstValueFrom(readBot(bot));
  if (!running || !ended) throw new Error('The bot is gone');
  // A closed bot needs no current price.
  const closed = calcGridOrderProfit(ended, undefined);
  // `undefined`: closed in the default way, with a payout in the quote coin.
  expect(finalPayout(closed, running, undefined, margin)?.amount).toBeCloseTo(
    (await availableUsdt()) - balanceBefore,
    1,
  );
  // Without the added margin, the payout is unknown.
  expect(finalPayout(closed, running)).toBeUndefined();
});
