import type { ChainToken } from '../tokens';

/** What a wallet has done with a token. */
export interface Activity {
  id: string;
  hash: string;
  wallet: string;
  type: 'buy' | 'sell' | 'transferIn' | 'transferOut';
  token: ChainToken;
  /** Whole tokens. */
  amount: number;
  /** Dollars; nothing where nobody knew one. */
  price?: number;
  time: number;
}

/** An activity, and what it meant for the wallet. */
export interface Told extends Activity {
  /** First of a position or more of it, a part or all of it. */
  status: 'ape_in' | 'buy_more' | 'sell' | 'sell_all';
  /** Dollars that a sale has won, or lost. */
  profit?: number;
  /** What the wallet had in tokens afterwards, by what it had paid for them. */
  atWork: number;
}

/** What a wallet has of a token, or had. Money is dollars. */
export interface Position {
  token: ChainToken;
  held: number;
  /** What was paid for what is held. */
  cost: number;
  /** What was ever paid. */
  paid: number;
  realized: number;
  buys: number;
  sells: number;
  /** When the latest position was opened. */
  since: number;
  last: number;
}

export const worthOf = ({ amount, price = 0 }: Pick<Activity, 'amount' | 'price'>) => amount * price;

/** A remainder that no wallet shows. */
const isNothing = (rest: number, amount: number) => rest <= amount * 1e-9;

/** Follows a wallet's activities, the oldest first, and tells what came of them. */
export const follow = (activities: readonly Activity[]) => {
  const positions = new Map<ChainToken, Position>();
  let atWork = 0;
  const told = activities.map((activity): Told => {
    const { token, time, amount, type } = activity;
    const known = positions.get(token);
    const position: Position = known ?? {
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
    const worth = worthOf(activity);
    if (type === 'buy' || type === 'transferIn') {
      const isFirst = position.held === 0;
      if (isFirst) position.since = time;
      position.held += amount;
      position.cost += worth;
      position.paid += worth;
      atWork += worth;
      if (type === 'buy') position.buys += 1;
      return { ...activity, status: isFirst ? 'ape_in' : 'buy_more', atWork };
    }
    const cost = position.held > 0 ? position.cost * Math.min(1, amount / position.held) : 0;
    const rest = position.held - amount;
    const isAll = isNothing(rest, amount);
    position.held = isAll ? 0 : rest;
    position.cost = isAll ? 0 : position.cost - cost;
    atWork -= cost;
    const status = isAll ? 'sell_all' : 'sell';
    if (type === 'transferOut') return { ...activity, status, atWork };
    position.sells += 1;
    position.realized += worth - cost;
    return { ...activity, status, atWork, profit: worth - cost };
  });
  return { told: told.toReversed(), positions };
};

/** All that a wallet did, the latest first, and what it has. */
export type Account = ReturnType<typeof follow>;
