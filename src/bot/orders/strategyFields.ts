import { localeData } from '@/base/texts/localeData';
import { type Data, recordsOf, textOf, writtenDataOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** Titles come by language. */
export const parseStrategyTitle = (properties: unknown): string => {
  const { title } = writtenDataOf(properties);
  if (!isRecord(title)) return textOf(title) ?? '';
  const { locale } = localeData.read();
  return textOf(title[locale] ?? title.en) ?? '';
};

/** Which indicator draws the strategy on a chart. */
export const parseStrategyTvIndicator = (properties: unknown): string =>
  textOf(writtenDataOf(properties).tv_indicator) ?? '';

/** What a signal is called that bots follow, out of its parameters. Servers keep them as a record, or as the text of one. */
export const nameOfSignal = (param: unknown): string | undefined =>
  textOf(Object.values(writtenDataOf(param))[0]);

export const pairsIn = (symbols: unknown) =>
  recordsOf(symbols).map(({ base, quote }) => ({ base: String(base), quote: String(quote) }));

/** What bots trade that follow a strategy: those pairs that have alerts, unless it has others for them. */
export const tradedPairsOf = ({ symbols, trade_symbols }: Data) => {
  const traded = pairsIn(trade_symbols);
  return traded.length ? traded : pairsIn(symbols);
};

/** "spot" or "perpFutures". Where that isn't told, its pairs do: "BTC.PERP" is no coin. */
export const marketIn = (strategy: Data): string =>
  textOf(strategy.market) ||
  (tradedPairsOf(strategy).some(({ base }) => base.endsWith('.PERP')) ? 'perpFutures' : 'spot');

/** Only the expert can forbid it. */
export const canBeFollowed = ({ smart_copy_enabled }: Data): boolean => Number(smart_copy_enabled ?? 1) !== 0;
