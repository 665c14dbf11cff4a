import { named } from '@/network/named';
import { isRecord } from '@/network/values';
import {
  type Data,
  defineRecord,
  type Field,
  figure,
  figureOf,
  figureTextOf,
  flag,
  list,
  oneOf,
  recordsOf,
  text,
  textOf,
} from '@/trade_api/orders/fields';

// The words and records of the wallet on the chain. Fields are called as the service calls them. Amounts are texts, so that
// no digit is lost; one that the service leaves out is "NaN": it reads "--", and nothing can be worked out from it. Addresses
// are in lower case throughout.

export const ApproveStatus = named('approved', 'pending', 'unapproved');
export type ApproveStatus = keyof typeof ApproveStatus;

/** What a wallet that trades well goes by. */
export const DegenTag = named('kol', 'vc', 'smart_degen');
export type DegenTag = keyof typeof DegenTag;

export const DegenTransactionSide = named('buy', 'sell', 'both');
export type DegenTransactionSide = keyof typeof DegenTransactionSide;

export const HistoryTxStatus = named('pending', 'cancelling', 'success', 'failed', 'cancelled');
export type HistoryTxStatus = keyof typeof HistoryTxStatus;

export const HistoryTxType = named('transfer_in', 'transfer_out', 'swap', 'approve');
export type HistoryTxType = keyof typeof HistoryTxType;

export const WalletActivityEventType = named('buy', 'sell', 'transferIn', 'transferOut');
export type WalletActivityEventType = keyof typeof WalletActivityEventType;

/** Of the ranks by trend. */
export const PeriodType = { M5: '5m', H1: '1h', H6: '6h', H24: '24h' } as const;
export type PeriodType = (typeof PeriodType)[keyof typeof PeriodType];

/** Of the ranks by what smart wallets buy. */
export const DegenPeriodType = { M15: '15m', H1: '1h', H6: '6h', H24: '24h' } as const;
export type DegenPeriodType = (typeof DegenPeriodType)[keyof typeof DegenPeriodType];

/** Of the ranks of traders. */
export type TraderPeriodType = '1d' | '7d' | '30d';

/** Of a token's small price line. */
export type StatisticPeriod = '1D' | '7D' | '30D';

/** How the ranks by trend are ordered. */
export const SortKey = named(
  'swaps',
  'price',
  'marketcap',
  'smartmoney',
  'change',
  'poolcreation',
  'volume',
  'liquidity',
  'call_number',
);
export type SortKey = keyof typeof SortKey;

/** How long a page of the feeds is. */
export const DEFAULT_DEGEN_PAGE_SIZE = 20;
/** Stands for the chain's own coin, which has no contract. It never needs an approval. */
export const ETH_ADDRESS = `0x${'e'.repeat(40)}`;
/** A cancel is an empty transfer to oneself. */
export const GAS_LIMIT_FOR_CANCEL = '21000';
/** What the network's fees are paid in. */
export const GAS_COIN = 'ETH';
/** The most decimals that an amount is typed with. */
export const MIN_DISPLAY_DECIMALS = 8;
/** The chain's contract of USDT. Anybody can copy a symbol, nobody an address. */
const USDT_ADDRESS = '0xdac17f958d2ee523a2206206994597c13d831ec7';
/** What every wallet lists, whether it holds any or not. */
export const WALLET_FIXED_TOKEN_LIST: readonly string[] = [ETH_ADDRESS, USDT_ADDRESS];

const decimal: Field<string> = { read: figureTextOf };
const count = figure();
const time: Field<number> = { read: (value) => Number(value) || 0 };
/** A fact that may be unknown. */
const fact: Field<boolean | undefined> = {
  read: (value) => (value === undefined || value === null ? undefined : flag().read(value)),
};
/** A text that may be empty. */
const blank: Field<string> = { read: (value) => textOf(value) ?? '' };
const address: Field<string> = { read: (value) => blank.read(value).toLowerCase() };
const part = <Value>(convert: (data: Data) => Value): Field<Value | undefined> => ({
  read: (value) => (isRecord(value) ? convert(value) : undefined),
});

