import { spendTransaction, type Usage } from '../account/passedTransactions';
import type { Asked } from '../exchange/services/authenticatedRoute';
import type { Item } from '../market/wire';
import { checkConfirmed } from '../wallet/transactions';

/** Uses up the verification of a request. Only its transaction id and client order id may differ from the verified content. */
export const spendProof = ({ world, account, body }: Asked, usage: Usage, sent: Item = body) => {
  const { txn_id, client_order_id: _clientId, ...details } = sent;
  checkConfirmed(world, txn_id, account, details);
  spendTransaction(world, txn_id, account, usage);
};
