import { map } from 'rxjs';
import { named } from '@/network/named';
import { earnService } from '../../requests/olderService';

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
interface RecordQuery {
  product_id: string;
  limit?: number;
  page_token?: string;
}
interface RecordPage {
  records: ManagedRecord[];
  next_token?: string;
}

const { ask, send } = earnService('dual/management');
const productsAt = (path: string) =>
  ask<{ products?: ManagedProduct[] }>(path).pipe(map(({ products }) => products ?? []));

export const DualCoinMgrAPI = {
  queryProducts: () => productsAt('products/'),
  getPermissionType: () => ask<{ status: Permission }>('permission/'),
  getEntrustPermission: () => ask<{ status: Permission }>('entrust/permission/'),
  queryEntrustProducts: () => productsAt('entrust/products/'),
  queryEntrustRecords: (query: RecordQuery) => ask<RecordPage>('entrust/records/', { ...query }),
  investRecords: (query: RecordQuery) => ask<RecordPage>('records/', { ...query }),
  invest: (product_id: string, amount: string, once?: string) =>
    send<unknown>('invest/', { product_id, amount }, once),
  redeem: (product_id: string, amount: string, once?: string) =>
    send<unknown>('redeem/', { product_id, amount }, once),
  entrustInvest: (product_id: string, amount: string, once?: string) =>
    send<unknown>('entrust/invest/', { product_id, amount }, once),
};
