// Simulates the orders of spot grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { OpenOrder } from '../../bots/bot';
import type { BotTrade } from '../../bots/history';
import type { TradingDesk } from '../../bots/tradingDesk';
import { absolute, formatMoney, minOf, type Money, money, multiply, zeroIfNegative } from '../../money';
import { spotFee, withFee } from '../../spot/trade';
import type { GridProfit } from './gridProfit';
import type { Ladder, Ladders } from './ladders';
import { moveWithPrice } from './moveWithPrice';

const one = money(1);
/** Minimum profit for reinvesting, relative to the investment. */
const minReinvestment = money('0.002');

interface Options {
  /** The grid's lines with its current settings. */
  readLadders: () => Ladders;
  trade: TradingDesk['trade'];
  profit: GridProfit;
  /** Called after the grid has added its profit to the traded money. */
  onReinvested: (amount: Money) => void;
}

/**
 * Buys a part of the grid when the price falls to its lower line, and sells it at its higher one: see `Ladder`. Only the nearest
 * order on each side is watched.
 */
export const createGridTrading = (
  desk: TradingDesk,
  settings: JsonObject,
  { readLadders, trade, profit, onReinvested }: Options,
) => {
  const { base, quote } = desk.pair;
  /** Undefined until the grid opens. */
  let ladder: Ladder | undefined;
  /** Index of the line without an order. All lines below it have a buy order, and all lines above it a sell order. */
  let currentLine = 0;
  /** Purchases that are not sold yet, by the index of their part. */
  const purchases = new Map<number, BotTrade>();
  let isPaused = false;
  let watches: (() => void)[] = [];

  const lineAt = (index: number) => ladder?.line(index) ?? 0n;
  const partAmount = (index: number) => ladder?.partAmount(index) ?? 0n;
  const costOfBuyOrders = () => {
    let sum = 0n;
    for (let i = 0; i < currentLine; i += 1) sum += withFee(multiply(partAmount(i), lineAt(i)));
    return sum;
  };
  /** The available profit, without money that the buy orders need. */
  const withdrawableProfit = () =>
    zeroIfNegative(minOf(profit.available(), desk.botBalance(quote) - costOfBuyOrders()));

  const stopWatching = () => {
    for (const stop of watches) stop();
    watches = [];
  };
  const watch = () => {
    stopWatching();
    if (!ladder) return;
    const sellPrice = partAmount(currentLine) > 0n ? ladder.line(currentLine + 1) : undefined;
    if (currentLine > 0) watches.push(desk.atPrice('below', lineAt(currentLine - 1), buyPart));
    if (sellPrice !== undefined) watches.push(desk.atPrice('above', sellPrice, sellPart));
    watches.push(...moveWithPrice(desk, settings, placeGrid));
  };
  /** Buys the part below the current line. */
  const buyPart = () => {
    currentLine -= 1;
    purchases.set(currentLine, trade('buy', partAmount(currentLine), lineAt(currentLine)));
    watch();
    desk.changed();
  };
  /** Sells the part above the current line. */
  const sellPart = () => {
    const [purchase, amount] = [purchases.get(currentLine), partAmount(currentLine)];
    const sale = trade('sell', amount, lineAt(currentLine + 1), { closes: purchase });
    // Initial coins count as bought at the line below.
    const cost = purchase ? purchase.value + purchase.fee : withFee(multiply(lineAt(currentLine), amount));
    sale.earned = sale.value - sale.fee - cost;
    profit.earn(sale.earned);
    desk.recordProfit(sale.earned);
    purchases.delete(currentLine);
    currentLine += 1;
    const isWorthReinvesting = withdrawableProfit() > multiply(desk.invested(), minReinvestment);
    if (settings.profit_auto_reinvest === true && isWorthReinvesting) reinvest();
    else watch();
    desk.changed();
  };
  const reinvest = () => {
    const amount = profit.available();
    profit.reinvest(amount);
    placeGrid();
    onReinvested(amount);
  };

  /** Places the grid around the latest price, with the whole balance except for its profit and the amount to withdraw. */
  const placeGrid = (amountToWithdraw = 0n) => {
    const price = desk.price();
    // Value of the coins in the quote coin, after the fee of a sale.
    const coinValue = multiply(multiply(desk.botBalance(base), price), one - spotFee.maker);
    const budget = coinValue + desk.botBalance(quote) - profit.available() - amountToWithdraw;
    ladder = readLadders().build(price, budget);
    currentLine = ladder.partsBelow(price);
    purchases.clear();
    const missingAmount = ladder.coinsAt(price) - desk.botBalance(base);
    const side = missingAmount > 0n ? 'buy' : 'sell';
    if (missingAmount) trade(side, absolute(missingAmount), price, { tag: 'open_position' });
    watch();
  };

  return {
    placeGrid,
    withdrawableProfit,
    hasOpened: () => ladder !== undefined,
    isPaused: () => isPaused,
    /** Has opened, and isn't paused. */
    isActive: () => ladder !== undefined && !isPaused,
    /** Call this after a change of the settings for moving the range. */
    watch,
    pause: () => {
      if (!ladder) throw new RejectedRequestError(-3004, 'the grid has not begun');
      isPaused = true;
      stopWatching();
    },
    resume: () => {
      if (!isPaused) throw new RejectedRequestError(-3004, 'the grid is not paused');
      isPaused = false;
      placeGrid();
    },
    /** Call this when the bot ends, which stops its watches. */
    end: () => {
      isPaused = false;
    },
    /** Open orders, the nearest first. */
    orders: (): OpenOrder[] => {
      if (!ladder || isPaused) return [];
      const partsToSell = Array.from({ length: ladder.count - currentLine }, (_, i) => currentLine + i);
      const partsToBuy = Array.from({ length: currentLine }, (_, i) => currentLine - 1 - i);
      return [
        ...partsToBuy.map((i) => ({ side: 'buy', price: lineAt(i), amount: partAmount(i) }) as const),
        ...partsToSell.map((i) => ({ side: 'sell', price: lineAt(i + 1), amount: partAmount(i) }) as const),
      ];
    },
    record: () => ({
      quote_need: formatMoney(costOfBuyOrders()),
      // Above the highest line, only the part below the price exists.
      per_volume: formatMoney(partAmount(currentLine) || partAmount(currentLine - 1)),
      exchange_order_count: (ladder?.count ?? 0) + desk.trades.filter(({ tag }) => !tag).length,
    }),
  };
};
export type GridTrading = ReturnType<typeof createGridTrading>;
