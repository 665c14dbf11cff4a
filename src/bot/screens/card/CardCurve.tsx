import { memo, useMemo } from 'react';
import { Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { faceOf } from '@/bot/card/faces';
import { isWaiting } from '@/bot/card/life';
import { drawnPoints, profitCurve } from '@/bot/detail/profitCurve';
import { type ChartPoint, useHistoryChartsData } from '@/bot/futuresGrid/records/historyChart';
import { valuedBot } from '@/bot/live/valuedBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { useIsRowSeen } from '@/component/list/seenRows';

/** Nothing is drawn before a bot has begun. */
export const hasCurve = (bot: ExchangeOrder): boolean => faceOf(bot)?.hasCurve === true && !isWaiting(bot);

const [width, height, edge] = [100, 28, 2];
/** Of a bot that has just begun only the present gain is known. */
const level = `M0 ${height / 2}H${width}`;

const lineOf = (points: readonly ChartPoint[]): string => {
  const profits = points.map(({ profit }) => Number(profit));
  const [lowest, highest] = [Math.min(0, ...profits), Math.max(0, ...profits)];
  const [start, end] = [points[0]?.time_block ?? 0, points.at(-1)?.time_block ?? 0];
  const places = points.map(({ time_block }, i) => {
    const x = ((time_block - start) / (end - start)) * width;
    const y = edge + ((highest - (profits[i] ?? 0)) / (highest - lowest || 1)) * (height - 2 * edge);
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
  });
  return `M${places.join('L')}`;
};

interface Props {
  id: string;
  orderType: string;
  /** Another line stands above it. */
  isNamed?: boolean;
}

/** What a bot has gained over time, in a line. It keeps its place while that isn't known. */
export const CardCurve = memo(({ id, orderType, isNamed }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { increase, decrease, secondarySub } = useTheme();
  const isActive = usePageActive();
  const isVisible = useIsRowSeen(id) && isActive;
  const chart = useHistoryChartsData({ orderId: id, orderType, isVisible });
  // It ends with the profit at the moment at which it came: the card's figures follow the price, the line need not.
  const points = useMemo(() => {
    const bot = chart && valuedBot(id).read();
    return bot ? drawnPoints(profitCurve(chart, bot)) : [];
  }, [id, chart]);
  const gain = Number(points.at(-1)?.profit ?? 0);
  return (
    <View aria-hidden>
      {isNamed && <Text style={style.name}>{st('word_profit')}</Text>}
      <View style={style.place}>
        {(points.length > 1 || gain !== 0) && (
          <LeftToRight>
            <Svg width="100%" height={height} viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none">
              <Path
                d={points.length > 1 ? lineOf(points) : level}
                fill="none"
                stroke={points.length > 1 && gain ? (gain < 0 ? decrease : increase) : secondarySub}
                strokeWidth={1.5}
                vectorEffect="non-scaling-stroke"
              />
            </Svg>
          </LeftToRight>
        )}
      </View>
    </View>
  );
});

const styles = createStyles((t) => ({
  name: { ...font.tag, color: t.secondary },
  place: { height },
}));
