// Simulates the endpoints for signed on-chain operations.

import { consumeTransaction } from '../../account/passedTransactions';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import type { JsonObject } from '../../market/wire';
import { rejectChangedDetails } from '../../wallet/transactions';
import { feesToWire, type Gas } from '../chain/blocks';
import { routerAddress } from '../money/quotes';
import { fromUnits } from '../money/units';
import { eth, requireToken } from '../tokens';
import type { Sender } from './operations';

const gasOf = ({ base_fee, priority_fee, gas_limit = '0' }: JsonObject): Gas => ({
  base: BigInt(String(base_fee)),
  priority: BigInt(String(priority_fee)),
  limit: BigInt(String(gas_limit)),
});

/** Client ids can only be used once. After a lost response, the app finds the transaction in the history. */
const senderOf = ({ exchange: { onchain }, userId, body }: RequestContext): Sender => {
  const clientId = String(body.client_order_id);
  if (onchain.historyOf(userId).some((transaction) => transaction.clientId === clientId))
    throw new RejectedRequestError(40010500, 'this id has been used');
  return { userId, clientId, gas: gasOf(body) };
};

type Usage = 'trelm_swap' | 'trelm_approve' | 'trelm_transfer';

/** Requires a verification of exactly this request. */
const consumeExactVerification = ({ world, account, body }: RequestContext, usage: Usage) => {
  const { txn_id, ...details } = body;
  rejectChangedDetails(world, txn_id, account, details);
  consumeTransaction(world, txn_id, account, usage);
};

const requireRouter = (address: unknown) => {
  if (String(address).toLowerCase() !== routerAddress)
    throw new RejectedRequestError(40010200, 'unknown contract');
};

/** Operations that create a transaction. The response contains its id. */
const changes: Record<string, (context: RequestContext) => { id: string }> = {
  swap: (context) => {
    const { exchange, body } = context;
    const sender = senderOf(context);
    const [token, bought] = [requireToken(body.in_token), requireToken(body.out_token)];
    // Swaps of ETH need no approval, so they don't have to contain the router's address.
    if (token !== eth || body.contract_address !== undefined) requireRouter(body.contract_address);
    consumeExactVerification(context, 'trelm_swap');
    return exchange.onchain.swap(sender, {
      token,
      amount: fromUnits(token, body.in_amount),
      bought,
      minAmount: fromUnits(bought, body.min_out_amount),
    });
  },
  approve: (context) => {
    const { exchange, body } = context;
    const [sender, token] = [senderOf(context), requireToken(body.token_address)];
    requireRouter(body.spender_address);
    consumeExactVerification(context, 'trelm_approve');
    // Allowances stay in the token's smallest unit.
    return exchange.onchain.approve(sender, token, BigInt(String(body.amount)), routerAddress);
  },
  transfer: (context) => {
    const { exchange, body } = context;
    const [sender, token] = [senderOf(context), requireToken(body.token_address)];
    const amount = fromUnits(token, body.amount);
    // Transfers to the user's own exchange account need no verification.
    if (body.to_type === 'velkor_deposit') return exchange.onchain.toExchange(sender, token, amount);
    consumeExactVerification(context, 'trelm_transfer');
    return exchange.onchain.transfer(sender, token, amount, String(body.to_address).toLowerCase());
  },
};

const replaceTransaction =
  (isCancel: boolean) =>
  ({ exchange, userId, body }: RequestContext) =>
    feesToWire(exchange.onchain.replace(userId, body.tx_id, gasOf(body), isCancel));

/** Operations that are signed with the user's trading secret. */
export const signedChanges: Record<string, (context: RequestContext) => unknown> = {
  ...Object.fromEntries(
    Object.entries(changes).map(([name, change]) => [
      name,
      (context: RequestContext) => ({ tx_id: change(context).id }),
    ]),
  ),
  accelerate_tx: replaceTransaction(false),
  cancel_tx: replaceTransaction(true),
};
