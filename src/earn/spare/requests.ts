import { catchError, combineLatest, defer, map, of, switchMap, throwError } from 'rxjs';
import { getUserStakingBalance } from '@/earn/requests/holdings';
import { getProductDetail } from '@/earn/requests/products';
import { account, ask, askList, askPage, guest, tell } from '@/earn/requests/stakingService';
import {
  type EarnProduct,
  readBalance,
  readProduct,
  readRecord,
  readUnclaimed,
  StakingModuleTag,
  type StakingOpType,
} from '@/earn/terms';
import { dataOf, defineRecord, time } from '@/network/answer/fields';
import { given } from '@/network/request/ask';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isFinalDeposit, queryFMCoinInvest, queryFMCoinRedeem } from './coinDeposits';

// Spare: the servers answer these requests; no page sends them today.

const { staking, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

export const getFsaBalanceBatch = (productIds: readonly string[]) =>
  askList(readBalance, '/balance', {
    ...account,
    // The service reads them from the last to the first, each with a comma behind it.
    product_ids: productIds.reduce((ids, id) => `${id},${ids}`, ''),
    module_tag: fsArbitrageV2,
    with: 'overall_profit',
    coin: 'USDT',
  });

/** Since when the user has had money in a product. */
export const getUserStakingNextProfitTime = (productId: string) =>
  ask('/next_profit_time', { product_id: productId }).pipe(map(defineRecord({ stake_time: time() })));

/** A product with what its user has in it. */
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
  ask('/profit_unclaimed', { coin, product_id: productId, module_tag: moduleTag }).pipe(map(readUnclaimed));

/** Without visibilities the service is asked for those of none; an empty list leaves them open. */
export const getCompositeProductList = (
  productId?: string,
  moduleTag: StakingModuleTag = fsArbitrageV2,
  visibilities?: readonly string[],
) =>
  askList(readProduct, '/products', {
    ...given({ product_id: productId, module_tag: moduleTag }),
    ...(visibilities?.length === 0 ? {} : { visibilitys: visibilities?.join(',') ?? '' }),
  });

/** A list whose form only its page knows. */
export const getUserStakingLendingApr = (
  productId: string,
  period: string,
  moduleTag: StakingModuleTag = fixedDeposit,
) => askList(dataOf, '/info/lending_apr', { module_tag: moduleTag, product_id: productId, period });

/** The user's own arbitrage settings; the first counts. */
export const getFsaUserCustomization = () => askList(dataOf, '/user_customization', {});

export const getUserStakingProfitHistory = (
  productId: string,
  opType: StakingOpType | '' = '',
  pageNo = 1,
  pageSize = 10,
  moduleTag: StakingModuleTag = staking,
  from: number | '' = '',
  to: number | '' = '',
) =>
  askPage(readRecord, '/profit_history', {
    product_id: Number(productId),
    op_type: opType,
    page_no: pageNo,
    page_size: pageSize,
    module_tag: moduleTag,
    from,
    to,
  });

/** When an activity runs. */
const readActivity = defineRecord({ begin_at: time(), end_at: time() });

export const getFsaActivityInfo = (
  activityKey: string,
  withAuth = true,
  moduleTag: StakingModuleTag = fsArbitrageV2,
) =>
  askList(
    readActivity,
    '/activity/activity_info',
    { module_tag: moduleTag, activity_key: activityKey },
    withAuth ? undefined : guest,
  );

/** An investment that takes part in an activity. */
export const createFsaBonusOrder = (
  order: { product_id: string; amount: string; unique_id: string; source_channel: string; coin?: string },
  moduleTag: StakingModuleTag = fsArbitrageV2,
) => tell('/activity/create_bonus_order', moduleTag, { coin: 'USDT', ...order }, order.unique_id);

/** A part of the profit; `money/claim.ts` moves all of it. */
export const doClaim = (coin: string, amount: string, productId: string, uniqueId: string) =>
  tell(
    '/claim_profits',
    undefined,
    { ...account, coin, amount, product_id: productId, unique_id: uniqueId },
    uniqueId,
  );

/**
 * How a deposit of the older service has ended, or its return. One that takes longer than 6 seconds is still under way: its
 * record says so.
 */
export const queryFMArbitrageRecordObservable = (clientDepositId: string, isInvest: boolean) =>
  defer(() => {
    const query = isInvest ? queryFMCoinInvest : queryFMCoinRedeem;
    const readEnd = () =>
      query(clientDepositId).pipe(
        switchMap((record) => (isFinalDeposit(record.status) ? of(record) : throwError(() => ({ record })))),
      );
    return requestWithRetry(readEnd, {
      name: isInvest ? 'queryFMInvestRecordObservable' : 'queryFMRedeemRecordObservable',
      maxRetryCount: 3,
    }).pipe(
      catchError((error: Partial<{ record: Record<string, unknown> }>) =>
        error.record ? of(error.record) : throwError(() => error),
      ),
    );
  });
