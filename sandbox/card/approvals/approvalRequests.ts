// Simulates the card issuers' endpoints for payment approvals.

import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import type { Issuer } from '../cards/cards';
import { recordPage } from '../recordPage';
import { approvalsOf, approvalToWire, decide, findApproval, pendingCountOf } from './approvals';

// An approval is the user's decision about a card payment, which waits for it. `issuer` limits a request to the issuer's cards.

export const approvalListOf = ({ world, exchange, userId, query }: RequestContext, issuer: Issuer) =>
  recordPage(approvalsOf(world, exchange.cards.find(userId, query.card_id, issuer)), query, approvalToWire);

const find = ({ world, exchange, userId }: RequestContext, issuer: Issuer, id: unknown) =>
  findApproval(world, exchange.cards.usableBy(userId, issuer), id);

export const approvalDetailOf = (context: RequestContext, issuer: Issuer) =>
  approvalToWire(find(context, issuer, context.query.id));

/** Returns the actual status, which an earlier decision may have set. */
export const decideApproval = (context: RequestContext, issuer: Issuer) => {
  const { id, status } = context.body;
  return approvalToWire(decide(find(context, issuer, id), status === 'PASS' ? 'PASS' : 'REJECT'));
};

export const readPendingCount = ({ world, exchange, userId, query }: RequestContext, issuer: Issuer) => ({
  count: pendingCountOf(world, exchange.cards.find(userId, query.card_id, issuer)),
});

export const listPendingCounts = ({ world, exchange, userId }: RequestContext, issuer: Issuer) => ({
  list: exchange.cards
    .usableBy(userId, issuer)
    .map((card) => ({ card_id: card.id, count: pendingCountOf(world, card) })),
});
