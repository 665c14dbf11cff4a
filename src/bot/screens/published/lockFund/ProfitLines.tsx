import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { gain } from '@/bot/card/figureTexts';
import type { TabProps } from '@/bot/detail/BotDetail';
import { useHistory } from '@/bot/futuresGrid/records/historyChart';
import { DayChart } from '@/component/drawing/DayChart';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { TryAgain } from '@/component/loading/TryAgain';
import { DateUtils } from '@/network/date/DateUtils';

interface LineProps {
  title: string;
  value: string;
  coin: string;
  isDashed?: boolean;
}

const Line = ({ title, value, coin, isDashed = false }: LineProps) => {
  useLocale();
  const style = useStyle(styles);
  const { value: text, unit } = gain('', Number(value), coin);
  return (
    <View style={style.line}>
      <View style={[style.stroke, isDashed && style.dash]} />
      {isDashed && <View style={[style.stroke, style.dash]} />}
      <Text style={[style.name, style.word]}>
        {`${title} `}
        <Text style={style.value}>{`${text} ${unit}`}</Text>
      </Text>
    </View>
  );
};

/** What a grid has gained in all, beside what its trades have earned: between the two lies the price of its coins. */
export const ProfitLines = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const [touched, touch] = useState<number>();
  const { id: orderId, orderType, isPublished, quote } = bot;
  const { data, error, refetch } = useHistory({ orderId, orderType, isVisible, isPublished });
  const points = data?.sequence;
  if (!points) return error ? <TryAgain error={error} onRetry={refetch} /> : <View style={style.place} />;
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
          <View style={style.legend}>
            <Line title={st('bot_card_total')} value={shown.profit} coin={quote} />
            <Line title={st('bot_card_grid_profit')} value={shown.gridProfit} coin={quote} isDashed />
          </View>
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
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 4 },
  line: { flexDirection: 'row', alignItems: 'center' },
  stroke: { width: 12, height: 2, backgroundColor: t.accent },
  dash: { width: 5, marginEnd: 2, backgroundColor: t.secondary },
  word: { marginStart: 4 },
  name: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { fontWeight: '600', color: t.accent },
}));
