import { useEffect, useState } from 'react';
import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { askAsReader, given, hosts, question } from '@/trade_api/requests';
import { BonusStatus, type BonusSupportType } from './terms';

export const bonusUrl = (path = '') => `${hosts().tradingBotApiHost}/bonus/${path}`;
export const bonusPath = (id: string, step = '') => bonusUrl(`${encodeURIComponent(id)}/${step}`);

/** Money of the exchange with which some positions can be opened. */
export const BonusAPI = {
  getBonus: () => question<Data>(bonusUrl()),
  getDetail: (id: string) => question<Data>(bonusPath(id)),
  getRecords: (support_type: BonusSupportType, page_token?: string) =>
    question<Data>(bonusUrl('records/'), given({ support_type, page_token })),
  /** What a task promises, and whether the user is registered for it. */
  getTask: (id: string) => askAsReader<Data>(bonusUrl(`task/${encodeURIComponent(id)}/`)),
  checkBonusTaskState: (id: string) => question<Data>(bonusPath(id, 'task_state/')),
};

export interface Bonus {
  /** Empty while it is only promised. */
  bonus_id: string;
  bonus_amount: string;
  bonus_coin: string;
  /** What it is for. */
  bonus_copywriting: string;
  support_type: string;
  status: string;
  /** The identity level that it takes. */
  kyc_level: number;
  /** In milliseconds. */
  expire_time: number;
  /** What it has paid for. */
  hm_order_id?: string;
  /** The task that has given it. */
  task_id?: string;
}

export const toBonus = (row: Data): Bonus => ({
  bonus_id: textOf(row.bonus_id) ?? '',
  bonus_amount: textOf(row.bonus_amount) ?? '0',
  bonus_coin: textOf(row.bonus_coin) ?? 'USDT',
  bonus_copywriting: textOf(row.bonus_copywriting) ?? '',
  support_type: textOf(row.support_type) ?? '',
  status: textOf(row.status) ?? '',
  kyc_level: numberOf(row.kyc_level),
  expire_time: numberOf(row.expire_time),
  hm_order_id: textOf(row.hm_order_id),
  task_id: textOf(row.task_id),
});

export const bonusKey = ['futuresBonus'];

/** Simple futures, and grids with leverage. */
export type BonusFamily = 'futures_lite' | 'future_grid';
type Bonuses = Record<BonusFamily, Bonus[]>;

export const ownBonuses: Question<Bonuses> = {
  key: [...bonusKey, 'own'],
  ask: () =>
    BonusAPI.getBonus().pipe(
      map((lists) => ({
        futures_lite: recordsOf(lists.futures_lite_bonus_list).map(toBonus),
        future_grid: recordsOf(lists.future_grid_bonus_list).map(toBonus),
      })),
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
  return { bonuses: bonuses?.filter(canPay), isLoading, error, refetch };
};

/** Bonuses that have been used, or were not in time. */
export const useBonusRecords = (use: BonusSupportType) =>
  usePagedList({
    key: [...bonusKey, 'records', use],
    ask: (page_token) =>
      BonusAPI.getRecords(use, page_token).pipe(
        map(({ results, next_page_token }) => ({
          rows: recordsOf(results).map(toBonus),
          next: textOf(next_page_token),
        })),
      ),
  });
