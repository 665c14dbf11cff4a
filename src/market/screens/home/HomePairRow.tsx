/*
 * Draws one tappable row for a pair: coin icon, name, a small price line and the current price
 * with its change. The pair and `isLive` go to `useRowTicker`, and the resulting ticker feeds both
 * the figures and the colour of the line. The line's prices come from the parent, so the row
 * itself requests only the ticker.
 */
import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LineChart } from '@/component/drawing/LineChart';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { changeColor } from '@/market/views/pair/changeColor';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { openPair } from '@/market/views/pair/openPair';
import { PriceWithChange } from '@/market/views/pair/PriceWithChange';
import { SymbolName } from '@/market/views/pair/SymbolName';

interface Props {
  symbol: ExchangeSymbol;
  /** Prices of the last 24 hours. */
  line?: readonly number[];
  /** Whether the price updates. False while the page is hidden. */
  isLive: boolean;
}

/**
 * One shared array, so that a row without prices gets the same `line` value on each render instead
 * of a new empty array.
 */
const noPrices: readonly number[] = [];

/**
 * Used below as a minimum, so a row can grow beyond 60 when its content is taller.
 */
export const rowHeight = 60;

interface LineProps {
  color: string;
  data24H: readonly number[];
}

/** Price line of the last 24 hours. */
const HotAssetCharLine = ({ color, data24H }: LineProps) => (
  <LineChart values={data24H} height={28} color={color} strokeWidth={1} />
);

/** Row with a pair's price, and its line of the last 24 hours. */
export const HomePairRow = ({ symbol, line = noPrices, isLive }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const ticker = useRowTicker(symbol, isLive);
  // The colour follows the ticker's change, not the first and last price of the line. The ticker
  // can be undefined here, hence the `?.`.
  const color = changeColor(ticker?.changePercent, theme);
  return (
    <TouchableOpacity onPress={() => openPair(symbol)} style={style.row}>
      <IconCoinMarket target={displayCoinsOf(symbol).coin} size={36} />
      <View style={style.name}>
        <SymbolName symbol={symbol} />
      </View>
      <View style={style.line}>
        <HotAssetCharLine data24H={line} color={color} />
      </View>
      <View style={style.figures}>
        <PriceWithChange symbol={symbol} ticker={ticker} />
      </View>
    </TouchableOpacity>
  );
};

const styles = createStyles(() => ({
  row: { minHeight: rowHeight, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  name: { flex: 1 },
  line: { width: 64, height: 28 },
  figures: { minWidth: 84, alignItems: 'flex-end' },
}));
