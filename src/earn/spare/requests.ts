// Spare: the servers support these requests, but no page sends them.

import { catchError, combineLatest, defer, map, of, switchMap, throwError } from 'rxjs';
import { readRecord, type StakingOpType } from '@/earn/records/earnRecord';
import { getUserStakingBalance } from '@/earn/requests/holdings';
import { getProductDetail } from '@/earn/requests/products';
import {
  account,
  publicAccess,
  queryStaking,
  queryStakingList,
  queryStakingPage,
  sendStakingChange,
} from '@/earn/requests/stakingService';
import { type EarnProduct, readBalance, readProduct, readUnclaimed, StakingModuleTag } from '@/earn/terms';
import { defineRecord, time, toRecordOrEmpty } from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isFinalDeposit, queryFMCoinInvest, queryFMCoinRedeem } from './coinDeposits';

const { staking, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

export const getFsaBalanceBatch = (productIds: readonly string[]) =>
  queryStakingList(readBalance, '/balance', {
    ...account,
    // The server expects the ids in reverse order, with a comma after each one.
    product_ids: productIds.reduce((ids, id) => `${id},${ids}`, ''),
    module_tag: fsArbitrageV2,
    with: 'overall_profit',
    coin: 'USDT',
  });

/** When the user first invested in a product. Despite its name, the request returns only that time. */
export const getUserStakingNextProfitTime = (productId: string) =>
  queryStaking('/next_profit_time', { product_id: productId }).pipe(
    map(defineRecord({ stake_time: time() })),
  );

/** A product with the user's holding and profit. */
export const getFullProduct = (product: EarnProduct, moduleTag: StakingModuleTag) =>
  combineLatest([
    getProductDetail(product.product_id, moduleTag),
    getUserStakingBalance(product.product_id, moduleTag),
    getUserUnclaimedProfit(product.coin, product.product_id, moduleTag),
  ]).pipe(
    map(([detail, balances, unclaimed]) => ({
      ...product,
      ...detail,
      investment_amount: balances.find(({ product_id }) => product_id === product.product_id)?.amount ?? '0',
      unclaimed_profit: unclaimed.amount,
    })),
  );

export const getUserUnclaimedProfit = (coin: string, productId = '', moduleTag: StakingModuleTag = staking) =>
  queryStaking('/profit_unclaimed', { coin, product_id: productId, module_tag: moduleTag }).pipe(
    map(readUnclaimed),
  );

/** An empty filter excludes all products that aren't public. An empty list omits the filter. */
const visibilityFilter = (visibilities?: readonly string[]) => {
  if (!visibilities) return { visibilitys: '' };
  return visibilities.length === 0 ? {} : { visibilitys: visibilities.join(',') };
};

/** `visibilities`: groups of products that aren't public. */
export const getCompositeProductList = (
  productId?: string,
  moduleTag: StakingModuleTag = fsArbitrageV2,
  visibilities?: readonly string[],
) =>
  queryStakingList(readProduct, '/products', {
    ...omitEmptyFields({ product_id: productId, module_tag: moduleTag }),
    ...visibilityFilter(visibilities),
  });

/** The format of the records is unknown, so they are returned unparsed. */
export const getUserStakingLendingApr = (
  productId: string,
  period: string,
  moduleTag: StakingModuleTag = fixedDeposit,
) =>
  queryStakingList(toRecordOrEmpty, '/info/lending_apr', {
    module_tag: moduleTag,
    product_id: productId,
    period,
  });

/** The user's arbitrage settings, in the first record. */
export const getFsaUserCustomization = () => queryStakingList(toRecordOrEmpty, '/user_customization', {});

/** `from` and `to` are times in milliseconds. Empty ones don't limit the history. */
export const getUserStakingProfitHistory = (
  productId: string,
  opType: StakingOpType | '' = '',
  pageNo = 1,
  pageSize = 10,
  moduleTag: StakingModuleTag = staking,
  from: number | '' = '',
  to: number | '' = '',
) =>
  queryStakingPage(readRecord, '/profit_history', {
    product_id: Number(productId),
    op_type: opType,
    page_no: pageNo,
    page_size: pageSize,
    module_tag: moduleTag,
    from,
    to,
  });

/** Period of an activity. */
const readActivity = defineRecord({ begin_at: time(), end_at: time() });

export const getFsaActivityInfo = (
  activityKey: string,
  withAuth = true,
  moduleTag: StakingModuleTag = fsArbitrageV2,
) =>
  queryStakingList(
    readActivity,
    '/activity/activity_info',
    { module_tag: moduleTag, activity_key: activityKey },
    withAuth ? undefined : publicAccess,
  );

/** Creates an investment that takes part in an activity. */
export const createFsaBonusOrder = (
  order: { product_id: string; amount: string; unique_id: string; source_channel: string; coin?: string },
  moduleTag: StakingModuleTag = fsArbitrageV2,
) =>
  sendStakingChange('/activity/create_bonus_order', moduleTag, { coin: 'USDT', ...order }, order.unique_id);

/** Collects a part of the profit. `money/claim.ts` collects all of it. */
export const doClaim = (coin: string, amount: string, productId: string, uniqueId: string) =>
  sendStakingChange(
    '/claim_profits',
    undefined,
    { ...account, coin, amount, product_id: productId, unique_id: uniqueId },
    uniqueId,
  );

/**
 * Outcome of an investment in a deposit with daily interest, or of its redemption. If it is still pending after three retries (6
 * seconds), returns the pending record.
 */
export const queryFMArbitrageRecordObservable = (clientDepositId: string, isInvest: boolean) =>
  defer(() => {
    const query = isInvest ? queryFMCoinInvest : queryFMCoinRedeem;
    const readOutcome = () =>
      query(clientDepositId).pipe(
        switchMap((record) => (isFinalDeposit(record.status) ? of(record) : throwError(() => ({ record })))),
      );
    return requestWithRetry(readOutcome, {
      name: isInvest ? 'queryFMInvestRecordObservable' : 'queryFMRedeemRecordObservable',
      maxRetryCount: 3,
    }).pipe(
      catchError((error: Partial<{ record: Record<string, unknown> }>) =>
        error.record ? of(error.record) : throwError(() => error),
      ),
    );
  });
