import { day } from '../../core/spans';
import type { Core } from '../core';
import { house } from '../ledger';
import { least, type Money, sumOf, times } from '../money';
import { futuresLedgerAccount, type Position, userOf } from './position';
import type { Positions } from './positions';

export const trialCoin = 'USDT';
const lifetime = 30 * day;

/** By which names users see what trial money has paid. */
const paidFor: Partial<Record<string, string>> = {
  fee: 'trial_tradefee_discount',
  funding: 'trial_settlefee_discount',
  profit: 'trial_settlefeement_discount',
};

export interface TrialEvent {
  id: string;
  time: number;
  type: string;
  position?: Position;
  amount: Money;
  /** Of the fund, after it. */
  left: Money;
}

/** Money that the exchange has lent a user to try futures with. */
export interface TrialFund {
  id: string;
  userId: string;
  amount: Money;
  /** Which part of each cost it pays. */
  rate: Money;
  left: Money;
  time: number;
  endTime: number;
  /** What was left has gone back. */
  isTakenBack: boolean;
  events: TrialEvent[];
}

const purseOf = (userId: string) => `trial/${userId}`;

/** Trial money pays a part of what positions on the futures account cost, until it is used up or its time is over. */
export const createTrialFunds = ({ ledger, events, createId }: Core, positions: Positions) => {
  const funds: TrialFund[] = [];
  const runningOf = (userId: string) => funds.filter((fund) => fund.userId === userId && fund.left > 0n);

  const note = (fund: TrialFund, type: string, amount: Money, position?: Position) =>
    fund.events.push({ id: createId(), time: events.now(), type, position, amount, left: fund.left });

  const takeBack = (fund: TrialFund) => {
    if (!fund.left) return;
    ledger.move(purseOf(fund.userId), house, trialCoin, fund.left, 'trial', fund.id);
    Object.assign(fund, { left: 0n, isTakenBack: true });
  };

  positions.onCost((position, why, cost) => {
    const [userId, type] = [userOf(position.owner), paidFor[why]];
    if (!type || position.pair.quote !== trialCoin || position.owner !== futuresLedgerAccount(userId)) return;
    const running = runningOf(userId);
    let due = times(cost, running[0]?.rate ?? 0n);
    for (const fund of running) {
      const part = least(due, fund.left);
      if (!part) return;
      ledger.move(purseOf(userId), position.owner, trialCoin, part, 'trial', fund.id);
      fund.left -= part;
      due -= part;
      note(fund, type, part, position);
    }
  });

  return {
    of: (userId: string) => funds.filter((fund) => fund.userId === userId),
    leftOf: (userId: string): Money => sumOf(runningOf(userId), ({ left }) => left),
    /** Funds that pay another part of each cost don't go together: the older ones would have to go back. */
    hasOther: (userId: string, rate: Money) => runningOf(userId).some((fund) => fund.rate !== rate),
    grant: (userId: string, amount: Money, rate: Money): TrialFund => {
      for (const fund of runningOf(userId)) if (fund.rate !== rate) takeBack(fund);
      const [id, time] = [createId(), events.now()];
      const about = { id, userId, amount, rate, time, endTime: time + lifetime };
      const fund: TrialFund = { ...about, left: amount, isTakenBack: false, events: [] };
      ledger.move(house, purseOf(userId), trialCoin, amount, 'trial', id);
      note(fund, 'trial_distribution', amount);
      funds.push(fund);
      events.at(fund.endTime, () => takeBack(fund));
      return fund;
    },
  };
};
