/*
 * Passes the symbol and ticker on to `PriceText` and hands it the change as the `below` element.
 * The text and its colour come from the same `changePercent`, so they update together.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Ticker } from '@/market/ticker/Ticker';
import { changeColor } from './changeColor';
import { PriceText } from './PriceText';

interface Props {
  symbol: ExchangeSymbol;
  /** As displayed: inverted for coin-margined pairs. */
  ticker?: Ticker;
}

/** Price of a pair with its change below. */
export const PriceWithChange = ({ symbol, ticker }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const num = useNum();
  // A fraction, not a number of percent: 0.0123 means a rise of 1.23% and gets the increase
  // colour. Without a ticker it is undefined; then, as for NaN, '--' appears in the secondary
  // colour.
  const change = ticker?.changePercent;
  return (
    <PriceText
      symbol={symbol}
      ticker={ticker}
      below={
        <Text style={[style.change, { color: changeColor(change, theme) }]}>
          {change !== undefined && Number.isFinite(change)
            ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' })
            : '--'}
        </Text>
      }
    />
  );
};

const styles = createStyles(() => ({
  change: { ...font.label, fontVariant: ['tabular-nums'] },
}));
