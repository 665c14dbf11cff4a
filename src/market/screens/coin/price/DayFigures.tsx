/*
 * Draws a pair's figures of the last day as small texts that wrap onto further lines. The numbers
 * come from the ticker of the pair as passed in, but the coin names and the price format from the
 * pair that `useSymbolForFuturesMode` returns for its futures mode. Spot pairs end after the
 * volume in the quote coin, others add the volume in the base coin and `PerpetualFigures`. The
 * volume components read the ticker themselves, so `Vol24` also works on its own.
 */
import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useShownTicker } from '@/market/ticker/useShownTicker';
import { marketKindOf } from '@/market/views/pair/marketKinds';
import { PerpetualFigures } from './PerpetualFigures';

interface Props {
  symbolInfo: ExchangeSymbol;
  style?: StyleProp<TextStyle>;
}

/** For how much a pair was traded over the last day. */
export const Vol24 = ({ symbolInfo, style }: Props) => {
  const st = useStr();
  const num = useNum();
  const ticker = useShownTicker(symbolInfo);
  const { quoteDisplay } = useSymbolForFuturesMode(symbolInfo, symbolInfo.options?.futuresMode);
  // The check is for the ticker, not for its volume: a pair without trades shows 0, and only a
  // missing ticker shows dashes. The coin's name follows in both cases.
  const volume = ticker ? num(ticker.quoteVol, { short: true, pad: true }) : '--';
  return <Text style={style}>{`${st('sf_24vol')}: ${volume} ${quoteDisplay}`}</Text>;
};

/** How much of its coin was traded over the last day. */
const BaseVolume = ({ symbol, style }: { symbol: ExchangeSymbol; style: StyleProp<TextStyle> }) => {
  const st = useStr();
  const num = useNum();
  const ticker = useShownTicker(symbol);
  // The label is the same as in `Vol24`, so the coin after the number is all that tells the two
  // volumes apart.
  const { baseDisplay } = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const volume = ticker ? num(ticker.baseVol, { short: true, pad: true }) : '--';
  return <Text style={style}>{`${st('sf_24vol')}: ${volume} ${baseDisplay}`}</Text>;
};

/** Between which prices a pair has moved over the last day, and how much of it was traded. */
export const DayFigures = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const ticker = useShownTicker(symbol);
  const shown = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  // Compares with undefined, so that a price of 0 would still be formatted. Dashes appear while
  // there is no ticker, as `ticker?.high` and `ticker?.low` are undefined then.
  const price = (value?: number | string) => (value === undefined ? '--' : num(value, priceFormat(shown)));
  return (
    <View style={style.row}>
      <Text style={style.text}>{`${st('coin_market_high')}: ${price(ticker?.high)}`}</Text>
      <Text style={style.text}>{`${st('coin_market_low')}: ${price(ticker?.low)}`}</Text>
      <Vol24 symbolInfo={symbol} style={style.text} />
      {marketKindOf(symbol) !== 'spot' && (
        <>
          <BaseVolume symbol={symbol} style={style.text} />
          <PerpetualFigures symbol={symbol} style={style.text} />
        </>
      )}
    </View>
  );
};

/**
 * Digits of equal width keep the texts from shifting with each new price. The gap applies only
 * between texts on the same line, and wrapped lines follow each other without one.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, paddingBottom: 8 },
  text: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
}));
