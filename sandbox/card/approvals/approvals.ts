// Simulates how card issuers ask users to approve payments.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { minute } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { formatMoney, type Money } from '../../exchange/money';
import type { Card } from '../cards/cards';
import { costsOf, totalOf } from '../shops/payments';

export type Decision = 'PASS' | 'REJECT';

interface Payment {
  merchant: string;
  amount: Money;
  currency: string;
}
/**
 * Starts as PENDING and ends once, by a decision or by the time limit. Ended approvals stay in the
 * list.
 */
interface Approval extends Payment {
  id: string;
  card: Card;
  status: 'PENDING' | Decision | 'TIMEOUT';
  createTime: number;
  expireTime: number;
  /**
   * Called once, when the approval ends: with true for PASS, with false for REJECT and TIMEOUT.
   */
  onEnd: (isApproved: boolean) => void;
}

/** Time limit for the user's decision. */
const decisionTime = 5 * minute;
const approvalsIn = oncePerWorld((): Approval[] => []);

/** Ends a pending approval. Later decisions change nothing. */
const endApproval = (approval: Approval, status: Decision | 'TIMEOUT') => {
  // The timer of askForApproval isn't cancelled by a decision, so it arrives here later and must
  // change nothing. Without this line, a payment approved in time would turn to TIMEOUT, and onEnd
  // would run twice.
  if (approval.status !== 'PENDING') return;
  // Set before onEnd runs, so a further decision made from within it is ignored.
  approval.status = status;
  approval.onEnd(status === 'PASS');
};

/** Asks the card's users to approve a payment. Without a decision in time, it counts as rejected. */
export const askForApproval = (
  world: World,
  { events, createId }: Pick<ExchangeCore, 'events' | 'createId'>,
  card: Card,
  payment: Payment,
  onEnd: Approval['onEnd'],
): string => {
  const createTime = events.now();
  const approval: Approval = {
    ...payment,
    id: createId(),
    card,
    status: 'PENDING',
    createTime,
    expireTime: createTime + decisionTime,
    onEnd,
  };
  approvalsIn(world).push(approval);
  events.at(approval.expireTime, () => endApproval(approval, 'TIMEOUT'));
  return approval.id;
};

/** The newest first. */
export const approvalsOf = (world: World, card: Card): Approval[] =>
  approvalsIn(world)
    .filter((approval) => approval.card === card)
    .toReversed();

export const pendingCountOf = (world: World, card: Card): number =>
  approvalsOf(world, card).filter(({ status }) => status === 'PENDING').length;

/** Finds an approval of the given cards. */
export const findApproval = (world: World, cards: readonly Card[], id: unknown): Approval => {
  // Searching only the given cards hides approvals of other users and issuers: their ids fail like
  // unknown ones.
  const approval = approvalsIn(world).find(
    (candidate) => candidate.id === String(id) && cards.includes(candidate.card),
  );
  if (!approval) throw new RejectedRequestError(-1, 'unknown request');
  return approval;
};

/**
 * Returns the approval as it stands, not as decided: REJECT after PASS gives PASS.
 */
export const decide = (approval: Approval, decision: Decision): Approval => {
  endApproval(approval, decision);
  return approval;
};

/**
 * The cost isn't stored but worked out from the payment at each reading. Of the card number, the
 * last four digits are sent.
 */
export const approvalToWire = (approval: Approval) => ({
  id: approval.id,
  card_id: approval.card.id,
  card_number: approval.card.number.slice(-4),
  status: approval.status,
  merchant_name: approval.merchant,
  amount: formatMoney(approval.amount),
  currency: approval.currency,
  cost: formatMoney(totalOf(costsOf(approval))),
  create_at: approval.createTime,
  expire_at: approval.expireTime,
});
