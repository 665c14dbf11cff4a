import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { named } from '@/network/named';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Data, figureOf, recordsOf, textOf } from '@/trade_api/orders/fields';

/** What a balance row holds. */
export const BALANCE_TYPE_V2 = named(
  'TRADE',
  'DEBT',
  'ARBITRAGE_STRATEGY',
  'SWAP',
  'CM_SWAP',
  'DEPOSIT',
  'DUAL',
  'DUAL_AUTO',
  'MODULE_FINANCE',
  'TRADER_ACCOUNT',
);
export type BALANCE_TYPE_V2 = keyof typeof BALANCE_TYPE_V2;

/** One coin's price, and how it has changed in a day: 0.05 is a rise of 5 %. */
interface PriceFields {
  usdPrice: number;
  usdChangePercent: number;
  btcPrice: number;
  btcChangePercent: number;
}

interface NamedCoin {
  currency: string;
  /** The coin's name on the market. */
  currencyAlias: string;
  fullName: string;
}

/** How much of a coin a user holds somewhere. */
export interface ExchangeBalanceV2 extends NamedCoin, PriceFields {
  balanceType: BALANCE_TYPE_V2;
  available: number;
  frozen: number;
  /** All of it; below 0 where it is owed. */
  balance: number;
  unrealizedProfit?: number;
}

/** What a user owes of a coin: `total` is above 0. */
export interface Debt extends NamedCoin, PriceFields {
  total: number;
}

export interface TraderBalance {
  currency: string;
  free: number;
  unrealizedProfit: number;
  debts: number;
  totalInitialMargin: number;
}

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

const numberOf = (value: unknown): number => {
  const number = new SafeDecimal(value as Numeric).toNumber();
  return Number.isFinite(number) ? number : 0;
};

/** `totalInUSD` travels as `total_in_usd`. */
const wireName = (name: string) =>
  name.replace(/USD|BTC/, (unit) => `_${unit.toLowerCase()}`).replace(/[A-Z]/g, (c) => `_${c.toLowerCase()}`);
export const totalOf = (totals: Data = {}): BalanceTotalOverview =>
  Object.fromEntries(
    totalNames.map((name) => [name, numberOf(totals[wireName(name)])]),
  ) as BalanceTotalOverview;
/** Everything that a trading key holds, by where it lies. */
export interface BalanceSnapshotV2 {
  trade: ExchangeBalanceV2[];
  debt: Debt[];
  arbitrageStrategy: ExchangeBalanceV2[];
  swap: ExchangeBalanceV2[];
  cmSwap: ExchangeBalanceV2[];
  deposit: ExchangeBalanceV2[];
  dual: ExchangeBalanceV2[];
  dualAuto: ExchangeBalanceV2[];
  moduleFinance: ExchangeBalanceV2[];
  traderAccount: TraderBalance[];
  total?: BalanceTotalOverview;
}

type Coins = Record<string, Data>;
type Prices = Partial<Record<string, Data>>;
interface Part {
  currencies?: Coins;
}
type Modules = Record<string, Part>;

/** A reply of `/balances_full/`. */
export interface BalancesReply {
  prices?: Prices;
  total?: Data;
  data?: {
    trade?: Part;
    margin?: Part;
    debt?: Part;
    trader?: { balances?: Data[] };
    finance?: {
      swap?: Part & { available_balance?: unknown };
      cm_swap?: Part;
      arbitrage_strategy?: Part;
      deposit?: Modules;
      dual?: Modules;
      dual_auto?: Modules;
      module_finance?: Modules;
    };
  };
}

export const pricesOf = (price?: Data): PriceFields => ({
  usdPrice: numberOf(price?.price_in_usd),
  usdChangePercent: numberOf(price?.change_24h_in_usd),
  btcPrice: numberOf(price?.price_in_btc),
  btcChangePercent: numberOf(price?.change_24h_in_btc),
});

const coinOf = (currency: string, prices: Prices): NamedCoin & PriceFields => ({
  currency,
  currencyAlias: SymbolDataProvider.getCoinDisplay(currency),
  fullName: textOf(prices[currency]?.full_name) ?? currency,
  ...pricesOf(prices[currency]),
});

