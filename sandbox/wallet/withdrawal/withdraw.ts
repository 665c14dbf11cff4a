// Simulates the endpoint that withdraws coins.

import { accountWithUid } from '../../account/accounts';
import { consumeTransaction } from '../../account/passedTransactions';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { World } from '../../core/service';
import { usdPriceOf } from '../../exchange/core';
import type { Exchange } from '../../exchange/exchange';
import { money, multiply, parseMoney, roundDown } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import type { JsonObject } from '../../market/wire';
import { type ChainCoin, chainCoinOf } from '../chainCoins';
import type { WithdrawalRequest } from '../movements';
import { rejectChangedDetails } from '../transactions';
import { depositAddressOf, ownerOf, walletRestrictionsOf } from '../walletUsers';
import { addressBookOf } from './addressBook';
import { quotaOf } from './quotas';
import { checkBeneficiary, travelRuleThreshold } from './travelRule';

/** The app has a text for each code, in `walletErrors.ts`. -3002 stands for an invalid parameter. */
const walletError = (message: string, code = -3002) => new RejectedRequestError(code, message);

/** The coin and chain to withdraw, by a code such as "USDT_TRC20". */
const entryOf = (code: unknown): ChainCoin => {
  const entry = chainCoinOf(code);
  if (!entry) throw walletError('TAPI_WALLET_PARAMETER_ERROR: unknown coin');
  if (!entry.canWithdraw) throw walletError('TAPI_WALLET_WITHDRAW_CLOSED', -3003);
  return entry;
};

/** Receiver of a withdrawal: another user, by user id or by one of their addresses, or an external address. */
const receiverOf = (world: World, userId: string, entry: ChainCoin, request: JsonObject) => {
  if (request.uid !== undefined) {
    const receiver = accountWithUid(world, request.uid);
    if (!receiver || receiver.userId === userId) throw walletError('TAPI_WALLET_RECEIVER_INVALID', -3004);
    // `isNamed`: sent to a user id, which is free.
    return { ...depositAddressOf(entry, receiver.userId), receiver: receiver.userId, isNamed: true };
  }
  const [address, tag] = [request.address, request.tag].map((text) => String(text ?? ''));
  if (!address || !new RegExp(entry.chain.pattern).test(address))
    throw walletError('TAPI_WALLET_ADDRESS_INVALID', -3010);
  const receiver = ownerOf(world, entry, address, tag ?? '')?.userId;
  if (receiver === userId) throw walletError('TAPI_WALLET_RECEIVER_INVALID', -3004);
  return { address, tag: tag ?? '', receiver };
};

const validateAmount = (
  world: World,
  exchange: Exchange,
  userId: string,
  entry: ChainCoin,
  value: unknown,
) => {
  const amount = typeof value === 'string' ? parseMoney(value) : undefined;
  if (amount === undefined || amount <= 0n || amount !== roundDown(amount, entry.decimals))
    throw walletError('TAPI_WALLET_PARAMETER_ERROR: amount');
  if (amount < money(entry.minWithdrawal)) throw walletError('TAPI_WALLET_AMOUNT_TOO_SMALL', -3005);
  // In dollars, as are the limits: `once` for a single withdrawal, `remain` for the rest of the day.
  const worth = multiply(usdPriceOf(exchange, entry.coin), amount);
  const { once, remain } = quotaOf(world, exchange, userId);
  if (worth > once || worth > remain) throw walletError('TAPI_WALLET_QUOTA_EXCEEDED', -3006);
  return { amount, worth };
};

const requestOf = ({ world, exchange, userId }: RequestContext, request: JsonObject): WithdrawalRequest => {
  const restrictions = walletRestrictionsOf(world, userId);
  if (restrictions.isBanned || restrictions.restriction)
    throw new RejectedRequestError(4031400, 'withdrawals are not allowed');
  const entry = entryOf(request.code);
  const { receiver, ...target } = receiverOf(world, userId, entry, request);
  const { amount, worth } = validateAmount(world, exchange, userId, entry, request.amount);
  const addressBook = addressBookOf(world, userId);
  // Address books call the tag of a withdrawal `memo`. Their own `tag` is the user's name for the address.
  const isTrusted = addressBook.list.some(
    (candidate) =>
      candidate.is_white && candidate.address === target.address && candidate.memo === target.tag,
  );
  if (addressBook.is_white_list_on && !isTrusted) throw walletError('TAPI_WALLET_ADDRESS_NOT_WHITE', -3007);
  const isToOwnWallet = target.address.toLowerCase() === exchange.onchain.walletOf(userId);
  if (restrictions.hasTravelRule && !receiver && !isToOwnWallet && worth >= travelRuleThreshold)
    // The receiver's exchange. Only withdrawals name it `beneficiary_exchange`, other requests for this check `exchange`.
    checkBeneficiary({ ...request, exchange: request.beneficiary_exchange });
  return {
    userId,
    entry,
    amount,
    ...target,
    receiver,
    note: String(request.note ?? ''),
    clientId: typeof request.client_order_id === 'string' ? request.client_order_id : undefined,
  };
};

/** Executes a withdrawal once. The request must match the verified details. */
export const withdraw = (context: RequestContext) => {
  const { world, exchange, account, userId, body } = context;
  // The user has verified all fields except `txn_id`, the verification's id, and `bzdata`, the device data for risk checks.
  const { txn_id, bzdata: _device, ...details } = body;
  return exchange.once(userId, body.client_order_id ?? txn_id, details, () => {
    rejectChangedDetails(world, txn_id, account, details);
    const request = requestOf(context, details);
    consumeTransaction(world, txn_id, account, 'withdraw');
    // Sandbox switches can determine the result of the next withdrawal.
    const restrictions = walletRestrictionsOf(world, userId);
    const { end: outcome, reason } = restrictions.nextOutcome ?? {};
    const { id } = exchange.movements.withdraw(request, outcome, reason);
    restrictions.nextOutcome = undefined;
    return { id, code: details.code, address: request.address, amount: details.amount, status: 'pending' };
  });
};
