import { spendTransaction, type Usage } from '../account/passedTransactions';
import type { Asked } from '../exchange/services/authenticatedRoute';
import type { Item } from '../market/wire';
import { checkConfirmed } from '../wallet/transactions';

/** Takes the proof for exactly what is sent, but for the ids of the proof and of the change. */
export const spendProof = ({ world, account, body }: Asked, usage: Usage, sent: Item = body) => {
  const { txn_id, client_order_id: _own, ...said } = sent;
  checkConfirmed(world, txn_id, account, said);
  spendTransaction(world, txn_id, account, usage);
};
