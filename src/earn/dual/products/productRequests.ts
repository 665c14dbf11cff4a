import { map, type Observable } from 'rxjs';
import {
  type DualGroup,
  type DualShowGroup,
  groupsWithPairs,
  type HotSection,
  parseSuggestedGroups,
  productsIn,
  readPair,
  requireProducts,
} from '@/earn/dual/productGroups';
import { readYields } from '@/earn/dual/terms';
import { withOptionalAuth } from '@/earn/products/productQueries';
import { bothTokens, earnService } from '@/earn/requests/olderService';
import { publicAccess } from '@/earn/requests/stakingService';
import {
  requireList,
  toBoolean,
  toNumberOrZero,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { type Fields, hosts, sendQuery } from '@/network/request/requests';

const { ask: queryDual } = earnService('dual');

// Some endpoints exist on both hosts. All others are on the older one.
const olderHost = 'FM_HOST';
const newerHost = 'FMHostV2';
const queryOnHost = (host: typeof olderHost | typeof newerHost, path: string) =>
  earnService('dual', host).ask(path).pipe(map(toRecordOrEmpty));

/** For endpoints that guests can use, too. */
const queryAsAnyone = (path: string) =>
  withOptionalAuth((isUser) =>
    sendQuery(`${hosts().FM_HOST}/dual/${path}`, {}, isUser ? bothTokens : publicAccess),
  );

export interface ProductQuery extends DualGroup {
  /** Earliest end of the products, in milliseconds. */
  start_time?: number;
  /** Days from `start_time` within which the products end. */
  timespan?: number;
  min_strike?: number;
  max_strike?: number;
}

/** Queries for the dual investments that the exchange offers. Call them as methods of `DCMV2`, which explains the terms. */
export const productRequests = {
  /** Products suggested by the exchange. All pages use `queryTakeProfitProductsV2` instead. */
  queryTakeProfitProducts: () => queryOnHost(olderHost, 'static/group/').pipe(map(parseSuggestedGroups)),
  queryTakeProfitProductsV2: () =>
    queryOnHost(newerHost, 'static/group/').pipe(
      map((response) => ({
        groups: parseSuggestedGroups(response),
        show_return: toBoolean(response.show_return),
      })),
    ),
  /** Pairs and sides with products. Some servers omit the pairs: `queryShowGroups` in `products/showGroups` handles that. */
  queryDualShowGroup: (isOnNewerHost = false) =>
    queryOnHost(isOnNewerHost ? newerHost : olderHost, 'show/group/').pipe(
      map(({ list }) =>
        toRecordList(list).map((group): DualShowGroup => ({
          ...readPair(group),
          sort: toNumberOrZero(group.sort),
        })),
      ),
    ),
  getHotProductsList: (): Observable<HotSection[]> =>
    queryAsAnyone('show/hot_table/').pipe(
      map((sections) =>
        requireList(sections).flatMap((section) => groupsWithPairs(section, productsIn(section.products))),
      ),
    ),
  /** Products with the raised rate of a first investment. */
  queryUltraHighAPRProducts: () =>
    queryDual('activity/first_pro_list/').pipe(
      map((response) => ({ products: productsIn(toRecordOrEmpty(response).products) })),
    ),
  /** Products of one pair and side. For those that accept trial money, see `queryVirtualProducts`. */
  queryProductsV2: (query: ProductQuery) => queryDual('products/', { ...query }).pipe(map(requireProducts)),
  /** Finds products by `product_id`. Not a newer version of `queryProductsV2`, despite its name. */
  queryProductsV3: (query: Fields) =>
    queryDual('products/search/', query).pipe(map((response) => ({ products: requireProducts(response) }))),
  /** Current yields, which the server calls prices. `product_ids` are separated by commas. */
  queryProductPrice: (query: { base: string; product_ids: string; is_vip?: boolean }) =>
    queryDual('products/price/', query).pipe(map((response) => readYields(requireList(response, 'prices')))),
};
