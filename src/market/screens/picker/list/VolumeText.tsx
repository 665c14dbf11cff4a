/*
 * Takes the ticker of one pair from `useTicker`, passes it through `parseTickerForFuturesMode`,
 * and prints base volume times `fiat` as a short dollar text.
 */
import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTicker } from '@/market/ticker/useTicker';
import { parseTickerForFuturesMode } from '../../../views/mode/parseTickerForFuturesMode';

const refreshInterval = 3000;

/** What was traded of a pair in a day, in dollars: favourites have many quote coins. */
export const VolumeText = ({ symbol, isLive }: { symbol: ExchangeSymbol; isLive: boolean }) => {
  const style = useStyle(styles);
  const { $num } = useTranslators();
  const { base, quote, options } = symbol;
  const live = useTicker({ base, quote, isActive: isLive, interval: refreshInterval });
  const ticker = parseTickerForFuturesMode({ ticker: live, mode: options?.futuresMode });
  // Without a ticker this is not a number, and `Number.isFinite` rejects that just like NaN, so
  // '--' appears. A `baseVol` of 200 at a `fiat` of 1.5 gives 300, and a volume of 0 is still
  // printed.
  const volume = ticker && Number(ticker.baseVol) * ticker.fiat;
  return (
    <Text style={style.text}>{Number.isFinite(volume) ? `$${$num(volume, { short: true })}` : '--'}</Text>
  );
};

const styles = createStyles((t) => ({
  text: { fontSize: 11, lineHeight: 14, fontVariant: ['tabular-nums'], color: t.secondary },
}));
