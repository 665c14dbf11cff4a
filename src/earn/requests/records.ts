import { map } from 'rxjs';
import { readProfitDay, readRecord, type StakingOpType } from '@/earn/records/earnRecord';
import { readProfitSum, StakingModuleTag } from '@/earn/terms';
import { account, queryStaking, queryStakingList, queryStakingPage } from './stakingService';

// `moduleTag` is the kind of product. Pass it always, as its default differs between these functions.
const { staking, fmFlexible } = StakingModuleTag;

/** Profit of a coin, paid between two times in milliseconds. Empty times or an empty product id don't limit the sum. */
export const getUserStakingProfitSum = (
  coin: string,
  productId = '',
  from: number | '' = '',
  to: number | '' = '',
  moduleTag: StakingModuleTag = staking,
) =>
  queryStaking('/profit_sum', {
    coin,
    op_type: 'issue_profit',
    product_id: productId,
    from,
    to,
    module_tag: moduleTag,
  }).pipe(map(readProfitSum));

/**
 * Loads up to `daysBack` days with profits that start before the cursor (milliseconds), latest first. Days start at midnight in
 * `timezone`, a UTC offset such as "+05:30".
 */
export const getUserStakingProfitHistoryByDay = (
  productId: string,
  timestampCursor: number,
  timezone: string,
  daysBack = 10,
  moduleTag: StakingModuleTag = fmFlexible,
) =>
  queryStakingList(readProfitDay, '/profit_history_by_day', {
    product_id: Number(productId),
    timezone,
    timestamp_cursor: timestampCursor,
    days_back: daysBack,
    module_tag: moduleTag,
  });

/** Transactions of a product, by default of all types. */
export const getUserStakingHistory = (
  productId: string,
  opType: StakingOpType | '' = '',
  pageNo = 1,
  pageSize = 10,
  moduleTag: StakingModuleTag = staking,
) =>
  queryStakingPage(readRecord, '/transactions', {
    ...account,
    product_id: Number(productId),
    op_type: opType,
    page_no: pageNo,
    page_size: pageSize,
    module_tag: moduleTag,
    // Required by the server.
    simplify: true,
  });
