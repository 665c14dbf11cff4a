import { firstValueFrom, map } from 'rxjs';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { priceOf, setPrice } from '@/bot/change/botPricesForTests';
import { readBot } from '@/bot/change/readBot';
import { runningBotForTests } from '@/bot/change/runningBotForTests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { type Data, toRecordList } from '@/network/answer/fields';
import { Network } from '@/network/request/Network';
import { openRound } from './openRound';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(mockTickerService);

/** Loads a futures martingale, and changes values of its coin in all responses. */
const martingaleWith = async (fields: Data) => {
  const { get } = Network;
  onTestFinished(() => void Object.assign(Network, { get }));
  const addFields = (name: string, value: unknown) =>
    name === 'portfolio' ? toRecordList(value).map((coin) => ({ ...coin, ...fields })) : value;
  Network.get = (options) =>
    get(options).pipe(map((response) => JSON.parse(JSON.stringify(response ?? null), addFields)));
  const bot = await firstValueFrom(readBot(await runningBotForTests('futures_martingale')));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};

test.each([
  // The app sends the request, and the sandbox rejects it.
  ['inside', {}, 'no round waits'],
  ['above', { stop_scaling_price: '90' }, 'bot.futures.grid.move.check.title'],
  ['below', { stop_scaling_price_bottom: '110' }, 'bot.futures.grid.move.check.title'],
])('opens a round only inside the price range: the price is %s it', async (_, range, rejection) => {
  const bot = await martingaleWith(range);
  setPrice(bot, 100);
  const message = expect.stringContaining(rejection);
  expect(await openRound(bot)).toMatchObject({ status: 'rejected', error: { message } });
});

/** The bot whose price changes while the user reads the confirmation, by `whileReading`. */
let trialBot: ExchangeOrder | undefined;
testNothingSentAtWorsePrice(
  {
    'opening a round': {
      worse: 1.05,
      act: async (whileReading) => {
        // The bot opens no rounds above this price. `worse` raises it from 100 to 105.
        trialBot = await martingaleWith({ stop_scaling_price: '103' });
        setPrice(trialBot, 100);
        await whileReading();
        return openRound(trialBot);
      },
    },
  },
  async (factor) => {
    if (trialBot) setPrice(trialBot, priceOf(trialBot) * factor);
  },
);
