// Spare: the servers support these requests, but no page sends them.

import { earnService } from '@/earn/requests/olderService';
import type { Fields } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';

/** External exchange that holds the deposit. */
export const FixedCoinProductSource = { BITFINEX: '1' } as const;
/** Redemptions that are not paid out yet, completed redemptions, and deposits. */
export const FixedEventType = stringEnum('redeeming', 'redeem', 'invest');

const { ask: queryDeposits, send: sendDepositChange } = earnService('fixed_deposit', 'FMHostV2');

/** Service for fixed deposits. The product page uses the staking service instead. */
export const FixedDepositApi = {
  getProductList: () => queryDeposits('products/'),
  getProductById: (query: Fields) => queryDeposits('product/', query),
  getProductSummary: (query: Fields) => queryDeposits('product/summary/', query),
  getDailyInterests: (query: Fields) => queryDeposits('product/daily_interests/', query),
  getProductEvents: (query: Fields) => queryDeposits('product/events/', query),
  createOrder: (order: Fields, requestId?: string) => sendDepositChange('invest/', order, requestId),
  getRunningRecords: (query: Fields) => queryDeposits('invest/records/', query),
  modifyReInvest: (invest_id: string, auto_reinvest: boolean, requestId?: string) =>
    sendDepositChange('invest/modify/', { invest_id, auto_reinvest }, requestId),
  redeem: (invest_id: string, requestId?: string) =>
    sendDepositChange('invest/redeem/', { invest_id }, requestId),
};
