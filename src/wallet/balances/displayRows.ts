import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type CoinRow,
  type InvestmentRow,
  type PriceRecord,
  type Prices,
  spotGroups,
} from './balanceRecords';

/** Coin row for lists. Values and changes are `undefined` without a price. */
export interface CoinDisplayRow extends CoinRow {
  totalAmount: string;
  /** Value of the whole balance, not the price of one coin. */
  price_in_usd?: string;
  price_in_btc?: string;
  /** By how many dollars that value has changed within a day. */
  change_24h_in_usd?: string;
  change_24h_in_btc?: string;
  /** Change of the coin's price within a day, as a fraction. */
  change_24h_percent?: Numeric;
  /** Name of the coin in pairs. It only differs from `coin` for leveraged tokens: "BTC3P" for BTC3L. */
  originCoin: string;
  full_name?: string;
}

/** Value of a coin's whole balance in US dollars; `undefined` without a price. */
export const balanceValueOf = ({ price_in_usd }: Pick<CoinDisplayRow, 'price_in_usd'>) => price_in_usd;

export interface InvestmentDisplayRow extends InvestmentRow {
  /** Current value in US dollars. */
  totalValue?: string;
}

export type DisplayRow = CoinDisplayRow | InvestmentDisplayRow;
const isCoinRow = (row: CoinRow | InvestmentRow): row is CoinRow => typeof row.coin === 'string';

/** Whether a row is about a coin, and not an investment. */
export const isCoinDisplayRow = (row: DisplayRow): row is CoinDisplayRow => typeof row.coin === 'string';

/**
 * Balances and pairs have different names for leveraged tokens. Converts the first into the second, which users see: BTC3L into
 * BTC3P, and ETH5S into ETH5M. Other coins stay as they are.
 */
export const leverageConvert = (coin: string): string =>
  coin.replace(/(?<=\d)[LS]$/, (side) => (side === 'L' ? 'P' : 'M'));

/** Finds a coin. Leveraged tokens match by both names. */
export const findCoin = <Row extends { coin: string }>(
  rows: readonly Row[] | undefined,
  coin: string,
): Row | undefined =>
  rows?.find((row) => row.coin === coin) ??
  rows?.find((row) => leverageConvert(row.coin) === leverageConvert(coin));

/**
 * Total amount. Debts are negative, and remainders below 8 decimals count as 0. `NaN` if the server omits a required field: then
 * `readBalances` has set it to `NaN`. Fields that are `undefined` here are optional, and count as 0.
 */
const amountOf = ({ assets = 0, debts = 0, unrealized_pnl = 0 }: CoinRow) => {
  const total = new SafeDecimal(assets).plus(debts).plus(unrealized_pnl);
  return NumberCommonUtils.formatterDecimal(total, 8).isZero() ? new SafeDecimal(0) : total;
};

interface CoinPrice {
  price?: Numeric;
  /** Change of the price within a day: 0.1 means that it has risen by 10%. */
  growth?: Numeric;
}

/** Value of an amount, and by how much money it has changed within a day. */
const valueOf = (amount: SafeDecimal, { price, growth }: CoinPrice) => {
  if (price === undefined || amount.isNaN()) return {};
  const value = amount.times(price);
  const growthFactor = new SafeDecimal(orNaN(growth)).plus(1);
  // After a fall by 100%, yesterday's value can't be calculated.
  const valueChange =
    growthFactor.isZero() || growthFactor.isNaN()
      ? undefined
      : value.minus(value.dividedBy(growthFactor)).toFixed();
  return { value: value.toFixed(), valueChange };
};

const toCoinDisplayRow = (row: CoinRow, price: PriceRecord = {}): CoinDisplayRow => {
  const total = amountOf(row);
  const usd = valueOf(total, { price: price.price_in_usd, growth: price.change_24h_in_usd });
  const btc = valueOf(total, { price: price.price_in_btc, growth: price.change_24h_in_btc });
  return {
    ...row,
    totalAmount: total.toFixed(),
    price_in_usd: usd.value,
    price_in_btc: btc.value,
    change_24h_in_usd: usd.valueChange,
    change_24h_in_btc: btc.valueChange,
    change_24h_percent: price.change_24h_in_usd,
    originCoin: leverageConvert(row.coin),
    full_name: price.full_name,
  };
};

const displayRowCache = new WeakMap<CoinRow, { price?: PriceRecord; row: CoinDisplayRow }>();

/** Converts coins into list rows. A row is calculated again only if its balance or price has changed. */
export const combineAccountBalances = (prices: Prices = {}, rows: CoinRow[] = []): CoinDisplayRow[] =>
  rows.map((row) => {
    const price = prices[row.coin];
    const cached = displayRowCache.get(row);
    if (cached && cached.price === price) return cached.row;
    const newRow = toCoinDisplayRow(row, price);
    displayRowCache.set(row, { price, row: newRow });
    return newRow;
  });

/** Types of balance groups whose rows are investments, such as a running bot, instead of coins. */
const investmentGroups: ReadonlySet<string> = new Set([
  'trading_bot',
  'copy_trade',
  'lending',
  'staking',
  'shark_fin',
  'arbitrage',
  'futures_lite',
  'spot_lite',
]);

const withValue = (prices: Prices, row: InvestmentRow): InvestmentDisplayRow => {
  const price = prices[row.investment_token ?? '']?.price_in_usd;
  // Some earn products have no profit before they end.
  const currentAmount = new SafeDecimal(orNaN(row.investment_amount)).plus(row.profit ?? 0);
  const isValueKnown = price !== undefined && !currentAmount.isNaN();
  return { ...row, totalValue: isValueKnown ? currentAmount.times(price).toFixed() : undefined };
};

/** Rows for the list of a balance group. `type` is that of the group. */
export const combineDisplayList = (
  type: string,
  prices: Prices = {},
  rows: readonly (CoinRow | InvestmentRow)[] = [],
): DisplayRow[] => {
  if (spotGroups.includes(type)) return combineAccountBalances(prices, rows.filter(isCoinRow));
  if (investmentGroups.has(type)) return rows.map((row) => withValue(prices, row as InvestmentRow));
  // Cards and other groups. Rows without an amount are kept as they are.
  return rows.flatMap((row): DisplayRow[] =>
    isCoinRow(row) && row.assets !== undefined ? combineAccountBalances(prices, [row]) : [row as DisplayRow],
  );
};
