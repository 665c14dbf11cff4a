import { map, type Observable } from 'rxjs';
import { named } from '@/network/named';
import { hosts, question } from '@/trade_api/requests';
import { bothTokens, earnService, pageSize } from '../../requests/olderService';

// Investments that the exchange manages for its users, and what they may use of them.

export const DualCoinMgrPermission = named('REVIEWING', 'ACCEPTED', 'REJECTED');
type Permission = keyof typeof DualCoinMgrPermission;
export interface ManagedProduct {
  product_id: string;
  base: string;
  currency: string;
  /** What is put in. */
  coin: string;
  /** A year, as a fraction. */
  apr: string;
  invest_min: string;
  invest_max: string;
  /** What the user has in it. */
  amount: string;
  enabled?: boolean;
  investable?: boolean;
}
export interface ManagedRecord {
  create_time: number;
  coin: string;
  amount: string;
}
interface RecordPage {
  records: ManagedRecord[];
  next_token?: string;
}
/** The first page has an empty token. */
type AskRecords = (product_id: string, page_token: string) => Observable<RecordPage>;

const { ask, send } = earnService('dual/management');
const productsAt = (path: string) =>
  ask<ManagedProduct[] | null>(path).pipe(map((products) => products ?? []));

export const DualCoinMgrAPI = {
  queryProducts: () => productsAt('products/'),
  getPermissionType: () => ask<{ status: Permission }>('permission/'),
  getEntrustPermission: () => ask<{ status: Permission }>('entrust/permission/'),
  queryEntrustProducts: () => productsAt('entrust/products/'),
  queryEntrustRecords: ((product_id, page_token) =>
    question<RecordPage>(
      `${hosts().FM_HOST}/dual/management/entrust/records/`,
      { product_id, limit: pageSize, page_token },
      bothTokens,
    )) satisfies AskRecords,
  /** All at once. */
  investRecords: ((product_id) =>
    ask<ManagedRecord[] | null>('records/', { product_id }).pipe(
      map((records): RecordPage => ({ records: records ?? [] })),
    )) satisfies AskRecords,
  invest: (product_id: string, amount: string, once?: string) =>
    send<unknown>('invest/', { product_id, amount }, once),
  redeem: (product_id: string, amount: string, once?: string) =>
    send<unknown>('redeem/', { product_id, amount }, once),
  entrustInvest: (product_id: string, amount: string, once?: string) =>
    send<unknown>('entrust/invest/', { product_id, amount }, once),
};
