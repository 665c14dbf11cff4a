import {
  type Data,
  defineRecord,
  type Field,
  flag,
  list,
  numberOrNaN,
  optionalNested,
  requireList,
  text,
  time,
  toNumberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { address, textOrEmpty, decimal, decimals, optionalFlag } from './fields';
import { quoteName, tokenNameFields } from './tokenNameFields';

/** Periods of the rankings by trend, and of a token's trading statistics. */
export const PeriodType = { M5: '5m', H1: '1h', H6: '6h', H24: '24h' } as const;
export type PeriodType = (typeof PeriodType)[keyof typeof PeriodType];

/** Periods of the rankings by purchases of successful wallets ("smart" or "degen" in names). */
export const DegenPeriodType = { M15: '15m', H1: '1h', H6: '6h', H24: '24h' } as const;
export type DegenPeriodType = (typeof DegenPeriodType)[keyof typeof DegenPeriodType];

/** Periods of a token's small price chart. */
export type StatisticPeriod = '1D' | '7D' | '30D';

/**
 * Sort orders of the rankings by trend, sent as `orderby`. `smartmoney` counts the trades of successful wallets, `call_number` the
 * well-known traders among the buyers, and `poolcreation` is the time of the launch.
 */
export const SortKey = stringEnum(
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

/** Placeholder address of ETH, which has no contract and needs no approval. */
export const ETH_ADDRESS = `0x${'e'.repeat(40)}`;
/** Despite its name, the maximum number of decimals of displayed and entered amounts. Tokens with fewer use their own number. */
export const MIN_DISPLAY_DECIMALS = 8;
/** Contract of USDT on Ethereum. Tokens are identified by contract, as anyone can copy a symbol. */
const USDT_ADDRESS = '0xdac17f958d2ee523a2206206994597c13d831ec7';
/** Tokens that every wallet lists, even without a balance. */
export const WALLET_FIXED_TOKEN_LIST: readonly string[] = [ETH_ADDRESS, USDT_ADDRESS];

export const tokenFields = {
  token_address: address,
  symbol: tokenNameFields.symbol,
  name: tokenNameFields.name,
  logo: text(),
  /** Number of decimals of amounts. Can be 0. If `undefined`, the token can't be swapped or sent. */
  decimals,
  /** In US dollars. */
  price: decimal,
  /** Price change within a day, in percent: "12.5" is +12.5%. */
  price_24h: decimal,
  /** The server warns of this token. Some lists omit it, see `useCompleteToken`. */
  is_show_alert: optionalFlag,
  /** From 1 on, the token has the tag for frequently traded tokens. */
  hot_level: numberOrNaN(),
};

/** Contracts by the names that other tokens imitate, in capitals and without punctuation. */
const contractsByName: Partial<Record<string, string>> = {
  ETH: ETH_ADDRESS,
  ETHER: ETH_ADDRESS,
  ETHEREUM: ETH_ADDRESS,
  USDT: USDT_ADDRESS,
  TETHER: USDT_ADDRESS,
  TETHERUSD: USDT_ADDRESS,
};

/**
 * Anyone can name a token "USDT". If its contract isn't that of the real coin, returns the name in quotation marks, as a warning.
 */
const quoteImitation = (name: unknown, token_address: string): unknown => {
  if (typeof name !== 'string') return name;
  const contract = contractsByName[name.toUpperCase().replace(/[^A-Z\d]/g, '')];
  return contract === undefined || contract === token_address ? name : quoteName(name);
};

/** Like `defineRecord`, for records with the fields of a token. ETH has 18 decimals, even if the server omits them. */
export const defineToken = <Fields extends Record<string, Field<unknown>>>(fields: Fields) => {
  const read = defineRecord(fields);
  return (record: unknown) => {
    const data = toRecordOrEmpty(record);
    const token_address = address.read(data.token_address);
    return read({
      ...data,
      symbol: quoteImitation(data.symbol, token_address),
      name: quoteImitation(data.name, token_address),
      ...(token_address === ETH_ADDRESS && { decimals: 18 }),
    });
  };
};
export const toToken = defineToken(tokenFields);
export type WalletToken = ReturnType<typeof toToken>;
/** Returns the known tokens of a price request. Some responses have no addresses, but a `null` for each unknown token. */
export const toPrices = (response: Data, requestedAddresses: readonly string[]): WalletToken[] => {
  const priceRecords = requireList(response, 'tokens');
  const { tokens: entries } = response;
  // With one entry per requested token, a price without an address belongs to the request's token at the same position.
  const hasEntryPerToken = Array.isArray(entries) && entries.length === requestedAddresses.length;
  const requestedAddressOf = (price: Data) =>
    hasEntryPerToken ? requestedAddresses[entries.indexOf(price)] : undefined;
  return priceRecords.map((price) =>
    toToken({ ...price, token_address: price.token_address ?? requestedAddressOf(price) }),
  );
};
export const token: Field<WalletToken> = { read: (value) => toToken(toRecordOrEmpty(value)) };

const toBuyer = defineRecord({ wallet_address: address, avatar: text(), name: text() });

const rankedFields = {
  ...tokenFields,
  /** In percent, like `price_24h`. */
  price_1h: decimal,
  /** Number of trades. Like `volume`, in the period of the ranking. */
  swaps: numberOrNaN(),
  /** In US dollars, like `liquidity` and `market_cap`. */
  volume: decimal,
  liquidity: decimal,
  market_cap: decimal,
  is_liquidity_locked: optionalFlag,
  /** Number of purchases by successful wallets within the last hour. */
  smart_buy_1h: numberOrNaN(),
  smart_sell_1h: numberOrNaN(),
  smart_buy_24h: numberOrNaN(),
  smart_sell_24h: numberOrNaN(),
  recent_buyers: list(toBuyer),
};
const toRankedRecord = defineToken(rankedFields);
/** A token in a ranking or search. Some lists name its contract `address`. */
export const toRankedToken = (data: Data) =>
  toRankedRecord({ ...data, token_address: data.token_address ?? data.address });
export type RankedToken = ReturnType<typeof toRankedToken>;

/** Trading statistics of a period. */
const toStatisticsOf = (period: string) =>
  defineRecord({
    swaps: { from: `swaps_${period}`, read: toNumberOrNaN },
    buys: { from: `buys_${period}`, read: toNumberOrNaN },
    sells: { from: `sells_${period}`, read: toNumberOrNaN },
    volume: { from: `volume_${period}`, read: decimal.read },
    buy_volume: { from: `buy_volume_${period}`, read: decimal.read },
    sell_volume: { from: `sell_volume_${period}`, read: decimal.read },
  });
const toStatistics = {
  '5m': toStatisticsOf('5m'),
  '1h': toStatisticsOf('1h'),
  '6h': toStatisticsOf('6h'),
  '24h': toStatisticsOf('24h'),
};

const toDetailRecord = defineToken({
  ...rankedFields,
  is_show_alert: flag(),
  price_5m: decimal,
  price_6h: decimal,
  holder_count: numberOrNaN(),
  /** Fully diluted valuation, in US dollars. */
  fdv: decimal,
  social_links: optionalNested(defineRecord({ twitter_username: text(), telegram: text(), website: text() })),
});
export const toTokenDetail = (data: Data) => ({
  ...toDetailRecord(data),
  /** Trading statistics by period. */
  traded: {
    '5m': toStatistics['5m'](data),
    '1h': toStatistics['1h'](data),
    '6h': toStatistics['6h'](data),
    '24h': toStatistics['24h'](data),
  } satisfies Record<PeriodType, unknown>,
  /** Page of the token on an external website. */
  tracker_link: toOptionalText(toRecordOrEmpty(data.link).gmgn),
});
export type TokenDetail = ReturnType<typeof toTokenDetail>;

const toSecurityRecord = defineRecord({
  // `undefined` if the server omits the result of a check: this doesn't mean that the token has passed it. Fields in `_percent` are
  // percentages: "5" is 5%.
  is_honeypot: optionalFlag,
  is_open_source: optionalFlag,
  is_liquidity_sufficient: optionalFlag,
  buy_tax_percent: decimal,
  sell_tax_percent: decimal,
  is_renounced: optionalFlag,
  is_mintable: optionalFlag,
  is_blacklisting: optionalFlag,
  top_10_percent: decimal,
});
export const toTokenSecurity = (data: Data) => ({
  ...toSecurityRecord(data),
  /** Further facts about the token's creator, named by the server. */
  creator_history: toRecordList(data.creator_history).map(({ key, value }) => ({
    key: toOptionalText(key) ?? '',
    value,
  })),
});
export type TokenSecurity = ReturnType<typeof toTokenSecurity>;

/** Prices and volume are texts, empty if missing. */
export const toCandle = defineRecord({
  time: time(),
  open: textOrEmpty,
  high: textOrEmpty,
  low: textOrEmpty,
  close: textOrEmpty,
  volume: textOrEmpty,
});
export type TokenCandle = ReturnType<typeof toCandle>;

export const toGathering = defineToken({
  ...tokenFields,
  /** Number of successful wallets that buy or hold the token. */
  wallet_count: numberOrNaN(),
  /** Value of their purchases, in US dollars. */
  buy_usd: decimal,
  /** Value of the tokens that they hold, in US dollars. */
  usd_value: decimal,
});
/** A token that several successful wallets buy or hold. */
export type GatheredToken = ReturnType<typeof toGathering>;
