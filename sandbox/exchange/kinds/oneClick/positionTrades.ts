// Simulates the trades of one-click positions.

import type { BotTrade } from '../../bots/history';
import type { TradingDesk } from '../../bots/tradingDesk';
import { absolute, divide, formatMoney, minOf, type Money, multiply, sumOf } from '../../money';
import type { PositionBook } from '../positionBook';
import { parseRatio } from '../shares';
import { type MarketOrder, withinSlippage } from './withinSlippage';

/**
 * What a position is trading at market price. This can take time: with a slippage limit, the order waits until the price is within
 * it again.
 */
export type TradingStep = 'open' | 'add_position' | 'reduce_position' | 'close';

export type RecordType =
  | 'OPEN_POSITION'
  | 'ADD_POSITION'
  | 'REDUCE_POSITION'
  | 'CLOSE_POSITION_MANUAL'
  | 'CLOSE_POSITION_TP'
  | 'CLOSE_POSITION_SL'
  /** The exchange has liquidated the position. */
  | 'CLOSE_POSITION_TAKEOVER';

interface RunningStep {
  status: TradingStep;
  /** Quantity that is not filled yet. */
  left: () => Money;
  order: MarketOrder;
}

/**
 * Trades of a position and its history for the user. `sign` is -1 for a short position. `onPartFilled` is called when the rest of
 * a step has to wait.
 */
export const createPositionTrades = (
  desk: TradingDesk,
  book: PositionBook,
  sign: bigint,
  onPartFilled: () => void,
) => {
  const trades: BotTrade[] = [];
  const records: object[] = [];
  /** Number of trades that are already part of a record. */
  let recordedCount = 0;
  /** Realized profit of trades that are not part of a record yet. Undefined if none of them has closed anything. */
  let unrecordedProfit: Money | undefined;
  let currentStep: RunningStep | undefined;

  // In all functions, a positive size is a purchase and a negative one a sale.
  const isClosing = (size: Money) => size > 0n !== sign > 0n;
  /** By default, trades at the latest price, with the fee `rate` of market orders. */
  const trade = (size: Money, price?: Money, rate?: Money) => {
    const [isClose, entry] = [isClosing(size), book.entry()];
    const executedTrade = book.trade({
      size,
      price,
      rate,
      tag: isClose ? 'close_position' : 'open_position',
    });
    if (isClose)
      unrecordedProfit =
        (unrecordedProfit ?? 0n) +
        sign * multiply(executedTrade.price - entry, executedTrade.amount) -
        executedTrade.fee;
    trades.push(executedTrade);
  };
  const totalOf = (side: BotTrade['side'], name: 'amount' | 'value') =>
    sumOf(trades, (positionTrade) => (positionTrade.side === side ? positionTrade[name] : 0n));

  return {
    trade,
    currentStep: () => currentStep?.status,
    /** Trades at market price: immediately, or step by step within a slippage. */
    atMarket: (status: TradingStep, size: Money, slippage: unknown, done: () => void) => {
      const [quantity, maxSlippage] = [absolute(size), parseRatio(slippage)];
      if (!maxSlippage) {
        trade(size);
        return done();
      }
      let unfilledAmount = quantity;
      // A stop can have closed a part meanwhile.
      const left = () => (isClosing(size) ? minOf(unfilledAmount, absolute(book.size())) : unfilledAmount);
      const order = withinSlippage(desk, {
        side: size > 0n ? 'buy' : 'sell',
        slippage: maxSlippage,
        wantedAt: left,
        trade: (amount, price) => {
          unfilledAmount -= amount;
          trade(size > 0n ? amount : -amount, price);
        },
        wait: () => {
          onPartFilled();
          desk.changed();
        },
        done: () => {
          currentStep = undefined;
          done();
          // The order can be filled long after the user's request, which sends the changed record only once.
          desk.changed();
        },
      });
      currentStep = { status, left, order };
      return order.fill();
    },
    /** Changes the slippage of the current step. */
    allow: (slippage: unknown) => currentStep?.order.allow(parseRatio(slippage)),
    /** Adds a record with the trades since the last one. */
    note: (type: RecordType, details: object = {}) => {
      const newTrades = trades.slice(recordedCount);
      recordedCount = trades.length;
      const quantity = sumOf(newTrades, ({ amount }) => amount);
      records.push({
        type,
        create_time: desk.now(),
        quantity: formatMoney(quantity),
        price: formatMoney(
          quantity &&
            divide(
              sumOf(newTrades, ({ value }) => value),
              quantity,
            ),
        ),
        fee: formatMoney(sumOf(newTrades, ({ fee }) => fee)),
        profit: unrecordedProfit === undefined ? undefined : formatMoney(unrecordedProfit),
        ...details,
      });
      unrecordedProfit = undefined;
    },
    /** Whether the trades have opened more than they have closed. */
    isOpen: () => totalOf('buy', 'amount') !== totalOf('sell', 'amount'),
    records: () => records.toReversed(),
    /** Number of trades after a time. */
    since: (time: number) => trades.filter((positionTrade) => positionTrade.time > time).length,
    toWire: () => {
      const closed = totalOf(sign > 0n ? 'sell' : 'buy', 'amount');
      return {
        fee: formatMoney(sumOf(trades, ({ fee }) => fee)),
        close_position: { total_qty: formatMoney(closed) },
        // Also sent when nothing is in progress, as the app keeps the last value of missing fields.
        sub_state: currentStep?.status ?? 'running',
        open_position_remain_quote_amount: formatMoney(
          currentStep && ['open', 'add_position'].includes(currentStep.status)
            ? multiply(currentStep.left(), desk.price())
            : 0n,
        ),
        ...(currentStep && { slippage: formatMoney(currentStep.order.slippage()) }),
      };
    },
    /** Coins (`qty`) and money (`amount`): positive if received, negative if spent. The app calculates the profit from them. */
    flows: () => {
      const [buyValue, sellValue, size] = [totalOf('buy', 'value'), totalOf('sell', 'value'), book.size()];
      return {
        qty_long: formatMoney(totalOf('buy', 'amount')),
        qty_short: formatMoney(-totalOf('sell', 'amount')),
        amount_long: formatMoney(-buyValue),
        amount_short: formatMoney(sellValue),
        // Offsets the result of closed parts: the sum of all three amounts is what the open part has cost.
        amount_settle: formatMoney(size ? buyValue - sellValue - multiply(size, book.entry()) : 0n),
      };
    },
  };
};
