/*
 * Lists the saved combined charts, each with a button that removes it, or offers to create one if
 * there are none. The list comes from `useSavedCharts` and isn't copied into local state. Opening
 * or creating a chart goes through `runAndCloseSheets`, while removing one calls `removeChart`
 * directly.
 */
import X from 'lucide-react-native/icons/x';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { runAndCloseSheets } from '@/component/alert/showQuestion';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type CombinedPair, removeChart, useSavedCharts } from '@/market/chart/combinedCharts';
import { ChartRow } from './ChartRow';

/**
 * `runAndCloseSheets` is called during rendering, and its result handles the press. The navigation
 * must therefore stay inside the inner arrow function.
 */
const Chart = ({ pair }: { pair: CombinedPair }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.row}>
      <ChartRow pair={pair} onPress={runAndCloseSheets(() => navigate('CombinedMarket', { symbol: pair }))} />
      <TouchableOpacity
        aria-label={st('tools_drop', { name: `${pair.base}/${pair.quote}` })}
        onPress={() => removeChart(pair)}
        style={style.drop}
      >
        <X size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

interface Props {
  onDone: () => void;
  /**
   * Only used by the button that appears when no charts are saved.
   */
  onCreate: () => void;
}

/** Sheet with the saved charts of pairs that aren't traded: their prices are calculated from other pairs. */
export default function MyCharts({ onDone, onCreate }: Props) {
  const st = useStr();
  // The pair's name is the React key of its row, so the list must not contain a pair twice.
  const charts = useSavedCharts();
  return (
    <SheetFrame title={st('tools_mine')} onClose={onDone}>
      {charts.length ? (
        charts.map((pair) => <Chart key={`${pair.base}/${pair.quote}`} pair={pair} />)
      ) : (
        <EmptyComponent
          drawing="candles"
          text={st('tools_none')}
          buttonText={st('tools_create')}
          onPress={runAndCloseSheets(onCreate)}
          style={{ paddingTop: 24 }}
        />
      )}
    </SheetFrame>
  );
}

/**
 * The icon of 16 points is centred in 44, which leaves 14 on each side. The margin of −12 moves it
 * to 2 points from the row's end.
 */
const styles = createStyles(() => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  drop: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', marginEnd: -12 },
}));
