// Simulates the futures position of a bot.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import type { BotTrade, TradingDesk, TransferKind } from '../bots/bot';
import { futuresFee, type Position, profitAt } from '../futures/position';
import type { Positions } from '../futures/positions';
import { highestLeverageOf, positionLiquidationPrice, maxPositionValueAt } from '../futures/tiers';
import { houseAccount } from '../ledger';
import {
  absolute,
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  sumOf,
  zeroIfNegative,
} from '../money';
import { pageOf } from '../pages';

export const leverageOf = ({ leverage }: JsonObject, pair: Pair): number => {
  const requestedLeverage = Number(leverage || 1);
  if (!(requestedLeverage >= 1 && requestedLeverage <= highestLeverageOf(pair)))
    throw new RejectedRequestError(-2021, 'invalid leverage');
  return Math.floor(requestedLeverage);
};

export const checkValue = (pair: Pair, leverage: number, value: Money) => {
  const maxValue = maxPositionValueAt(pair, leverage);
  if (value > maxValue)
    throw new RejectedRequestError(
      -2024,
      `more than ${formatMoney(maxValue)} can't be held at this leverage`,
    );
};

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
  const positionsOfBot: Position[] = [];
  let leverage = startLeverage;
  /** Profit that was reinvested, or paid out when the position was reduced. It no longer counts as profit of the position. */
  let carriedProfit = 0n;
  /** Profit that was paid out when the position was reduced. Stops by profit count it until the next reinvestment. */
  let paidOutProfit = 0n;
  const currentPosition = () => positionsOfBot.findLast(({ ended }) => !ended);
  /** Realized profit after fees and funding. */
  const settled = () => positionsOfBot.reduce((sum, position) => sum + position.settled, -carriedProfit);
  /** Unrealized profit at a price. */
  const gain = (price = desk.price(pair)) => {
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
    return desk.recordTrade({
      pair,
      side,
      price,
      amount,
      value: multiply(price, amount),
      fee,
      trend,
      ...details,
    });
  };

  /**
   * Size and entry price after trading to the given size at the latest price, and the immediate profit or loss. The entry price
   * is 0 if no position remains.
   */
  const after = (size: Money) => {
    const [price, currentSize, entry] = [
      desk.price(pair),
      currentPosition()?.size ?? 0n,
      currentPosition()?.entry ?? 0n,
    ];
    const isSameSide = currentSize !== 0n && currentSize > 0n === size > 0n;
    const smallerSize = absolute(size) < absolute(currentSize) ? size : currentSize;
    /** The part of the current position that stays open. */
    const remainingSize = isSameSide ? smallerSize : 0n;
    const openedSize = absolute(size - remainingSize);
    const fee = multiply(multiply(price, absolute(size - currentSize)), futuresFee.taker);
    return {
      size,
      // The average of the remaining and the opened part. Only reducing a position doesn't change its entry price.
      entry: openedSize
        ? divide(multiply(entry, absolute(remainingSize)) + multiply(price, openedSize), absolute(size))
        : size && entry,
      result: multiply(price - entry, currentSize - remainingSize) - fee,
    };
  };

  /** Required margin including unrealized losses. */
  const needed = () => {
    const [unrealizedProfit, value] = [
      gain(),
      multiply(desk.price(pair), absolute(currentPosition()?.size ?? 0n)),
    ];
    return value / BigInt(leverage) - minOf(unrealizedProfit, 0n);
  };

  return {
    pair,
    trade,
    settled,
    gain,
    after,
    /**
     * Deducts profit that was reinvested, or paid out when the position was reduced (`isPaidOut`). A reinvestment also resets the
     * paid-out profit.
     */
    carry: (amount: Money, isPaidOut = false) => {
      carriedProfit += amount;
      paidOutProfit = isPaidOut ? paidOutProfit + amount : 0n;
    },
    changeLeverage: (newLeverage: number) => {
      leverage = newLeverage;
      const position = currentPosition();
      if (position) position.leverage = newLeverage;
    },
    size: () => currentPosition()?.size ?? 0n,
    entry: () => currentPosition()?.entry ?? 0n,
    /** Received funding; negative if more was paid. */
    funding: () => positionsOfBot.reduce((sum, position) => sum + position.funding, 0n),
    /** Number of funding payments. */
    payments: () => positionsOfBot.reduce((sum, position) => sum + position.payments, 0),
    ids: () => positionsOfBot.map(({ id }) => id),
    positionId: () => positionsOfBot.at(-1)?.id,
    owns: (position: Position) => positionsOfBot.includes(position),
    needed,
    /** The part of an amount that is not needed as margin. */
    spareOf: (margin: Money): Money => zeroIfNegative(margin - needed()),
    /** Liquidation price if the position had only this margin. 0 without a position. */
    liquidationPrice: (margin: Money) => {
      const position = currentPosition();
      return position ? positionLiquidationPrice(pair, position.size, position.entry, margin) : 0n;
    },
    /** Closes a part of the position, or all of it. Undefined without a position. */
    close: (part?: Money, price?: Money): BotTrade | undefined => {
      const size = currentPosition()?.size ?? 0n;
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
    /** Total profit if the position were closed at this price. */
    gainedAt: (price: Money) => settled() + gain(price),
    paidOut: () => paidOutProfit,
  };
};
export type PositionBook = ReturnType<typeof openPositionBook>;

