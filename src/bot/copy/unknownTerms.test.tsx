import { firstValueFrom, from, type Observable } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { leaderShareNotes } from './agreedShare';
import { copyOrders } from './copyRequest';
import { startCopy } from './startCopy';

const { simulate } = exchangeForTests();
const get = <Value,>(source: Observable<Value> | Promise<Value>) => firstValueFrom(from(source));

/** Loads a published bot of the sandbox. `kind`: how its responses are changed, such as `missingNumbers`, which omits numbers. */
const read = async (name: string, kind: string) => {
  await simulate('responses', { kind });
  const listed = (await get(getHotBotRankList())).rows.find((bot) => bot.name === name);
  const bot = listed && (await get(publishedBot(listed).queryFn()));
  if (!bot) throw new Error(`${name} can't be read`);
  return bot;
};

test.each([
  // Numbers are sent as texts, and texts as numbers.
  ['swappedTypes', /profit share of 10%/],
  ['missingNumbers', /isn't known/],
  ['nullNumbers', /isn't known/],
])("with the responses %s, the leader's share is shown as %s", async (kind, text) => {
  expect(leaderShareNotes(await read('Calm waters', kind))).toEqual([expect.stringMatching(text)]);
});

test('rejects a copy while the distribution among coins is unknown', async () => {
  const bot = await read('Breakouts', 'missingNumbers');
  const choice = { amount: '900', isCompounding: false, takeProfit: '', stopLoss: '' };
  // `problemOf` accepts any form, so that only the checks of `startCopy` remain.
  const outcome = await startCopy(bot, choice, { problemOf: () => undefined, onCreated: () => {} });
  expect(outcome).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringMatching(/spread over the coins/) },
  });
});

test('splits the investment correctly if numbers and texts are swapped', async () => {
  const choice = { amount: '900', isCompounding: false, takeProfit: '', stopLoss: '' };
  const amounts = copyOrders(await read('Breakouts', 'swappedTypes'), choice).map(({ amount }) => amount);
  // The shares of the coins are 50%, 30% and 20%.
  expect(amounts).toEqual(['450', '270', '180']);
});

test('rejects to copy a futures grid while its liquidation price is unknown', async () => {
  const bot = await read('Uphill', 'unchanged');
  const { base: b, quote: q } = bot.order;
  const p = Number(await get(queryCurrentPrice(b, q)));
  // Without a price, the copy would be rejected for that reason. `WireTicker` explains the field names.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
  // `trade_info` calculates the liquidation price of a new grid.
  await simulate('faults', { path: '/tradingBotApiHost/future_grid_v4/trade_info', kind: 'errorCode' });
  const choice = { amount: '900', isCompounding: false, takeProfit: '', stopLoss: '' };
  const outcome = await startCopy(bot, choice, { problemOf: () => undefined, onCreated: () => {} });
  expect(outcome).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringMatching(/liquidation price isn't known/) },
  });
});
