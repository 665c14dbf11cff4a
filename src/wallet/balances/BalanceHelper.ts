/*
 * Turns balance rows into items with their value in USD and BTC, and sorts these into one group
 * for each kind of holding. `getBalanceCurrencyOb` builds all groups anew on each call, so no
 * state is shared between calls.
 */
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { BALANCE_TYPE_V2, ExchangeBalanceV2 } from './balanceRows';

/** A balance with its value. */
export interface CurrencyBalanceItem {
  base: string;
  baseDisplay: string;
  quantity: number;
  frozen: number;
  available: number;
  /** The currency of the value. */
  currency: 'USD';
  USD: number;
  BTC: number;
  USDPrice: number;
  BTCPrice: number;
  USDPriceChange: number;
  fullName: string;
  balanceType?: BALANCE_TYPE_V2;
  unrealizedProfit?: number;
}

/**
 * Selects the balance types that get a group, and names the groups. A type that isn't listed here
 * is left out of the result and of every total.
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
const sum = (a = 0, b = 0) => new SafeDecimal(a).plus(b).toNumber();

/**
 * A debt can't be spent, so its `available` amount moves to `frozen`: a debt row with 5 available
 * becomes 5 frozen and 0 available. Values are amount times price, so 2 coins at 30 USD give 60.
 * Only the two swap types get the key `unrealizedProfit`.
 */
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
  /** Rows by where the coins lie, with the value of each group. */
  getBalanceCurrencyOb: (rows: readonly ExchangeBalanceV2[]): BalanceCurrencyOb => {
    // Every group exists even without rows, so callers can read `trade.totalUSD` unchecked.
    // `Object.fromEntries` loses the key names, hence the cast.
    const groups = Object.fromEntries(
      Object.values(groupNames).map((name) => [name, { balances: [], totalUSD: 0 }]),
    ) as unknown as BalanceCurrencyOb;
    for (const row of rows) {
      // Without this check, a type without a group would make `group` undefined, and the push
      // below would throw.
      if (!(row.balanceType in groupNames)) continue;
      const group = groups[groupNames[row.balanceType as keyof typeof groupNames]];
      const item = toItem(row);
      group.balances.push(item);
      group.totalUSD = sum(group.totalUSD, item.USD);
    }
    return groups;
  },
};
