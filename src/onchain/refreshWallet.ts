import { queries } from '@/network/query/queries';

/** What changes with each transaction of the wallet, by the addresses that it is asked at. */
const moving = [
  'wallet_info',
  'token_balance',
  'trader_token',
  'history_detail',
  'approve_status',
  'deposited',
];
const movingLists = ['balances', 'history'];

/** Reads the wallet's balances and transactions again: what is shown at once, all else when it is next wanted. */
export const refreshWallet = async (): Promise<void> => {
  await Promise.all([
    ...moving.map((path) => queries.refresh(['onchain', path])),
    ...movingLists.map((path) => queries.restart(['onchain', path])),
  ]);
};
