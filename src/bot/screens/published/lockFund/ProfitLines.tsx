/*
 * Shows the history of a bot's total and grid profit as two lines, with a legend for one selected
 * point. The history hook supplies the points; touching the chart stores an index, from which the
 * time in the header, the mark in the chart and both legend values are derived. Without points it
 * shows a placeholder or a retry button, and for an empty history a text.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { profitFigure } from '@/bot/card/figureTexts';
import type { TabProps } from '@/bot/detail/BotDetail';
import { useHistory } from '@/bot/futuresGrid/records/historyChart';
import { DayChart } from '@/component/drawing/DayChart';
import { Legend } from '@/component/drawing/Legend';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { DateUtils } from '@/network/date/DateUtils';

/** Total profit and grid profit over time. The difference is the price change of the coins. */
export const ProfitLines = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  const [touchedIndex, setTouchedIndex] = useState<number>();
  const { id: orderId, orderType, isPublished, quote } = bot;
  const { data, error, refetch } = useHistory({ orderId, orderType, isVisible, isPublished });
  // Undefined until a history has loaded, which differs from an empty list. An error matters only
  // in the first case: if points are there, the chart stays even when `error` is set.
  const points = data?.sequence;
  if (!points)
    return error ? <InlineRetry error={error} onRetry={refetch} /> : <View style={style.placeholder} />;
  // Amounts arrive as strings and are converted for formatting, in the bot's quote coin.
  const profitText = (amount: string) => {
    // The first argument is the title, which is not used here.
    const { value, unit } = profitFigure('', Number(amount), quote);
    return `${value} ${unit}`;
  };
  // The latest point until the user touches another one.
  const selectedIndex = Math.min(touchedIndex ?? Infinity, points.length - 1);
  // With 30 points and no touch, the index is min(Infinity, 29) = 29. After touching point 12 it
  // stays 12 when points are added, and if the list shrinks to 10, it is limited to 9. For an
  // empty list the index is -1, so this is undefined and the empty text is shown.
  const selectedPoint = points[selectedIndex];
  return (
    <View style={style.chart}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {st('lock_fund_profit')}
        </Text>
        {selectedPoint && (
          <Text style={style.name}>
            {DateUtils.dateFormatter(selectedPoint.time_block * 1000, 'MONTH_MINUTE')}
          </Text>
        )}
      </View>
      {selectedPoint ? (
        <>
          <DayChart
            kind="line"
            label={st('lock_fund_profit')}
            values={points.map(({ profit }) => Number(profit))}
            compared={points.map(({ gridProfit }) => Number(gridProfit))}
            chosen={selectedIndex}
            onSelectIndex={setTouchedIndex}
          />
          <Legend
            items={[
              { title: st('bot_card_total'), value: profitText(selectedPoint.profit), color: accent },
              {
                title: st('bot_card_grid_profit'),
                value: profitText(selectedPoint.gridProfit),
                color: secondary,
                isDashed: true,
              },
            ]}
          />
        </>
      ) : (
        <EmptyComponent text={st('lock_fund_no_profit')} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  placeholder: { height: 206, borderRadius: corner.card, backgroundColor: t.fill, opacity: 0.5 },
  chart: { gap: 12 },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  name: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
