import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  type Data,
  defineRecord,
  id,
  numberOrNaN,
  toNumberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type BALANCE_TYPE_V2,
  type ExchangeBalanceV2,
  type NamedCoin,
  type PriceFields,
  pricesOf,
} from './balanceRows';

// Parses the responses of the older balance service. No page uses it at present: only `wallet/spare` sends requests to it.

/** Debt of a coin; `total` is positive. */
export interface Debt extends NamedCoin, PriceFields {
  total: number;
}

const readTraderBalance = defineRecord({
  currency: id('coin'),
  free: numberOrNaN(),
  unrealizedProfit: numberOrNaN('unrealized_pnl'),
  debts: numberOrNaN(),
  totalInitialMargin: numberOrNaN(),
});
export type TraderBalance = ReturnType<typeof readTraderBalance>;

/**
 * Totals, which overlap. "trade" is the spot account, and "finance" everything else, including futures. "manual" is the spot account
 * and the futures account, in which users trade manually.
 */
const totalNames = [
  'financeTotalInBTC',
  'financeTotalInUSD',
  'totalInBTC',
  'totalInUSD',
  'tradeTotalInBTC',
  'tradeTotalInUSD',
  'manualTotalInBTC',
  'manualTotalInUSD',
] as const;
export type BalanceTotalOverview = Record<(typeof totalNames)[number], number>;

/** Field name in responses: `total_in_usd` for `totalInUSD`. */
const serverFieldOf = (name: string) =>
  name.replace(/USD|BTC/, (unit) => `_${unit.toLowerCase()}`).replace(/[A-Z]/g, (c) => `_${c.toLowerCase()}`);
export const totalOf = (totals: Data = {}): BalanceTotalOverview =>
  Object.fromEntries(
    totalNames.map((name) => [name, toNumberOrNaN(totals[serverFieldOf(name)])]),
  ) as BalanceTotalOverview;

/**
 * Response of the older balance service, by category: `BALANCE_TYPE_V2` explains them. The newer service has `FullBalanceSnapshot`.
 */
export interface BalanceSnapshotV2 {
  trade: ExchangeBalanceV2[];
  debt: Debt[];
  arbitrageStrategy: ExchangeBalanceV2[];
  /** Margin of USDT-margined futures. */
  swap: ExchangeBalanceV2[];
  /** Margin of coin-margined futures. */
  cmSwap: ExchangeBalanceV2[];
  deposit: ExchangeBalanceV2[];
  dual: ExchangeBalanceV2[];
  dualAuto: ExchangeBalanceV2[];
  moduleFinance: ExchangeBalanceV2[];
  /** The account for manual futures trading. `undefined` if the response lacks it. */
  traderAccount?: TraderBalance[];
  total?: BalanceTotalOverview;
}

const coinOf = (currency: string, prices: Data): NamedCoin & PriceFields => {
  const price = toRecordOrEmpty(prices[currency]);
  return {
    currency,
    currencyAlias: SymbolDataProvider.getCoinDisplay(currency),
    fullName: toOptionalText(price.full_name) ?? currency,
    ...pricesOf(price),
  };
};

/** Coins of a category, as pairs of name and balance. */
const coinsIn = (category: unknown) =>
  Object.entries(toRecordOrEmpty(toRecordOrEmpty(category).currencies)).map(
    ([coin, amounts]) => [coin, toRecordOrEmpty(amounts)] as const,
  );

const minus = (a: unknown, b: unknown) =>
  new SafeDecimal(toNumberOrNaN(a)).minus(toNumberOrNaN(b)).toNumber();

/** For categories that separate free from frozen amounts. */
const toFreeRows = (balanceType: BALANCE_TYPE_V2, category: unknown, prices: Data) =>
  coinsIn(category).map(([coin, { free, total }]): ExchangeBalanceV2 => ({
    ...coinOf(coin, prices),
    balanceType,
    available: toNumberOrNaN(free),
    frozen: minus(total, free),
    balance: toNumberOrNaN(total),
  }));