const decimals: Field<number | undefined> = {
  read: (value) => {
    const places = figureOf(value);
    return Number.isInteger(places) && places >= 0 ? places : undefined;
  },
};

const tokenFields = {
  token_address: address,
  symbol: blank,
  name: blank,
  logo: text(),
  /** 0 is a real one. Without them nothing can be swapped or sent. */
  decimals,
  /** Dollars. */
  price: decimal,
  /** The price's change in a day, in percent: "12.5" is +12.5 %. */
  price_24h: decimal,
  /** Whether the service warns of the token. */
  is_show_alert: flag(),
  hot_level: count,
};
export const toToken = defineRecord(tokenFields);
export type WalletToken = ReturnType<typeof toToken>;
const token: Field<WalletToken> = { read: (value) => toToken(isRecord(value) ? value : {}) };

const toBuyer = defineRecord({ wallet_address: address, avatar: text(), name: text() });

const rankedFields = {
  ...tokenFields,
  /** As `price_24h`. */
  price_1h: decimal,
  swaps: count,
  /** Dollars, as are the next two. */
  volume: decimal,
  liquidity: decimal,
  market_cap: decimal,
  smart_buy_1h: count,
  smart_sell_1h: count,
  smart_buy_24h: count,
  smart_sell_24h: count,
  recent_buyers: list(toBuyer),
};
const toRankedRecord = defineRecord(rankedFields);
/** A token in a rank or a search. Some lists call its address `address`. */
export const toRankedToken = (data: Data) =>
  toRankedRecord({ ...data, token_address: data.token_address ?? data.address });
export type RankedToken = ReturnType<typeof toRankedToken>;

/** What was traded in one of a token's periods. */
const toActivityOf = (period: string) =>
  defineRecord({
    swaps: { from: `swaps_${period}`, read: count.read },
    buys: { from: `buys_${period}`, read: count.read },
    sells: { from: `sells_${period}`, read: count.read },
    volume: { from: `volume_${period}`, read: decimal.read },
    buy_volume: { from: `buy_volume_${period}`, read: decimal.read },
    sell_volume: { from: `sell_volume_${period}`, read: decimal.read },
  });
const statistics = {
  '5m': toActivityOf('5m'),
  '1h': toActivityOf('1h'),
  '6h': toActivityOf('6h'),
  '24h': toActivityOf('24h'),
};

const toDetailRecord = defineRecord({
  ...rankedFields,
  price_5m: decimal,
  price_6h: decimal,
  holder_count: count,
  is_liquidity_locked: fact,
  fdv: decimal,
  social_links: part(defineRecord({ twitter_username: text(), telegram: text(), website: text() })),
});
/** All that is known of a token. */
export const toTokenDetail = (data: Data) => ({
  ...toDetailRecord(data),
  /** By period. */
  traded: {
    '5m': statistics['5m'](data),
    '1h': statistics['1h'](data),
    '6h': statistics['6h'](data),
    '24h': statistics['24h'](data),
  } satisfies Record<PeriodType, unknown>,
  /** Its page on a tracker of tokens, outside the app. */
  tracker_link: isRecord(data.link) ? textOf(data.link.gmgn) : undefined,
});
export type TokenDetail = ReturnType<typeof toTokenDetail>;

export const toWalletInfo = defineRecord({
  address,
  total_usd: decimal,
  today_pnl_usd: decimal,
  today_pnl_percent: decimal,
});

export const toBalance = defineRecord({
  ...tokenFields,
  /** Whole tokens. */
  balance: decimal,
  /** Dollars, as are the next two. */
  value: decimal,
  cost: decimal,
  pnl: decimal,
});
/** A token in the user's wallet. */
export type WalletBalance = ReturnType<typeof toBalance>;

/** A token that the user's list shows or hides. */
export const toManagedToken = defineRecord({
  token_address: { ...address, from: 'address' },
  symbol: blank,
  name: blank,
  logo: text(),
  decimals,
  hidden: flag(),
});

