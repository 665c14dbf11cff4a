// Simulates the prediction market for an election.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';
import { day } from '../core/spans';
import { type PublicRequestContext, publicRoute } from '../exchange/services/authenticatedRoute';
import { noise } from '../market/noise';

/** When the sandbox was started. All dates count from it. */
const startOf = oncePerWorld(({ clock }) => clock.now());

/** Candidates for mayor of a fictional town. */
const candidates = [
  { alias: 'mara_lindqvist', title: 'Will Mara Lindqvist become mayor of Port Ellery?', chance: 0.57 },
  { alias: 'tobias_renn', title: 'Will Tobias Renn become mayor of Port Ellery?', chance: 0.41 },
] as const;
type Candidate = (typeof candidates)[number];

/** Price of a "Yes" share, which pays 1 if the candidate wins. */
const priceOf = ({ chance, alias }: Candidate, time: number) =>
  // Aliases of different lengths give the candidates different random numbers.
  Math.round((chance + 0.06 * noise(alias.length, time / (day / 4))) * 1000) / 1000;

const markets = ({ world, exchange, origin }: PublicRequestContext) => ({
  list: candidates.map((candidate) => {
    const { alias, title } = candidate;
    const yesPrice = priceOf(candidate, exchange.events.now());
    return {
      condition_alias: alias,
      title,
      end_time: startOf(world) + 40 * day,
      url: `${origin}/webHost/prediction`,
      tokens: [
        { token_alias: `${alias}_yes`, outcome: 'Yes', price: yesPrice.toFixed(3) },
        { token_alias: `${alias}_no`, outcome: 'No', price: (1 - yesPrice).toFixed(3) },
      ],
    };
  }),
});

interface PastOrder {
  /** Candidate whose victory the user bet on, or against if `isYes` is false. */
  of: Candidate;
  isYes: boolean;
  /** One of the app's `OrderStatus` in `src/home/prediction`. */
  status: string;
  /** Invested USDT. */
  amount: number;
  daysAgo: number;
  /** Days until the shares were sold, if they were. */
  daysHeld?: number;
}
const [mara, tobias] = candidates;
const orders: Record<string, PastOrder> = {
  'prediction-1': { of: mara, isYes: true, status: 'buy_finished', amount: 120, daysAgo: 6 },
  'prediction-2': { of: tobias, isYes: false, status: 'sell_finished', amount: 80, daysAgo: 19, daysHeld: 8 },
  'prediction-3': { of: tobias, isYes: true, status: 'failed', amount: 40, daysAgo: 2 },
};

const order = ({ world, exchange, query }: PublicRequestContext) => {
  const { order_id = '' } = query;
  const pastOrder = Object.hasOwn(orders, order_id) ? orders[order_id] : undefined;
  if (!pastOrder) throw new RejectedRequestError(-1, 'unknown order');
  const { of, isYes, status, amount, daysAgo, daysHeld } = pastOrder;
  const create_time = startOf(world) - daysAgo * day;
  const priceAt = (time: number) => (isYes ? priceOf(of, time) : 1 - priceOf(of, time));
  const price = priceAt(create_time);
  const shares = status === 'failed' ? 0 : amount / price;
  const value = shares * priceAt(daysHeld ? create_time + daysHeld * day : exchange.events.now());
  return {
    order_id,
    token_alias: `${of.alias}_${isYes ? 'yes' : 'no'}`,
    status,
    amount: String(amount),
    shares: shares.toFixed(2),
    price: price.toFixed(3),
    ...(shares && { profit: (value - amount).toFixed(2) }),
    create_time,
  };
};

/** Prediction market for an election. It has the past orders "prediction-1" to "prediction-3". */
export const predictionService: Service = {
  hosts: ['predictHost'],
  register: (app, world) => {
    // Fixes the start now, not at the first request.
    startOf(world);
    app.get('/markets_noauth', publicRoute(world, markets));
    app.get('/order', publicRoute(world, order));
  },
};
