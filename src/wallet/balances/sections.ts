import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type BalanceGroup,
  type CoinRow,
  type FullBalanceSnapshot,
  type InvestmentRow,
  isGroupUnknown,
  type MainGroupTypeEnum,
  type PriceRecord,
  type Prices,
  spotGroups,
} from './balanceRecords';
import { useBalancesFull } from './fullBalance';

/** A coin as a list shows it. Values and changes are of all that is held, not of one coin; none without a price. */
export interface CoinDisplayRow extends CoinRow {
  totalAmount: string;
  price_in_usd?: string;
  price_in_btc?: string;
  change_24h_in_usd?: string;
  change_24h_in_btc?: string;
  change_24h_percent?: Numeric;
  /** The coin as the market names it. */
  originCoin: string;
  full_name?: string;
}

export interface InvestmentDisplayRow extends InvestmentRow {
  /** What it is worth now, in US dollars. */
  totalValue?: string;
}

export type DisplayRow = CoinDisplayRow | InvestmentDisplayRow;
const isCoinRow = (row: CoinRow | InvestmentRow): row is CoinRow => typeof row.coin === 'string';

/** A row ready for a list, of a coin. */
export const isCoinDisplayRow = (row: DisplayRow): row is CoinDisplayRow => typeof row.coin === 'string';

export interface BalanceSection<Row = DisplayRow> {
  title?: string;
  key: string;
  data: Row[];
  has_more: boolean;
  count?: number;
  total_in_usdt?: Numeric;
}

/** BTC3L is listed as BTC3P, ETH5S as ETH5M. */
export const leverageConvert = (coin: string): string =>
  coin.replace(/(?<=\d)[LS]$/, (side) => (side === 'L' ? 'P' : 'M'));

/** A coin's row. Balances call a leveraged token BTC3L that its pairs call BTC3P: both find it. */
export const findCoin = <Row extends { coin: string }>(
  rows: readonly Row[] | undefined,
  coin: string,
): Row | undefined =>
  rows?.find((row) => row.coin === coin) ??
  rows?.find((row) => leverageConvert(row.coin) === leverageConvert(coin));

/** Of these, accounts tell only what they can have. What they must tell, and don't, is no number by now: see `readBalances`. */
const amountOf = ({ assets = 0, debts = 0, unrealized_pnl = 0 }: CoinRow) => {
  const total = new SafeDecimal(assets).plus(debts).plus(unrealized_pnl);
  return NumberCommonUtils.formatterDecimal(total, 8).isZero() ? new SafeDecimal(0) : total;
};

/** What an amount is worth, and how much that has changed in a day. */
const valueOf = (total: SafeDecimal, price?: Numeric, change?: Numeric) => {
  if (price === undefined || total.isNaN()) return {};
  const value = total.times(price);
  const before = new SafeDecimal(orNaN(change)).plus(1);
  // All of it has gone within the day: there is no sensible price from before.
  const gained =
    before.isZero() || before.isNaN() ? undefined : value.minus(value.dividedBy(before)).toFixed();
  return { value: value.toFixed(), gained };
};

const toCoinDisplayRow = (row: CoinRow, price: PriceRecord = {}): CoinDisplayRow => {
  const total = amountOf(row);
  const usd = valueOf(total, price.price_in_usd, price.change_24h_in_usd);
  const btc = valueOf(total, price.price_in_btc, price.change_24h_in_btc);
  return {
    ...row,
    totalAmount: total.toFixed(),
    price_in_usd: usd.value,
    price_in_btc: btc.value,
    change_24h_in_usd: usd.gained,
    change_24h_in_btc: btc.gained,
    change_24h_percent: price.change_24h_in_usd,
    originCoin: leverageConvert(row.coin),
    full_name: price.full_name,
  };
};

const shown = new WeakMap<CoinRow, { price?: PriceRecord; row: CoinDisplayRow }>();

/** Coins ready for a list. A row is worked out anew only when it or its price has changed. */
export const combineAccountBalances = (prices: Prices = {}, rows: CoinRow[] = []): CoinDisplayRow[] =>
  rows.map((row) => {
    const price = prices[row.coin];
    const known = shown.get(row);
    if (known && known.price === price) return known.row;
    const fresh = toCoinDisplayRow(row, price);
    shown.set(row, { price, row: fresh });
    return fresh;
  });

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
const trialGroups: ReadonlySet<string> = new Set(['lending', 'staking', 'shark_fin', 'arbitrage']);

