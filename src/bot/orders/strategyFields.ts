import { localeData } from '@/base/texts/localeData';
import { type Data, recordsOf, textOf, writtenDataOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** The title is an object with one text per language, or a plain text. */
export const parseStrategyTitle = (properties: unknown): string => {
  const { title } = writtenDataOf(properties);
  if (!isRecord(title)) return textOf(title) ?? '';
  const { locale } = localeData.read();
  return textOf(title[locale] ?? title.en) ?? '';
};

/** Indicator that displays the strategy in a chart. */
export const parseStrategyTvIndicator = (properties: unknown): string =>
  textOf(writtenDataOf(properties).tv_indicator) ?? '';

/** Name of a signal, taken from its parameters. They are an object, or its JSON text. */
export const nameOfSignal = (param: unknown): string | undefined =>
  textOf(Object.values(writtenDataOf(param))[0]);

export const pairsIn = (symbols: unknown) =>
  recordsOf(symbols).map(({ base, quote }) => ({ base: String(base), quote: String(quote) }));

/** Pairs that bots trade for a strategy. Default: the pairs for which it has alerts. */
export const tradedPairsOf = ({ symbols, trade_symbols }: Data) => {
  const traded = pairsIn(trade_symbols);
  return traded.length ? traded : pairsIn(symbols);
};

/** "spot" or "perpFutures". If missing, derived from the pairs: coins such as "BTC.PERP" are perpetuals. */
export const marketIn = (strategy: Data): string =>
  textOf(strategy.market) ||
  (tradedPairsOf(strategy).some(({ base }) => base.endsWith('.PERP')) ? 'perpFutures' : 'spot');

/** True unless the expert has disabled copying. */
export const canBeFollowed = ({ smart_copy_enabled }: Data): boolean => Number(smart_copy_enabled ?? 1) !== 0;
