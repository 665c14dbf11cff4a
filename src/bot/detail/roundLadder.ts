import type { LadderRow } from '@/bot/martingale/ladder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ExchangeOrderSide } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Round } from './rounds';

const sideOf = (side?: string) => (side === 'sell' ? ExchangeOrderSide.sell : ExchangeOrderSide.buy);

/** The steps of a round: the orders that it has filled, and those that wait at the market. */
export const roundLadder = ({ orders }: Round, waiting: readonly ExchangeOrder[]): LadderRow[] => [
  ...orders.map(({ price = 0, amount = 0, cost, side }) => ({
    price,
    amount,
    filled_value: cost,
    side: sideOf(side),
    done: true,
  })),
  ...waiting.flatMap(({ exchangeCustomOrder: order }) =>
    order ? [{ price: order.price, amount: order.amount, side: sideOf(order.side), done: false }] : [],
  ),
];

/** What a round holds by now, and what that has cost on average. One that falls with the price owes it. */
export const heldInRound = ({ orders }: Round) => {
  const opening = orders[0]?.side;
  const sum = (of: (order: Round['orders'][number]) => number) =>
    orders.reduce(
      (all, order) => all.plus(new SafeDecimal(of(order)).times(order.side === opening ? 1 : -1)),
      new SafeDecimal(0),
    );
  const amount = sum((order) => order.amount ?? 0);
  const cost = sum((order) => order.cost);
  return {
    amount: amount.toNumber(),
    cost: cost.toNumber(),
    average: amount.isZero() ? 0 : cost.div(amount).toNumber(),
  };
};
