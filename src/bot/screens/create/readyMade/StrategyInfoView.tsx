/*
 * Draws a summary card for the bot being copied, with its name, tags, running time and leader on
 * one side and its return on the other. The return comes from one of two sources: `rankedReturn`,
 * if the caller has it, or else a query for the published returns. That choice also decides the
 * label under the figure, so number and period belong together.
 */
import Clock from 'lucide-react-native/icons/clock';
import { Text, View } from 'react-native';
import { daysOrHours } from '@/base/texts/spanText';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { botData } from '@/bot/card/botState';
import { percentText, toneBySign, unknownText } from '@/bot/card/figureTexts';
import { runningPeriodOf } from '@/bot/card/runningPeriod';
import { runningTimeOf } from '@/bot/card/yearlyRate';
import type { CreateBotParams } from '@/bot/create/createParams';
import { publishedReturns } from '@/bot/published/periods';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { periodNameOf } from '@/bot/published/rankings/recentRanking';
import { BotTags } from '@/bot/screens/published/rankings/BotTags';
import { ExpertLink } from '@/community/views/ExpertLink';
import { toNumberOrNaN, toOptionalText } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

/**
 * `botParams` is optional, so undefined has to be removed before `rankedReturn` can be picked from
 * the type.
 */
type BotParams = NonNullable<CreateBotParams['botParams']>;

/** Name and return of the copied bot, for the period of the ranking or since its start. */
export const StrategyInfoView = ({
  bot,
  rankedReturn,
}: { bot: PublishedBot } & Pick<BotParams, 'rankedReturn'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { order, name, leader, type } = bot;
  // The query is needed only without a ranking. The check is on the object, not on its `gain`, so
  // a ranked gain of 0 doesn't start a request either, and `??` below keeps that 0 instead of
  // falling back to `rota`.
  const returns = useQuery({ ...publishedReturns(bot), enabled: !rankedReturn });
  // Both are fractions. `rota` is the return since the start.
  const returnRate = rankedReturn?.gain ?? toNumberOrNaN(returns.data?.rota);
  const tone = toneBySign(returnRate);
  // Ended bots can be copied, too.
  const period = runningPeriodOf(order);
  // A missing or zero start time would give a meaningless duration, so the placeholder is shown
  // instead.
  const runningTime = period.startTime ? daysOrHours(runningTimeOf(period)) : unknownText;
  const { leverage } = botData(order);
  // Must test the same value as `returnRate` does, or the figure would appear under the wrong
  // period.
  const periodName = rankedReturn ? periodNameOf(rankedReturn.period) : 'rank_since_start';
  // An empty name falls back to the leader's name, too, because of `||`. The rate is a fraction
  // until it is displayed: 0.125 is passed to `percentText` as 12.5.
  return (
    <View style={style.card}>
      <View style={style.texts}>
        <Text numberOfLines={1} style={style.name}>
          {name || st('copy_list_by', { name: leader })}
        </Text>
        <BotTags
          bot={{
            type,
            trend: order.exchangeGridV4FuturesOrder?.trendForUI,
            leverage: toOptionalText(leverage),
          }}
        />
        <View style={style.line}>
          <Clock size={12} color={secondary} />
          <Text style={style.text}>{`${runningTime} ·`}</Text>
          <ExpertLink id={bot.owner} text={st('copy_list_by', { name: leader })} textStyle={style.text} />
        </View>
      </View>
      <View style={style.end}>
        <Text style={[style.gain, tone !== 'plain' && style[tone]]}>{percentText(returnRate * 100)}</Text>
        <Text style={style.text}>{`${st('copy_gain')} · ${st(periodName)}`}</Text>
      </View>
    </View>
  );
};

/**
 * `rise` and `fall` are looked up by the value of `tone`, so their names must match it. They come
 * after `gain` in the style array and replace its colour, which stays for 'plain'. `flex: 1` on
 * `texts` leaves the return its natural width and cuts off a long name.
 */
const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
  },
  texts: { flex: 1, gap: 4 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.label, color: t.secondary },
  end: { alignItems: 'flex-end' },
  gain: {
    ...font.title,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
