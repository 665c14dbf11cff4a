import { Refusal } from '../account/Refusal';
import { demoId } from '../core/demoAccount';
import type { World } from '../core/service';
import { day, hour } from '../core/spans';
import type { Holding } from '../exchange/bots/bot';
import { exchangeOf } from '../exchange/exchange';
import { openWithLoan } from '../exchange/futures/loan';
import { extraMarginOf, investmentOf } from '../exchange/kinds/futuresTerms';
import { type Money, money, textOf } from '../exchange/money';
import type { Asked } from '../exchange/services/authenticatedRoute';
import type { Item } from '../market/wire';
import { oncePerWorld } from '../user/oncePerWorld';
import { type Task, taskOf, type Use } from './tasks';

/** For how long a bonus can be used once it is collected. */
const lifetime = 30 * day;
/** How long after its end a bonus is called expired. */
const sweepsAfter = day;

/** Money of the exchange with which a user can open one position. */
export interface Bonus {
  id: string;
  userId: string;
  use: Use;
  amount: Money;
  description: string;
  kycLevel: number;
  taskId?: string;
  isCollected: boolean;
  endTime: number;
  usedBy?: string;
}

type Terms = Pick<Task, 'use' | 'amount' | 'description'> & { kycLevel?: number };

const createBonus = (
  world: World,
  { use, amount, description, kycLevel = 0 }: Terms,
  given: Pick<Bonus, 'userId' | 'isCollected' | 'endTime'> & Partial<Bonus>,
): Bonus => ({
  id: exchangeOf(world).createId(),
  use,
  amount: money(amount),
  description,
  kycLevel,
  ...given,
});

/** Marks a grid that was paid by a bonus. */
export const paidByBonus = 'FUTURE_GRID_BONUS';

const forGrid = (amount: string, description: string): Terms => ({
  use: 'copy_future_grid',
  amount,
  description,
});

/** What the demo user has been given: a bonus in each state. */
const bonusesIn = oncePerWorld((world): Bonus[] => {
  const exchange = exchangeOf(world);
  const now = exchange.events.now();
  const give = (terms: Terms, endsIn: number, about: Partial<Bonus> = {}) =>
    createBonus(world, terms, { userId: demoId, isCollected: true, endTime: now + endsIn, ...about });
  const weekend = taskOf(world, 'weekend_grid');
  const paid = exchange.holdings.of(demoId).find(({ request }) => request.investment_from === paidByBonus);
  return [
    give(
      { use: 'open_futures_lite', amount: '20', description: 'For your first one-click position' },
      lifetime,
    ),
    give(forGrid('50', 'For a futures grid'), lifetime),
    ...(weekend ? [give(weekend, weekend.endTime - now, { taskId: weekend.id, isCollected: false })] : []),
    give(forGrid('35', 'For coming back'), -2 * hour),
    give(forGrid('45', 'For a quiet summer'), -20 * day),
    ...(paid ? [give(forGrid('60', 'For trying a grid'), 10 * day, { usedBy: paid.id })] : []),
  ];
});

export const ownBonuses = ({ world, userId }: Pick<Asked, 'world' | 'userId'>) =>
  bonusesIn(world).filter((bonus) => bonus.userId === userId);

/** Gives a user the bonus of a task, which waits to be collected. */
export const giveBonus = ({ world, userId }: Asked, task: Task): Bonus => {
  const about = { userId, taskId: task.id, isCollected: false, endTime: task.endTime };
  const bonus = createBonus(world, task, about);
  bonusesIn(world).push(bonus);
  return bonus;
};

export const collectBonus = ({ exchange }: Asked, bonus: Bonus) => {
  bonus.isCollected = true;
  bonus.endTime = exchange.events.now() + lifetime;
};

/** The state of a bonus in the exchange's words. The exchange is late to notice that one has run out. */
export const statusOf = ({ exchange }: Pick<Asked, 'exchange'>, { usedBy, isCollected, endTime }: Bonus) => {
  if (usedBy) return 'used';
  if (endTime + sweepsAfter <= exchange.events.now()) return 'expired';
  return isCollected ? 'un_use' : 'un_collect';
};

export const isOver = ({ exchange }: Asked, { endTime }: Bonus) => endTime <= exchange.events.now();

export const bonusToWire = (asked: Pick<Asked, 'exchange'>, bonus: Bonus) => ({
  bonus_id: bonus.id,
  bonus_amount: textOf(bonus.amount),
  bonus_coin: 'USDT',
  bonus_copywriting: bonus.description,
  support_type: bonus.use,
  status: statusOf(asked, bonus),
  kyc_level: bonus.kycLevel,
  expire_time: bonus.endTime,
  hm_order_id: bonus.usedBy ?? '',
  ...(bonus.taskId && { task_id: bonus.taskId }),
});

/** The bonus that a request is to be paid with; nothing where it names none. */
export const bonusFor = (asked: Asked, use: Use, { bonus_id }: Item): Bonus | undefined => {
  if (!bonus_id) return undefined;
  const bonus = ownBonuses(asked).find(({ id }) => id === bonus_id);
  if (bonus?.use !== use || statusOf(asked, bonus) !== 'un_use' || isOver(asked, bonus))
    throw new Refusal(-1, 'this bonus can not be used');
  return bonus;
};

/** Changes of a grid that move none of its money: a grid paid by a bonus allows only these. */
const withoutMoney = ['trigger_price', 'pause', 'resume'];

/** Opens a bot with the user's own money, or a futures grid with the bonus that its request names: that pays for all of it. */
export const openPaidBot = (asked: Asked, open: (request: Item) => Holding): Holding => {
  const { exchange, userId, params, body } = asked;
  const bonus = bonusFor(asked, 'copy_future_grid', body);
  if (!bonus) {
    if (body.investment_from === paidByBonus) throw new Refusal(-1, 'this bonus can not be used');
    return open(body);
  }
  const isPaid = investmentOf(body) + extraMarginOf(body) === bonus.amount;
  if (params.type !== 'future_grid_v4' || body.quote !== 'USDT' || !isPaid)
    throw new Refusal(-1, 'a bonus pays for a whole grid, and for nothing else');
  const loan = { coin: 'USDT', amount: bonus.amount, allowed: withoutMoney };
  const holding = openWithLoan(exchange, userId, loan, () => open({ ...body, investment_from: paidByBonus }));
  bonus.usedBy = holding.id;
  return holding;
};
