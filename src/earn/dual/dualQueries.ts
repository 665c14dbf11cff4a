import { map } from 'rxjs';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { DCAutoApi } from './bot/autoRequests';
import type { DualAutoBotOrder } from './bot/autoTerms';
import { DCMV2 } from './DCMV2';
import type { DualOrder, DualPage, StructuredOrder } from './orders/orderTerms';
import type { HotSection } from './productGroups';
import type { DualYield, DualProduct } from './terms';

// Queries for dual investments.

/** Key prefix of all queries for the user's own investments. */
export const dualOrderKey = ['earnDual', 'orders'];

export const dualBot = (id: string): ServerQuery<DualAutoBotOrder> => ({
  key: [...dualOrderKey, 'bot', id],
  queryFn: () => DCAutoApi.order(id),
});

/** Refetches all queries for dual investments. */
export const refreshDualStructureOrderOnList = () => queries.refresh(['earnDual']);

// "notEnoughQuote": all products are sold out.
const stateByErrorCode = { 50321498: 'maintenance', 40021107: 'notEnoughQuote' } as const;
type ListState = (typeof stateByErrorCode)[keyof typeof stateByErrorCode];
/** Why a list of products is empty. Undefined for other errors. */
export const emptyListReason = (error: unknown): ListState | undefined => {
  const code = errorCodeOf(error);
  return Object.entries(stateByErrorCode).find(([knownCode]) => knownCode === code)?.[1];
};

/**
 * Current yield of a product, which the server calls its price. `product_ids` must be a single id. Emits `undefined` if the product
 * no longer exists.
 */
export const getDualCoinPriceData = (base: string, product_ids: string, is_vip = false) =>
  requestWithRetry(() => DCMV2.queryProductPrice({ base, product_ids, is_vip }), {
    name: 'queryProductPrice',
    maxRetryCount: 3,
  }).pipe(map(([first]): DualYield | undefined => first));

/** Products with the raised rate for a first investment. */
export const highAPRProducts: ServerQuery<{ products: DualProduct[] }> = {
  key: ['earnDual', 'first'],
  queryFn: () => DCMV2.queryUltraHighAPRProducts(),
};
export const hotProducts: ServerQuery<HotSection[]> = {
  key: ['earnDual', 'hot'],
  queryFn: () => DCMV2.getHotProductsList(),
};

/** A single investment or a bot. */
export type DualEntry = DualOrder | DualAutoBotOrder;
export const entriesIn = ({ records }: Pick<DualPage<StructuredOrder<DualEntry>>, 'records'>) =>
  records.map(({ data }) => data);

const pageSize = 20;
export const dualHistory = {
  key: [...dualOrderKey, 'history'],
  queryFn: (page_token?: string) =>
    DCMV2.queryDaulStructureRecordsHistory({ limit: pageSize, page_token }).pipe(
      map((page) => ({ rows: entriesIn(page), next: page.next_token })),
    ),
};
