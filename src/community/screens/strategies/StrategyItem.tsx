/*
 * Draws a strategy as a card that opens its detail page when tapped. The card gets the strategy
 * from its parent and queries the recent performance and the user's subscription itself, so each
 * card fills in on its own. The performance values feed both the return figure and the small
 * chart, while the subscription only adds a tag in front of the coins.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { percentText, toneBySign } from '@/bot/card/figureTexts';
import { isolatedName } from '@/community/people/isolatedName';
import { returnRateOf, type Strategy, useStrategyPerformance } from '@/community/strategies/strategy';
import { isSubscriptionActive, useSubscription } from '@/community/strategies/subscription';
import { ExpertLink } from '@/community/views/ExpertLink';
import { LinkCard, LinkCardName } from '@/component/button/LinkCard';
import { LineChart } from '@/component/drawing/LineChart';
import { ForwardArrow } from '@/component/icon/arrows';
import { TagView } from '@/component/text/TagView';
import { coinName } from '@/market/pair/coinName';

/**
 * Used for the query as well as the label under the return, so the two can't disagree. It equals
 * the period that `StrategyIntro` starts with, so the detail page first shows the same span as the
 * card.
 */
const days = '30';

/** Card of a strategy, with its expert, coins and recent performance. */
export const StrategyItem = ({ strategy }: { strategy: Strategy }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { id, name, expert, tradedPairs } = strategy;
  // An empty list stands in while loading and after a failure. The card has no loading or error
  // view for this, so its name, expert and coins show right away and remain usable.
  const { data: values = [] } = useStrategyPerformance(id, days);
  const { data: subscription } = useSubscription(id);
  const returnRate = returnRateOf(values);
  // The tone comes from the same return as the figure, and the colour is applied to the figure and
  // the line alike.
  const color = { rise: theme.increase, fall: theme.decrease, plain: theme.secondary }[
    toneBySign(returnRate)
  ];
  return (
    <LinkCard onPress={() => navigate('CopyTradeStrategyDetail', { strategyId: id })} style={style.card}>
      <View style={style.head}>
        <View style={style.words}>
          <LinkCardName numberOfLines={2} style={style.name}>
            {name}
          </LinkCardName>
          {expert.name !== '' && (
            <ExpertLink
              id={expert.id}
              text={st('copy_list_by', { name: isolatedName(expert.name) })}
              textStyle={style.text}
            />
          )}
        </View>
        <View style={style.figures}>
          <Text style={[style.gain, { color }]}>{percentText(returnRate * 100)}</Text>
          <Text style={style.text}>{st('strategy_days', { days })}</Text>
        </View>
        <ForwardArrow size={16} color={theme.secondarySub} />
      </View>
      <LineChart values={values} height={40} color={color} />
      <View style={style.tags}>
        {isSubscriptionActive(subscription) && (
          <TagView style={style.subscribed}>{st('strategy_is_subscribed')}</TagView>
        )}
        {tradedPairs.map(({ base }) => (
          <TagView key={base}>{coinName(base)}</TagView>
        ))}
      </View>
    </LinkCard>
  );
};

/**
 * `text` is shared by the expert's link and the label for the days. `gain` leaves out the colour,
 * which is added when rendering. `tags` wraps, so a strategy with many coins makes the card taller
 * instead of cutting them off.
 */
const styles = createStyles((t) => ({
  card: {
    marginHorizontal: 16,
    marginBottom: 12,
    padding: 12,
    gap: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { flex: 1, gap: 2 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  figures: { alignItems: 'flex-end', gap: 2 },
  gain: { ...font.large, fontWeight: '600', fontVariant: ['tabular-nums'] },
  subscribed: { color: t.bg, backgroundColor: t.accent },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
}));
