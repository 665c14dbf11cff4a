// Spare: belongs to the interface of this area, but no page uses it at present.

import { type StyleProp, Text, type TextStyle } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';

interface Props {
  symbolInfo: ExchangeSymbol;
  style?: StyleProp<TextStyle>;
}

/** Volume of a pair in the last 24 hours. */
export const Vol24 = ({ symbolInfo, style }: Props) => {
  const st = useStr();
  const num = useNum();
  const ticker = useDisplayedTicker(symbolInfo);
  const { quoteDisplay } = useSymbolForFuturesMode(symbolInfo, symbolInfo.options?.futuresMode);
  const volume = ticker ? num(ticker.quoteVol, { short: true, pad: true }) : '--';
  return <Text style={style}>{`${st('sf_24vol')}: ${volume} ${quoteDisplay}`}</Text>;
};
