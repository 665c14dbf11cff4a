import { expect } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { mainRecordNameOf } from '@/bot/read/innerRecords';
import { createClock } from '../../../sandbox/core/clock';
import type { Holding } from '../../../sandbox/exchange/bots/bot';
import { readBot } from '../../../sandbox/exchange/bots/botLists';
import { createExchange, type Exchange } from '../../../sandbox/exchange/exchange';
import { houseAccount } from '../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../sandbox/exchange/money';
import { createMarket } from '../../../sandbox/market/market';
import type { JsonObject } from '../../../sandbox/market/wire';
import { calcGridOrderProfit } from './calcGridOrderProfit';

const start = Date.UTC(2026, 5, 1);

/** Creates an exchange with one user who has a balance. */
export const startExchange = () => {
  const clock = createClock(start);
  // "true" stops the clock.
  clock.set(start, true);
  // 1 is the seed of the prices.
  const world = { clock, market: createMarket(1) };
  // "false" omits the history of the demo account, which takes long to play.
  const exchange = createExchange(world, false);
  for (const [coin, amount] of [
    ['USDT', 50_000],
    ['BTC', 2],
  ] as const)
    exchange.ledger.move(houseAccount, '1/spot', coin, money(amount), 'deposit');
  const balance = (coin: string) => Number(formatMoney(exchange.ledger.balance('1/spot', coin)));
  /** Advances the clock by a number of milliseconds, and runs the bots up to then. */
  const jump = (time: number) => {
    clock.shift(time);
    exchange.catchUp();
    expect(exchange.ledger.check()).toEqual([]);
  };
  /** Multiplies the price of a coin, and gives the bots two seconds to react. */
  const step = (coin: string, factor: number) => {
    world.market.stepCoin(coin, factor, clock.now());
    jump(2000);
  };
  const create = (type: string, request: JsonObject) => exchange.holdings.create('1', type, request);
  const latest = (symbol: string) => {
    const pair = world.market.find(symbol);
    return pair && { latest: world.market.price(pair, clock.now()) };
  };
  /** The bot with the profit that the app calculates. */
  const shown = (bot: Holding) => {
    const order = convertToExchangeOrder(JSON.parse(JSON.stringify(exchange.holdings.toWire(bot))));
    if (!order) throw new Error('The app shows no such bot');
    // Closed bots are valued at their closing price.
    const price = order.isRunning ? (latest(order.symbol)?.latest ?? 0) : 0;
    const botWithProfit = calcGridOrderProfit(order, price, { get: latest });
    // Futures martingales have two records. The total profit isn't in their main one.
    const name = order.exchangeMTGOrder ? 'exchangeMTGOrder' : mainRecordNameOf(order.orderType);
    const record =
      botWithProfit.exchangeCopyBotOrder?.group_info ??
      (name && (botWithProfit[name] as unknown as JsonObject));
    return { order, profit: Number(record?.totalProfit ?? 0), trade: botWithProfit.exchangeSmartTradeOrder };
  };
  return { world, exchange, balance, jump, step, create, shown };
};

/** Last value in the profit chart of a bot. */
export const drawnProfit = (exchange: Exchange, bot: Holding) => {
  const [last] = (readBot(exchange, bot, 'history_chart', {}) as JsonObject[]).slice(-1);
  return Number(last?.total_profit);
};

/** The perpetual of BTC. */
export const btc = { base: 'BTC.PERP', quote: 'USDT' };
/** Settings of a futures grid between two prices. `row`: number of its levels. */
export const grid = {
  ...btc,
  top: '80000',
  bottom: '60000',
  row: 40,
  grid_type: 'arithmetic',
  leverage: '3',
};
/** Request for a short position, as a one-click position or a smart trade. */
export const lite = { ...btc, side: 'SELL', leverage: '10', quote_invest: '500' };
