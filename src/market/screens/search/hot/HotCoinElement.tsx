/*
 * Draws one ranked pair with its name, price and change, and reports a press with the pair itself.
 * The rank comes from the parent, but the ticker is read here, so a new price alone doesn't change
 * the row's place.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { ChangeBadge } from '@/market/views/pair/ChangeBadge';
import { PriceText } from '@/market/views/pair/PriceText';
import { SymbolName } from '@/market/views/pair/SymbolName';

interface Props {
  symbol: ExchangeSymbol;
  /** Rank, starting with 1. */
  rank: number;
  /** The page is visible, so the price is updated. */
  isLive: boolean;
  onPress: (symbol: ExchangeSymbol) => void;
}

/** Row of one of the most traded pairs. */
export const HotCoinElement = ({ symbol, rank, isLive, onPress }: Props) => {
  const style = useStyle(styles);
  // May be undefined, hence the `?.` below; the row still shows its rank and name then.
  const ticker = useRowTicker(symbol, isLive);
  return (
    <TouchableOpacity onPress={() => onPress(symbol)} style={style.row}>
      <Text style={[style.rank, rank <= 3 && style.top]}>{rank}</Text>
      <View style={style.name}>
        <SymbolName symbol={symbol} />
      </View>
      <PriceText symbol={symbol} ticker={ticker} />
      <ChangeBadge pairKey={symbol.symbol} change={ticker?.changePercent} isLive={isLive} isAlwaysColored />
    </TouchableOpacity>
  );
};

/**
 * The fixed width of `rank` and its equally wide digits keep the names aligned, and `flex` in
 * `name` moves price and change to the end.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  rank: { width: 16, fontSize: 14, fontVariant: ['tabular-nums'], color: t.secondary },
  top: { fontWeight: 'bold', color: t.accent },
  name: { flex: 1 },
}));
