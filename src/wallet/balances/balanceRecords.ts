import { named } from '@/network/named';
import type { Numeric } from '@/network/number/SafeDecimal';

/** What a group of balances holds. */
export const MainGroupTypeEnum = {
  ...named(
    'copy_trade',
    'trading_bot',
    'spot',
    'staking',
    'lending',
    'shark_fin',
    'position',
    'futures_lite',
    'arbitrage',
    'bonus_funds',
  ),
  snarlow: 'snar_low',
  velkor_card: 'velkor_card',
  spot_lite: 'spot_lite',
  master_card: 'master_card',
} as const;
export type MainGroupTypeEnum = (typeof MainGroupTypeEnum)[keyof typeof MainGroupTypeEnum];

/** The user's own bots, those that copy somebody else's, and one-click orders, which may come in groups of their own. */
export const botGroups: ReadonlySet<string> = new Set([
  MainGroupTypeEnum.trading_bot,
  MainGroupTypeEnum.copy_trade,
  MainGroupTypeEnum.futures_lite,
  MainGroupTypeEnum.spot_lite,
]);

/** The coins of the spot account: meme coins lie in a group of their own, and are as free as others. */
export const spotGroups: readonly string[] = [MainGroupTypeEnum.spot, MainGroupTypeEnum.snarlow];

/** What lies on payment cards, by who issued them. */
export const cardGroups: ReadonlySet<string> = new Set([
  MainGroupTypeEnum.velkor_card,
  MainGroupTypeEnum.master_card,
]);

/** A coin's price, and how it has changed in a day: 0.05 is a rise of 5 %. */
export interface PriceRecord {
  full_name?: string;
  price_in_usd?: Numeric;
  price_in_btc?: Numeric;
  change_24h_in_usd?: Numeric;
  change_24h_in_btc?: Numeric;
}
export type Prices = Partial<Record<string, PriceRecord>>;

/** How much of a coin an account holds. */
export interface CoinRow {
  coin: string;
  assets?: Numeric;
  /** Below 0, or nothing. */
  debts?: Numeric;
  unrealized_pnl?: Numeric;
  free?: Numeric;
  frozen?: Numeric;
  frozen_by_order?: Numeric;
  frozen_by_moveout?: Numeric;
  frozen_by_coinout?: Numeric;
  frozen_by_risk?: Numeric;
}

/** Money at work in a bot or an earn product. */
export interface InvestmentRow {
  investment_token?: string;
  investment_amount?: Numeric;
  profit?: Numeric;
  /** The part that was lent by the exchange. */
  trial_fund?: Numeric;
  [further: string]: unknown;
}

export interface BalanceGroup {
  /** One of `MainGroupTypeEnum`, or a kind that is new to the app. */
  type: string;
  title?: string;
  list?: (CoinRow | InvestmentRow)[];
  has_more?: boolean;
  count?: number;
  total_in_usdt?: Numeric;
  /** Of the spot group: the time of its list. */
  timestamp?: Numeric;
}

interface HoldingGroup {
  total_in_usdt?: Numeric;
  detail?: BalanceGroup[];
}

/** All that a user holds, by kind, with a price for every coin. */
export interface FullBalanceSnapshot {
  total_in_usdt?: Numeric;
  total_in_btc?: Numeric;
  circuit_breaker_tag?: string[];
  prices?: Prices;
  bot_account?: HoldingGroup;
  trader_account?: HoldingGroup;
  /** It was told to an earlier run of the app. */
  isStored?: boolean;
}

/** Nobody knows then what lies in spot, in bots and in earn products: it isn't nothing. */
export const isBotAccountLate = ({ bot_account, circuit_breaker_tag }: FullBalanceSnapshot): boolean =>
  !bot_account?.detail || (Boolean(circuit_breaker_tag?.length) && !bot_account.detail.length);

const knownKinds: ReadonlySet<string> = new Set(Object.values(MainGroupTypeEnum));

/** The same for one kind. A group that is missing holds nothing, unless it goes by a name that is new to the app. */
export const isGroupUnknown = (snapshot: FullBalanceSnapshot, kind: MainGroupTypeEnum): boolean => {
  const groups = snapshot.bot_account?.detail ?? [];
  const group = groups.find(({ type }) => type === kind);
  return (
    isBotAccountLate(snapshot) || (group ? !group.list : groups.some(({ type }) => !knownKinds.has(type)))
  );
};

interface CoinsGroup {
  title?: string;
  total_in_usdt?: Numeric;
  list?: CoinRow[];
  balances?: CoinRow[];
}

/** All coins of a user, wherever they lie: one row a coin. */
export interface BalancesCoins {
  prices?: Prices;
  bot_account?: { detail?: CoinsGroup[] };
  trader_account?: { detail?: CoinsGroup[] };
}
