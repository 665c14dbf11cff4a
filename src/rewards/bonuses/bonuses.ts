import { map } from 'rxjs';
import { useTimeUpdatedAt } from '@/component/hooks/timing';
import { usePagedList } from '@/component/list/usePagedList';
import {
  cursor,
  type Data,
  decimalTextField,
  defineRecord,
  id as idField,
  list,
  numberOrZero,
  text,
  textWithDefault,
  time as timeField,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { hosts, omitEmptyFields, queryWithOptionalAuth, sendQuery } from '@/network/request/requests';
import { BonusRecordStatus, BonusStatus, BonusSupportType } from './terms';

// A bonus is money of the exchange that pays for opening a futures position or bot. The server grants it for a task, such as a
// deposit. The user then collects it, and can use it for one order until it expires.

export const bonusUrl = (path = '') => `${hosts().tradingBotApiHost}/bonus/${path}`;
export const bonusPath = (id: string, step = '') => bonusUrl(`${encodeURIComponent(id)}/${step}`);

export const BonusAPI = {
  getBonus: () => sendQuery(bonusUrl()),
  getDetail: (id: string) => sendQuery(bonusPath(id)),
  getRecords: (support_type: BonusSupportType, page_token?: string) =>
    sendQuery(bonusUrl('records/'), omitEmptyFields({ support_type, page_token })),
  /** Conditions of a task, and whether the user takes part in it. */
  getTask: (id: string) => queryWithOptionalAuth(bonusUrl(`task/${encodeURIComponent(id)}/`)),
  /** Whether a bonus can be collected. `id` is the id of the bonus, not of its task. */
  checkBonusTaskState: (id: string) => sendQuery(bonusPath(id, 'task_state/')),
};

export const toBonus = defineRecord({
  /** Empty until the bonus is granted. */
  bonus_id: idField(),
  bonus_amount: decimalTextField(),
  bonus_coin: textWithDefault('USDT'),
  /** Description of its purpose. */
  bonus_copywriting: textWithDefault(''),
  support_type: textWithDefault(''),
  status: textWithDefault(''),
  /** Required verification level, if any. */
  kyc_level: numberOrZero(),
  /** `NaN` until the bonus is granted. */
  expire_time: timeField(),
  /** `NaN` until it is used, and if the server omits it. */
  use_time: timeField(),
  /** Id of the order that it was used for. */
  hm_order_id: text(),
  /** Id of the task that it was granted for. */
  task_id: text(),
});
/** `listType`: the type of the list, for records that lack their own. */
const toBonusIn = (listType: BonusSupportType) => (data: Data) =>
  toBonus({ ...data, support_type: data.support_type ?? listType });
export type Bonus = ReturnType<typeof toBonus>;

export const bonusKey = ['futuresBonus'];

/** What a bonus can pay for: one-click positions (`futures_lite`), or futures grids. */
export type BonusFamily = 'futures_lite' | 'future_grid';
type Bonuses = Record<BonusFamily, Bonus[]>;

export const ownBonuses: ServerQuery<Bonuses> = {
  key: [...bonusKey, 'own'],
  queryFn: () =>
    BonusAPI.getBonus().pipe(
      map(
        defineRecord({
          futures_lite: list(toBonusIn(BonusSupportType.open_futures_lite), 'futures_lite_bonus_list'),
          future_grid: list(toBonusIn(BonusSupportType.copy_future_grid), 'future_grid_bonus_list'),
        }),
      ),
    ),
};

/** Whether a bonus has expired, even if its status says otherwise. */
export const isBonusExpired = ({ expire_time }: Pick<Bonus, 'expire_time'>, time = now()) =>
  expire_time > 0 && expire_time <= time;

/** Bonuses can only pay for pairs with this quote coin. */
export const INVEST_COIN = 'USDT';
/**
 * Whether a bonus was collected and not used yet, and is in `INVEST_COIN`, as forms assume for its amount. Doesn't check whether it
 * has expired.
 */
export const isBonusUsable = ({ status, bonus_coin }: Bonus) =>
  status === BonusStatus.un_use && bonus_coin === INVEST_COIN;

const pastStatuses: ReadonlySet<string> = new Set(Object.values(BonusRecordStatus));

/** Bonuses that can still be used, including those that the user hasn't collected yet. Both lists are undefined while loading. */
export const useAllBonusList = (isActive = true) => {
  const { data, isLoading, error, refetch } = useQuery({ ...ownBonuses, enabled: isActive });
  const allBonuses = Object.values(data ?? {}).flat();
  const time = useTimeUpdatedAt(allBonuses.map(({ expire_time }) => expire_time));
  const current = (family: BonusFamily) =>
    data?.[family].filter((bonus) => !pastStatuses.has(bonus.status) && !isBonusExpired(bonus, time));
  return {
    futures_lite: current('futures_lite'),
    future_grid: current('future_grid'),
    isLoading,
    error,
    refetch,
  };
};

/** Bonuses that can be used now for positions of this family. Undefined while loading. */
export const useBonusesFor = (family: BonusFamily, isActive: boolean) => {
  const { [family]: bonuses, isLoading, error, refetch } = useAllBonusList(isActive);
  // Bonuses of unknown amount can't be used.
  const usable = bonuses?.filter((bonus) => isBonusUsable(bonus) && Number(bonus.bonus_amount) > 0);
  return { bonuses: usable, isLoading, error, refetch };
};

/** Used and expired bonuses. */
export const useBonusRecords = (supportType: BonusSupportType) =>
  usePagedList({
    key: [...bonusKey, 'records', supportType],
    queryFn: (page_token) =>
      BonusAPI.getRecords(supportType, page_token).pipe(
        map(defineRecord({ rows: list(toBonusIn(supportType), 'results'), next: cursor('next_page_token') })),
      ),
  });
