// Calculates the positions of simulated on-chain wallets.

import type { ChainToken } from '../tokens';

/** A trade or transfer of a wallet. */
export interface Activity {
  id: string;
  hash: string;
  wallet: string;
  type: 'buy' | 'sell' | 'transferIn' | 'transferOut';
  token: ChainToken;
  /** In tokens, not in their smallest unit. */
  amount: number;
  /** In dollars. Undefined if it is unknown. */
  price?: number;
  /** Milliseconds. */
  time: number;
}

/** An activity with its effect on the wallet's position. */
export interface PositionActivity extends Activity {
  /** Opens, increases, reduces or closes a position, in this order. Transfers count as purchases and sales. */
  status: 'ape_in' | 'buy_more' | 'sell' | 'sell_all';
  /** Realized profit or loss of a sale in dollars. Undefined for purchases and transfers. */
  profit?: number;
  /** Total purchase cost of the wallet's tokens afterwards. */
  totalCost: number;
}

/** Current or former position of a wallet in a token. Amounts of money are in dollars. */
export interface Position {
  token: ChainToken;
  /** Balance in tokens. */
  held: number;
  /** Purchase cost of the current balance. */
  cost: number;
  /** Total of all purchases and received transfers, at their prices. */
  paid: number;
  /** Total profit of all sales. */
  realized: number;
  /** Number of purchases and of sales, without transfers. */
  buys: number;
  sells: number;
  /** When the latest position was opened. */
  since: number;
  /** Time of the latest activity. */
  last: number;
}

/** Value in dollars, 0 if the price is unknown. */
export const activityValueOf = ({ amount, price = 0 }: Pick<Activity, 'amount' | 'price'>) => amount * price;

/** Ignores rounding differences. */
const isNegligible = (remaining: number, amount: number) => remaining <= amount * 1e-9;

/** Calculates positions and profits from a wallet's activities, oldest first. Returns the activities latest first. */
export const calculateAccount = (activities: readonly Activity[]) => {
  const positions = new Map<ChainToken, Position>();
  let totalCost = 0;
  const positionActivities = activities.map((activity): PositionActivity => {
    const { token, time, amount, type } = activity;
    const existingPosition = positions.get(token);
    const position: Position = existingPosition ?? {
      token,
      held: 0,
      cost: 0,
      paid: 0,
      realized: 0,
      buys: 0,
      sells: 0,
      since: time,
      last: time,
    };
    positions.set(token, position);
    position.last = time;
    const value = activityValueOf(activity);
    if (type === 'buy' || type === 'transferIn') {
      const isFirst = position.held === 0;
      if (isFirst) position.since = time;
      position.held += amount;
      position.cost += value;
      position.paid += value;
      totalCost += value;
      if (type === 'buy') position.buys += 1;
      return { ...activity, status: isFirst ? 'ape_in' : 'buy_more', totalCost };
    }
    // The part of the purchase cost that belongs to the sold tokens.
    const cost = position.held > 0 ? position.cost * Math.min(1, amount / position.held) : 0;
    const remaining = position.held - amount;
    const isClosed = isNegligible(remaining, amount);
    position.held = isClosed ? 0 : remaining;
    position.cost = isClosed ? 0 : position.cost - cost;
    totalCost -= cost;
    const status = isClosed ? 'sell_all' : 'sell';
    if (type === 'transferOut') return { ...activity, status, totalCost };
    position.sells += 1;
    position.realized += value - cost;
    return { ...activity, status, totalCost, profit: value - cost };
  });
  return { positionActivities: positionActivities.toReversed(), positions };
};

/** All activities of a wallet, the latest first, and its positions. */
export type Account = ReturnType<typeof calculateAccount>;