const minus = (a: unknown, b: unknown) => new SafeDecimal(figureOf(a)).minus(figureOf(b)).toNumber();

/** Coins of which some are free. */
const toFreeRows = (balanceType: BALANCE_TYPE_V2, { currencies = {} }: Part = {}, prices: Prices) =>
  Object.entries(currencies).map(([coin, { free, total }]): ExchangeBalanceV2 => ({
    ...coinOf(coin, prices),
    balanceType,
    available: figureOf(free),
    frozen: minus(total, free),
    balance: figureOf(total),
  }));

/** Coins with which positions are held. */
const toSwapRows = (
  balanceType: BALANCE_TYPE_V2,
  part: Part & { available_balance?: unknown } = {},
  prices: Prices,
) =>
  toFreeRows(balanceType, part, prices).map((row): ExchangeBalanceV2 => {
    const available = figureOf(
      row.currency === 'USDT' && 'available_balance' in part ? part.available_balance : row.available,
    );
    const unrealizedProfit = numberOf(part.currencies?.[row.currency]?.unrealized_profit);
    return { ...row, available, frozen: minus(row.balance, available), unrealizedProfit };
  });

export const sum = (a = 0, b = 0) => new SafeDecimal(a).plus(b).toNumber();

const mergeExchangeBalance = (a: ExchangeBalanceV2, b: ExchangeBalanceV2): ExchangeBalanceV2 => ({
  ...a,
  frozen: sum(a.frozen, b.frozen),
  balance: sum(a.balance, b.balance),
  available: sum(a.available, b.available),
  unrealizedProfit: sum(a.unrealizedProfit, b.unrealizedProfit),
});

/** One row a coin, in the order in which coins first appear. */
const mergeExchangeBalanceList = (rows: ExchangeBalanceV2[]): ExchangeBalanceV2[] => {
  const merged = new Map<string, ExchangeBalanceV2>();
  for (const row of rows) {
    const known = merged.get(row.currency);
    merged.set(row.currency, known ? mergeExchangeBalance(known, row) : row);
  }
  return [...merged.values()];
};

/** What lies in finance products is all at work. */
const toModuleBalanceList = (balanceType: BALANCE_TYPE_V2, modules: Modules = {}, prices: Prices) =>
  mergeExchangeBalanceList(
    Object.values(modules).flatMap(({ currencies = {} }) =>
      Object.entries(currencies).map(([coin, { total }]) => ({
        ...coinOf(coin, prices),
        balanceType,
        available: 0,
        frozen: figureOf(total),
        balance: figureOf(total),
      })),
    ),
  );

export const formatBalanceData = ({ prices = {}, total, data = {} }: BalancesReply): BalanceSnapshotV2 => {
  const { finance = {} } = data;
  return {
    trade: [...toFreeRows('TRADE', data.trade, prices), ...toFreeRows('TRADE', data.margin, prices)],
    debt: Object.entries(data.debt?.currencies ?? {}).map(([coin, owed]) => ({
      ...coinOf(coin, prices),
      total: figureOf(owed.total),
    })),
    arbitrageStrategy: toFreeRows('ARBITRAGE_STRATEGY', finance.arbitrage_strategy, prices),
    swap: toSwapRows('SWAP', finance.swap, prices),
    cmSwap: toSwapRows('CM_SWAP', finance.cm_swap, prices),
    deposit: toModuleBalanceList('DEPOSIT', finance.deposit, prices),
    dual: toModuleBalanceList('DUAL', finance.dual, prices),
    dualAuto: toModuleBalanceList('DUAL_AUTO', finance.dual_auto, prices),
    moduleFinance: toModuleBalanceList('MODULE_FINANCE', finance.module_finance, prices),
    traderAccount: recordsOf(data.trader?.balances).map((row) => ({
      currency: String(row.coin),
      free: figureOf(row.free),
      unrealizedProfit: figureOf(row.unrealized_pnl),
      debts: figureOf(row.debts),
      totalInitialMargin: figureOf(row.total_initial_margin),
    })),
    total: totalOf(total),
  };
};
