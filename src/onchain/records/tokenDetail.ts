import {
  type Data,
  defineRecord,
  flag,
  numberOrNaN,
  optionalNested,
  text,
  time,
  toNumberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { textOrEmpty, decimal, optionalFlag } from './fields';
import { type PeriodType, rankedFields } from './rankedTokens';
import { defineToken } from './tokens';

// Data for the page of a single token: its trading statistics, the results of its security checks, and the candles of its chart.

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