/** Total profit of several positions, realized and unrealized. */
export const totalResultOf = (desk: TradingDesk, books: readonly PositionBook[]) => ({
  total: () => sumOf(books, (book) => book.gainedAt(desk.price(book.pair)) + book.paidOut()),
  /** Acts when the total profit reaches a level. Both are updated after each trade and transfer. */
  when: (side: 'below' | 'above', levelNow: () => Money, act: () => void) =>
    desk.watchHoldings((stopWatching) => {
      if (!books.some((book) => book.size())) return undefined;
      const level = levelNow();
      // Receives the lowest and highest prices of a time span, and returns whether the level can be reached within it.
      const canBeTrue = (lows: number[], highs: number[]) => {
        const totalProfit = books.reduce((sum, book, i) => {
          // The price of the time span that brings the position's profit closest to the level.
          const price = (book.size() > 0n === (side === 'above') ? highs : lows)[i] ?? 0;
          return sum + book.gainedAt(money(price.toFixed(book.pair.decimals))) + book.paidOut();
        }, 0n);
        return side === 'above' ? totalProfit >= level : totalProfit <= level;
      };
      return desk.when(
        books.map(({ pair }) => pair),
        canBeTrue,
        () => {
          stopWatching();
          act();
        },
      );
    }),
});

/** Ends a bot when its positions are liquidated. Returns the function to stop listening: call it if the bot ends otherwise. */
export const endOnLiquidation = (
  positions: Positions,
  desk: TradingDesk,
  books: readonly PositionBook[],
  reason = 'force_liquidation',
) =>
  positions.onEnd((position) => {
    if (position.ended?.flag === 'TAKEOVER' && books.some((book) => book.owns(position))) desk.end(reason);
  });

/**
 * Additional lists of bots with leverage, by the last part of their path: funding payments and available margin. Timestamps are
 * in units of `timeUnit` milliseconds: 1000 for bots, 1 for one-click positions.
 */
export const positionLists = (
  desk: TradingDesk,
  books: readonly PositionBook[],
  spare: () => Money,
  timeUnit = 1000,
) => ({
  incomes: (query: Record<string, string>) => {
    const selectedTypes = query.income_type__in?.split(',');
    if (selectedTypes && !selectedTypes.includes('funding_fee')) return pageOf([], query);
    const { ledger } = desk.core;
    // `of`: id of the position to which a ledger entry belongs.
    const payments = ledger.journal.filter(
      ({ why, of = '' }) => why === 'funding' && books.some((book) => book.ids().includes(of)),
    );
    const rows = payments.map(({ time, from, coin, amount }) => ({
      amount: formatMoney(from === houseAccount ? amount : -amount),
      coin,
      timestamp: Math.floor(time / timeUnit),
    }));
    return pageOf(rows.toReversed(), query);
  },
  /** Empty by default. Bots with changeable settings override it. */
  adjust_record_list: (query: Record<string, string>) => pageOf([], query),
  idle_funds: () => ({ idle_funds: [{ coin: desk.pair.quote, transferable: formatMoney(spare()) }] }),
});

/** Parses a transfer request. The amount is negative for withdrawals. */
export const readTransfer = ({ type, direction, amount }: JsonObject) => {
  const requestedAmount = parseMoney(amount) ?? 0n;
  if (requestedAmount <= 0n || (direction !== 'in' && direction !== 'out'))
    throw new RejectedRequestError(-30002, 'invalid amount');
  if (type !== 'profit' && type !== 'investment' && type !== 'margin')
    throw new RejectedRequestError(-1, `nothing like ${String(type)} can be moved`);
  return { type, amount: direction === 'in' ? requestedAmount : -requestedAmount } as const;
};

/** Moves money into a bot, or out of it if the amount is negative, and updates the positions that use it as margin. */
export const moveMoney = (positions: Positions, desk: TradingDesk, type: TransferKind, amount: Money) => {
  const result = desk.transfer(type, amount > 0n ? 'in' : 'out', absolute(amount));
  positions.changed(desk.ledgerAccount);
  return result;
};
