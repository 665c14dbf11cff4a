import { botOrders } from '@/bot/live/botOrders';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { botWithProfit } from '../../src/bot/live/botsWithProfit';
import { printResult } from '../printResult';
import { printSpeedup } from '../timesOf';
import { someBots } from './someBots';

const botCount = 100;
const pairCount = 25;
const runCount = 500;

/**
 * A price update with the short field names of the price stream: exchange, base and quote coin, price, price in dollars, change,
 * highest and lowest price, and the volumes in both coins. `updateNumber` makes each price different.
 */
const priceOf = (coin: number, updateNumber: number) => [
  {
    e: 'velkor.v2',
    b: `COIN${coin}`,
    q: 'USDT',
    p: 100 + updateNumber / 100,
    u: 100,
    c: 0,
    h: 200,
    l: 50,
    v: 1,
    w: 1,
  },
];

/** Measures a price update of one pair while bots of many pairs show their profit. */
export const measureBotProfits = () => {
  const bots = someBots(botCount, pairCount);
  botOrders.put(bots);
  const socket = getTickerSocket();
  for (let coin = 0; coin < pairCount; coin += 1) socket.handleTickerData(priceOf(coin, 0));
  /** Last result of each bot. Its card renders again when `read` returns another one. */
  const shown = new Map<string, unknown>();
  let renderCount = 0;
  for (const { id } of bots) {
    const bot = botWithProfit(id);
    shown.set(id, bot.read());
    bot.follow(() => {
      const valued = bot.read();
      if (shown.get(id) === valued) return;
      shown.set(id, valued);
      renderCount += 1;
    });
  }
  let updateNumber = 0;
  const push = () => {
    updateNumber += 1;
    socket.handleTickerData(priceOf(updateNumber % pairCount, updateNumber));
  };
  push();
  // Only the 4 bots of this pair may render again.
  printResult(`bots of ${botCount} that a new price of their pair draws again`, renderCount, 'in all', {
    atMost: botCount / pairCount,
  });
  if (!renderCount) throw new Error('No bot has heard of its price: nothing would be measured');

  const tickers = socket.tickersOf();
  // `runIndex` gives each run a new price.
  const recalculateAll = (runIndex: number) =>
    bots.map((order) => calcGridOrderProfit(order, 100 + runIndex, tickers));
  printSpeedup(
    { name: `profit of ${botCount} visible bots at a new price`, run: push, runs: runCount },
    { name: 'all anew', run: recalculateAll, runs: runCount },
    // At least 3 times as fast.
    3,
  );
};
