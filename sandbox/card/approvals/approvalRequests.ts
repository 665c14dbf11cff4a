import type { Asked } from '../../exchange/services/authenticatedRoute';
import type { Issuer } from '../cards/cards';
import { recordPage } from '../recordPage';
import { approvalsOf, approvalToWire, decide, findApproval, pendingCountOf } from './approvals';

export const approvalListOf = ({ world, exchange, userId, query }: Asked, issuer: Issuer) =>
  recordPage(approvalsOf(world, exchange.cards.find(userId, query.card_id, issuer)), query, approvalToWire);

const find = ({ world, exchange, userId }: Asked, issuer: Issuer, id: unknown) =>
  findApproval(world, exchange.cards.usableBy(userId, issuer), id);

export const approvalDetailOf = (asked: Asked, issuer: Issuer) =>
  approvalToWire(find(asked, issuer, asked.query.id));

/** The answer tells how the request has ended, which may be by another decision. */
export const decideApproval = (asked: Asked, issuer: Issuer) => {
  const { id, status } = asked.body;
  return approvalToWire(decide(find(asked, issuer, id), status === 'PASS' ? 'PASS' : 'REJECT'));
};

export const pendingOf = ({ world, exchange, userId, query }: Asked, issuer: Issuer) => ({
  count: pendingCountOf(world, exchange.cards.find(userId, query.card_id, issuer)),
});

export const pendingOfAll = ({ world, exchange, userId }: Asked, issuer: Issuer) => ({
  list: exchange.cards
    .usableBy(userId, issuer)
    .map((card) => ({ card_id: card.id, count: pendingCountOf(world, card) })),
});
