import { Refusal } from '../../account/Refusal';
import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { BotTrade, Desk, Moved } from '../bots/bot';
import { futuresFee, gainAt, type Position } from '../futures/position';
import type { Positions } from '../futures/positions';
import { highestLeverageOf, lastPriceOf, maxPositionValueAt } from '../futures/tiers';
import { house } from '../ledger';
import { absolute, cut, least, type Money, money, over, positive, readMoney, textOf, times } from '../money';
import { pageOf } from '../pages';

export const leverageOf = ({ leverage }: Item, pair: Pair): number => {
  const wanted = Number(leverage || 1);
  if (!(wanted >= 1 && wanted <= highestLeverageOf(pair))) throw new Refusal(-2021, 'invalid leverage');
  return Math.floor(wanted);
};

export const checkValue = (pair: Pair, leverage: number, value: Money) => {
  const most = maxPositionValueAt(pair, leverage);
  if (value > most) throw new Refusal(-2024, `more than ${textOf(most)} can't be held at this leverage`);
};

export interface BookTrade {
  /** Above 0 buys, below 0 sells. */
  size: Money;
  price?: Money;
  rate?: Money;
  tag?: string;
  closes?: BotTrade;
}

/** What a bot holds of one perpetual, in one direction at a time. It stands on the bot's own purse. */
export const openBook = (
  positions: Positions,
  desk: Desk,
  startLeverage: number,
  pair = desk.pair,
  trend?: string,
) => {
  const owned: Position[] = [];
  let leverage = startLeverage;
  /** Settled gains that were reinvested, or have left the bot: they no longer count as gained. */
  let carried = 0n;
  const current = () => owned.findLast(({ ended }) => !ended);
  const settled = () => owned.reduce((sum, position) => sum + position.settled, -carried);
  const gain = (price = desk.price(pair)) => {
    const position = current();
    return position ? gainAt(position, price) : 0n;
  };

  const trade = ({
    size,
    price = desk.price(pair),
    rate = futuresFee.taker,
    ...about
  }: BookTrade): BotTrade => {
    const wanted = { owner: desk.ledgerAccount, pair, leverage, isIsolated: false };
    const { fee, position } = positions.trade(wanted, current(), size, price, rate);
    if (!owned.includes(position)) owned.push(position);
    const amount = absolute(size);
    const side = size > 0n ? 'buy' : 'sell';
    return desk.note({ pair, side, price, amount, value: times(price, amount), fee, trend, ...about });
  };

  /** What would be held after trading at the latest price, and what that trade would bring or cost at once. */
  const after = (size: Money) => {
    const [price, held, entry] = [desk.price(pair), current()?.size ?? 0n, current()?.entry ?? 0n];
    const isSameSide = held !== 0n && held > 0n === size > 0n;
    const kept = isSameSide ? (absolute(size) < absolute(held) ? size : held) : 0n;
    const opened = absolute(size - kept);
    const fee = times(times(price, absolute(size - held)), futuresFee.taker);
    return {
      size,
      entry: opened
        ? over(times(entry, absolute(kept)) + times(price, opened), absolute(size))
        : size && entry,
      result: times(price - entry, held - kept) - fee,
    };
  };

  /** What has to lie under it, open losses included. */
  const needed = () => {
    const [open, value] = [gain(), times(desk.price(pair), absolute(current()?.size ?? 0n))];
    return value / BigInt(leverage) - least(open, 0n);
  };

  return {
    pair,
    trade,
    settled,
    gain,
    after,
    /** Takes so much out of the settled gains, as it was reinvested or has left the bot. */
    carry: (amount: Money) => {
      carried += amount;
    },
    changeLeverage: (wanted: number) => {
      leverage = wanted;
      const position = current();
      if (position) position.leverage = wanted;
    },
    size: () => current()?.size ?? 0n,
    entry: () => current()?.entry ?? 0n,
    /** What it has been paid for holding its position, or below 0 what it has paid. */
    funding: () => owned.reduce((sum, position) => sum + position.funding, 0n),
    payments: () => owned.reduce((sum, position) => sum + position.payments, 0),
    ids: () => owned.map(({ id }) => id),
    positionId: () => owned.at(-1)?.id,
    owns: (position: Position) => owned.includes(position),
    needed,
    /** How much of some money the position doesn't need under it. */
    spareOf: (assets: Money): Money => positive(assets - needed()),
    /** Where the exchange would end it, if nothing else stood on so much money. */
    lastPrice: (assets: Money) => {
      const position = current();
      return position ? lastPriceOf(pair, position.size, position.entry, assets) : 0n;
    },
    /** Closes a part, or all; nothing when nothing is held. */
    close: (part?: Money, price?: Money): BotTrade | undefined => {
      const size = current()?.size ?? 0n;
      const amount = part && part < absolute(size) ? cut(part, pair.amountDecimals) : absolute(size);
      if (!amount) return undefined;
      return trade({ size: size > 0n ? -amount : amount, price, tag: 'close_position' });
    },
    /** How the exchange has closed it, where it had to: at the price at which all the money under it was lost. */
    takeover: (lost: Money): BotTrade | undefined => {
      const position = owned.at(-1);
      if (position?.ended?.flag !== 'TAKEOVER') return undefined;
      const { id, entry, ended, liquidated } = position;
      const [time, size] = [ended.time, liquidated.size];
      const amount = absolute(size);
      const value = times(entry, amount) - (size > 0n ? lost : -lost);
      const side = size > 0n ? 'sell' : 'buy';
      return { id, time, pair, side, price: over(value, amount), amount, value, fee: 0n, trend };
    },
    /** What it has gained up to now, were it closed at a price. */
    gainedAt: (price: Money) => settled() + gain(price),
  };
};
export type Book = ReturnType<typeof openBook>;

