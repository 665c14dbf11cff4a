/*
 * Shows a pair of coins as a list row with icons, a small line chart, the latest price and its
 * change. The price comes from a combined ticker, while the line is computed from two separate
 * histories in USDT, one for each coin. The row renders before any of these have loaded.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LineChart } from '@/component/drawing/LineChart';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { pastPrices } from '@/market/chart/candles/pastPrices';
import type { CombinedPair } from '@/market/chart/combinedCharts';
import { RateTimeZone } from '@/market/screens/coin/price/RateTimeZone';
import { changeColor } from '@/market/views/pair/changeColor';
import { useQuery } from '@/network/query/useQuery';
import { combineCandles } from './combineCandles';
import { useCombinedTicker } from './combineTickers';

/** Prices of a coin in USDT during the last day. */
const dayHistoryOf = (base: string) => pastPrices({ base, quote: 'USDT' }, 1);

interface Props {
  pair: CombinedPair;
  onPress: () => void;
}

/** Row with the price of one coin in another, and its chart of the last day. */
export const ChartRow = ({ pair: { base, quote }, onPress }: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  // `decimals` belongs to this combination of coins and sets the precision of the price below. The
  // ticker can be missing, in which case the row shows '--'.
  const [ticker, decimals] = useCombinedTicker(base, quote, usePageActive());
  // Falls back to an empty list while loading, so `combineCandles` gets two arrays in any case.
  const { data: first = [] } = useQuery(dayHistoryOf(base));
  const { data: second = [] } = useQuery(dayHistoryOf(quote));
  // The order of the arguments matters: `first` is the coin being priced, `second` the coin it is
  // priced in. Only closing prices are drawn.
  const dayPrices = combineCandles(first, second).map(({ close }) => close);
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      <View style={style.coins}>
        <IconCoinMarket target={quote} size={24} style={style.second} />
        <IconCoinMarket target={base} size={24} style={style.first} />
      </View>
      <Text style={style.name}>{`${base}/${quote}`}</Text>
      <View style={style.dayPrices}>
        <LineChart
          values={dayPrices}
          height={28}
          color={changeColor(ticker?.changePercent, theme)}
          strokeWidth={1}
        />
      </View>
      <View style={style.figures}>
        <Text style={style.price}>
          {ticker ? num(ticker.latest, { precision: decimals, pad: true, subscriptZeros: true }) : '--'}
        </Text>
        <RateTimeZone changePercent={ticker?.changePercent} />
      </View>
    </TouchableOpacity>
  );
};

/**
 * The icons overlap: the second starts at 14 and is 24 wide, so it ends at 38, the width of
 * `coins`, and 10 pixels of it lie under the first, which `zIndex` keeps in front. Changing the
 * icon size means adapting these numbers too.
 */
const styles = createStyles((t) => ({
  row: { flex: 1, minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  coins: { width: 38, height: 24 },
  first: { zIndex: 1 },
  second: { position: 'absolute', start: 14 },
  name: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  dayPrices: { width: 56, height: 28 },
  figures: { minWidth: 80, alignItems: 'flex-end' },
  price: {
    ...font.body,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
