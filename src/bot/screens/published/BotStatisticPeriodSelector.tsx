/*
 * Shows a published bot's return, yearly rate and drawdown, and holds the two choices that figures
 * and chart share: period and unit. One query brings the returns for all periods, so changing a
 * choice only picks other figures from the loaded data. The chart receives the same choices but
 * loads its own history. The bot's running time is derived from its order and decides whether the
 * selected period can have a chart at all.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { daysOrHours } from '@/base/texts/spanText';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { percentText, toneBySign, unknownText } from '@/bot/card/figureTexts';
import { runningPeriodOf } from '@/bot/card/runningPeriod';
import { runningTimeOf } from '@/bot/card/yearlyRate';
import {
  daysOf,
  resultsOf,
  hasDollarReturns,
  type PeriodType,
  periodTypes,
  publishedReturns,
} from '@/bot/published/periods';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { showExplanation } from '@/component/alert/showExplanation';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { coinName } from '@/market/pair/coinName';
import { day, minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { CopyBotLineChart, lineChartHeight } from './CopyBotLineChart';

/**
 * `isVisible` controls loading, not rendering: while it is false, the queries here and in the
 * chart are disabled, but the component still renders.
 */
interface Props {
  bot: PublishedBot;
  isVisible: boolean;
}

/**
 * With `onExplain`, the title can be pressed. Cells share the row's width equally, however long
 * their values are.
 */
const Cell = ({ title, value, onExplain }: { title: string; value: string; onExplain?: () => void }) => {
  const style = useStyle(styles);
  return (
    <View style={style.figure}>
      {onExplain ? (
        <DottedUnderlineText value={title} onPress={onExplain} textStyle={style.title} />
      ) : (
        <Text style={[style.title, style.plain]}>{title}</Text>
      )}
      <Text style={style.value}>{value}</Text>
    </View>
  );
};

/** Return of a published bot over the selected period, with a chart. */
export const BotStatisticPeriodSelector = ({ bot, isVisible }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { order, copies } = bot;
  const [period, setPeriod] = useState<PeriodType>('all');
  // Left: the bot's coin. Right: USDT.
  const [unit, setUnit] = useState(SwitchTabItem.left);
  // Until the first answer `returns` is undefined, and it is passed on to `hasDollarReturns` and
  // `resultsOf` like that.
  const { data: returns } = useQuery({
    ...publishedReturns(bot),
    enabled: isVisible,
    refetchInterval: minute,
  });
  const hasDollars = hasDollarReturns(returns);
  // The chosen unit only counts while dollar returns exist. Without them the switch is hidden, so
  // a remembered choice of USDT must not affect the figures.
  const inDollars = hasDollars && unit === SwitchTabItem.right;
  // Measured in the same unit as `day`, as the two are compared below. It is also passed to
  // `resultsOf` and shown in the label of the whole-lifetime choice.
  const lifetime = runningTimeOf(runningPeriodOf(order));
  // 0 for the bot's whole lifetime.
  const days = daysOf(period);
  // For the whole lifetime the limit is 0 days, so a new bot still gets its chart. With a period
  // of 7 days and a bot that has run for 3, 3 * day < 7 * day holds and a note replaces the chart,
  // while the figures stay.
  const isTooYoung = lifetime < days * day;
  // `yearly` is a finished text, and its default only covers undefined. The others are fractions:
  // a gain of 0.05 is shown as 5%. The drawdown is a positive number that gets its minus sign on
  // display, so 0.12 becomes -12%, and NaN means unknown.
  const {
    gain: returnRate,
    drawdown,
    yearly = unknownText,
  } = resultsOf(returns, { type: period, life: lifetime, inDollars });
  // Except for 'plain', the tone is used as the name of a style, so `rise` and `fall` below must
  // keep matching it.
  const tone = toneBySign(returnRate);
  // Fixed periods come first, so a compounding bot also gets the plain label there, and the
  // compounded one only for its whole lifetime.
  const yearlyTitle = () => {
    if (days) return st('copy_bot_list_bot_lasting_by_day_apr', { day: days });
    // These bots reinvest their interest, so the label calls their yearly rate compounded.
    const isCompounded = order.orderType === 'dual_auto';
    return st(isCompounded ? 'copy_bot_list_bot_lasting_apy' : 'copy_bot_list_bot_lasting_apr');
  };
  const explainDrawdown = () =>
    showExplanation({
      title: st('public_bot_drawdown'),
      content: st('public_bot_drawdown_text'),
    });
  // The chart's key is the period, so another period mounts it anew and drops the touched moment,
  // which may lie outside the new range. Changing the unit keeps that moment.
  return (
    <View style={style.returns}>
      <View style={style.header}>
        <View>
          <Text style={style.title}>
            {days
              ? st('copy_bot_list_bot_lasting_by_day_roi', { day: days })
              : st('copy_bot_list_bot_lasting_roi')}
          </Text>
          <Text style={[style.gain, tone !== 'plain' && style[tone]]}>{percentText(returnRate * 100)}</Text>
        </View>
        {hasDollars && (
          <SwitchTabBar
            leftTitle={coinName(bot.coin)}
            rightTitle="USDT"
            value={unit}
            onSelected={setUnit}
            style={style.units}
          />
        )}
      </View>
      {isTooYoung ? (
        <View style={style.none}>
          <Text style={style.title}>{st('public_bot_too_young')}</Text>
        </View>
      ) : (
        <CopyBotLineChart key={period} {...{ bot, days, inDollars, isVisible }} />
      )}
      <ChoicePills
        choices={periodTypes.map((key) => ({
          key,
          title: daysOf(key)
            ? st('copy_bot_list_bot_lasting_by_day', { day: daysOf(key) })
            : `${st('copy_bot_list_bot_lasting')} (${daysOrHours(lifetime)})`,
        }))}
        chosen={period}
        onChoose={setPeriod}
        style={style.periods}
      />
      <View style={style.figures}>
        <Cell title={yearlyTitle()} value={yearly} />
        <Cell
          title={st('public_bot_drawdown')}
          value={
            Number.isNaN(drawdown)
              ? unknownText
              : num(-drawdown, { style: 'percent', precision: 2, pad: true })
          }
          onExplain={explainDrawdown}
        />
        <Cell title={st('copy_copies')} value={num(copies)} />
      </View>
    </View>
  );
};

/**
 * `none` has the height of the chart, so the choices below don't move when the note replaces it.
 * The negative margin of `periods` cancels the page's padding of 16, so that the row reaches both
 * edges.
 */
const styles = createStyles((t) => ({
  returns: { gap: 12 },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'flex-start', gap: 16 },
  title: { ...font.label, color: t.secondary },
  // Same height as a title with a dotted underline.
  plain: { paddingBottom: 1 },
  gain: { ...font.hero, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  units: { width: 120 },
  none: { height: lineChartHeight, alignItems: 'center', justifyContent: 'center' },
  periods: { marginHorizontal: -16 },
  figures: { flexDirection: 'row', gap: 12, paddingTop: 4 },
  figure: { flex: 1, gap: 2, alignItems: 'flex-start' },
  value: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
