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
 * A ticker with the short field names of the price stream: exchange, base and quote coin, price, price in dollars, change,
 * highest and lowest price, and the volumes in both coins.
 */
const priceOf = (coin: number, turn: number) => [
  {
    e: 'velkor.v2',
    b: `COIN${coin}`,
    q: 'USDT',
    p: 100 + turn / 100,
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
  const shown = new Map<string, unknown>();
  let drawn = 0;
  for (const { id } of bots) {
    const bot = botWithProfit(id);
    shown.set(id, bot.read());
    bot.follow(() => {
      const valued = bot.read();
      if (shown.get(id) === valued) return;
      shown.set(id, valued);
      drawn += 1;
    });
  }
  let turn = 0;
  const push = () => {
    turn += 1;
    socket.handleTickerData(priceOf(turn % pairCount, turn));
  };
  push();
  // Only the bots of this pair: a 25th of them.
  printResult(`bots of ${botCount} that a new price of their pair draws again`, drawn, 'in all', {
    atMost: botCount / pairCount,
  });
  if (!drawn) throw new Error('No bot has heard of its price: nothing would be measured');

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
