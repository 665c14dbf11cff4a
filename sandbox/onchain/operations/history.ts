// Simulates the endpoints for the history of an on-chain wallet.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { transactionToWire } from '../chain/transactions';
import { pageAfterCursor } from '../cursorPages';

type Handler = (context: RequestContext) => unknown;

const history: Handler = ({ exchange: { onchain }, userId, query, origin }) => {
  const all = onchain
    .historyOf(userId)
    .filter((transaction) => query.include_pending === 'true' || !onchain.isWaiting(transaction));
  const { page, next } = pageAfterCursor(all, query);
  return { history: page.map((transaction) => transactionToWire(transaction, origin)), next };
};

/** Finds a transaction by its id, or by the id that the app sent with the request, as after a lost response. */
const historyDetail: Handler = ({ exchange: { onchain }, userId, query, origin }) => {
  const { tx_id, client_order_id } = query;
  const transaction = onchain
    .historyOf(userId)
    .find(({ id, clientId }) =>
      tx_id ? id === tx_id : clientId !== undefined && clientId === client_order_id,
    );
  if (!transaction) throw new RejectedRequestError(40011100, 'no such transaction');
  return transactionToWire(transaction, origin);
};

/** By the last part of their path. */
export const historyReads: Record<string, Handler> = { history, history_detail: historyDetail };
