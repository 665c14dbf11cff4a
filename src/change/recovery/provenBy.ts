/**
 * By what a change is known again whose answer was lost. It counts as ours by its own record, and never by its effect: another device,
 * a stop or a liquidation changes the same position, too.
 */
type Proof =
  /** The order, the position or the bot that it places. */
  | 'order'
  /** The record of the money that it moves. */
  | 'transfer'
  /** What it adds to a history or a list. */
  | 'entry'
  /** What it was to change. Who wants something to be so has it, whoever has made it so: a name, a leverage, a closed position. */
  | 'state'
  /**
   * Nothing but its answer: no record of the exchange tells it from what others do. Its user is told that nobody knows, and says
   * whether it is sent again. Only that nothing has happened at all can still be seen.
   */
  | 'answer';

/** All kinds of changes, by their areas: `change` takes no others. */
const proofs = {
  'account.nickname': 'state',

  'bot.append': 'state',
  'bot.basket': 'state',
  'bot.cardFields': 'answer',
  /** What `changeBot` sends stands in the bot's history. */
  'bot.change': 'entry',
  'bot.close': 'state',
  'bot.create': 'order',
  'bot.dissolveGroup': 'state',
  'bot.extract': 'state',
  'bot.group': 'state',
  'bot.moderate': 'state',
  'bot.publish': 'state',
  'bot.report': 'answer',
  'bot.say': 'entry',
  'bot.set': 'state',

  'card.changeDelivery': 'state',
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
  'earn.borrow': 'order',
  'earn.cancelDual': 'state',
  'earn.claim': 'entry',
  'earn.collectDual': 'state',
  'earn.coupon': 'state',
  'earn.endDualBot': 'state',
  'earn.endLoan': 'state',
  'earn.invest': 'entry',
  'earn.investDual': 'order',
  /** Its records name neither a request nor a way. */
  'earn.manage': 'answer',
  'earn.redeem': 'entry',
  'earn.redeemDual': 'state',
  'earn.redeemDualBot': 'state',
  'earn.repeat': 'state',
  'earn.startDualBot': 'order',
  'earn.transferDualBot': 'transfer',

  'futures.applyForTrial': 'state',
  'futures.applyForVirtual': 'state',
  'futures.cancel': 'state',
  'futures.cancelAll': 'state',
  'futures.cancelOneClick': 'state',
  'futures.cancelPartExit': 'state',
  'futures.cancelTrend': 'state',
  'futures.cancelTrigger': 'state',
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
  'futures.lowerOneClick': 'answer',
  /** Journals tell of moved margin, but not who has moved it. */
  'futures.margin': 'answer',
  'futures.marginMode': 'state',
  'futures.marginOneClick': 'answer',
  'futures.openAccount': 'state',
  'futures.openOneClick': 'order',
  'futures.openReversed': 'order',
  'futures.partExit': 'state',
  'futures.positionMode': 'state',
  'futures.raiseOneClick': 'answer',
  'futures.redeemCoupon': 'state',
  'futures.reverse': 'order',
  /** Of the position that it opens. Who has closed the old one, no record tells. */
  'futures.reverseOneClick': 'order',
  'futures.reverseOneClickEnd': 'answer',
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

  'wallet.announce': 'transfer',
  'wallet.applyForBank': 'entry',
  'wallet.billing': 'state',
  'wallet.cancelWithdrawal': 'state',
  'wallet.convert': 'order',
  'wallet.convertSmall': 'order',
  'wallet.costPrice': 'entry',
  'wallet.forgetCard': 'state',
  'wallet.move': 'transfer',
  'wallet.pay': 'transfer',
  'wallet.release': 'state',
  'wallet.sell': 'order',
  'wallet.withdraw': 'transfer',
} as const satisfies Record<string, Proof>;

export type Kind = keyof typeof proofs;
/** A kind, and what it is about where one thing has several of it: `bot.create/grid_v5`. */
export type What = Kind | `${Kind}/${string}`;

const byKind = new Map<string, Proof>(Object.entries(proofs));

const proofOf = (what: string) => byKind.get(what.replace(/\/.*/, ''));

/** Whether anything but its answer proves that a change was made. */
export const leavesProof = (what: What): boolean => proofOf(what) !== 'answer';
/** Earlier versions of the app have stored their changes under other names. */
export const isKnownKind = (what: string): boolean => proofOf(what) !== undefined;
