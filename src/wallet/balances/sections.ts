import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type BalanceGroup,
  type FullBalanceSnapshot,
  hasMoreSpotRows,
  type InvestmentRow,
  isGroupUnknown,
  MainGroupTypeEnum,
  type Prices,
  spotGroups,
} from './balanceRecords';
import {
  type CoinDisplayRow,
  combineDisplayList,
  type DisplayRow,
  findCoin,
  isCoinDisplayRow,
} from './displayRows';
import { useBalancesFull } from './fullBalance';

export interface BalanceSection<Row = DisplayRow> {
  title?: string;
  key: string;
  data: Row[];
  has_more: boolean;
  /** Number of rows, including those that aren't loaded. */
  count?: number;
  total_in_usdt?: Numeric;
}
/** Earn products in which the user can invest trial funds: money that the exchange lends for trying them. */
const trialGroups: ReadonlySet<string> = new Set(['lending', 'staking', 'shark_fin', 'arbitrage']);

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

/** Value of the trial funds in a group of balances. Those in bots aren't included. */
export const calcTrialFund = (type: string, prices: Prices = {}, rows: InvestmentRow[] = []) => {
  const sumIn = (unit: 'price_in_usd' | 'price_in_btc') =>
    rows.reduce(
      (sum, { trial_fund: lentAmount, investment_token: coin = '' }) =>
        // Prices don't matter without lent funds.
        Number(lentAmount ?? 0) === 0
          ? sum
          : sum.plus(new SafeDecimal(orNaN(lentAmount)).times(orNaN(prices[coin]?.[unit]))),
      new SafeDecimal(0),
    );
  const noTrialFunds = { trialFundInUSD: new SafeDecimal(0), trialFundInBTC: new SafeDecimal(0) };
  return trialGroups.has(type)
    ? { trialFundInUSD: sumIn('price_in_usd'), trialFundInBTC: sumIn('price_in_btc') }
    : noTrialFunds;
};

/** Balances as the assets pages list them: in one section for each group, such as spot, bots and savings. */
export const mergeData = (snapshot: FullBalanceSnapshot) => {
  const { prices = {}, bot_account, trader_account, circuit_breaker_tag = [] } = snapshot;
  // The spot account consists of two groups: `snarlow` contains the meme coins.
  const areSpotGroupsKnown = [MainGroupTypeEnum.spot, MainGroupTypeEnum.snarlow].every(
    (groupType) => !isGroupUnknown(snapshot, groupType),
  );
  // Contains spot and earn products, too.
  const groups = bot_account?.detail ?? [];
  const trials = groups.map(({ type, list }) =>
    calcTrialFund(type, prices, list as InvestmentRow[] | undefined),
  );
  const total = (unit: 'trialFundInUSD' | 'trialFundInBTC') =>
    trials.reduce((sum, trial) => sum.plus(trial[unit]), new SafeDecimal(0)).toFixed();
  return {
    list: groups.map(genSectionDataTransformer(prices)),
    /** Whether the server sent the list of a group, or at least its first page. */
    isKnown: (groupType: MainGroupTypeEnum) => !isGroupUnknown(snapshot, groupType),
    /** All spot balances are loaded: a coin that `spotRowOf` doesn't find has none. If false, its balance is unknown. */
    isSpotComplete: !snapshot.isStored && areSpotGroupsKnown && !groups.some(hasMoreSpotRows),
    /** Whether the balances are from before the last restart. */
    isStored: snapshot.isStored,
    botAccount: bot_account,
    futuresAccount: trader_account,
    /** Accounts that the server couldn't load. */
    circuitBreakerTag: circuit_breaker_tag,
    total: {
      // In USDT, despite its name.
      totalInUSD: snapshot.total_in_usdt,
      totalInBTC: snapshot.total_in_btc,
      trialFundInUSD: total('trialFundInUSD'),
      trialFundInBTC: total('trialFundInBTC'),
    },
    prices,
  };
};
export type BalanceSectionList = ReturnType<typeof mergeData>;

const sectionsCache = new WeakMap<FullBalanceSnapshot, BalanceSectionList>();
/** Cached by snapshot, as several views use the same one. */
const sectionsOf = (snapshot: FullBalanceSnapshot): BalanceSectionList => {
  const cached = sectionsCache.get(snapshot);
  if (cached) return cached;
  const sections = mergeData(snapshot);
  sectionsCache.set(snapshot, sections);
  return sections;
};

export const useBalancesFullSectionList = (
  app_lang: string,
  active = true,
): BalanceSectionList | undefined => {
  const snapshot = useBalancesFull(app_lang, active);
  return snapshot && sectionsOf(snapshot);
};

/** Spot balance of a coin, including meme coins. */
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
