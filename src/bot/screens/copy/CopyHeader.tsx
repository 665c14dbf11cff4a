/*
 * Introduces the bot on the copy forms: its name, a card with selling points if there are any, and
 * a closing text on what copying means. The leader's share appears in one of two places. With
 * selling points it is explained on pressing the share's point, otherwise it is part of the
 * closing text.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { copyMeaningOf } from '@/bot/copy/copyMeaning';
import { longTermGridPoints } from '@/bot/copy/longTermGridPoints';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { PublishedName } from '@/bot/screens/published/PublishedName';
import { showExplanation } from '@/component/alert/showExplanation';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';

/** Name and kind of the copied bot, with an explanation of copying. */
export const CopyHeader = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { leader, order, leaderShare } = bot;
  const meaning = copyMeaningOf(order);
  // Serves both places. `leaderShare` is a fraction, so 0.1 reads as 10%.
  const share = st('copy_share_text', { name: leader, percent: num(leaderShare, { style: 'percent' }) });
  // Selling points of a long-term futures grid, including the leader's share. Empty for other bots.
  const points = longTermGridPoints(bot);
  // Keeps the share from being stated twice. A share of 0.1 without points is mentioned in the
  // closing text; with points it is left to the card, and a share of 0 is not mentioned there at
  // all.
  const isShareMentioned = leaderShare > 0 && points.length === 0;
  // Each point's text is also its React key, so the texts of one bot have to differ. In the
  // closing text, `filter(Boolean)` drops a missing meaning or share, so that no "undefined" or
  // "false" is joined into it.
  return (
    <View style={style.header}>
      <PublishedName bot={bot} />
      {points.length > 0 && (
        <View style={style.strategy}>
          <Text role="heading" style={style.tag}>
            {st('copy_strategy_title')}
          </Text>
          {points.map(({ text, isShare }) => (
            <View key={text} style={style.point}>
              <View style={style.dot} />
              <View style={style.texts}>
                {isShare ? (
                  <DottedUnderlineText
                    value={text}
                    onPress={() =>
                      showExplanation({ title: st('grid_position_share_ratio_percent'), content: share })
                    }
                  />
                ) : (
                  <Text style={style.text}>{text}</Text>
                )}
              </View>
            </View>
          ))}
        </View>
      )}
      <Text style={style.text}>
        {[meaning && st(meaning, { name: leader }), isShareMentioned && share].filter(Boolean).join(' ')}
      </Text>
    </View>
  );
};

/**
 * The start margin of -12 on `tag` cancels the card's horizontal padding of 12, so the label sits
 * flush in the corner. `overflow: 'hidden'` then clips it to the card's rounded edge. Change the
 * two values together.
 */
const styles = createStyles((t) => ({
  header: { gap: 12 },
  strategy: {
    minHeight: 83,
    gap: 7,
    paddingHorizontal: 12,
    paddingBottom: 12,
    overflow: 'hidden',
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  tag: {
    alignSelf: 'flex-start',
    marginStart: -12,
    marginBottom: 5,
    paddingHorizontal: 12,
    paddingVertical: 2,
    borderBottomEndRadius: corner.card,
    ...font.label,
    fontWeight: '600',
    color: t.bg,
    backgroundColor: t.accent,
  },
  point: { flexDirection: 'row', gap: 8 },
  dot: { width: 4, height: 4, marginTop: 6, borderRadius: 2, backgroundColor: t.secondary },
  texts: { flex: 1 },
  text: { ...font.label, color: t.secondary },
}));
