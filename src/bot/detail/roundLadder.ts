import type { LadderRow } from '@/bot/martingale/ladder';
import { ExchangeOrderSide } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import type { Round } from './records/rounds';
import { hasTraded } from './records/trades';

// Some bots, such as a martingale, open a position in steps, and then close it as a whole: this is a round. The page of the bot
// lists the steps of the current round, its "ladder".

const sideOf = (isSale: boolean) => (isSale ? ExchangeOrderSide.sell : ExchangeOrderSide.buy);

type Step = LadderRow & Required<Pick<LadderRow, 'amount' | 'filled_value' | 'side'>>;

/** Adds the average price after each step that increases the position: those on the side of the first one, which opens it. */
const withAverages = (steps: readonly Step[]): LadderRow[] => {
  let [amount, value] = [new SafeDecimal(0), new SafeDecimal(0)];
  return steps.map((step) => {
    if (step.side !== steps[0]?.side) return step;
    [amount, value] = [amount.plus(step.amount), value.plus(step.filled_value)];
    return { ...step, avgDealPrice: value.div(amount).toNumber() };
  });
};

/** Steps of a round: its filled orders, followed by the open ones. */
export const roundLadder = ({ trades }: Round, openOrders: readonly SpotOrder[]): LadderRow[] => {
  const filled = trades.filter(hasTraded).map(({ price, amount, value, isBuy }) => ({
    price: Number(price),
    amount: Number(amount),
    filled_value: Number(value),
    side: sideOf(!isBuy),
    done: true,
  }));
  const pendingSteps = openOrders.map(({ exchangeCustomOrder: { price, amount, side } }) => ({
    price,
    amount,
    filled_value: price * amount,
    side: sideOf(side === 'sell'),
    done: false,
  }));
  // The entry that will be filled next comes first: the highest price for purchases, the lowest for sales.
  const startsWithPurchase = (filled[0] ?? pendingSteps[0])?.side !== ExchangeOrderSide.sell;
  const sortedPendingSteps = pendingSteps.toSorted((a, b) =>
    startsWithPurchase ? b.price - a.price : a.price - b.price,
  );
  return withAverages([...filled, ...sortedPendingSteps]);
};

/** Current position of a round, and its average price. */
export const positionOfRound = ({ trades }: Round) => {
  const filled = trades.filter(hasTraded);
  // The first trade opens the position. Trades on its side increase it, and the others reduce it.
  const increases = filled.filter(({ isBuy }) => isBuy === filled[0]?.isBuy);
  const reductions = filled.filter(({ isBuy }) => isBuy !== filled[0]?.isBuy);
  const sumOf = (summed: typeof filled, part: 'amount' | 'value') =>
    SafeDecimal.sum(0, ...summed.map((trade) => trade[part]));
  const openedAmount = sumOf(increases, 'amount');
  const amount = openedAmount.minus(sumOf(reductions, 'amount'));
  // Reducing the position doesn't change the average price of the rest.
  const average = openedAmount.isZero() ? openedAmount : sumOf(increases, 'value').div(openedAmount);
  return { amount: amount.toNumber(), average: average.toNumber() };
};
