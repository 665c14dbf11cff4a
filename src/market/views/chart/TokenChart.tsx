import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CandleFeed } from '@/market/chart/candles/CandleFeed';
import type { Interval } from '@/market/chart/Interval';
import type { TradeMark } from './canvas/tradeMarks';
import { IntervalTabItem } from './interval/IntervalTabItem';
import { TrelmIndicatorTypesView } from './TrelmIndicatorTypesView';
import { VelkorKlineView } from './VelkorKlineView';

interface Props {
  /** Identifies the token's candles, as several tokens can have the same name. */
  id: string;
  name: string;
  feed: CandleFeed;
  /** Decimals of prices. */
  precision: number;
  trades?: TradeMark[];
  intervals: readonly Interval[];
  interval: Interval;
  onChoose: (interval: Interval) => void;
  /** The user has not selected indicators for this chart yet, so it only shows the volume. */
  isPlain: boolean;
  onOpenIndicators: () => void;
}

/** Chart of a token that may not be listed on the exchange, with tabs for the intervals. */
export const TokenChart = ({ id, intervals, interval, onChoose, onOpenIndicators, ...chart }: Props) => {
  const style = useStyle(styles);
  const isActive = usePageActive();
  return (
    <View style={style.block}>
      <View style={style.tabs} role="tablist">
        {intervals.map((tab) => (
          <IntervalTabItem key={tab} type={tab} selected={tab === interval} onPress={() => onChoose(tab)} />
        ))}
      </View>
      <TrelmIndicatorTypesView isPlain={chart.isPlain} onOpen={onOpenIndicators} />
      <VelkorKlineView {...chart} base={id} quote="USD" interval={interval} isActive={isActive} />
    </View>
  );
};

const styles = createStyles((t) => ({
  block: { flex: 1, backgroundColor: t.bg },
  tabs: { flexDirection: 'row', borderBottomWidth: 1, borderBottomColor: t.divider },
}));
