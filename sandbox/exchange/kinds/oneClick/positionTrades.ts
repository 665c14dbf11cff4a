import type { BotTrade, Desk } from '../../bots/bot';
import { absolute, least, type Money, over, sumOf, textOf, times } from '../../money';
import type { Book } from '../futuresBook';
import { shareOf } from '../shares';
import { type MarketStep, withinSlippage } from './withinSlippage';

/** What a position is busy with while a step at the market takes its time. */
export type Work = 'open' | 'add_position' | 'reduce_position' | 'close';

export type RecordType =
  | 'OPEN_POSITION'
  | 'ADD_POSITION'
  | 'REDUCE_POSITION'
  | 'CLOSE_POSITION_MANUAL'
  | 'CLOSE_POSITION_TP'
  | 'CLOSE_POSITION_SL'
  | 'CLOSE_POSITION_TAKEOVER';

interface Running {
  status: Work;
  left: () => Money;
  step: MarketStep;
}

/** How a position has come to what it is: its trades, and what its user sees of them. `sign` is below 0 for a short one. */
export const createPositionTrades = (desk: Desk, book: Book, sign: bigint) => {
  const trades: BotTrade[] = [];
  const records: object[] = [];
  /** How many of the trades stand in a record already. */
  let noted = 0;
  /** What trades without a record have brought by closing parts, less their fees. */
  let brought: Money | undefined;
  let work: Running | undefined;

  const isClosing = (size: Money) => size > 0n !== sign > 0n;
  const trade = (size: Money, price?: Money, rate?: Money) => {
    const [isClose, entry] = [isClosing(size), book.entry()];
    const done = book.trade({ size, price, rate, tag: isClose ? 'close_position' : 'open_position' });
    if (isClose) brought = (brought ?? 0n) + sign * times(done.price - entry, done.amount) - done.fee;
    trades.push(done);
  };
  const totalOf = (side: BotTrade['side'], name: 'amount' | 'value') =>
    sumOf(trades, (done) => (done.side === side ? done[name] : 0n));

  return {
    trade,
    work: () => work?.status,
    /** Trades at the market: at once, or within a slippage step by step. */
    atMarket: (status: Work, size: Money, slippage: unknown, done: () => void) => {
      const [quantity, share] = [absolute(size), shareOf(slippage)];
      if (!share) {
        trade(size);
        return done();
      }
      let open = quantity;
      // A stop may have closed a part meanwhile.
      const left = () => (isClosing(size) ? least(open, absolute(book.size())) : open);
      const step = withinSlippage(desk, {
        side: size > 0n ? 'buy' : 'sell',
        slippage: share,
        wantedAt: left,
        trade: (amount, price) => {
          open -= amount;
          trade(size > 0n ? amount : -amount, price);
        },
        done: () => {
          work = undefined;
          done();
          desk.changed();
        },
      });
      work = { status, left, step };
      return step.take();
    },
    /** Lets the step that runs go further. */
    allow: (slippage: unknown) => work?.step.allow(shareOf(slippage)),
    /** Sums up the trades since the last record. */
    note: (type: RecordType, more: object = {}) => {
      const own = trades.slice(noted);
      noted = trades.length;
      const quantity = sumOf(own, ({ amount }) => amount);
      records.push({
        type,
        create_time: desk.now(),
        quantity: textOf(quantity),
        price: textOf(
          quantity &&
            over(
              sumOf(own, ({ value }) => value),
              quantity,
            ),
        ),
        fee: textOf(sumOf(own, ({ fee }) => fee)),
        profit: brought === undefined ? undefined : textOf(brought),
        ...more,
      });
      brought = undefined;
    },
    /** Whether its trades have opened more than they have closed. */
    isOpen: () => totalOf('buy', 'amount') !== totalOf('sell', 'amount'),
    records: () => records.toReversed(),
    since: (time: number) => trades.filter((done) => done.time > time).length,
    toWire: () => {
      const closed = totalOf(sign > 0n ? 'sell' : 'buy', 'amount');
      return {
        fee: textOf(sumOf(trades, ({ fee }) => fee)),
        close_position: { total_qty: textOf(closed) },
        // Told even when nothing is under way: clients keep the last value of what a message leaves out.
        sub_state: work?.status ?? 'running',
        open_position_remain_quote_amount: textOf(
          work && ['open', 'add_position'].includes(work.status) ? times(work.left(), desk.price()) : 0n,
        ),
        ...(work && { slippage: textOf(work.step.slippage()) }),
      };
    },
    flows: () => {
      const [bought, sold, size] = [totalOf('buy', 'value'), totalOf('sell', 'value'), book.size()];
      return {
        qty_long: textOf(totalOf('buy', 'amount')),
        qty_short: textOf(-totalOf('sell', 'amount')),
        amount_long: textOf(-bought),
        amount_short: textOf(sold),
        // Holds what closed parts have gained, so that the entry price of the rest stays the same.
        amount_settle: textOf(size ? bought - sold - times(size, book.entry()) : 0n),
      };
    },
  };
};
