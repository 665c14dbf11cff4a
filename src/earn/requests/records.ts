import { map } from 'rxjs';
import {
  type EarnPage,
  type EarnProfitSum,
  type EarnRecord,
  type ProfitDay,
  StakingModuleTag,
  type StakingOpType,
} from '../terms';
import { account, ask, askList, askPage } from './stakingService';

const { staking, fmFlexible } = StakingModuleTag;

/** Records and days are dated by `time` or by `timestamp`: no two lists agree. */
const dated = <Row extends { time: number; timestamp?: number }>({ timestamp, ...row }: Row) => ({
  ...row,
  time: row.time ?? timestamp,
});
export const datedPage = map((page: EarnPage<EarnRecord>) => ({ ...page, records: page.records.map(dated) }));

export const getUserStakingProfitSum = (
  coin: string,
  productId = '',
  from: number | '' = '',
  to: number | '' = '',
  moduleTag: StakingModuleTag = staking,
) =>
  ask<EarnProfitSum>('/profit_sum', {
    coin,
    op_type: 'issue_profit',
    product_id: productId,
    from,
    to,
    module_tag: moduleTag,
  });

export const getUserStakingProfitHistoryByDay = (
  productId: string,
  timestampCursor: number,
  timezone: string,
  daysBack = 10,
  moduleTag: StakingModuleTag = fmFlexible,
) =>
  askList<ProfitDay>('/profit_history_by_day', {
    product_id: Number(productId),
    timezone,
    timestamp_cursor: timestampCursor,
    days_back: daysBack,
    module_tag: moduleTag,
  }).pipe(map((days) => days.map((day) => ({ ...dated(day), records: day.records.map(dated) }))));

export const getUserStakingHistory = (
  productId: string,
  opType: StakingOpType | '' = '',
  pageNo = 1,
  pageSize = 10,
  moduleTag: StakingModuleTag = staking,
) =>
  askPage<EarnRecord>('/transactions', {
    ...account,
    product_id: Number(productId),
    op_type: opType,
    page_no: pageNo,
    page_size: pageSize,
    module_tag: moduleTag,
    simplify: true,
  }).pipe(datedPage);