/** For `swap` and `cmSwap`. */
const toSwapRows = (balanceType: BALANCE_TYPE_V2, category: Data, prices: Data) => {
  const profits = new Map(
    coinsIn(category).map(([coin, { unrealized_profit }]) => [coin, unrealized_profit]),
  );
  return toFreeRows(balanceType, category, prices).map((row): ExchangeBalanceV2 => {
    // The server sends the available USDT separately from the other coins.
    const available = toNumberOrNaN(
      row.currency === 'USDT' && 'available_balance' in category ? category.available_balance : row.available,
    );
    const unrealizedProfit = toNumberOrNaN(profits.get(row.currency));
    return { ...row, available, frozen: minus(row.balance, available), unrealizedProfit };
  });
};

export const sum = (a = 0, b = 0) => new SafeDecimal(a).plus(b).toNumber();

const mergeExchangeBalance = (a: ExchangeBalanceV2, b: ExchangeBalanceV2): ExchangeBalanceV2 => ({
  ...a,
  frozen: sum(a.frozen, b.frozen),
  balance: sum(a.balance, b.balance),
  available: sum(a.available, b.available),
  unrealizedProfit: sum(a.unrealizedProfit, b.unrealizedProfit),
});

/** Merges rows of the same coin, in the order of their first row. */
const mergeExchangeBalanceList = (rows: ExchangeBalanceV2[]): ExchangeBalanceV2[] => {
  const merged = new Map<string, ExchangeBalanceV2>();
  for (const row of rows) {
    const existingRow = merged.get(row.currency);
    merged.set(row.currency, existingRow ? mergeExchangeBalance(existingRow, row) : row);
  }
  return [...merged.values()];
};

/** For finance products, whose funds are never free. `modules` are categories by name, such as "lending". */
const toModuleBalanceList = (balanceType: BALANCE_TYPE_V2, modules: unknown, prices: Data) =>
  mergeExchangeBalanceList(
    Object.values(toRecordOrEmpty(modules)).flatMap((category) =>
      coinsIn(category).map(([coin, { total }]) => ({
        ...coinOf(coin, prices),
        balanceType,
        available: 0,
        frozen: toNumberOrNaN(total),
        balance: toNumberOrNaN(total),
      })),
    ),
  );

/** Parses a response of the older balance service. The newer one also has a path `/balances_full`, but another format. */
export const formatBalanceData = (body: unknown): BalanceSnapshotV2 => {
  const response = toRecordOrEmpty(body);
  const [prices, data] = [toRecordOrEmpty(response.prices), toRecordOrEmpty(response.data)];
  const finance = toRecordOrEmpty(data.finance);
  const { balances } = toRecordOrEmpty(data.trader);
  return {
    trade: [...toFreeRows('TRADE', data.trade, prices), ...toFreeRows('TRADE', data.margin, prices)],
    debt: coinsIn(data.debt).map(([coin, debtAmounts]) => ({
      ...coinOf(coin, prices),
      total: toNumberOrNaN(debtAmounts.total),
    })),
    arbitrageStrategy: toFreeRows('ARBITRAGE_STRATEGY', finance.arbitrage_strategy, prices),
    swap: toSwapRows('SWAP', toRecordOrEmpty(finance.swap), prices),
    cmSwap: toSwapRows('CM_SWAP', toRecordOrEmpty(finance.cm_swap), prices),
    deposit: toModuleBalanceList('DEPOSIT', finance.deposit, prices),
    dual: toModuleBalanceList('DUAL', finance.dual, prices),
    dualAuto: toModuleBalanceList('DUAL_AUTO', finance.dual_auto, prices),
    moduleFinance: toModuleBalanceList('MODULE_FINANCE', finance.module_finance, prices),
    traderAccount: Array.isArray(balances) ? toRecordList(balances).map(readTraderBalance) : undefined,
    total: totalOf(toRecordOrEmpty(response.total)),
  };
};
