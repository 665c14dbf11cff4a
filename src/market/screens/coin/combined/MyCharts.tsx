import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { thenAll } from '@/component/alert/ask';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { type CombinedPair, dropChart, useKeptCharts } from '@/market/combined/keptCharts';
import { RateTimeZone } from '../price/RateTimeZone';
import { useCombinedTicker } from './combineTickers';

const Chart = ({ pair }: { pair: CombinedPair }) => {
  const { base, quote } = pair;
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [ticker, decimals] = useCombinedTicker(base, quote);
  const name = `${base}/${quote}`;
  return (
    <View style={style.row}>
      <TouchableOpacity
        onPress={thenAll(() => navigate('CombinedMarket', { symbol: pair }))}
        style={style.chart}
      >
        <View style={style.coins}>
          <IconCoinMarket target={quote} size={24} style={style.second} />
          <IconCoinMarket target={base} size={24} />
        </View>
        <Text style={style.name}>{name}</Text>
        <View style={style.figures}>
          <Text style={style.price}>
            {ticker ? $num(ticker.latest, { precision: decimals, pad: true, subscriptZeros: true }) : '--'}
          </Text>
          <RateTimeZone changePercent={ticker?.changePercent} />
        </View>
      </TouchableOpacity>
      <TouchableOpacity
        aria-label={$st('tools_drop', { name })}
        onPress={() => dropChart(pair)}
        style={style.drop}
      >
        <X size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

interface Props {
  onDone: () => void;
  onCreate: () => void;
}

/** The combined charts that the user has made. */
export default function MyCharts({ onDone, onCreate }: Props) {
  const { $st } = useTranslators();
  const charts = useKeptCharts();
  return (
    <SheetFrame title={$st('tools_mine')} onClose={onDone}>
      {charts.length ? (
        charts.map((pair) => <Chart key={`${pair.base}/${pair.quote}`} pair={pair} />)
      ) : (
        <EmptyComponent
          drawing="candles"
          text={$st('tools_none')}
          buttonText={$st('tools_create')}
          onPress={thenAll(onCreate)}
          style={{ paddingTop: 24 }}
        />
      )}
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  chart: { flex: 1, minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  coins: { width: 38, height: 24 },
  second: { position: 'absolute', start: 14 },
  name: { marginEnd: 'auto', fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  figures: { alignItems: 'flex-end' },
  price: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  drop: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', marginEnd: -12 },
}));
