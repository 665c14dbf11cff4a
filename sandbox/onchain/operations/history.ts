import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { transactionToWire } from '../chain/transactions';
import { pageAfterCursor } from '../cursorPages';

type Answer = (context: RequestContext) => unknown;

const history: Answer = ({ exchange: { onchain }, userId, query, origin }) => {
  const all = onchain
    .historyOf(userId)
    .filter((one) => query.include_pending === 'true' || !onchain.isWaiting(one));
  const { page, next } = pageAfterCursor(all, query);
  return { history: page.map((one) => transactionToWire(one, origin)), next };
};

const historyDetail: Answer = ({ exchange: { onchain }, userId, query, origin }) => {
  const { tx_id, client_order_id } = query;
  const found = onchain
    .historyOf(userId)
    .find(({ id, clientId }) =>
      tx_id ? id === tx_id : clientId !== undefined && clientId === client_order_id,
    );
  if (!found) throw new RejectedRequestError(40011100, 'no such transaction');
  return transactionToWire(found, origin);
};

export const historyReads: Record<string, Answer> = { history, history_detail: historyDetail };
