/*
 * Requests under `dual/management`, with the state names of permissions, investments and
 * settlements. Product lists and investment records are unwrapped to plain rows by `listAt`, while
 * permissions and entrusted records keep the shape of the answer.
 */
import { map } from 'rxjs';
import { named } from '@/network/named';
import type { Fields } from '@/trade_api/requests';
import { earnService } from '../requests/olderService';

// Investments that the exchange manages for its users, and what they may use of them.

export const DualCoinMgrPermission = named('REVIEWING', 'ACCEPTED', 'REJECTED');
type Permission = keyof typeof DualCoinMgrPermission;
export const DualInvestStatus = named(
  'CREATED',
  'SUBMITTED',
  'CONFIRMED',
  'FILLED',
  'PARTIAL_FILLED',
  'CANCELLED',
  'REJECTED',
);
export const SettlementStatus = named('UNSETTLED', 'SETTLED', 'PAID');

interface ManagedProduct extends Fields {
  product_id: string;
  enabled?: boolean;
}
interface EntrustedProduct extends Fields {
  product_id: string;
  investable?: boolean;
}

const { ask } = earnService('dual/management');
/**
 * `name` is the field of the answer that holds the rows. If the field is missing, the result is an
 * empty list and not an error, so a misspelt name looks like having no data.
 */
const listAt = <Row>(path: string, name: string, query?: Fields) =>
  ask<Record<string, Row[] | undefined>>(path, query).pipe(map(({ [name]: rows }) => rows ?? []));

export const DualCoinMgrAPI = {
  queryProducts: () => listAt<ManagedProduct>('products/', 'products'),
  getPermissionType: () => ask<{ status: Permission }>('permission/'),
  getEntrustPermission: () => ask<{ status: Permission }>('entrust/permission/'),
  queryEntrustProducts: () => listAt<EntrustedProduct>('entrust/products/', 'products'),
  // Keeps the whole answer, as `next_token` would be lost in a plain list of rows.
  queryEntrustRecords: (query: { product_id: string; limit: number; page_token?: string }) =>
    ask<{ records: Fields[]; next_token?: string }>('entrust/records/', query),
  investRecords: (query: Fields) => listAt<Fields>('records/', 'records', query),
};
