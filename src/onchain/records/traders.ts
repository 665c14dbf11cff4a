import {
  amount,
  type Data,
  defineRecord,
  figure,
  flag,
  knownWord,
  list,
  oneOf,
  part,
  recordsOf,
  text,
  time,
  toNumberOrNaN,
  utcDay,
  word,
} from '@/network/answer/fields';
import { named } from '@/network/named';
import { address, blank, decimal, seconds } from './fields';
import { toToken, token } from './tokens';

/** What a wallet that trades well goes by. */
export const DegenTag = named('kol', 'vc', 'smart_degen');
export type DegenTag = keyof typeof DegenTag;

export const DegenTransactionSide = named('buy', 'sell', 'both');
export type DegenTransactionSide = keyof typeof DegenTransactionSide;

export const WalletActivityEventType = named('buy', 'sell', 'transferIn', 'transferOut');
export type WalletActivityEventType = keyof typeof WalletActivityEventType;

/** Of the ranks of traders. */
export type TraderPeriodType = '1d' | '7d' | '30d';

/** How long a page of the feeds is. */
export const DEFAULT_DEGEN_PAGE_SIZE = 20;

const personFields = {
  avatar: text(),
  name: text(),
  twitter_name: text(),
  twitter_username: text(),
  tag: knownWord(DegenTag),
  ranking: figure(),
  /** A multiple of the cost: "2.5" is 2.5x. */
  realized_pnl: decimal,
  followers_count: figure(),
};
const toPerson = defineRecord(personFields);
/** Who stands behind a wallet, as far as that is known. */
export type WalletPerson = ReturnType<typeof toPerson>;

const traderFields = {
  ...personFields,
  wallet_address: address,
  /** As the service knows it; `useFollows` knows it at once. */
  followed: flag(),
  pnl_usd: decimal,
  pnl_percent: decimal,
  win_rate_percent: decimal,
  last_active_timestamp: seconds,
};
const toTraderRecord = defineRecord(traderFields);
/** Some lists call a wallet's address `address`. */
export const toTrader = (data: Data) =>
  toTraderRecord({ ...data, wallet_address: data.wallet_address ?? data.address });
export type Trader = ReturnType<typeof toTrader>;

export const toWalletUser = defineRecord({
  ...traderFields,
  transaction_count: figure(),
  buys: figure(),
  sells: figure(),
  eth_balance: decimal,
  daily_profits: list(defineRecord({ time: utcDay(), profit_usd: decimal })),
});
/** The page of somebody's wallet. */
export type WalletUser = ReturnType<typeof toWalletUser>;

export const toTrade = defineRecord({
  trade_id: blank,
  transaction_hash: blank,
  /** The wallet that traded. */
  maker: address,
  side: word(['buy', 'sell']),
  status: word(['ape_in', 'buy_more', 'sell', 'sell_all']),
  timestamp: seconds,
  token,
  amount: decimal,
  price: decimal,
  cost_usd: decimal,
  maker_info: part(toPerson),
  user_like: flag(),
  like_count: amount(),
});
/** What a trader has bought or sold, as the feeds tell it. */
export type WalletTrade = ReturnType<typeof toTrade>;

const toHoldingRecord = defineRecord({
  balance: decimal,
  usd_value: decimal,
  cost: decimal,
  avg_cost: decimal,
  realized_profit: decimal,
  unrealized_profit: decimal,
  profit_percent: decimal,
  buys: figure(),
  sells: figure(),
  last_active_timestamp: seconds,
});
/** The token's own fields stand beside those of the holding. */
export const toHolding = (data: Data) => ({ token: toToken(data), ...toHoldingRecord(data) });
/** What a trader has of a token, or had. */
export type Holding = ReturnType<typeof toHolding>;

export const toActivity = defineRecord({
  transaction_hash: blank,
  type: word(WalletActivityEventType),
  timestamp: seconds,
  token,
  amount: decimal,
  price: decimal,
  cost_usd: decimal,
  realized_profit: decimal,
});
/** What a wallet has done. */
export type WalletActivity = ReturnType<typeof toActivity>;

export const toHolder = defineRecord({
  ...personFields,
  wallet_address: address,
  share_percent: decimal,
  balance: decimal,
  usd_value: decimal,
  avg_cost: decimal,
  profit_usd: decimal,
});
export type TokenHolder = ReturnType<typeof toHolder>;

/** Somebody whom the user follows, and what they have bought of a token. */
export const toRecentBuyer = defineRecord({
  ...traderFields,
  amount: decimal,
  cost_usd: decimal,
  timestamp: seconds,
});

const toMarker = defineRecord({
  timestamp: time(),
  side: oneOf(DegenTransactionSide, 'both'),
  trades: figure(),
});
/** What a picture tells of a trader's work with a token. Times are milliseconds. */
export const toShareContent = (data: Data) => ({
  candles: recordsOf(data.candles).map(defineRecord({ timestamp: time(), close: decimal })),
  trades: recordsOf(data.trades).map(toMarker),
  realized_profit: decimal.read(data.realized_profit),
  unrealized_profit: decimal.read(data.unrealized_profit),
  profit_percent: decimal.read(data.profit_percent),
  holding_seconds: toNumberOrNaN(data.holding_seconds),
});
export type ShareContent = ReturnType<typeof toShareContent>;
