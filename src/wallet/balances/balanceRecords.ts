import type { Numeric } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';

/**
 * Types of balance groups. `position` is the futures account, `…_lite` are one-click orders. `lending`, `staking`, `shark_fin` and
 * `arbitrage` have earn products, `lending` also the bots that invest in them. The app adds `bonus_funds` itself.
 */
export const MainGroupTypeEnum = {
  ...stringEnum(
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
  /** Meme coins. */
  snarlow: 'snar_low',
  velkor_card: 'velkor_card',
  spot_lite: 'spot_lite',
  master_card: 'master_card',
} as const;
export type MainGroupTypeEnum = (typeof MainGroupTypeEnum)[keyof typeof MainGroupTypeEnum];

/** Groups with the user's own bots, copied bots and one-click orders. */
export const botGroups: ReadonlySet<string> = new Set([
  MainGroupTypeEnum.trading_bot,
  MainGroupTypeEnum.copy_trade,
  MainGroupTypeEnum.futures_lite,
  MainGroupTypeEnum.spot_lite,
]);

/** Groups that form the spot account: meme coins are listed separately, but can be used like other coins. */
export const spotGroups: readonly string[] = [MainGroupTypeEnum.spot, MainGroupTypeEnum.snarlow];

/** Balances of payment cards, by issuer. */
export const cardGroups: ReadonlySet<string> = new Set([
  MainGroupTypeEnum.velkor_card,
  MainGroupTypeEnum.master_card,
]);

/** Price of a coin, and its change within a day: 0.05 is a rise of 5%. */
export interface PriceRecord {
  full_name?: string;
  price_in_usd?: Numeric;
  price_in_btc?: Numeric;
  change_24h_in_usd?: Numeric;
  change_24h_in_btc?: Numeric;
}
export type Prices = Partial<Record<string, PriceRecord>>;

/** Balance of a coin in an account. */
export interface CoinRow {
  coin: string;
  /** Total of `free` and `frozen`. */
  assets?: Numeric;
  /** Negative, or `undefined` without debts. */
  debts?: Numeric;
  unrealized_pnl?: Numeric;
  free?: Numeric;
  frozen?: Numeric;
  /** Frozen by orders, transfers to earn products, withdrawals and security checks. */
  frozen_by_order?: Numeric;
  frozen_by_moveout?: Numeric;
  frozen_by_coinout?: Numeric;
  frozen_by_risk?: Numeric;
}

/** Funds in a bot or an earn product. */
export interface InvestmentRow {
  investment_token?: string;
  investment_amount?: Numeric;
  profit?: Numeric;
  /** Part lent by the exchange. */
  trial_fund?: Numeric;
  [further: string]: unknown;
}

export interface BalanceGroup {
  /** A `MainGroupTypeEnum`, or a type that this version doesn't know. */
  type: string;
  title?: string;
  list?: (CoinRow | InvestmentRow)[];
  /** `list` is incomplete. */
  has_more?: boolean;
  next_page_token?: string;
  /** Number of rows, including those that `list` lacks. */
  count?: number;
  total_in_usdt?: Numeric;
  /** Only in the spot group: time of the list. Updates from the stream are ignored unless they are newer. */
  timestamp?: Numeric;
}

/** Whether a group belongs to the spot account and lacks coins. */
export const hasMoreSpotRows = ({ type, has_more }: BalanceGroup): boolean =>
  has_more === true && spotGroups.includes(type);

interface HoldingGroup {
  total_in_usdt?: Numeric;
  detail?: BalanceGroup[];
}

/** All balances of a user by group, with the prices of their coins. */
export interface FullBalanceSnapshot {
  total_in_usdt?: Numeric;
  total_in_btc?: Numeric;
  /** Not empty if the server couldn't load all accounts. */
  circuit_breaker_tag?: string[];
  prices?: Prices;
  /** Despite its name, all accounts except futures: spot, bots, earn products and cards. */
  bot_account?: HoldingGroup;
  /** Futures. */
  trader_account?: HoldingGroup;
  /** The balances are from before the last restart. */
  isStored?: boolean;
}

/** Whether the response lacks all balances of `bot_account`. They are unknown then, not 0. */
export const isBotAccountMissing = ({ bot_account, circuit_breaker_tag }: FullBalanceSnapshot): boolean => {
  if (!bot_account?.detail) return true;
  const haveAccountsFailed = Boolean(circuit_breaker_tag?.length);
  return haveAccountsFailed && bot_account.detail.length === 0;
};

const knownTypes: ReadonlySet<string> = new Set(Object.values(MainGroupTypeEnum));

/** Whether the balances in a group of `bot_account` are unknown. */
export const isGroupUnknown = (snapshot: FullBalanceSnapshot, groupType: MainGroupTypeEnum): boolean => {
  if (isBotAccountMissing(snapshot)) return true;
  const groups = snapshot.bot_account?.detail ?? [];
  const group = groups.find(({ type }) => type === groupType);
  if (group) return !group.list;
  // The server omits groups without balances. But if there is a group of a new type, the missing one may have been renamed.
  return groups.some(({ type }) => !knownTypes.has(type));
};

interface CoinsGroup {
  title?: string;
  total_in_usdt?: Numeric;
  list?: CoinRow[];
  /** Alternative name of `list` on the servers. */
  balances?: CoinRow[];
}

/** All coins of a user across accounts, one row per coin. */
export interface BalancesCoins {
  prices?: Prices;
  bot_account?: { detail?: CoinsGroup[] };
  trader_account?: { detail?: CoinsGroup[] };
}
