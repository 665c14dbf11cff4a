/*
 * Draws a divided bar and two percentages from a single number, the leader's share; the copier's
 * part is the rest up to 1. The cases without a bar return first, so the drawing code can rely on
 * a share above 0.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { useIsLeader } from '@/bot/published/useIsLeader';

/**
 * Shows how profits are split between the copier and the leader, whose share is a fraction. Addresses the user as the copier, so
 * it is hidden from the leader.
 */
export const LeaderShare = ({ bot }: { bot: PublishedBot }) => {
  const { leader, leaderShare } = bot;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // This hook must stay above the first return, as React needs the same hooks in each render.
  if (useIsLeader(bot)) return null;
  // Has to come before the comparison with 0: NaN <= 0 is false, so an unknown share would
  // otherwise reach the bar.
  if (Number.isNaN(leaderShare)) return <Text style={style.text}>{st('copy_share_not_told')}</Text>;
  if (leaderShare <= 0) return null;
  const percent = (share: number) => num(share, { style: 'percent', precision: 2 });
  // With a share of 0.1, the bar's parts get flex 0.9 and 0.1, and the texts say 90% and 10%.
  return (
    <View style={style.share}>
      <View style={style.bar}>
        <View style={[style.copierBar, { flex: 1 - leaderShare }]} />
        <View style={[style.leaderBar, { flex: leaderShare }]} />
      </View>
      <View style={style.texts}>
        <Text style={style.shareText}>{st('public_bot_yours', { percent: percent(1 - leaderShare) })}</Text>
        <Text style={[style.shareText, style.end]}>
          {st('public_bot_theirs', { name: leader, percent: percent(leaderShare) })}
        </Text>
      </View>
      <Text style={style.text}>{st('public_bot_share_text')}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  share: { gap: 8 },
  bar: { flexDirection: 'row', gap: 2, height: 8, borderRadius: 4, overflow: 'hidden' },
  copierBar: { backgroundColor: t.accent },
  leaderBar: { backgroundColor: t.secondarySub },
  texts: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  shareText: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  end: { textAlign: 'right' },
  text: { ...font.label, color: t.secondary },
}));
