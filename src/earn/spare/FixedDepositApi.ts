import { earnService } from '@/earn/requests/olderService';
import type { Fields } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';

// Unused code that must stay: the servers support these requests, but no page sends them.

/** External exchange that holds the deposit. */
export const FixedCoinProductSource = { BITFINEX: '1' } as const;
export const FixedEventType = stringEnum('redeeming', 'redeem', 'invest');

const { ask, send } = earnService('fixed_deposit', 'FMHostV2');

/** Service for fixed deposits. The product page uses the staking service instead. */
export const FixedDepositApi = {
  getProductList: () => ask('products/'),
  getProductById: (query: Fields) => ask('product/', query),
  getProductSummary: (query: Fields) => ask('product/summary/', query),
  getDailyInterests: (query: Fields) => ask('product/daily_interests/', query),
  getProductEvents: (query: Fields) => ask('product/events/', query),
  createOrder: (order: Fields, once?: string) => send('invest/', order, once),
  getRunningRecords: (query: Fields) => ask('invest/records/', query),
  modifyReInvest: (invest_id: string, auto_reinvest: boolean, once?: string) =>
    send('invest/modify/', { invest_id, auto_reinvest }, once),
  redeem: (invest_id: string, once?: string) => send('invest/redeem/', { invest_id }, once),
};
