import { map, type Observable } from 'rxjs';
import { bothTokens, earnService, pageSize } from '@/earn/requests/olderService';
import {
  decimalTextField,
  definePartialRecord,
  defineRecord,
  flag,
  id,
  optional,
  optionalLimit,
  requireList,
  time,
  toEnumValue,
  toPageCursor,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';

// A dual investment invests one coin of a pair. At its end, the user gets that coin back with interest, or the other coin if the
// price has reached a limit. These are the requests for products with which the exchange makes such investments for the user, one
// after the other ("managed"). "Entrusted" products are managed by a third party, and users can't redeem them. The user needs a
// permission for each of the two kinds.

export const DualCoinMgrPermission = stringEnum('REVIEWING', 'ACCEPTED', 'REJECTED');
type DualCoinMgrPermission = keyof typeof DualCoinMgrPermission;
/** Undefined if the response is empty: callers then keep the last known permission. */
const readPermission = (response: unknown): { status: DualCoinMgrPermission | 'unknown' } | undefined => {
  const { status } = toRecordOrEmpty(response);
  return status ? { status: toEnumValue(DualCoinMgrPermission, status) } : undefined;
};

// `id` is for any text that all records have, not only for ids.
const readProduct = definePartialRecord({
  product_id: id(),
  base: id(),
  currency: id(),
  /** Coin to invest. */
  coin: id(),
  /** Yearly rate, as a fraction. */
  apr: decimalTextField(),
  invest_min: decimalTextField(),
  invest_max: optionalLimit(),
  /** Amount that the user has invested. */
  amount: decimalTextField(),
  /** Whether a managed product accepts investments. */
  enabled: optional(flag()),
  /** Whether an entrusted product accepts investments. */
  investable: optional(flag()),
});
export type ManagedProduct = ReturnType<typeof readProduct>;

const readRecord = defineRecord({ create_time: time(), coin: id(), amount: decimalTextField() });
interface RecordPage {
  records: ReturnType<typeof readRecord>[];
  next_token?: string;
}
/** The token of the first page is empty. */
type FetchRecords = (product_id: string, page_token: string) => Observable<RecordPage>;

const { ask: queryManaged, send: sendManagedChange } = earnService('dual/management');
const queryProductsAt = (path: string) =>
  queryManaged(path).pipe(map((products) => requireList(products ?? []).map(readProduct)));

export const DualCoinMgrAPI = {
  queryProducts: () => queryProductsAt('products/'),
  getPermissionType: () => queryManaged('permission/').pipe(map(readPermission)),
  getEntrustPermission: () => queryManaged('entrust/permission/').pipe(map(readPermission)),
  queryEntrustProducts: () => queryProductsAt('entrust/products/'),
  queryEntrustRecords: ((product_id, page_token) =>
    // Not `queryManaged`, which would omit the empty page token that the service expects for the first page.
    sendQuery(
      `${hosts().FM_HOST}/dual/management/entrust/records/`,
      { product_id, limit: pageSize, page_token },
      bothTokens,
    ).pipe(
      map((response) => ({
        records: requireList(response, 'records').map(readRecord),
        next_token: toPageCursor(toRecordOrEmpty(response).next_token),
      })),
    )) satisfies FetchRecords,
  /** Returns all records on one page. */
  investRecords: ((product_id) =>
    queryManaged('records/', { product_id }).pipe(
      map((records): RecordPage => ({ records: requireList(records ?? []).map(readRecord) })),
    )) satisfies FetchRecords,
  invest: (product_id: string, amount: string, requestId?: string) =>
    sendManagedChange('invest/', { product_id, amount }, requestId),
  redeem: (product_id: string, amount: string, requestId?: string) =>
    sendManagedChange('redeem/', { product_id, amount }, requestId),
  entrustInvest: (product_id: string, amount: string, requestId?: string) =>
    sendManagedChange('entrust/invest/', { product_id, amount }, requestId),
};
