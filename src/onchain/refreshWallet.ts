import { queries } from '@/network/query/queries';

/** Endpoints whose data can change with each transaction of the wallet. */
const endpoints = [
  'wallet_info',
  'token_balance',
  'trader_token',
  'history_detail',
  'approve_status',
  'deposited',
];
/** Endpoints of paged lists, which `restart` reloads from their first page. */
const pagedEndpoints = ['balances', 'history'];

/** Reloads balances and transactions: visible data at once, other data when it is needed. */
export const refreshWallet = async (): Promise<void> => {
  await Promise.all([
    ...endpoints.map((path) => queries.refresh(['onchain', path])),
    ...pagedEndpoints.map((path) => queries.restart(['onchain', path])),
  ]);
};