export const toHistoryRecord = defineRecord({
  tx_id: blank,
  client_order_id: text(),
  tx_type: oneOf(HistoryTxType, 'swap'),
  status: oneOf(HistoryTxStatus, 'pending'),
  /** The chain's own id; none until the chain has the transaction. */
  tx_hash: text(),
  wallet_address: address,
  /** Milliseconds. */
  create_time: time,
  // Only that of its kind is there. Amounts are whole tokens.
  transfer_in: part(defineRecord({ token, amount: decimal, from_address: address })),
  transfer_out: part(defineRecord({ token, amount: decimal, to_address: address })),
  swap: part(
    defineRecord({
      in_token: token,
      out_token: token,
      in_amount: decimal,
      /** What the quote promised. */
      out_amount: decimal,
      /** What the swap gave, once it is mined. */
      result_out_amount: text(),
      contract_address: address,
    }),
  ),
  approve: part(defineRecord({ token, amount: decimal, spender_address: address })),
  gas: part(
    defineRecord({
      /** Wei for a unit of gas, as is the next one. */
      base_fee: decimal,
      priority_fee: decimal,
      gas_limit: decimal,
      eth_usd_price: decimal,
      /** What was paid, in ETH. */
      fee_amount: decimal,
    }),
  ),
});
/** One of the wallet's own transactions. */
export type HistoryRecord = ReturnType<typeof toHistoryRecord>;

/** How soon the network should take a transaction. */
export const GasOptionType = named('slow', 'medium', 'fast');
export type GasOptionType = keyof typeof GasOptionType;

/** The fees of a transaction, in wei for a unit of gas. */
export interface GasFees {
  base_fee: string;
  priority_fee: string;
}
export interface GasOption extends GasFees {
  type: GasOptionType;
  /** How long it will probably take. */
  wait_seconds: number;
}
export interface GasPrice {
  /** Now, in wei for a unit of gas. */
  base_fee: string;
  /** "NaN" where it is unknown. */
  eth_usd_price: string;
  options: GasOption[];
}
const toOption = defineRecord({
  type: oneOf(GasOptionType, 'medium'),
  base_fee: blank,
  priority_fee: blank,
  wait_seconds: count,
});
export const toGasPrice = (data: Data): GasPrice => ({
  base_fee: blank.read(data.base_fee),
  eth_usd_price: decimal.read(data.eth_usd_price),
  options: recordsOf(data.options).map(toOption),
});

export const toRouteQuote = defineRecord({
  in_token: address,
  out_token: address,
  // In the smallest units of their tokens.
  in_amount: blank,
  out_amount: blank,
  min_out_amount: blank,
  /** Percent: "0.5" is 0.5 %. */
  slippage: blank,
  gas_limit: blank,
  /** The router that swaps. */
  contract_address: address,
  price_impact_percent: decimal,
  /** Milliseconds. From then on it can't be confirmed any more. */
  expire_time: time,
});
export type RouteQuote = ReturnType<typeof toRouteQuote>;

export const toApproval = defineRecord({
  approve_status: oneOf(ApproveStatus, 'unapproved'),
  /** Who may take the tokens. */
  contract_address: address,
  /** Smallest units. */
  allowance: blank,
});
export type Approval = ReturnType<typeof toApproval>;

const toSecurityRecord = defineRecord({
  // What is undefined here is unknown, and no good news.
  is_honeypot: fact,
  is_open_source: fact,
  is_liquidity_sufficient: fact,
  buy_tax_percent: decimal,
  sell_tax_percent: decimal,
  is_renounced: fact,
  is_mintable: fact,
  is_blacklisting: fact,
  top_10_percent: decimal,
});
export const toTokenSecurity = (data: Data) => ({
  ...toSecurityRecord(data),
  /** What else its maker has done, by the service's own names. */
  creator_history: recordsOf(data.creator_history).map(({ key, value }) => ({
    key: textOf(key) ?? '',
    value,
  })),
});
export type TokenSecurity = ReturnType<typeof toTokenSecurity>;

const personFields = {
  avatar: text(),
  name: text(),
  twitter_name: text(),
  twitter_username: text(),
  tag: { read: (value: unknown) => Object.values(DegenTag).find((tag) => tag === value) },
  ranking: count,
  /** A multiple of the cost: "2.5" is 2.5x. */
  realized_pnl: decimal,
  followers_count: count,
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
  /** Seconds. */
  last_active_timestamp: count,
};
export const toTrader = defineRecord(traderFields);
export type Trader = ReturnType<typeof toTrader>;