/** What some books have gained together, open and closed parts. */
export const gainsOf = (desk: Desk, books: readonly Book[]) => ({
  total: () => books.reduce((sum, book) => sum + book.gainedAt(desk.price(book.pair)), 0n),
  /** Acts once all of them together have gained or lost so much, whatever they trade meanwhile. */
  when: (side: 'below' | 'above', level: Money, act: () => void) =>
    desk.whileHolding((leave) => {
      if (!books.some((book) => book.size())) return undefined;
      const canBe = (lows: number[], highs: number[]) => {
        const gained = books.reduce((sum, book, i) => {
          const price = (book.size() > 0n === (side === 'above') ? highs : lows)[i] ?? 0;
          return sum + book.gainedAt(money(price.toFixed(book.pair.decimals)));
        }, 0n);
        return side === 'above' ? gained >= level : gained <= level;
      };
      return desk.when(
        books.map(({ pair }) => pair),
        canBe,
        () => {
          leave();
          act();
        },
      );
    }),
});

/** Ends a bot whose positions the exchange has taken over. Call the answer off when it ends by itself. */
export const endWhenLost = (
  positions: Positions,
  desk: Desk,
  books: readonly Book[],
  reason = 'force_liquidation',
) =>
  positions.onEnd((position) => {
    if (position.ended?.flag === 'TAKEOVER' && books.some((book) => book.owns(position))) desk.end(reason);
  });

/**
 * What bots with leverage can tell beside what all can: what holding has earned and cost, and the money that is free.
 * These bots tell the time of a payment in seconds, one-click positions in milliseconds.
 */
export const listsOf = (desk: Desk, books: readonly Book[], spare: () => Money, timeUnit = 1000) => ({
  incomes: (query: Record<string, string>) => {
    const wanted = query.income_type__in?.split(',');
    if (wanted && !wanted.includes('funding_fee')) return pageOf([], query);
    const { ledger } = desk.core;
    const payments = ledger.journal.filter(
      ({ why, of = '' }) => why === 'funding' && books.some((book) => book.ids().includes(of)),
    );
    const rows = payments.map(({ time, from, coin, amount }) => ({
      amount: textOf(from === house ? amount : -amount),
      coin,
      timestamp: Math.floor(time / timeUnit),
    }));
    return pageOf(rows.toReversed(), query);
  },
  /** Empty here: bots whose settings can be changed have a list of their own in its place. */
  adjust_record_list: (query: Record<string, string>) => pageOf([], query),
  idle_funds: () => ({ idle_funds: [{ coin: desk.pair.quote, transferable: textOf(spare()) }] }),
});

/** What a user wants to move: below 0 it goes out. */
export const readTransfer = ({ type, direction, amount }: Item) => {
  const wanted = readMoney(amount) ?? 0n;
  if (wanted <= 0n || (direction !== 'in' && direction !== 'out'))
    throw new Refusal(-30002, 'invalid amount');
  if (type !== 'profit' && type !== 'investment' && type !== 'margin')
    throw new Refusal(-1, `nothing like ${String(type)} can be moved`);
  return { type, amount: direction === 'in' ? wanted : -wanted } as const;
};

/** Moves money into a bot, or, below 0, out of it, and tells the positions that stand on it. */
export const moveMoney = (positions: Positions, desk: Desk, type: Moved, amount: Money) => {
  const moved = desk.move(type, amount > 0n ? 'in' : 'out', absolute(amount));
  positions.changed(desk.ledgerAccount);
  return moved;
};
