/*
 * Shows a row of prices and changes for three fixed pairs, each of which opens its pair when
 * pressed. Prices come from the ticker batch and names and number formats from the symbol
 * catalogue; the two are joined by the ticker's key. The parent switches the updates on and off
 * with `isLive`.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { changeColor } from '@/market/views/pair/changeColor';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { openPair } from '@/market/views/pair/openPair';

/**
 * Defined outside the component, so the ticker hook gets the same array at each render.
 */
const pairs = [
  { base: 'BTC', quote: 'USDT' },
  { base: 'ETH', quote: 'USDT' },
  { base: 'ETH', quote: 'BTC' },
];

/** Live prices in the home page's section about lock-fund grids: bots that trade a coin while the user holds it for long. */
export const LockFundTickers = ({ isLive }: { isLive: boolean }) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const num = useNum();
  const { symbolMap } = useSymbolDataV2();
  const tickers = useTickerBatch({ symbols: pairs, isActive: isLive });
  return (
    <View style={style.row}>
      {[...tickers].map(([key, ticker]) => {
        // The batch and the catalogue must use the same keys. The catalogue may lack a symbol, for
        // instance while it loads. The pair is then left out, as its name, price format and target
        // all come from the symbol.
        const symbol = symbolMap.get(key);
        if (!symbol) return null;
        // May be missing or not a number, for which `Number.isFinite` is false and "--" is shown.
        const { changePercent: change } = ticker;
        return (
          <TouchableOpacity key={key} onPress={() => openPair(symbol)} style={style.pair}>
            <Text style={style.name}>{displayNameOf(symbol)}</Text>
            <Text style={style.price}>{num(ticker.latest, priceFormat(symbol))}</Text>
            <Text style={[style.change, { color: changeColor(change, theme) }]}>
              {Number.isFinite(change)
                ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' })
                : '--'}
            </Text>
          </TouchableOpacity>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Keeps the height while prices load.
  row: { minHeight: 56, flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  pair: { alignItems: 'flex-start' },
  name: { ...font.label, color: t.secondary },
  price: {
    ...font.body,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  change: { ...font.label, fontVariant: ['tabular-nums'] },
}));
