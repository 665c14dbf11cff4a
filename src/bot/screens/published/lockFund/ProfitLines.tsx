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
  const [touched, touch] = useState<number>();
  const { id: orderId, orderType, isPublished, quote } = bot;
  const { data, error, refetch } = useHistory({ orderId, orderType, isVisible, isPublished });
  const points = data?.sequence;
  if (!points) return error ? <InlineRetry error={error} onRetry={refetch} /> : <View style={style.place} />;
  const gainText = (amount: string) => {
    const { value, unit } = profitFigure('', Number(amount), quote);
    return `${value} ${unit}`;
  };
  const chosen = Math.min(touched ?? Infinity, points.length - 1);
  const shown = points[chosen];
  return (
    <View style={style.chart}>
      <View style={style.head}>
        <Text role="heading" style={style.title}>
          {st('lock_fund_profit')}
        </Text>
        {shown && (
          <Text style={style.name}>{DateUtils.dateFormatter(shown.time_block * 1000, 'MONTH_MINUTE')}</Text>
        )}
      </View>
      {shown ? (
        <>
          <DayChart
            kind="line"
            label={st('lock_fund_profit')}
            values={points.map(({ profit }) => Number(profit))}
            compared={points.map(({ gridProfit }) => Number(gridProfit))}
            chosen={chosen}
            onSelectIndex={touch}
          />
          <Legend
            items={[
              { title: st('bot_card_total'), value: gainText(shown.profit), color: accent },
              {
                title: st('bot_card_grid_profit'),
                value: gainText(shown.gridProfit),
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
  place: { height: 206, borderRadius: corner.card, backgroundColor: t.fill, opacity: 0.5 },
  chart: { gap: 12 },
  head: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  name: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
