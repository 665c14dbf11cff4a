// Simulates the futures position of a bot.

import type { BotTrade } from '../bots/history';
import type { TradingDesk } from '../bots/tradingDesk';
import { futuresFee, type Position, profitAt } from '../futures/position';
import type { Positions } from '../futures/positions';
import { positionLiquidationPrice } from '../futures/tiers';
import { absolute, divide, type Money, multiply, roundDown, sumOf, zeroIfNegative } from '../money';

export interface BookTrade {
  /** Positive to buy, negative to sell. */
  size: Money;
  /** By default, the latest price. */
  price?: Money;
  /** Fee rate. By default, that of market orders. */
  rate?: Money;
  /** `tag`, `closes` and `earned` are recorded with the trade: see `BotTrade`. */
  tag?: string;
  closes?: BotTrade;
  earned?: Money;
}

/**
 * Futures position of a bot in one pair. It uses the bot's own ledger account as margin. `trend` is only recorded with the
 * trades.
 */
export const openPositionBook = (
  positions: Positions,
  desk: TradingDesk,
  startLeverage: number,
  pair = desk.pair,
  trend?: string,
) => {
  /** One after the other: each position begins after the previous one was closed. */
  const positionsOfBot: Position[] = [];
  const currentPosition = () => positionsOfBot.findLast(({ ended }) => !ended);
  const currentSize = () => currentPosition()?.size ?? 0n;
  let leverage = startLeverage;

  /** Profit that no longer counts as profit of the position, because it was reinvested or paid out. */
  let deductedProfit = 0n;
  /** The part of `deductedProfit` that was paid out since the last reinvestment. */
  let paidOutProfit = 0n;
  /** Profit after fees and funding. */
  const realizedProfit = () => sumOf(positionsOfBot, ({ netProfit }) => netProfit) - deductedProfit;
  const unrealizedProfit = (price = desk.price(pair)) => {
    const position = currentPosition();
    return position ? profitAt(position, price) : 0n;
  };

  const trade = ({
    size,
    price = desk.price(pair),
    rate = futuresFee.taker,
    ...details
  }: BookTrade): BotTrade => {
    const terms = { owner: desk.ledgerAccount, pair, leverage, isIsolated: false };
    const { fee, position } = positions.trade(terms, currentPosition(), size, price, rate);
    if (!positionsOfBot.includes(position)) positionsOfBot.push(position);
    const amount = absolute(size);
    const side = size > 0n ? 'buy' : 'sell';
    const value = multiply(price, amount);
    return desk.recordTrade({ pair, side, price, amount, value, fee, trend, ...details });
  };

  /** Required margin including unrealized losses. */
  const needed = () => {
    const initialMargin = multiply(desk.price(pair), absolute(currentSize())) / BigInt(leverage);
    const unrealizedLoss = zeroIfNegative(-unrealizedProfit());
    return initialMargin + unrealizedLoss;
  };

  return {
    pair,
    trade,
    /** Closes a part of the position, or all of it. Undefined without a position. */
    close: (part?: Money, price?: Money): BotTrade | undefined => {
      const size = currentSize();
      const amount = part && part < absolute(size) ? roundDown(part, pair.amountDecimals) : absolute(size);
      if (!amount) return undefined;
      return trade({ size: size > 0n ? -amount : amount, price, tag: 'close_position' });
    },
    /** The trade by which the position was liquidated, if it was. Its price follows from the lost margin. */
    takeover: (lostMargin: Money): BotTrade | undefined => {
      const position = positionsOfBot.at(-1);
      if (position?.ended?.flag !== 'TAKEOVER') return undefined;
      const { id, entry, ended, liquidated } = position;
      const [time, size] = [ended.time, liquidated.size];
      const amount = absolute(size);
      const value = multiply(entry, amount) - (size > 0n ? lostMargin : -lostMargin);
      const side = size > 0n ? 'sell' : 'buy';
      return { id, time, pair, side, price: divide(value, amount), amount, value, fee: 0n, trend };
    },

    size: currentSize,
    entry: () => currentPosition()?.entry ?? 0n,
    ids: () => positionsOfBot.map(({ id }) => id),
    positionId: () => positionsOfBot.at(-1)?.id,
    owns: (position: Position) => positionsOfBot.includes(position),

    realizedProfit,
    unrealizedProfit,
    /** Total profit if the position were closed at this price. */
    totalProfitAt: (price: Money) => realizedProfit() + unrealizedProfit(price),
    /** Deducts profit that has become part of the investment. */
    reinvestProfit: (amount: Money) => {
      deductedProfit += amount;
      paidOutProfit = 0n;
    },
    /** Deducts profit that the user has received. A negative amount is a loss. */
    payOutProfit: (amount: Money) => {
      deductedProfit += amount;
      paidOutProfit += amount;
    },
    /** Profit that was paid out since the last reinvestment. */
    paidOutProfit: () => paidOutProfit,
    /** Received funding; negative if more was paid. */
    funding: () => sumOf(positionsOfBot, ({ funding }) => funding),
    /** Number of funding payments. */
    payments: () => positionsOfBot.reduce((sum, position) => sum + position.payments, 0),

    changeLeverage: (newLeverage: number) => {
      leverage = newLeverage;
      const position = currentPosition();
      if (position) position.leverage = newLeverage;
    },
    needed,
    /** The part of an amount that is not needed as margin. */
    spareOf: (margin: Money): Money => zeroIfNegative(margin - needed()),
    /** Liquidation price if the position had only this margin. 0 without a position. */
    liquidationPrice: (margin: Money) => {
      const position = currentPosition();
      return position ? positionLiquidationPrice(pair, position.size, position.entry, margin) : 0n;
    },
  };
};
export type PositionBook = ReturnType<typeof openPositionBook>;
