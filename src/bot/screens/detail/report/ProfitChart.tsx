/*
 * Draws the profit curve of a bot below the figures of one of its points. The history passes
 * through `profitCurve` and `drawnPoints`, and the figures and the line both use the resulting
 * points. `GainLine` reports a touched time, which is stored in the state and selects the point
 * whose figures are shown. Depending on the type of the bot, the first figure is its balance or
 * its total profit.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { faceOf } from '@/bot/card/faces';
import { num, percentText, unknown } from '@/bot/card/figureTexts';
import type { RecordKey, TabProps } from '@/bot/detail/BotDetail';
import { drawnPoints, profitCurve } from '@/bot/detail/profitCurve';
import { gainOf, profitOf } from '@/bot/detail/profits';
import { useHistoryChartsData } from '@/bot/futuresGrid/records/historyChart';
import { FigureGrid } from '@/component/list/FigureGrid';
import { DateUtils } from '@/network/date/DateUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GainLine } from '../../pieces/GainLine';
import { recordsOf } from '../records/recordsOf';

/** What happens again and again, so that each point has a number of them. */
const counts: ReadonlySet<RecordKey> = new Set(['trades', 'parts', 'rounds', 'rebalances']);

/** What a bot has gained over time. It tells of the point under the finger, and of this moment while there is none. */
export const ProfitChart = ({ bot, isVisible }: TabProps) => {
  const style = useStyle(styles);
  const { $st } = useTranslators();
  // Holds the time of a point and not its index, so the selection still means the same moment if
  // the list of points changes.
  const [touched, setTouched] = useState<number>();
  const { id: orderId, orderType, isPublished } = bot;
  const chart = useHistoryChartsData({ orderId, orderType, isVisible, isPublished });
  const points = drawnPoints(profitCurve(chart, bot));
  const last = points.at(-1);
  // Has to stay below the hooks, which must run in each render. It also guarantees that `shown`
  // has a point to fall back to.
  if (!last) return null;

  // Falls back to the latest point without a touch, and also if the touched time is no longer
  // among the points.
  const shown = points.find(({ time_block }) => time_block === touched) ?? last;
  const total = faceOf(bot)?.total?.(bot);
  // A locked order takes precedence over the unit of the total, and the quote coin is the last
  // resort. The choice also sets the decimals: 5 USDT reads as 5.00, while a gain of 0.00001234 in
  // another coin would vanish with only two.
  const coin = bot.exchangeGridV4FuturesOrder?.locked_order ? 'USDT' : (total?.unit ?? bot.quote);
  const decimals = coin === 'USDT' ? { precision: 2, pad: true } : { precision: 8 };
  // `time_block` is in seconds, so it is multiplied by 1000 for the formatter. `balancePercent` is
  // a fraction: 0.05 becomes 5 before it is formatted as a percentage.
  const { time_block, balance, profit, balancePercent, transactions } = shown;
  // Without its curve and its prices, a bot is only known to have begun with nothing.
  const isKnown = points.length > 1 || (chart !== undefined && gainOf(bot) !== undefined);
  // Only the title comes from this section, as the number is the `transactions` of the point. The
  // figure is left out without a touch, even though `shown` has a point then.
  const counted = recordsOf(bot).find(({ key }) => counts.has(key));
  // The two cases have different conditions: a balance needs the loaded chart and a value of its
  // own, while a profit depends on `isKnown`.
  const told =
    profitOf(orderType).curve === 'worth'
      ? {
          title: $st('grid_pro_line_balance'),
          value: chart && balance ? num(balance, { coin, ...decimals }) : unknown,
        }
      : {
          title: $st('grid_total_profit_pro'),
          value: isKnown ? num(profit, { coin, sign: 'always', ...decimals }) : unknown,
        };
  return (
    <View style={style.chart}>
      <View style={style.head}>
        <Text style={style.title}>{$st('bot_detail_curve')}</Text>
        <Text style={style.time}>{DateUtils.dateFormatter(time_block * 1000, 'MONTH_MINUTE')}</Text>
      </View>
      <FigureGrid
        figures={[
          told,
          {
            title: $st('grid_pro_line_profit'),
            value: isKnown ? percentText(new SafeDecimal(balancePercent).times(100).toNumber()) : unknown,
          },
          ...(counted && touched !== undefined ? [{ title: counted.title, value: num(transactions) }] : []),
        ]}
      />
      <GainLine
        label={$st('bot_detail_curve')}
        points={points.map((point) => ({ time: point.time_block, value: Number(point.profit) }))}
        isDrawn={chart !== undefined}
        touched={touched}
        onTouch={setTouched}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  chart: { gap: 12 },
  head: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: 16 },
  time: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  title: { ...font.large, fontWeight: '600', color: t.accent },
}));
