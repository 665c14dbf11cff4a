// Simulates the endpoint that sends red packets.

import { kycOf } from '../../account/kycService';
import { consumeTransaction } from '../../account/passedTransactions';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day } from '../../core/spans';
import { usdPriceOf } from '../../exchange/core';
import { type Money, multiply, parseMoney, roundDown } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { memeCoins, spotCoins } from '../../market/coins';
import type { JsonObject } from '../../market/wire';
import { rejectChangedDetails } from '../../wallet/transactions';
import { walletRestrictionsOf } from '../../wallet/walletUsers';
import { addressBookOf } from '../../wallet/withdrawal/addressBook';
import { ownerOfCode } from './codeOwner';
import { limitsOf, senderLimitOf } from './packetLimits';
import type { PacketRequest } from './packets';
import { decimals, equalShares, randomShares } from './shares';

const [maxShares, maxPeriod] = [10_000, 50 * day];

const invalidField = (field: string) => new RejectedRequestError(-3002, `red packet: ${field}`);

/** All coins except leveraged tokens. */
const isSendable = (coin: string) =>
  coin === 'USDT' ||
  [...spotCoins, ...memeCoins].some(({ name, tags }) => name === coin && !tags.includes('leveraged_tokens'));

const checkSender = ({ world, userId }: RequestContext) => {
  const { isBanned, restriction } = walletRestrictionsOf(world, userId);
  if (isBanned || restriction)
    throw new RejectedRequestError(40301006, 'red packets are not for this account');
  // With this setting, withdrawals only go to addresses that the user trusts. Packets would bypass it, as anybody can open them.
  if (addressBookOf(world, userId).is_white_list_on)
    throw new RejectedRequestError(-3007, 'only trusted addresses are allowed');
  if (kycOf(world, userId).kycLevel < 1)
    throw new RejectedRequestError(40301002, 'identity level 1 is missing');
};

const sharesOf = (
  coin: string,
  total: Money,
  count: number,
  type: PacketRequest['type'],
): readonly Money[] => {
  // `least` applies to each share, `most` to the whole packet.
  const { least, most } = limitsOf(coin);
  if (total < least * BigInt(count) || total > most)
    throw new RejectedRequestError(40301003, 'this amount is outside the limits');
  const shares = type === 'random' ? randomShares(total, count, least) : equalShares(total, count);
  // Equal shares are only possible if the total can be divided evenly.
  if (!shares) throw invalidField('the total is not as much for each');
  return shares;
};

const requestOf = (context: RequestContext, details: JsonObject): PacketRequest => {
  const { world, exchange, userId } = context;
  checkSender(context);
  const [coin, count, period] = [
    String(details.coin),
    Number(details.total_count),
    Number(details.expiration_period),
  ];
  const [total, type, code] = [
    parseMoney(details.total_amount),
    details.gift_box_type,
    String(details.invitation_code ?? ''),
  ];
  if (!isSendable(coin)) throw new RejectedRequestError(40301007, `${coin} can't be sent`);
  if (total === undefined || total <= 0n || total !== roundDown(total, decimals))
    throw invalidField('total_amount');
  if (!Number.isInteger(count) || count < 1 || count > maxShares) throw invalidField('total_count');
  if (type !== 'certain' && type !== 'random') throw invalidField('gift_box_type');
  if (!(period >= day && period <= maxPeriod) || period % day) throw invalidField('expiration_period');
  // Rejects unknown codes.
  if (code) ownerOfCode(world, code);
  const shares = sharesOf(coin, total, count, type);
  // `left` is the remaining limit in dollars, `wire` all limits in the format of responses.
  const { left, wire } = senderLimitOf(world, exchange, userId);
  if (multiply(usdPriceOf(exchange, coin), total) > left)
    throw new RejectedRequestError(40301004, `only ${wire.day_left} USDT are left today`, wire);
  return {
    senderId: userId,
    coin,
    type,
    shares,
    period,
    wishing: String(details.wishing ?? ''),
    invitationCode: code,
    clientId: typeof details.client_order_id === 'string' ? details.client_order_id : undefined,
  };
};

/** Sends a packet exactly as the user has verified it. Repeated requests send it only once. */
export const sendPacket = (context: RequestContext) => {
  const { world, exchange, account, userId, body } = context;
  // The user has verified all fields except `txn_id`, the verification's id, and `bzdata`, the device data for risk checks.
  const { txn_id, bzdata: _device, ...details } = body;
  return exchange.once(userId, body.client_order_id ?? txn_id, details, () => {
    // Fails if the fields differ from those that the user was asked to verify.
    rejectChangedDetails(world, txn_id, account, details);
    const request = requestOf(context, details);
    // Fails if the user hasn't completed the verification, or if it was already used.
    consumeTransaction(world, txn_id, account, 'gift_box_send');
    return { gift_box_token: exchange.packets.send(request).token };
  });
};