export const toWalletUser = defineRecord({
  ...traderFields,
  transaction_count: count,
  buys: count,
  sells: count,
  eth_balance: decimal,
  daily_profits: list(defineRecord({ time: time, profit_usd: decimal })),
});
/** The page of somebody's wallet. */
export type WalletUser = ReturnType<typeof toWalletUser>;

export const toTrade = defineRecord({
  trade_id: blank,
  transaction_hash: blank,
  /** The wallet that traded. */
  maker: address,
  side: oneOf({ buy: 'buy', sell: 'sell' }, 'buy'),
  status: oneOf({ ape_in: 'ape_in', buy_more: 'buy_more', sell: 'sell', sell_all: 'sell_all' }, 'buy_more'),
  /** Seconds. */
  timestamp: time,
  token,
  amount: decimal,
  price: decimal,
  cost_usd: decimal,
  maker_info: { read: (value) => toPerson(isRecord(value) ? value : {}) },
  user_like: flag(),
  like_count: time,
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
  buys: count,
  sells: count,
  /** Seconds. */
  last_active_timestamp: count,
});
/** The token's own fields stand beside those of the holding. */
export const toHolding = (data: Data) => ({ token: toToken(data), ...toHoldingRecord(data) });
/** What a trader has of a token, or had. */
export type Holding = ReturnType<typeof toHolding>;

export const toActivity = defineRecord({
  transaction_hash: blank,
  type: oneOf(WalletActivityEventType, 'buy'),
  /** Seconds. */
  timestamp: time,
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

export const toCandle = defineRecord({
  /** Milliseconds. */
  time: time,
  open: blank,
  high: blank,
  low: blank,
  close: blank,
  volume: blank,
});
export type TokenCandle = ReturnType<typeof toCandle>;

export const toGathering = defineRecord({
  ...tokenFields,
  wallet_count: count,
  buy_usd: decimal,
  usd_value: decimal,
});
/** A token that several smart wallets buy or hold. */
export type GatheredToken = ReturnType<typeof toGathering>;

/** Somebody whom the user follows, and what they have bought of a token. */
export const toRecentBuyer = defineRecord({
  ...traderFields,
  amount: decimal,
  cost_usd: decimal,
  /** Seconds. */
  timestamp: count,
});

export const toRebateToken = defineRecord({
  ...tokenFields,
  claimable_amount: decimal,
  claimed_amount: decimal,
  value_usd: decimal,
});
export type RebateToken = ReturnType<typeof toRebateToken>;

export const toRebateClaim = defineRecord({
  ...tokenFields,
  claim_id: blank,
  amount: decimal,
  status: oneOf({ pending: 'pending', success: 'success', reject: 'reject' }, 'pending'),
  create_time: time,
  tx_hash: text(),
});
export type RebateClaim = ReturnType<typeof toRebateClaim>;

export const toRebateRecord = defineRecord({
  ...tokenFields,
  record_id: blank,
  amount: decimal,
  create_time: time,
  from_user: text(),
});
export type RebateRecord = ReturnType<typeof toRebateRecord>;

export const toRebateRank = defineRecord({
  rank: count,
  name: blank,
  avatar: text(),
  amount_usd: decimal,
});
export type RebateRank = ReturnType<typeof toRebateRank>;

const toMarker = defineRecord({
  timestamp: time,
  side: oneOf(DegenTransactionSide, 'both'),
  trades: count,
});
/** What a picture tells of a trader's work with a token. Times are milliseconds. */
export const toShareContent = (data: Data) => ({
  candles: recordsOf(data.candles).map(defineRecord({ timestamp: time, close: decimal })),
  trades: recordsOf(data.trades).map(toMarker),
  realized_profit: decimal.read(data.realized_profit),
  unrealized_profit: decimal.read(data.unrealized_profit),
  profit_percent: decimal.read(data.profit_percent),
  holding_seconds: count.read(data.holding_seconds),
});
export type ShareContent = ReturnType<typeof toShareContent>;
