import {
  type Data,
  defineRecord,
  enumValue,
  enumWithDefault,
  flag,
  knownEnumValue,
  list,
  nested,
  numberOrNaN,
  numberOrZero,
  text,
  time,
  toNumberOrNaN,
  toRecordList,
  utcDay,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { address, textOrEmpty, decimal, seconds } from './fields';
import { token, toToken } from './tokens';

// Records of traders on public blockchains: the owners of successful wallets, whom the server calls "degens". Their trades are
// public, so the user can follow traders, and read about their trades and holdings.

/** Categories of successful wallets: experts ("key opinion leaders"), venture capital, and other successful traders. */
export const DegenTag = stringEnum('kol', 'vc', 'smart_degen');
export type DegenTag = keyof typeof DegenTag;

export const DegenTransactionSide = stringEnum('buy', 'sell', 'both');
export type DegenTransactionSide = keyof typeof DegenTransactionSide;

export const WalletActivityEventType = stringEnum('buy', 'sell', 'transferIn', 'transferOut');
export type WalletActivityEventType = keyof typeof WalletActivityEventType;

/** Periods of the trader rankings. */
export type TraderPeriodType = '1d' | '7d' | '30d';

/** Page size of the feeds. */
export const DEFAULT_DEGEN_PAGE_SIZE = 20;

// Amounts and balances are in the token. Prices, costs and profits are in USD, and `avg_cost` is that of one token. `decimal`
// fields are texts, "NaN" if missing. `textOrEmpty` ones are empty if missing. `…_percent` is a percentage: "5" is 5%.

const ownerFields = {
  avatar: text(),
  name: text(),
  twitter_name: text(),
  twitter_username: text(),
  tag: knownEnumValue(DegenTag),
  ranking: numberOrNaN(),
  /** Profit as a multiple of the cost: "2.5" is a profit of 250%. */
  realized_pnl: decimal,
  followers_count: numberOrNaN(),
};
const toOwner = defineRecord(ownerFields);
/** Known information about the owner of a wallet. */
export type WalletOwner = ReturnType<typeof toOwner>;

const traderFields = {
  ...ownerFields,
  wallet_address: address,
  /** From the server. `useFollows` also includes changes that are still being saved. */
  followed: flag(),
  pnl_usd: decimal,
  pnl_percent: decimal,
  win_rate_percent: decimal,
  last_active_timestamp: seconds,
};
const toTraderRecord = defineRecord(traderFields);
/** Some lists name the wallet's address `address`. */
export const toTrader = (data: Data) =>
  toTraderRecord({ ...data, wallet_address: data.wallet_address ?? data.address });
export type Trader = ReturnType<typeof toTrader>;

export const toWalletUser = defineRecord({
  ...traderFields,
  transaction_count: numberOrNaN(),
  buys: numberOrNaN(),
  sells: numberOrNaN(),
  eth_balance: decimal,
  daily_profits: list(defineRecord({ time: utcDay(), profit_usd: decimal })),
});
/** Profile of a wallet. */
export type WalletUser = ReturnType<typeof toWalletUser>;

export const toTrade = defineRecord({
  trade_id: textOrEmpty,
  transaction_hash: textOrEmpty,
  /** Wallet that has traded. */
  maker: address,
  side: enumValue(['buy', 'sell']),
  /** `ape_in`: the trader's first purchase of the token. */
  status: enumValue(['ape_in', 'buy_more', 'sell', 'sell_all']),
  timestamp: seconds,
  token,
  amount: decimal,
  price: decimal,
  cost_usd: decimal,
  maker_info: nested(toOwner),
  user_like: flag(),
  like_count: numberOrZero(),
});
/** A purchase or sale in the feeds. */
export type WalletTrade = ReturnType<typeof toTrade>;

const toHoldingRecord = defineRecord({
  balance: decimal,
  usd_value: decimal,
  cost: decimal,
  avg_cost: decimal,
  realized_profit: decimal,
  unrealized_profit: decimal,
  profit_percent: decimal,
  buys: numberOrNaN(),
  sells: numberOrNaN(),
  last_active_timestamp: seconds,
});
/** The response contains the fields of the token and the holding in one record. */
export const toHolding = (data: Data) => ({ token: toToken(data), ...toHoldingRecord(data) });
/** A trader's current or former balance of a token. */
export type Holding = ReturnType<typeof toHolding>;
/** False if the wallet has only received the token, or sent it. Then it has no trades to share. */
export const hasTrades = ({ buys, sells }: Pick<Holding, 'buys' | 'sells'>): boolean => buys + sells !== 0;

export const toActivity = defineRecord({
  transaction_hash: textOrEmpty,
  type: enumValue(WalletActivityEventType),
  timestamp: seconds,
  token,
  amount: decimal,
  price: decimal,
  cost_usd: decimal,
  realized_profit: decimal,
});
/** Transaction of a wallet. */
export type WalletActivity = ReturnType<typeof toActivity>;

export const toHolder = defineRecord({
  ...ownerFields,
  wallet_address: address,
  share_percent: decimal,
  balance: decimal,
  usd_value: decimal,
  avg_cost: decimal,
  profit_usd: decimal,
});
export type TokenHolder = ReturnType<typeof toHolder>;

/** A trader followed by the user, with their purchase of a token. */
export const toRecentBuyer = defineRecord({
  ...traderFields,
  amount: decimal,
  cost_usd: decimal,
  timestamp: seconds,
});

/** A mark on the price chart, for all trades at this time. The side `both` means purchases and sales. */
const toChartMark = defineRecord({
  timestamp: time(),
  side: enumWithDefault(DegenTransactionSide, 'both'),
  tradeCount: numberOrNaN('trades'),
});
/**
 * Data for the poster about a trader's profit with a token: the token's prices (`candles`), and marks where the trader bought and
 * sold (`trades`). Their timestamps are in milliseconds, unlike those of the records above, which are in seconds.
 */
export const toShareContent = (data: Data) => ({
  candles: toRecordList(data.candles).map(defineRecord({ timestamp: time(), close: decimal })),
  trades: toRecordList(data.trades).map(toChartMark),
  realized_profit: decimal.read(data.realized_profit),
  unrealized_profit: decimal.read(data.unrealized_profit),
  profit_percent: decimal.read(data.profit_percent),
  holding_seconds: toNumberOrNaN(data.holding_seconds),
});
export type ShareContent = ReturnType<typeof toShareContent>;
