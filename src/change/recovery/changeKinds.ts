/**
 * After a lost response, the app searches the server's records for a proof that the change took effect. This is what counts as one.
 * For orders and transfers, only their own record does: another device, a stop order or a liquidation can change the same position
 * or balance.
 */
export type Proof =
  /** The record that it creates, such as an order, a transfer or an entry in a history. It stays. */
  | 'record'
  /** The record that it creates, such as a comment. Another device can delete it. */
  | 'deletableRecord'
  /** The new state: a name, a leverage, a cancelled order. Whoever has caused it, sending the change twice does no harm. */
  | 'state'
  /**
   * Records can only prove that the change has failed: they are the same as before. If they differ, another device may have caused
   * that. The user is then told that the result is unknown, and decides whether to send the change again.
   */
  | 'failureOnly'
  /** The server has no records of it. The user decides, too. */
  | 'none';

/** All kinds of changes, by area. Search for a kind to find the function that sends it; some names are composed there. */
const proofs = {
  'account.nickname': 'state',

  'bot.append': 'state',
  'bot.basket': 'state',
  'bot.cardFields': 'none',
  /** The bot's history lists all requests of `changeBot`. */
  'bot.change': 'record',
  'bot.close': 'state',
  'bot.create': 'record',
  'bot.dissolveGroup': 'state',
  'bot.extract': 'state',
  'bot.riskPlan': 'state',
  'bot.group': 'state',
  'bot.moderate': 'state',
  'bot.publish': 'state',
  'bot.report': 'none',
  /** A comment on a published bot. */
  'bot.say': 'deletableRecord',
  'bot.set': 'state',

  'card.changeDelivery': 'state',
  /** Approves or rejects a payment. */
  'card.decide': 'state',
  'card.moveIn': 'record',
  'card.moveOut': 'record',
  'card.order': 'record',
  'card.redeem': 'state',
  'card.setAddress': 'state',
  'card.setAutoTransfer': 'state',
  'card.setLimits': 'state',
  'card.setStatus': 'state',
  'card.setVerifyMethod': 'state',
  'card.setVoucher': 'state',

  'community.alert': 'state',
  'community.comment': 'deletableRecord',
  'community.delete': 'state',
  'community.follow': 'state',
  'community.notify': 'state',
  'community.profile': 'state',
  'community.subscribe': 'state',
  'community.unfollow': 'state',
  'community.write': 'deletableRecord',

  'earn.adjustDualBot': 'state',
  /** Its records contain no request id. */
  'earn.borrow': 'failureOnly',
  'earn.cancelDual': 'state',
  'earn.claim': 'record',
  'earn.collectDual': 'state',
  'earn.coupon': 'state',
  'earn.endDualBot': 'state',
  'earn.endLoan': 'state',
  'earn.invest': 'record',
  'earn.investDual': 'record',
  /** Its records contain neither a request id nor a direction. */
  'earn.manage': 'failureOnly',
  'earn.redeem': 'record',
  'earn.redeemDual': 'state',
  'earn.redeemDualBot': 'state',
  'earn.repeat': 'state',
  'earn.startDualBot': 'record',
  /** Another device can cancel it until the current round ends. */
  'earn.transferDualBot': 'deletableRecord',

  'futures.applyForTrial': 'state',
  'futures.applyForVirtual': 'state',
  'futures.cancel': 'state',
  'futures.cancelAll': 'state',
  'futures.cancelOneClick': 'state',
  'futures.cancelPartExit': 'state',
  'futures.cancelTrend': 'state',
  'futures.cancelTrigger': 'state',
  /** Closing a manual position places an order. A one-click position is itself an order, whose state changes. */
  'futures.close': 'record',
  'futures.closeOneClick': 'state',
  'futures.create': 'record',
  'futures.createSplit': 'record',
  'futures.createTrigger': 'record',
  'futures.edit': 'record',
  'futures.editTrigger': 'record',
  'futures.exits': 'record',
  'futures.exitsOneClick': 'state',
  'futures.leverage': 'state',
  'futures.lowerOneClick': 'failureOnly',
  /** The history lists margin transfers, but not which device has requested them. */
  'futures.margin': 'failureOnly',
  'futures.marginMode': 'state',
  'futures.marginOneClick': 'failureOnly',
  'futures.openAccount': 'state',
  'futures.openOneClick': 'record',
  'futures.openReversed': 'record',
  'futures.partExit': 'state',
  'futures.positionMode': 'state',
  'futures.raiseOneClick': 'failureOnly',
  'futures.redeemCoupon': 'state',
  'futures.reverse': 'record',
  /** Proven by the new position. No record shows who closed the old one. */
  'futures.reverseOneClick': 'record',
  'futures.reverseOneClickEnd': 'failureOnly',
  'futures.slippage': 'state',

  'home.collectCoupon': 'state',
  'home.shortcuts': 'state',

  'market.forget': 'state',
  'market.remind': 'deletableRecord',

  'onchain.claim': 'state',
  'onchain.follow': 'state',
  'onchain.manage': 'state',
  'onchain.operate': 'record',

  'rewards.changeCode': 'state',
  'rewards.collect': 'state',
  'rewards.createCode': 'deletableRecord',
  'rewards.openPacket': 'state',
  'rewards.register': 'state',
  'rewards.sendPacket': 'record',

  'spot.cancel': 'state',
  'spot.cancelOneClick': 'state',
  'spot.cancelStopLimit': 'state',
  'spot.create': 'record',
  'spot.createOneClick': 'record',
  'spot.createStopLimit': 'record',
  'spot.edit': 'record',
  'spot.quickTrade': 'record',
  'spot.sellLater': 'record',
  'spot.slippage': 'state',

  /** Announces a bank transfer, which the user sends afterwards. */
  'wallet.announce': 'record',
  'wallet.applyForBank': 'record',
  'wallet.billing': 'state',
  'wallet.cancelWithdrawal': 'state',
  'wallet.convert': 'record',
  'wallet.convertSmall': 'record',
  'wallet.costPrice': 'record',
  'wallet.forgetCard': 'state',
  'wallet.move': 'record',
  'wallet.pay': 'record',
  'wallet.release': 'state',
  'wallet.sell': 'record',
  'wallet.withdraw': 'record',
} as const satisfies Record<string, Proof>;

export type ChangeKind = keyof typeof proofs;
/** A kind, or a kind with a suffix that tells similar changes of the same thing apart: `bot.create/grid_v5`. */
export type ChangeVariant = ChangeKind | `${ChangeKind}/${string}`;

/** The kind without its suffix. */
const baseOf = (kind: string) => kind.replace(/\/.*/, '');

export const proofOf = (kind: ChangeVariant): Proof => proofs[baseOf(kind) as ChangeKind];
export const canProveSuccess = (proof: Proof): boolean => proof !== 'failureOnly' && proof !== 'none';

const knownKinds = new Set<string>(Object.keys(proofs));
/** False for changes stored by older versions of the app, under other names. */
export const isKnownKind = (kind: string): boolean => knownKinds.has(baseOf(kind));
