import { randomBytes } from 'node:crypto';
import { recentTransactions, spendTransaction } from '../../account/passedTransactions';
import { Refusal } from '../../account/Refusal';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import { type Asked, once } from '../../exchange/services/authenticatedRoute';
import { oncePerWorld } from '../../user/oncePerWorld';
import { isConfirmed } from '../../wallet/transactions';

const pass = { id: 'PRIORITY_PASS', points: 100 };
const validity = 365 * day;

interface Redeemed {
  userId: string;
  code: string;
  time: number;
}
const redeemedIn = oncePerWorld((): Redeemed[] => []);
const redeemedBy = (world: World, userId: string) =>
  redeemedIn(world).filter((redeemed) => redeemed.userId === userId);

const passFor = ({ world, userId }: Pick<Asked, 'world' | 'userId'>) => ({
  equity_id: pass.id,
  need_points: pass.points,
  cur_exchange_times: redeemedBy(world, userId).length,
});

export const benefitsOf = (asked: Asked) => ({ list: [passFor(asked)] });

/** Pays for a lounge pass with the points of the user's VIP card. */
export const redeemBenefit = (asked: Asked) =>
  once(asked, { act: 'redeem' }, () => {
    const { world, exchange, userId, body } = asked;
    if (body.equity_id !== pass.id) throw new Refusal(-1, 'unknown benefit');
    const card = exchange.cards
      .ownedBy(userId)
      .find(({ type, status }) => type === 'VIP' && status !== 'CANCELLED');
    if (!card || card.points < pass.points) throw new Refusal(-1, 'you have not enough points yet');
    card.points -= pass.points;
    const code = `VP-${randomBytes(6).toString('hex').toUpperCase()}`;
    redeemedIn(world).push({ userId, code, time: exchange.events.now() });
    return passFor(asked);
  });

/** The code of the latest pass, for whoever has just proved who they are. */
export const benefitCodeOf = ({ world, origin, account, userId, body }: Asked) => {
  const latest = redeemedBy(world, userId).at(-1);
  if (body.equity_id !== pass.id || !latest) throw new Refusal(-1, 'this benefit was not redeemed');
  const usage = 'visa_card_view_rewards';
  const proof = recentTransactions(world, account, usage).find((id) => isConfirmed(world, id, account, body));
  spendTransaction(world, proof, account, usage);
  return {
    equity_id: pass.id,
    redeem_code: latest.code,
    expire_at: latest.time + validity,
    url: `${origin}/webHost/lounges`,
  };
};
