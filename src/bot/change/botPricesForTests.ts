import { runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { latestPrice } from '@/market/ticker/latestPrice';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { runningBotForTests } from './runningBotForTests';

/** Pushes the price of a bot's pair. `WireTicker` explains the field names. */
export const setPrice = ({ base: b, quote: q }: ExchangeOrder, price: number) =>
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);
export const priceOf = (bot: ExchangeOrder) => Number(latestPrice(bot));

/** Returns a grid after moving the price to the middle of its range. */
export const gridWithPriceInRange = async (type: string) => {
  const bot = await runningBotForTests(type);
  const grid = runningGridOf(bot) ?? bot.exchangeGridV4FuturesOrder;
  setPrice(bot, ((grid?.high ?? 0) + (grid?.low ?? 0)) / 2);
  return bot;
};
