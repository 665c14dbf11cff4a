// Simulates how card issuers check the verification of a request.

import { consumeTransaction, type Usage } from '../account/passedTransactions';
import type { RequestContext } from '../exchange/services/authenticatedRoute';
import type { JsonObject } from '../market/wire';
import { rejectChangedDetails } from '../wallet/transactions';

/**
 * Uses up the verification of a request. Rejects requests without a completed one, and those with other content: only their
 * transaction id and client order id may differ. `sentContent`: the verified fields, by default the whole body.
 */
export const consumeVerification = (
  { world, account, body }: RequestContext,
  usage: Usage,
  sentContent: JsonObject = body,
) => {
  const { txn_id, client_order_id: _clientId, ...details } = sentContent;
  rejectChangedDetails(world, txn_id, account, details);
  consumeTransaction(world, txn_id, account, usage);
};
