import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, vi } from 'vitest';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { readBot } from './readBot';

/** Running bots of a type in the sandbox. */
export const runningBots = async (type: string) => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  return orders;
};

/** The first running bot of a type that meets a condition. */
export const firstOf = async (type: string, is = (_bot: ExchangeOrder) => true) => {
  const bot = (await runningBots(type)).find(is);
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};

export const latestOf = async (bot: Parameters<typeof readBot>[0]) => {
  const latest = await firstValueFrom(readBot(bot));
  if (!latest) throw new Error('The bot is gone');
  return latest;
};

export const isTrading = (bot: ExchangeOrder) => bot.innerStatus === 'running' && !isAwaitingTrigger(bot);

/** Settings for the earlier versions of spot grids, "gridV3" and "gridV4". */
export const olderGrid = {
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

/** Skips the trading time of a portfolio, and the pauses between searches for a lost result. */
export const withoutWaiting = async <Outcome>(act: () => Promise<Outcome>) => {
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
