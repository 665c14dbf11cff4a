import type { LadderRow } from '@/bot/martingale/ladder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ExchangeOrderSide } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Round } from './records/rounds';

const sideOf = (isSale: boolean) => (isSale ? ExchangeOrderSide.sell : ExchangeOrderSide.buy);

/** The steps of a round: the orders that it has filled, and those that wait at the market. */
export const roundLadder = ({ trades }: Round, waiting: readonly ExchangeOrder[]): LadderRow[] => [
  ...trades
    .filter(({ amount }) => Number(amount))
    .map(({ price, amount, value, isBuy }) => ({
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
  const sum = (part: 'amount' | 'value') =>
    trades.reduce(
      (all, trade) => (trade.isBuy === trades[0]?.isBuy ? all.plus(trade[part]) : all.minus(trade[part])),
      new SafeDecimal(0),
    );
  const [amount, cost] = [sum('amount'), sum('value')];
  return {
    amount: amount.toNumber(),
    cost: cost.toNumber(),
    average: amount.isZero() ? 0 : cost.div(amount).toNumber(),
  };
};
