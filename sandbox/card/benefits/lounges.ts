// Simulates the lounge passes of VIP cards.

import { randomBytes } from 'node:crypto';
import { consumeTransaction, recentTransactions } from '../../account/passedTransactions';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import { idempotent, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { matchesTransaction } from '../../wallet/transactions';

const loungePass = { id: 'PRIORITY_PASS', points: 100 };
const validity = 365 * day;

interface RedeemedPass {
  userId: string;
  code: string;
  time: number;
}
const redeemedPassesIn = oncePerWorld((): RedeemedPass[] => []);
const redeemedPassesOf = (world: World, userId: string) =>
  redeemedPassesIn(world).filter((pass) => pass.userId === userId);

/** The app's requests call a benefit an "equity". */
const loungePassToWire = ({ world, userId }: Pick<RequestContext, 'world' | 'userId'>) => ({
  equity_id: loungePass.id,
  need_points: loungePass.points,
  cur_exchange_times: redeemedPassesOf(world, userId).length,
});

export const benefitsOf = (context: RequestContext) => ({ list: [loungePassToWire(context)] });

/** Redeems a lounge pass for points of the user's VIP card. */
export const redeemBenefit = (context: RequestContext) =>
  idempotent(context, { act: 'redeem' }, () => {
    const { world, exchange, userId, body } = context;
    if (body.equity_id !== loungePass.id) throw new RejectedRequestError(-1, 'unknown benefit');
    const card = exchange.cards
      .ownedBy(userId)
      .find(({ type, status }) => type === 'VIP' && status !== 'CANCELLED');
    if (!card || card.points < loungePass.points)
      throw new RejectedRequestError(-1, 'you have not enough points yet');
    card.points -= loungePass.points;
    const code = `VP-${randomBytes(6).toString('hex').toUpperCase()}`;
    redeemedPassesIn(world).push({ userId, code, time: exchange.events.now() });
    return loungePassToWire(context);
  });

/** Returns the code of the latest pass. Needs a recent verification. */
export const benefitCodeOf = ({ world, origin, account, userId, body }: RequestContext) => {
  const latestPass = redeemedPassesOf(world, userId).at(-1);
  if (body.equity_id !== loungePass.id || !latestPass)
    throw new RejectedRequestError(-1, 'this benefit was not redeemed');
  const usage = 'visa_card_view_rewards';
  // The request doesn't name its verification ("transaction"), so any recent one for the same request counts. Without one,
  // `consumeTransaction` rejects `undefined`.
  const transactionId = recentTransactions(world, account, usage).find((id) =>
    matchesTransaction(world, id, account, body),
  );
  consumeTransaction(world, transactionId, account, usage);
  return {
    equity_id: loungePass.id,
    redeem_code: latestPass.code,
    expire_at: latestPass.time + validity,
    url: `${origin}/webHost/lounges`,
  };
};
