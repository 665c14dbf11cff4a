import { memo } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTicker } from '@/market/ticker/useTicker';
import { ChangeBadge } from '../../../views/pair/ChangeBadge';
import { SymbolName } from '../../../views/pair/SymbolName';

interface Props {
  symbol: ExchangeSymbol;
  /** From 1 on. */
  place: number;
  isLive: boolean;
  onPress: (symbol: ExchangeSymbol) => void;
}

/** One of the most traded pairs. */
export const HotCoinElement = memo(({ symbol, place, isLive, onPress }: Props) => {
  const style = useStyle(styles);
  const { $num } = useTranslators();
  const { base, quote, precision } = symbol;
  const price = useTicker({ base, quote, isActive: isLive })?.latest;
  return (
    <TouchableOpacity onPress={() => onPress(symbol)} style={style.row}>
      <Text style={[style.place, place <= 3 && style.top]}>{place}</Text>
      <View style={style.name}>
        <SymbolName symbol={symbol} />
      </View>
      <Text numberOfLines={1} style={style.price}>
        {price ? $num(price, { precision, pad: true, subscriptZeros: true }) : '--'}
      </Text>
      <ChangeBadge symbol={symbol} isLive={isLive} />
    </TouchableOpacity>
  );
});

const styles = createStyles((t) => ({
  row: { height: 52, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  place: { width: 16, fontSize: 14, fontVariant: ['tabular-nums'], color: t.secondarySub },
  top: { fontWeight: 'bold', color: t.accent },
  name: { flex: 1 },
  price: { fontSize: 14, fontVariant: ['tabular-nums'], color: t.accent },
}));
