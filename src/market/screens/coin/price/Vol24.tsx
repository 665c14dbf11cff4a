/*
 * Shows the 24-hour volume of a pair in its quote coin as one line of text. Until there is a
 * ticker, '--' replaces the number, while the title and the coin stay visible.
 */
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useShownTicker } from '../../../views/mode/useShownTicker';
import { useSymbolForFuturesMode } from '../../../views/mode/useSymbolForFuturesMode';

interface Props {
  symbolInfo: ExchangeSymbol;
  style?: StyleProp<TextStyle>;
}

/** For how much a pair was traded over the last day. */
export const Vol24 = ({ symbolInfo, style }: Props) => {
  const { $st, $num } = useTranslators();
  const ticker = useShownTicker(symbolInfo);
  // The coin's name comes from the pair as displayed in its futures mode, not directly from
  // `symbolInfo`.
  const { quoteDisplay } = useSymbolForFuturesMode(symbolInfo, symbolInfo.options?.futuresMode);
  const volume = ticker ? $num(ticker.quoteVol, { short: true, pad: true }) : '--';
  return <Text style={style}>{`${$st('sf_24vol')}: ${volume} ${quoteDisplay}`}</Text>;
};
