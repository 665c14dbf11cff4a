// Simulates the promotions that grant bonuses.

import { kycOf } from '../../account/kycService';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import { formatMoney, type Money, money, sumOf } from '../../exchange/money';
import type { PublicRequestContext, RequestContext } from '../../exchange/services/authenticatedRoute';
import { invitationOf } from '../referrals/invitations';

/** Whether a bonus pays for a one-click futures position or a futures grid. */
export type BonusPurpose = 'open_futures_lite' | 'copy_future_grid';

/** Limits a task to some users. Also the error code for users who don't qualify. */
type EligibilityRule = 'only_newly_user' | 'only_invited' | 'only_no_future_traded';

interface Deposit {
  /** Whether only the first deposit counts, or the sum of all. */
  type: 'deposit_first' | 'deposit_cumulative';
  /** Required amount in USDT. */
  amount: string;
}

/** Promotion that grants one bonus to each eligible user. */
export interface Task {
  id: string;
  use: BonusPurpose;
  /** Bonus in USDT. */
  amount: string;
  description: string;
  startTime: number;
  endTime: number;
  /** Verification level needed to collect the bonus. */
  kycLevel: number;
  only?: EligibilityRule;
  deposit?: Deposit;
}

const [grid, position] = ['copy_future_grid', 'open_futures_lite'] as const;
type TaskDefinition = Omit<Task, 'startTime' | 'endTime' | 'kycLevel'> & {
  /** Start and end in days, relative to the sandbox start. */
  days?: [from: number, to: number];
  kycLevel?: number;
};
const definitions: TaskDefinition[] = [
  { id: 'first_grid', use: grid, amount: '100', description: 'For your first futures grid' },
  { id: 'first_position', use: position, amount: '15', description: 'For a position with one click' },
  { id: 'weekend_grid', use: grid, amount: '30', description: 'For a grid over the weekend', days: [-2, 5] },
  {
    id: 'verified_grid',
    use: grid,
    amount: '60',
    description: 'For showing us who you are',
    kycLevel: 2,
  },
  {
    id: 'first_deposit',
    use: grid,
    amount: '40',
    description: 'For your first deposit',
    deposit: { type: 'deposit_first', amount: '100' },
  },
  {
    id: 'large_deposits',
    use: position,
    amount: '80',
    description: 'For keeping much of your money with us',
    deposit: { type: 'deposit_cumulative', amount: '250000' },
  },
  {
    id: 'newcomers',
    use: grid,
    amount: '50',
    description: 'For those who have just joined',
    only: 'only_newly_user',
  },
  {
    id: 'invited',
    use: grid,
    amount: '25',
    description: 'For coming with a friend',
    only: 'only_invited',
  },
  {
    id: 'new_to_futures',
    use: position,
    amount: '20',
    description: 'For a first look at futures',
    only: 'only_no_future_traded',
  },
  { id: 'coming_soon', use: grid, amount: '75', description: 'For the days of spring', days: [3, 10] },
  { id: 'long_over', use: grid, amount: '75', description: 'For the days of autumn', days: [-20, -5] },
];

export const tasksIn = oncePerWorld(({ clock }) => {
  const start = clock.now();
  return definitions.map(({ days: [from, to] = [-1, 30], kycLevel = 0, ...task }): Task => ({
    ...task,
    kycLevel,
    startTime: start + from * day,
    endTime: start + to * day,
  }));
});

/** Error codes that tests set for all registrations or collections. */
export const forcedErrorsIn = oncePerWorld((): { register?: string; collect?: string } => ({}));

export const taskOf = (world: World, id: unknown) => tasksIn(world).find((task) => task.id === id);

/** Response record of a task. */
export const taskToWire = ({ id, startTime, endTime }: Task) => ({
  task_id: id,
  start_time: startTime,
  // Servers send times as numbers or as texts.
  end_time: String(endTime),
});

/** Whether the user has traded futures, or has a bot that trades them. */
const hasTradedFutures = ({ exchange, userId }: RequestContext) =>
  exchange.futures.of(userId).some(({ filled }) => filled > 0n) ||
  exchange.holdings.of(userId).some(({ pair }) => pair.base.endsWith('.PERP'));

const isEligible: Record<EligibilityRule, (context: RequestContext) => boolean> = {
  only_newly_user: ({ account, exchange }) => account.createTime > exchange.events.now() - 30 * day,
  only_invited: ({ world, userId }) => invitationOf(world, userId) !== undefined,
  only_no_future_traded: (context) => !hasTradedFutures(context),
};

/** Whether a task hasn't started yet or is over. */
const isClosed = ({ exchange }: PublicRequestContext, { startTime, endTime }: Task) => {
  const now = exchange.events.now();
  return now < startTime || now > endTime;
};

/** Reason why the user can't take part, if any. */
export const registerProblemOf = (context: RequestContext, task: Task): string | undefined => {
  const { register } = forcedErrorsIn(context.world);
  if (register) return register;
  if (isClosed(context, task)) return 'task_time_invalid';
  return task.only && !isEligible[task.only](context) ? task.only : undefined;
};

/** Deposits that count towards a task, in USDT. */
const depositedFor = ({ exchange, userId }: RequestContext, { type }: Deposit): Money => {
  const deposits = exchange.ledger.journal.filter(
    ({ why, to, coin }) => why === 'deposit' && coin === 'USDT' && to.startsWith(`${userId}/`),
  );
  return sumOf(type === 'deposit_first' ? deposits.slice(0, 1) : deposits, ({ amount }) => amount);
};

/** Conditions for the response, with the amount that the user has reached. */
export const conditionsOf = (context: RequestContext, { deposit }: Pick<Task, 'deposit'>) =>
  deposit ? [{ ...deposit, coin: 'USDT', reached: formatMoney(depositedFor(context, deposit)) }] : [];

/** Reason why the user can't collect the bonus yet, if any. */
export const collectProblemOf = (
  context: RequestContext,
  { kycLevel, deposit }: Pick<Task, 'kycLevel' | 'deposit'>,
): string | undefined => {
  const { collect } = forcedErrorsIn(context.world);
  if (collect) return collect;
  if (kycOf(context.world, context.userId).kycLevel < kycLevel) return 'need_kyc';
  if (!deposit) return undefined;
  const depositedAmount = depositedFor(context, deposit);
  if (depositedAmount === 0n) return 'need_deposit';
  if (depositedAmount >= money(deposit.amount)) return undefined;
  return deposit.type === 'deposit_first' ? 'first_deposit_not_enough' : 'cumulative_deposit_not_enough';
};
