/*
 * Shows how a strategy has performed over a chosen period, next to Bitcoin over the same number of
 * days, followed by its expert and profit share. Choosing a period changes the performance query,
 * from which the return, its colour and the chart are derived. The Bitcoin query waits for that
 * data, and its returns are then scaled to the strategy's values so that both lines fit one chart.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { percentText, toneBySign, unknownText } from '@/bot/card/figureTexts';
import { calculateAnnualized } from '@/bot/card/yearlyRate';
import { useBTCPerformance } from '@/bot/published/bitcoinReturns';
import { isolatedName } from '@/community/people/isolatedName';
import { returnRateOf, type Strategy, useStrategyPerformance } from '@/community/strategies/strategy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LineChart } from '@/component/drawing/LineChart';
import { ForwardArrow } from '@/component/icon/arrows';
import { LoadingView } from '@/component/loading/LoadingView';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';

/** Days. */
const periods = ['30', '90', '180', '365'] as const;
/**
 * Shared by the chart and the box that stands in for it during loading or after an error, so the
 * content below keeps its place.
 */
const height = 168;

/** Converts a return over some days to a yearly return, and formats it. */
const yearlyText = (returnRate: number, days: number) => {
  // Without a usable return there is nothing to convert, so the placeholder text is shown instead
  // of a calculated figure.
  if (Number.isNaN(returnRate)) return unknownText;
  // Calculated as for a bot that has run for this time.
  return calculateAnnualized({
    isRunning: false,
    percent: returnRate * 100,
    startTime: 0,
    endTime: days * day,
  });
};

/** Past performance of a strategy compared with Bitcoin, and its profit share. */
export const StrategyIntro = ({ strategy }: { strategy: Strategy }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  // Kept as text, since it serves as the pill's key and as an argument of the query. Calculations
  // convert it with `Number`.
  const [period, setPeriod] = useState<(typeof periods)[number]>('30');
  const { id, expert, share, canBeCopied } = strategy;
  // `data` is the value of an investment over time, not its return.
  const { data, error } = useStrategyPerformance(id, period);
  // A fraction, multiplied by 100 for display: 0.1 is shown as 10 percent. Until data arrives, it
  // is worked out from an empty list.
  const returnRate = returnRateOf(data ?? []);
  // One colour for both the return and the curve, so that they agree on whether the strategy rose
  // or fell.
  const color = { rise: theme.increase, fall: theme.decrease, plain: theme.secondary }[
    toneBySign(returnRate)
  ];
  // If empty, the link to the expert is left out, and the text on the profit share uses a general
  // word for the leader instead.
  const name = isolatedName(expert.name);
  // Rounded to minutes, so that the query for Bitcoin can be cached.
  const [openedAt] = useState(() => Math.floor(now() / minute) * minute);
  // For the period `90`, the start is 90 days before `openedAt`. The gains are fractions relative
  // to the start, which the chart turns into values: if the strategy begins at 100, a gain of 0.05
  // is drawn at 105. The last gain is also the Bitcoin figure below, and with no points that
  // figure is computed from `NaN`.
  const bitcoin = useBTCPerformance({
    start: openedAt - Number(period) * day,
    enabled: data !== undefined,
  }).map((point) => point.gain);
  // The line for Bitcoin starts at the first value of the strategy.
  const [first = 0] = data ?? [];
  // `isDrawn`: the chart has a dashed line for it.
  const figures = [
    {
      title: st('public_bot_btc_line'),
      value: percentText((bitcoin.at(-1) ?? Number.NaN) * 100),
      isDrawn: bitcoin.length > 0,
    },
    // For a period of one year, this would repeat the return above.
    ...(period === '365'
      ? []
      : [{ title: st('bot_card_yearly'), value: yearlyText(returnRate, Number(period)), isDrawn: false }]),
  ];
  return (
    <View style={style.intro}>
      <View>
        <Text style={style.label}>{st('strategy_return', { days: period })}</Text>
        <Text style={[style.gain, { color }]}>{percentText(returnRate * 100)}</Text>
      </View>
      {data ? (
        <LineChart
          values={data}
          height={height}
          color={color}
          compared={{
            values: bitcoin.map((bitcoinReturn) => first * (1 + bitcoinReturn)),
            color: theme.secondary,
          }}
          label={st('strategy_curve')}
        />
      ) : (
        <View style={style.place}>
          {error ? <Text style={style.text}>{st('list_load_failed_empty')}</Text> : <LoadingView size={24} />}
        </View>
      )}
      <ChoicePills
        choices={periods.map((key) => ({ key, title: st('strategy_days', { days: key }) }))}
        chosen={period}
        onChoose={setPeriod}
        style={style.periods}
      />
      <View style={style.figures}>
        {figures.map(({ title, value, isDrawn }) => (
          <View key={title} style={style.figure}>
            <View style={style.title}>
              {isDrawn && <View style={style.dash} />}
              <Text style={style.label}>{title}</Text>
            </View>
            <Text style={style.value}>{value}</Text>
          </View>
        ))}
      </View>
      <Text style={style.text}>{st('strategy_past')}</Text>
      {(name !== '' || canBeCopied) && (
        <View style={style.terms}>
          {name !== '' && (
            <TouchableOpacity
              role="link"
              disabled={!expert.id}
              onPress={() => navigate('KolPage', { kolUserId: expert.id ?? '' })}
              style={style.expert}
            >
              <Text style={style.name}>{st('copy_list_by', { name })}</Text>
              {expert.id !== undefined && <ForwardArrow size={16} color={theme.secondarySub} />}
            </TouchableOpacity>
          )}
          {canBeCopied && (
            <Text style={style.text}>
              {st('strategy_share', {
                name: name || st('bot_card_leader'),
                percent: num(share, { style: 'percent', precision: 2 }),
              })}
            </Text>
          )}
        </View>
      )}
    </View>
  );
};

/**
 * `height` is the constant from the top of the module. The negative margin of `periods` cancels
 * the side padding of 16 that `StrategyDetail` gives its scrolled content, so the pills can reach
 * the edges of the screen. `gain` has no colour, because that depends on the return and is added
 * when rendering.
 */
const styles = createStyles((t) => ({
  intro: { gap: 12 },
  label: { ...font.label, color: t.secondary },
  gain: { ...font.hero, fontWeight: '600', fontVariant: ['tabular-nums'] },
  place: { height, alignItems: 'center', justifyContent: 'center' },
  periods: { marginHorizontal: -16 },
  figures: { flexDirection: 'row', gap: 12 },
  figure: { flex: 1, gap: 2 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  // Legend for the dashed line of the chart.
  dash: { width: 16, borderTopWidth: 2, borderStyle: 'dashed', borderColor: t.secondarySub },
  value: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  text: { ...font.body, color: t.secondary },
  terms: { marginTop: 8 },
  expert: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
}));