const withValue = (prices: Prices, row: InvestmentRow): InvestmentDisplayRow => {
  const price = prices[row.investment_token ?? '']?.price_in_usd;
  // Some earn products tell no profit before their end.
  const invested = new SafeDecimal(orNaN(row.investment_amount)).plus(row.profit ?? 0);
  const isKnown = price !== undefined && !invested.isNaN();
  return { ...row, totalValue: isKnown ? invested.times(price).toFixed() : undefined };
};

export const combineDisplayList = (
  type: string,
  prices: Prices = {},
  rows: readonly (CoinRow | InvestmentRow)[] = [],
): DisplayRow[] => {
  const present = rows.filter(Boolean);
  if (spotGroups.includes(type)) return combineAccountBalances(prices, present.filter(isCoinRow));
  if (investmentGroups.has(type)) return present.map((row) => withValue(prices, row as InvestmentRow));
  // Coins on a payment card have no total of their own.
  return present.flatMap((row): DisplayRow[] =>
    isCoinRow(row) && row.assets !== undefined ? combineAccountBalances(prices, [row]) : [row as DisplayRow],
  );
};

export const genSectionDataTransformer =
  (prices: Prices = {}) =>
  ({ title, type, list, has_more, count, total_in_usdt }: BalanceGroup): BalanceSection => ({
    title,
    key: type,
    data: combineDisplayList(type, prices, list),
    has_more: Boolean(has_more),
    count,
    total_in_usdt,
  });

/** What the exchange has lent of the money in earn products. That of bots isn't counted. */
export const calcTrialFund = (type: string, prices: Prices = {}, rows: InvestmentRow[] = []) => {
  const sumIn = (unit: 'price_in_usd' | 'price_in_btc') =>
    rows.reduce(
      (sum, { trial_fund: lent, investment_token: coin = '' }) =>
        // Most have nothing from the exchange: then no price matters.
        Number(lent ?? 0) === 0
          ? sum
          : sum.plus(new SafeDecimal(orNaN(lent)).times(orNaN(prices[coin]?.[unit]))),
      new SafeDecimal(0),
    );
  const none = { trialFundInUSD: new SafeDecimal(0), trialFundInBTC: new SafeDecimal(0) };
  return trialGroups.has(type)
    ? { trialFundInUSD: sumIn('price_in_usd'), trialFundInBTC: sumIn('price_in_btc') }
    : none;
};

/** The balances as the assets pages show them: a section for each group. */
export const mergeData = (snapshot: FullBalanceSnapshot) => {
  const { prices = {}, bot_account, trader_account, circuit_breaker_tag = [] } = snapshot;
  const groups = bot_account?.detail ?? [];
  const trials = groups.map(({ type, list }) =>
    calcTrialFund(type, prices, list as InvestmentRow[] | undefined),
  );
  const total = (unit: 'trialFundInUSD' | 'trialFundInBTC') =>
    trials.reduce((sum, trial) => sum.plus(trial[unit]), new SafeDecimal(0)).toFixed();
  return {
    list: groups.map(genSectionDataTransformer(prices)),
    /** Whether the group's list is complete: then a coin that isn't in it isn't held. */
    isKnown: (kind: MainGroupTypeEnum) => !isGroupUnknown(snapshot, kind),
    isStored: snapshot.isStored,
    botAccount: bot_account,
    futuresAccount: trader_account,
    circuitBreakerTag: circuit_breaker_tag,
    total: {
      totalInUSD: snapshot.total_in_usdt,
      totalInBTC: snapshot.total_in_btc,
      trialFundInUSD: total('trialFundInUSD'),
      trialFundInBTC: total('trialFundInBTC'),
    },
    prices,
  };
};
export type BalanceSectionList = ReturnType<typeof mergeData>;

const merged = new WeakMap<FullBalanceSnapshot, BalanceSectionList>();
/** Worked out once for each snapshot, however many views show it. */
const sectionsOf = (snapshot: FullBalanceSnapshot): BalanceSectionList => {
  const known = merged.get(snapshot);
  if (known) return known;
  const fresh = mergeData(snapshot);
  merged.set(snapshot, fresh);
  return fresh;
};

export const useBalancesFullSectionList = (
  app_lang: string,
  active = true,
): BalanceSectionList | undefined => {
  const snapshot = useBalancesFull(app_lang, active);
  return snapshot && sectionsOf(snapshot);
};

/** What the spot account holds of a coin, a meme coin among them. */
export const spotRowOf = (
  balances: BalanceSectionList | undefined,
  coin: string,
): CoinDisplayRow | undefined =>
  findCoin(
    spotGroups.flatMap(
      (group) => balances?.list.find(({ key }) => key === group)?.data.filter(isCoinDisplayRow) ?? [],
    ),
    coin,
  );
