import type { LadderRow } from '@/bot/martingale/ladder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ExchangeOrderSide } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Round } from './records/rounds';
import { hasTraded } from './records/trades';

const sideOf = (isSale: boolean) => (isSale ? ExchangeOrderSide.sell : ExchangeOrderSide.buy);

/** The steps of a round: the orders that it has filled, and those that wait at the market. */
export const roundLadder = ({ trades }: Round, waiting: readonly ExchangeOrder[]): LadderRow[] => [
  ...trades.filter(hasTraded).map(({ price, amount, value, isBuy }) => ({
    price: Number(price),
    amount: Number(amount),
    filled_value: Number(value),
    side: sideOf(!isBuy),
    done: true,
  })),
  ...waiting.flatMap(({ exchangeCustomOrder: order }) =>
    order
      ? [{ price: order.price, amount: order.amount, side: sideOf(order.side === 'sell'), done: false }]
      : [],
  ),
];

/** What a round holds by now, and what that has cost on average. One that falls with the price owes it. */
export const heldInRound = ({ trades }: Round) => {
  const filled = trades.filter(hasTraded);
  const sumOf = (isOpening: boolean, part: 'amount' | 'value') =>
    SafeDecimal.sum(
      0,
      ...filled.filter(({ isBuy }) => (isBuy === filled[0]?.isBuy) === isOpening).map((trade) => trade[part]),
    );
  const opened = sumOf(true, 'amount');
  const amount = opened.minus(sumOf(false, 'amount'));
  // What a part was sold for changes nothing about what the rest has cost.
  const average = opened.isZero() ? opened : sumOf(true, 'value').div(opened);
  return {
    amount: amount.toNumber(),
    cost: average.times(amount).toNumber(),
    average: average.toNumber(),
  };
};
