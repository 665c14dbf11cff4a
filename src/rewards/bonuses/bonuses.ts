import { useEffect, useState } from 'react';
import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import {
  amount,
  cursor,
  type Data,
  defineRecord,
  figureText,
  id as idField,
  list,
  text,
  textOr,
  time as timeField,
} from '@/network/answer/fields';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { askWithOptionalAuth, given, hosts, question } from '@/network/request/ask';
import { BonusStatus, BonusSupportType } from './terms';

export const bonusUrl = (path = '') => `${hosts().tradingBotApiHost}/bonus/${path}`;
export const bonusPath = (id: string, step = '') => bonusUrl(`${encodeURIComponent(id)}/${step}`);

/** Money of the exchange with which some positions can be opened. */
export const BonusAPI = {
  getBonus: () => question(bonusUrl()),
  getDetail: (id: string) => question(bonusPath(id)),
  getRecords: (support_type: BonusSupportType, page_token?: string) =>
    question(bonusUrl('records/'), given({ support_type, page_token })),
  /** What a task promises, and whether the user is registered for it. */
  getTask: (id: string) => askWithOptionalAuth(bonusUrl(`task/${encodeURIComponent(id)}/`)),
  checkBonusTaskState: (id: string) => question(bonusPath(id, 'task_state/')),
};

export const toBonus = defineRecord({
  /** Empty while it is only promised. */
  bonus_id: idField(),
  bonus_amount: figureText(),
  bonus_coin: textOr('USDT'),
  /** What it is for. */
  bonus_copywriting: idField(),
  support_type: idField(),
  status: idField(),
  /** The identity level that it takes, if any. */
  kyc_level: amount(),
  expire_time: timeField(),
  /** What it has paid for. */
  hm_order_id: text(),
  /** The task that has given it. */
  task_id: text(),
});
/** The list that a bonus stands in tells what it is for, should it not say so itself. */
const bonusFor = (use: BonusSupportType) => (data: Data) =>
  toBonus({ ...data, support_type: data.support_type ?? use });
type KnownBonus = ReturnType<typeof toBonus>;
export type Bonus = Omit<KnownBonus, 'hm_order_id' | 'task_id'> &
  Partial<Pick<KnownBonus, 'hm_order_id' | 'task_id'>>;

export const bonusKey = ['futuresBonus'];

/** Simple futures, and grids with leverage. */
export type BonusFamily = 'futures_lite' | 'future_grid';
type Bonuses = Record<BonusFamily, Bonus[]>;

export const ownBonuses: Question<Bonuses> = {
  key: [...bonusKey, 'own'],
  ask: () =>
    BonusAPI.getBonus().pipe(
      map(
        defineRecord({
          futures_lite: list(bonusFor(BonusSupportType.open_futures_lite), 'futures_lite_bonus_list'),
          future_grid: list(bonusFor(BonusSupportType.copy_future_grid), 'future_grid_bonus_list'),
        }),
      ),
    ),
};

/** Whatever its status says: past its time it is no money. */
export const isOver = ({ expire_time }: Pick<Bonus, 'expire_time'>, time = now()) =>
  expire_time > 0 && expire_time <= time;
/** It has been collected, and no order has used it. */
export const canPay = ({ status }: Bonus) => status === BonusStatus.un_use;

/** The time, set anew as soon as the next of some moments has come. */
export const useTimeOfNext = (moments: readonly number[]): number => {
  const [time, setTime] = useState(now);
  const next = Math.min(...moments.filter((moment) => moment > time));
  useEffect(() => (next < Infinity ? callAt(next, () => setTime(now())) : undefined), [next]);
  return time;
};

/** What the user has been given and can still use, also what they have to collect first; nothing while that isn't known. */
export const useAllBonusList = (isActive = true) => {
  const { data, isLoading, error, refetch } = useQuery({ ...ownBonuses, enabled: isActive });
  const all = Object.values(data ?? {}).flat();
  const time = useTimeOfNext(all.map(({ expire_time }) => expire_time));
  const current = (family: BonusFamily) => data?.[family].filter((bonus) => !isOver(bonus, time));
  return {
    futures_lite: current('futures_lite'),
    future_grid: current('future_grid'),
    isLoading,
    error,
    refetch,
  };
};

/** Those with which one kind of position can be opened now; nothing while that isn't known. */
export const useBonusesFor = (family: BonusFamily, isActive: boolean) => {
  const { [family]: bonuses, isLoading, error, refetch } = useAllBonusList(isActive);
  // Nothing is paid with money that nobody has counted.
  const usable = bonuses?.filter((bonus) => canPay(bonus) && Number(bonus.bonus_amount) > 0);
  return { bonuses: usable, isLoading, error, refetch };
};

/** Bonuses that have been used, or were not in time. */
export const useBonusRecords = (use: BonusSupportType) =>
  usePagedList({
    key: [...bonusKey, 'records', use],
    ask: (page_token) =>
      BonusAPI.getRecords(use, page_token).pipe(
        map(defineRecord({ rows: list(bonusFor(use), 'results'), next: cursor('next_page_token') })),
      ),
  });
