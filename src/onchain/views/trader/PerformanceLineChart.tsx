import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LineChart } from '@/component/drawing/LineChart';
import { useIsRowVisible } from '@/component/list/rowVisibility';
import { LoadingView } from '@/component/loading/LoadingView';
import { useQuery } from '@/network/query/useQuery';
import type { StatisticPeriod } from '@/onchain/records/tokens';
import type { WalletTrade } from '@/onchain/records/traders';
import { WalletAccountService } from '@/onchain/requests';

const height = 46;

interface Point {
  /** Milliseconds. */
  time: number;
  price: number;
}

/**
 * Prices of the chart, and the index (`at`) of the first one at or after `time`, or else of the last one. `at` is `undefined` if
 * the chart starts later than `time`.
 */
export const convertLineData = (points: readonly Point[], time: number) => {
  const pointsWithPrice = points.filter(({ price }) => Number.isFinite(price));
  const indexOfTime = () => {
    const [first] = pointsWithPrice;
    if (!first || time < first.time) return undefined;
    const index = pointsWithPrice.findIndex((point) => point.time >= time);
    return index === -1 ? pointsWithPrice.length - 1 : index;
  };
  const prices = pointsWithPrice.map(({ price }) => price);
  return {
    // A single price becomes a horizontal line.
    values: prices.length === 1 ? [...prices, ...prices] : prices,
    at: indexOfTime(),
  };
};

interface Props {
  /** Key of the surrounding row. Prices are loaded once it is visible. */
  rowKey: string;
  token_address: string;
  period: StatisticPeriod;
  /** Time of the trade, in seconds. */
  timestamp: number;
  side: WalletTrade['side'];
}

/** Price chart of a token, with a mark for the trade. */
export const PerformanceLineChart = ({ rowKey, token_address, period, timestamp, side }: Props) => {
  const { secondary, increase, decrease } = useTheme();
  const style = useStyle(styles);
  const enabled = useIsRowVisible(rowKey);
  const st = useStr();
  const { data: points, isError } = useQuery({
    ...WalletAccountService.getCoinStatisticHistory(token_address, period),
    enabled,
  });
  const { values, at } = convertLineData(points ?? [], timestamp * 1000);
  const noData =
    points || isError ? (
      <Text style={style.noData}>{st(points ? 'future_no_data' : 'list_load_failed_empty')}</Text>
    ) : (
      <LoadingView size={20} />
    );
  return (
    <View style={style.chart}>
      {values.length ? (
        <LineChart
          values={values}
          height={height}
          color={secondary}
          dot={at === undefined ? undefined : { at, color: side === 'buy' ? increase : decrease }}
        />
      ) : (
        noData
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  chart: { height, justifyContent: 'center' },
  noData: { ...font.label, color: t.secondary, textAlign: 'center' },
}));
