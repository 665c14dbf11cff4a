/**
 * After a lost response, the app searches the server's records for a proof that the change took effect. This is what counts as one.
 * For orders and transfers, only their own record does: another device, a stop order or a liquidation can change the same position
 * or balance.
 */
type Proof =
  /** The order, position or bot that it creates. */
  | 'order'
  /** The record of the transfer. */
  | 'transfer'
  /** A new entry in a list. Another device can delete it. */
  | 'entry'
  /** A new entry in a history. It stays. */
  | 'history'
  /** The new state: a name, a leverage, a cancelled order. It makes no difference who caused it. */
  | 'state'
  /**
   * Only the response: no record distinguishes it from changes by others. The user is told that the result is unknown, and
   * decides whether to send it again. Records can still show that nothing has happened.
   */
  | 'response'
  /** Like `response`, but the server has no records at all. */
  | 'unrecorded';

/** All kinds of changes, by area. Search for a kind to find the function that sends it; some names are composed there. */
const proofs = {
  'account.nickname': 'state',

  'bot.append': 'state',
  'bot.basket': 'state',
  'bot.cardFields': 'unrecorded',
  /** The bot's history lists all requests of `changeBot`. */
  'bot.change': 'history',
  'bot.close': 'state',
  'bot.create': 'order',
  'bot.dissolveGroup': 'state',
  'bot.extract': 'state',
  'bot.riskPlan': 'state',
  'bot.group': 'state',
  'bot.moderate': 'state',
  'bot.publish': 'state',
  'bot.report': 'unrecorded',
  /** A comment on a published bot. */
  'bot.say': 'entry',
  'bot.set': 'state',

  'card.changeDelivery': 'state',
  /** Approves or rejects a payment. */
  'card.decide': 'state',
  'card.moveIn': 'transfer',
  'card.moveOut': 'transfer',
  'card.order': 'order',
  'card.redeem': 'state',
  'card.setAddress': 'state',
  'card.setAutoTransfer': 'state',
  'card.setLimits': 'state',
  'card.setStatus': 'state',
  'card.setVerifyMethod': 'state',
  'card.setVoucher': 'state',

  'community.alert': 'state',
  'community.comment': 'entry',
  'community.delete': 'state',
  'community.follow': 'state',
  'community.notify': 'state',
  'community.profile': 'state',
  'community.subscribe': 'state',
  'community.unfollow': 'state',
  'community.write': 'entry',

  'earn.adjustDualBot': 'state',
  /** Its records contain no request id. */
  'earn.borrow': 'response',
  'earn.cancelDual': 'state',
  'earn.claim': 'history',
  'earn.collectDual': 'state',
  'earn.coupon': 'state',
  'earn.endDualBot': 'state',
  'earn.endLoan': 'state',
  'earn.invest': 'history',
  'earn.investDual': 'order',
  /** Its records contain neither a request id nor a direction. */
  'earn.manage': 'response',
  'earn.redeem': 'history',
  'earn.redeemDual': 'state',
  'earn.redeemDualBot': 'state',
  'earn.repeat': 'state',
  'earn.startDualBot': 'order',
  /** Another device can cancel it until the current round ends. */
  'earn.transferDualBot': 'entry',

  'futures.applyForTrial': 'state',
  'futures.applyForVirtual': 'state',
  'futures.cancel': 'state',
  'futures.cancelAll': 'state',
  'futures.cancelOneClick': 'state',
  'futures.cancelPartExit': 'state',
  'futures.cancelTrend': 'state',
  'futures.cancelTrigger': 'state',
  /** Closing a manual position places an order. A one-click position is itself an order, whose state changes. */
  'futures.close': 'order',
  'futures.closeOneClick': 'state',
  'futures.create': 'order',
  'futures.createSplit': 'order',
  'futures.createTrigger': 'order',
  'futures.edit': 'order',
  'futures.editTrigger': 'order',
  'futures.exits': 'order',
  'futures.exitsOneClick': 'state',
  'futures.leverage': 'state',
  'futures.lowerOneClick': 'response',
  /** The history lists margin transfers, but not which device has requested them. */
  'futures.margin': 'response',
  'futures.marginMode': 'state',
  'futures.marginOneClick': 'response',
  'futures.openAccount': 'state',
  'futures.openOneClick': 'order',
  'futures.openReversed': 'order',
  'futures.partExit': 'state',
  'futures.positionMode': 'state',
  'futures.raiseOneClick': 'response',
  'futures.redeemCoupon': 'state',
  'futures.reverse': 'order',
  /** Proven by the new position. No record shows who closed the old one. */
  'futures.reverseOneClick': 'order',
  'futures.reverseOneClickEnd': 'response',
  'futures.slippage': 'state',

  'home.collectCoupon': 'state',
  'home.shortcuts': 'state',

  'market.forget': 'state',
  'market.remind': 'entry',

  'onchain.claim': 'state',
  'onchain.follow': 'state',
  'onchain.manage': 'state',
  'onchain.operate': 'transfer',

  'rewards.changeCode': 'state',
  'rewards.collect': 'state',
  'rewards.createCode': 'entry',
  'rewards.openPacket': 'state',
  'rewards.register': 'state',
  'rewards.sendPacket': 'transfer',

  'spot.cancel': 'state',
  'spot.cancelOneClick': 'state',
  'spot.cancelStopLimit': 'state',
  'spot.create': 'order',
  'spot.createOneClick': 'order',
  'spot.createStopLimit': 'order',
  'spot.edit': 'order',
  'spot.quickTrade': 'order',
  'spot.sellLater': 'order',
  'spot.slippage': 'state',

  /** Announces a bank transfer, which the user sends afterwards. */
  'wallet.announce': 'transfer',
  'wallet.applyForBank': 'history',
  'wallet.billing': 'state',
  'wallet.cancelWithdrawal': 'state',
  'wallet.convert': 'order',
  'wallet.convertSmall': 'order',
  'wallet.costPrice': 'history',
  'wallet.forgetCard': 'state',
  'wallet.move': 'transfer',
  'wallet.pay': 'transfer',
  'wallet.release': 'state',
  'wallet.sell': 'order',
  'wallet.withdraw': 'transfer',
} as const satisfies Record<string, Proof>;

export type ChangeKind = keyof typeof proofs;
/** A kind, or a kind with a suffix that tells similar changes of the same thing apart: `bot.create/grid_v5`. */
export type ChangeVariant = ChangeKind | `${ChangeKind}/${string}`;

const proofByKind = new Map<string, Proof>(Object.entries(proofs));

const proofOf = (kind: string) => proofByKind.get(kind.replace(/\/.*/, ''));

/** Whether records can prove that a change succeeded. */
export const isKindProvable = (kind: ChangeVariant): boolean => {
  const proof = proofOf(kind);
  return proof !== 'response' && proof !== 'unrecorded';
};
/**
 * Whether another device can undo the change without a trace: delete the new entry, or take back added margin. This matters if the
 * user repeats the change after a lost response. The server then only repeats its first response, even if the change was undone
 * since, so the app also checks in the records that the effect is still there. False for `unrecorded`, where it can't check.
 */
export const isKindReversible = (kind: ChangeVariant): boolean => {
  const proof = proofOf(kind);
  return proof === 'entry' || proof === 'response';
};
/** Whether the change sets a state. Sending it twice does no harm, and others can replace it. */
export const isStateKind = (kind: ChangeVariant): boolean => proofOf(kind) === 'state';
/** False for changes stored by older versions of the app, under other names. */
export const isKnownKind = (kind: string): boolean => proofOf(kind) !== undefined;
