// Simulates trial funds for futures.

import { day } from '../../core/spans';
import type { ExchangeCore } from '../core';
import { houseAccount } from '../ledger';
import { minOf, type Money, multiply, sumOf } from '../money';
import { futuresLedgerAccount, type Position, userOf } from './position';
import type { Positions } from './positions';

export const trialCoin = 'USDT';
const lifetime = 30 * day;

/**
 * Event types in the history of the fund, as the app expects them, by the reason of the cost in `onCost`. The fund pays no
 * other costs.
 */
const eventTypes: Partial<Record<string, string>> = {
  fee: 'trial_tradefee_discount',
  funding: 'trial_settlefee_discount',
  // Only reported for losses.
  profit: 'trial_settlefeement_discount',
};

export interface TrialEvent {
  id: string;
  time: number;
  type: string;
  position?: Position;
  amount: Money;
  /** Remaining amount of the fund after the event. */
  left: Money;
}

/** Trial bonus for futures trading, lent by the exchange. */
export interface TrialFund {
  id: string;
  userId: string;
  amount: Money;
  /** Part of each cost that the fund pays, as a fraction. */
  rate: Money;
  /** Remaining amount. */
  left: Money;
  time: number;
  endTime: number;
  /** The remaining amount was returned to the exchange. */
  isTakenBack: boolean;
  events: TrialEvent[];
}

const fundAccountOf = (userId: string) => `trial/${userId}`;

/** Pays a part of the costs of futures positions from trial funds, until they are used up or expired. */
export const createTrialFunds = ({ ledger, events, createId }: ExchangeCore, positions: Positions) => {
  const funds: TrialFund[] = [];
  const runningOf = (userId: string) => funds.filter((fund) => fund.userId === userId && fund.left > 0n);

  const addEvent = (fund: TrialFund, type: string, amount: Money, position?: Position) =>
    fund.events.push({ id: createId(), time: events.now(), type, position, amount, left: fund.left });

  const takeBack = (fund: TrialFund) => {
    if (!fund.left) return;
    ledger.move(fundAccountOf(fund.userId), houseAccount, trialCoin, fund.left, 'trial', fund.id);
    Object.assign(fund, { left: 0n, isTakenBack: true });
  };

  positions.onCost((position, reason, cost) => {
    const [userId, type] = [userOf(position.owner), eventTypes[reason]];
    // Funds only pay for manual positions, not for those of bots.
    if (!type || position.pair.quote !== trialCoin || position.owner !== futuresLedgerAccount(userId)) return;
    const runningFunds = runningOf(userId);
    // All running funds have the same rate, as one with another rate ends the earlier ones.
    let remainingCost = multiply(cost, runningFunds[0]?.rate ?? 0n);
    for (const fund of runningFunds) {
      const payment = minOf(remainingCost, fund.left);
      if (!payment) return;
      ledger.move(fundAccountOf(userId), position.owner, trialCoin, payment, 'trial', fund.id);
      fund.left -= payment;
      remainingCost -= payment;
      addEvent(fund, type, payment, position);
    }
  });

  return {
    of: (userId: string) => funds.filter((fund) => fund.userId === userId),
    leftOf: (userId: string): Money => sumOf(runningOf(userId), ({ left }) => left),
    /** Whether `grant` with this rate would end other funds, as funds with different rates can't be combined. */
    hasOtherRate: (userId: string, rate: Money) => runningOf(userId).some((fund) => fund.rate !== rate),
    /** Gives the user a fund. Ends those with another rate. */
    grant: (userId: string, amount: Money, rate: Money): TrialFund => {
      for (const fund of runningOf(userId)) if (fund.rate !== rate) takeBack(fund);
      const [id, time] = [createId(), events.now()];
      const details = { id, userId, amount, rate, time, endTime: time + lifetime };
      const fund: TrialFund = { ...details, left: amount, isTakenBack: false, events: [] };
      ledger.move(houseAccount, fundAccountOf(userId), trialCoin, amount, 'trial', id);
      addEvent(fund, 'trial_distribution', amount);
      funds.push(fund);
      events.at(fund.endTime, () => takeBack(fund));
      return fund;
    },
  };
};
