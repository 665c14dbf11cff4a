// Spare: rows with balances, and their groups by account. `balanceProvider` loads the balances.

import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { BALANCE_TYPE_V2, ExchangeBalanceV2 } from '@/wallet/balances/balanceRows';
import { type Debt, sum } from '@/wallet/balances/balanceSnapshotV2';

/**
 * Coins and debts of the spot account as rows of the same type. In rows, a debt of 5 has the balance -5, and 5 as `available`; in
 * the items below, the 5 are `frozen`, as they can't be spent.
 */
export const transformTradeBalance = (trade: ExchangeBalanceV2[], debt: Debt[]) => ({
  trade: trade.map((row): ExchangeBalanceV2 => ({ ...row, balanceType: 'TRADE' })),
  debt: debt.map(({ total, ...coin }): ExchangeBalanceV2 => ({
    ...coin,
    balanceType: 'DEBT',
    available: total,
    frozen: 0,
    balance: -total,
  })),
});

export interface CurrencyBalanceItem {
  base: string;
  baseDisplay: string;
  quantity: number;
  frozen: number;
  available: number;
  /** Currency of the value. */
  currency: 'USD';
  /** Value of `quantity` in US dollars, whereas `USDPrice` is the price of one coin. Negative for debts. */
  USD: number;
  BTC: number;
  USDPrice: number;
  BTCPrice: number;
  /** Change within 24 hours as a fraction. */
  USDPriceChange: number;
  fullName: string;
  balanceType?: BALANCE_TYPE_V2;
  unrealizedProfit?: number;
}

/**
 * Names of the accounts in `BalanceCurrencyOb`, which leaves out the rows of all other accounts. `SWAP` and `CM_SWAP` are the margin
 * of futures, `MODULE_FINANCE` is money in bots, earn products and cards.
 */
const groupNames = {
  DEBT: 'debt',
  TRADE: 'trade',
  ARBITRAGE_STRATEGY: 'arbitrageStrategy',
  CM_SWAP: 'cmSwap',
  SWAP: 'swap',
  DEPOSIT: 'deposit',
  DUAL: 'dual',
  DUAL_AUTO: 'dualAuto',
  MODULE_FINANCE: 'moduleFinance',
} as const satisfies Partial<Record<BALANCE_TYPE_V2, string>>;

type GroupName = (typeof groupNames)[keyof typeof groupNames];

export type BalanceCurrencyOb = Record<GroupName, { balances: CurrencyBalanceItem[]; totalUSD: number }>;

const times = (a: number, b: number) => new SafeDecimal(a).times(b).toNumber();

const toItem = (row: ExchangeBalanceV2): CurrencyBalanceItem => {
  const isDebt = row.balanceType === 'DEBT';
  return {
    base: row.currency,
    baseDisplay: row.currencyAlias || row.currency,
    quantity: row.balance,
    frozen: isDebt ? row.available : row.frozen,
    available: isDebt ? 0 : row.available,
    currency: 'USD',
    USD: times(row.balance, row.usdPrice),
    BTC: times(row.balance, row.btcPrice),
    USDPrice: row.usdPrice,
    BTCPrice: row.btcPrice,
    USDPriceChange: row.usdChangePercent,
    fullName: row.fullName,
    balanceType: row.balanceType,
    ...((row.balanceType === 'SWAP' || row.balanceType === 'CM_SWAP') && {
      unrealizedProfit: row.unrealizedProfit,
    }),
  };
};

export const BalanceHelper = {
  /** Groups rows by account, with the value of each group. */
  getBalanceCurrencyOb: (rows: readonly ExchangeBalanceV2[]): BalanceCurrencyOb => {
    const groups = Object.fromEntries(
      Object.values(groupNames).map((name) => [name, { balances: [], totalUSD: 0 }]),
    ) as unknown as BalanceCurrencyOb;
    for (const row of rows) {
      if (!(row.balanceType in groupNames)) continue;
      const group = groups[groupNames[row.balanceType as keyof typeof groupNames]];
      const item = toItem(row);
      group.balances.push(item);
      group.totalUSD = sum(group.totalUSD, item.USD);
    }
    return groups;
  },
};
