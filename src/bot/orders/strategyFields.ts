import { localeData } from '@/base/texts/localeData';
import { type Data, parseJsonRecord, toOptionalText, toRecordList } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

// Experts publish trading strategies, whose signals to buy or sell can be copied by bots. These functions read the server's records
// of strategies and signals. Their `properties` are an object or its JSON text.

/** The title is an object with one text per language, or a plain text. */
export const parseStrategyTitle = (properties: unknown): string => {
  const { title } = parseJsonRecord(properties);
  if (!isRecord(title)) return toOptionalText(title) ?? '';
  const { locale } = localeData.read();
  return toOptionalText(title[locale] ?? title.en) ?? '';
};

/** Indicator that displays the strategy in a chart. */
export const parseStrategyTvIndicator = (properties: unknown): string =>
  toOptionalText(parseJsonRecord(properties).tv_indicator) ?? '';

/**
 * Name of a signal. Its parameters are an object with a single entry, or the JSON text of one, such as '{"name":"Morning trend"}'.
 * The value is the name, whatever the key.
 */
export const nameOfSignal = (param: unknown): string | undefined =>
  toOptionalText(Object.values(parseJsonRecord(param))[0]);

export const pairsIn = (symbols: unknown) =>
  toRecordList(symbols).map(({ base, quote }) => ({ base: String(base), quote: String(quote) }));

/** Pairs that bots trade for a strategy. Default: the pairs for which it has alerts. */
export const tradedPairsOf = ({ symbols, trade_symbols }: Data) => {
  const traded = pairsIn(trade_symbols);
  return traded.length ? traded : pairsIn(symbols);
};

/** "spot" or "perpFutures". If missing, derived from the pairs: coins such as "BTC.PERP" are perpetuals. */
export const marketOfStrategy = (strategy: Data): string =>
  toOptionalText(strategy.market) ||
  (tradedPairsOf(strategy).some(({ base }) => base.endsWith('.PERP')) ? 'perpFutures' : 'spot');

/** True unless the expert has disabled copying. */
export const canBeFollowed = ({ smart_copy_enabled }: Data): boolean => Number(smart_copy_enabled ?? 1) !== 0;
