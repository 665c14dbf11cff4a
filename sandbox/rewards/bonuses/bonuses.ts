// Simulates the bonuses of users.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { demoUserId } from '../../core/demoAccount';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { day, hour } from '../../core/spans';
import type { Holding } from '../../exchange/bots/bot';
import { exchangeOf } from '../../exchange/exchange';
import { openWithLoan } from '../../exchange/futures/loan';
import { extraMarginOf, investmentOf } from '../../exchange/kinds/futuresTerms';
import { formatMoney, type Money, money } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import type { JsonObject } from '../../market/wire';
import { type BonusPurpose, type Task, taskOf } from './tasks';

/** Time to use a bonus after it is collected. */
const lifetime = 30 * day;
/** Time from the end of a bonus to its status "expired". */
const expiryDelay = day;

/** Money from the exchange that pays for one position. */
export interface Bonus {
  id: string;
  userId: string;
  use: BonusPurpose;
  amount: Money;
  description: string;
  /** Identity level that the user needs. */
  kycLevel: number;
  taskId?: string;
  isCollected: boolean;
  /** Deadline for collecting the bonus, and after that for using it. */
  endTime: number;
  /** Id of the bot or position that the bonus has paid for. */
  usedBy?: string;
  usedAt?: number;
}

type BonusTerms = Pick<Task, 'use' | 'amount' | 'description'> & { kycLevel?: number };

const createBonus = (
  world: World,
  { use, amount, description, kycLevel = 0 }: BonusTerms,
  details: Pick<Bonus, 'userId' | 'isCollected' | 'endTime'> & Partial<Bonus>,
): Bonus => ({
  id: exchangeOf(world).createId(),
  use,
  amount: money(amount),
  description,
  kycLevel,
  ...details,
});

/** Value of `investment_from` for grids paid by a bonus. */
export const paidByBonus = 'FUTURE_GRID_BONUS';

const forGrid = (amount: string, description: string): BonusTerms => ({
  use: 'copy_future_grid',
  amount,
  description,
});

/** The demo user starts with bonuses in every state. */
const bonusesIn = oncePerWorld((world): Bonus[] => {
  const exchange = exchangeOf(world);
  const now = exchange.events.now();
  const createDemoBonus = (terms: BonusTerms, endsIn: number, fields: Partial<Bonus> = {}) =>
    createBonus(world, terms, { userId: demoUserId, isCollected: true, endTime: now + endsIn, ...fields });
  const weekend = taskOf(world, 'weekend_grid');
  const paidGrid = exchange.holdings
    .of(demoUserId)
    .find(({ request }) => request.investment_from === paidByBonus);
  return [
    createDemoBonus(
      { use: 'open_futures_lite', amount: '20', description: 'For your first one-click position' },
      lifetime,
    ),
    createDemoBonus(forGrid('50', 'For a futures grid'), lifetime),
    ...(weekend
      ? [createDemoBonus(weekend, weekend.endTime - now, { taskId: weekend.id, isCollected: false })]
      : []),
    // Ended, but not "expired" yet.
    createDemoBonus(forGrid('35', 'For coming back'), -2 * hour),
    createDemoBonus(forGrid('45', 'For a quiet summer'), -20 * day),
    ...(paidGrid
      ? [
          createDemoBonus(forGrid('60', 'For trying a grid'), 10 * day, {
            usedBy: paidGrid.id,
            usedAt: paidGrid.createTime,
          }),
        ]
      : []),
  ];
});

export const ownBonuses = ({ world, userId }: Pick<RequestContext, 'world' | 'userId'>) =>
  bonusesIn(world).filter((bonus) => bonus.userId === userId);

/** Grants the bonus of a task. The user still has to collect it. */
export const giveBonus = ({ world, userId }: RequestContext, task: Task): Bonus => {
  const fields = { userId, taskId: task.id, isCollected: false, endTime: task.endTime };
  const bonus = createBonus(world, task, fields);
  bonusesIn(world).push(bonus);
  return bonus;
};

export const collectBonus = ({ exchange }: RequestContext, bonus: Bonus) => {
  bonus.isCollected = true;
  bonus.endTime = exchange.events.now() + lifetime;
};

/** Status in responses. It changes to "expired" only a day after the end time. */
export const statusOf = (
  { exchange }: Pick<RequestContext, 'exchange'>,
  { usedBy, isCollected, endTime }: Bonus,
) => {
  if (usedBy) return 'used';
  if (endTime + expiryDelay <= exchange.events.now()) return 'expired';
  return isCollected ? 'un_use' : 'un_collect';
};

/** Whether the time to collect or use a bonus is over. Its status can still be another one for a day: see `statusOf`. */
export const hasBonusExpired = ({ exchange }: RequestContext, { endTime }: Bonus) =>
  endTime <= exchange.events.now();

export const bonusToWire = (context: Pick<RequestContext, 'exchange'>, bonus: Bonus) => ({
  bonus_id: bonus.id,
  bonus_amount: formatMoney(bonus.amount),
  bonus_coin: 'USDT',
  bonus_copywriting: bonus.description,
  support_type: bonus.use,
  status: statusOf(context, bonus),
  kyc_level: bonus.kycLevel,
  expire_time: bonus.endTime,
  use_time: bonus.usedAt,
  hm_order_id: bonus.usedBy ?? '',
  ...(bonus.taskId && { task_id: bonus.taskId }),
});

export const markBonusUsed = ({ exchange }: Pick<RequestContext, 'exchange'>, bonus: Bonus, id: string) => {
  bonus.usedBy = id;
  bonus.usedAt = exchange.events.now();
};

/** Finds the bonus given in a request, and rejects it if it can't be used. */
export const bonusFor = (
  context: RequestContext,
  use: BonusPurpose,
  { bonus_id }: JsonObject,
): Bonus | undefined => {
  if (!bonus_id) return undefined;
  const bonus = ownBonuses(context).find(({ id }) => id === bonus_id);
  if (bonus?.use !== use || statusOf(context, bonus) !== 'un_use' || hasBonusExpired(context, bonus))
    throw new RejectedRequestError(-1, 'this bonus can not be used');
  return bonus;
};

/** Allowed actions for grids paid by a bonus. They don't change the investment. */
const allowedActions = ['trigger_price', 'pause', 'resume'];

/** Opens a bot with the user's own money, or a futures grid with a bonus that covers the whole investment. */
export const openPaidBot = (context: RequestContext, open: (request: JsonObject) => Holding): Holding => {
  const { exchange, userId, params, body } = context;
  const bonus = bonusFor(context, 'copy_future_grid', body);
  if (!bonus) {
    if (body.investment_from === paidByBonus)
      throw new RejectedRequestError(-1, 'this bonus can not be used');
    return open(body);
  }
  const isPaid = investmentOf(body) + extraMarginOf(body) === bonus.amount;
  if (params.type !== 'future_grid_v4' || body.quote !== 'USDT' || !isPaid)
    throw new RejectedRequestError(-1, 'a bonus pays for a whole grid, and for nothing else');
  // The exchange takes the bonus back when the grid ends. The user keeps the profit.
  const loan = { coin: 'USDT', amount: bonus.amount, allowed: allowedActions };
  const holding = openWithLoan(exchange, userId, loan, () => open({ ...body, investment_from: paidByBonus }));
  markBonusUsed(context, bonus, holding.id);
  return holding;
};
