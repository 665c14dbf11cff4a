/*
 * Turns a confirmed request into a red packet. The request passes through a chain of checks on the
 * sender, the fields and the limits, each of which ends it with a thrown Refusal; then its total
 * is split into shares, and the exchange's packets move the coins and draw the token that goes
 * back to the caller.
 */
import { spendTransaction } from '../account/passedTransactions';
import { Refusal } from '../account/Refusal';
import { day } from '../core/spans';
import { dollarsOf } from '../exchange/core';
import { cut, type Money, readMoney, times } from '../exchange/money';
import type { Asked } from '../exchange/services/authenticatedRoute';
import { isMeme, spotCoins } from '../market/coins';
import type { Item } from '../market/wire';
import { kycOf } from '../user/kycService';
import { checkConfirmed } from '../wallet/transactions';
import { standingOf } from '../wallet/walletUsers';
import { ownerOfCode } from './codeOwner';
import { limitsOf, senderLimitOf } from './packetLimits';
import type { PacketRequest } from './packets';
import { decimals, equalShares, randomShares } from './shares';

const [mostShares, longest] = [10_000, 50 * day];

const wrong = (what: string) => new Refusal(-3002, `red packet: ${what}`);

const isSendable = (coin: string) =>
  coin === 'USDT' ||
  spotCoins.some(
    ({ name, tags }) => name === coin && !tags.includes('leveraged_tokens') && !isMeme({ coin }),
  );

const checkSender = ({ world, userId }: Asked) => {
  const { isBanned, restriction } = standingOf(world, userId);
  // This check comes first, so a restricted account that also lacks identity level 1 gets
  // 40301006, not 40301002.
  if (isBanned || restriction) throw new Refusal(40301006, 'red packets are not for this account');
  if (kycOf(world, userId).kycLevel < 1) throw new Refusal(40301002, 'identity level 1 is missing');
};

const sharesOf = (
  coin: string,
  total: Money,
  count: number,
  type: PacketRequest['type'],
): readonly Money[] => {
  const { least, most } = limitsOf(coin);
  // `least` counts for each share, `most` for the whole packet. With a least of 2 and 5 shares, a
  // total of 9 is refused, since 9 < 10. This also keeps the part that randomShares hands out by
  // luck from being negative.
  if (total < least * BigInt(count) || total > most)
    throw new Refusal(40301003, 'this amount is outside the limits');
  const shares = type === 'random' ? randomShares(total, count, least) : equalShares(total, count);
  // Only equal shares can be undefined: 1 coin for 3 users never comes out even, while 1 for 4
  // gives 0.25 each.
  if (!shares) throw wrong('the total is not as much for each');
  return shares;
};

const requestOf = (asked: Asked, said: Item): PacketRequest => {
  const { world, exchange, userId } = asked;
  checkSender(asked);
  const [coin, count, period] = [String(said.coin), Number(said.total_count), Number(said.expiration_period)];
  const [total, type, code] = [
    readMoney(said.total_amount),
    said.gift_box_type,
    String(said.invitation_code ?? ''),
  ];
  if (!isSendable(coin)) throw new Refusal(40301007, `${coin} can't be sent`);
  // An amount with more than 8 decimals is refused rather than rounded, so that the packet holds
  // exactly what was confirmed.
  if (total === undefined || total <= 0n || total !== cut(total, decimals)) throw wrong('total_amount');
  if (!Number.isInteger(count) || count < 1 || count > mostShares) throw wrong('total_count');
  if (type !== 'certain' && type !== 'random') throw wrong('gift_box_type');
  // The range is negated so that NaN, from a missing or unreadable period, is refused too: NaN
  // fails each comparison. The remainder then rules out parts of days, such as 1.5 days.
  if (!(period >= day && period <= longest) || period % day) throw wrong('expiration_period');
  if (code) ownerOfCode(world, code);
  const shares = sharesOf(coin, total, count, type);
  const { left, wire } = senderLimitOf(world, exchange, userId);
  // The daily limit is in USDT: 0.5 of a coin worth 2,000 USDT uses 1,000 of it. Using up exactly
  // what is left is allowed.
  if (times(dollarsOf(exchange, coin), total) > left)
    throw new Refusal(40301004, `only ${wire.day_left} USDT are left today`, wire);
  return {
    senderId: userId,
    coin,
    type,
    shares,
    period,
    wishing: String(said.wishing ?? ''),
    invitationCode: code,
    clientId: typeof said.client_order_id === 'string' ? said.client_order_id : undefined,
  };
};

/** Gives coins away: exactly what the user has confirmed, and once, however often it is asked for. */
export const sendPacket = (asked: Asked) => {
  const { world, exchange, account, userId, body } = asked;
  const { txn_id, bzdata: _device, ...said } = body;
  // Without an order id of the client, the transaction id tells repeated requests apart from new
  // ones.
  return exchange.once(userId, body.client_order_id ?? txn_id, said, () => {
    checkConfirmed(world, txn_id, account, said);
    const request = requestOf(asked, said);
    // Must stay after requestOf, or a refused request would use up its confirmation, and before
    // the coins move.
    spendTransaction(world, txn_id, account, 'gift_box_send');
    return { gift_box_token: exchange.packets.send(request).token };
  });
};
