/*
 * Shows how close the user is to the goal of the campaign: a title with the count, a bar, and a
 * counter for each stage of an invitation. The figures come from `info` alone, and nothing is kept
 * in state. Missing numbers are passed on as `NaN` up to the formatting, so that an unknown figure
 * can't be mistaken for a real 0. The bar needs a usable width, so its share goes through
 * `toNumberOrZero` first.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { InviteInfo } from '@/card/benefitTerms';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { toNumberOrZero } from '@/network/answer/fields';

/**
 * One figure above its title. With a `tip`, the title is underlined with dots and carries the
 * explanation; without one it is plain text.
 */
const Counter = ({ title, value, tip }: { title: string; value: number | undefined; tip?: string }) => {
  const style = useStyle(styles);
  const num = useNum();
  return (
    <View style={style.counter}>
      <Text style={style.count}>{num(value ?? NaN)}</Text>
      {tip === undefined ? (
        <Text style={style.counterText}>{title}</Text>
      ) : (
        <View>
          <DottedUnderlineText value={title} tip={tip} textStyle={style.counterText} />
        </View>
      )}
    </View>
  );
};

/**
 * Progress of the user's invitations. Only friends who have received their card count towards the goal. Figures read "--" until
 * `info` has loaded.
 */
export const InviteProgress = ({ info }: { info: InviteInfo | undefined }) => {
  const st = useStr();
  const style = useStyle(styles);
  const num = useNum();
  // The `NaN` defaults let the calculation below run without checks while `info` is undefined. The
  // other two counts may stay undefined, as `Counter` replaces them itself.
  const { goal = NaN, received_count = NaN, invited_count, applied_count } = info ?? {};
  // Share of the goal, capped at 1 so that the bar can't outgrow its track: 3 of 5 gives 0.6 and a
  // width of 60%, 7 of 5 gives 1. `Math.min` passes `NaN` on, both while loading and for 0 of 0,
  // hence the conversion.
  const progress = toNumberOrZero(Math.min(1, received_count / goal));
  // Serves as the visible title and as the label of the progress bar, which has no text of its
  // own.
  const title = st('card_invite_goal');
  return (
    <>
      <View style={style.goal}>
        <View style={style.goalTitle}>
          <DottedUnderlineText
            value={title}
            tip={st('card_invite_received_tip')}
            textStyle={style.goalText}
          />
        </View>
        <Text style={style.goalCount}>
          {info ? st('card_invite_of', { count: num(received_count), goal: num(goal) }) : '--'}
        </Text>
      </View>
      <View
        role="progressbar"
        aria-label={title}
        aria-valuemax={goal || undefined}
        // Omitted while loading: screen readers then announce an indeterminate progress.
        aria-valuenow={info && toNumberOrZero(received_count)}
        style={style.track}
      >
        <View style={[style.bar, { width: `${progress * 100}%` }]}>
          {progress > 0 && progress < 1 && <View style={style.barEnd} />}
        </View>
      </View>
      <View style={style.counters}>
        <Counter title={st('card_invite_INVITED')} value={invited_count} />
        <Counter title={st('card_invite_APPLIED')} value={applied_count} />
        <Counter
          title={st('card_invite_RECEIVED')}
          value={info && received_count}
          tip={st('card_invite_received_tip')}
        />
      </View>
    </>
  );
};

/**
 * The track clips the bar, which has square corners, to its own rounded ones. `barEnd` marks the
 * tip of a partly filled bar. Equal `flex` gives the counters the same width, whatever the length
 * of their titles.
 */
const styles = createStyles((t) => ({
  goal: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 20 },
  goalTitle: { flexShrink: 1 },
  goalText: { ...font.large, fontWeight: '600', color: t.accent },
  goalCount: {
    marginStart: 'auto',
    ...font.body,
    color: t.accentSub,
    fontVariant: ['tabular-nums'],
  },
  track: { height: 12, marginTop: 12, borderRadius: corner.tag, overflow: 'hidden', backgroundColor: t.fill },
  bar: { height: 12, backgroundColor: t.velkor },
  barEnd: { position: 'absolute', end: 0, width: 2, height: 12, backgroundColor: t.whiteFont },
  counters: { flexDirection: 'row', justifyContent: 'space-between', gap: 8, marginTop: 20 },
  counter: { flex: 1, alignItems: 'center', gap: 4 },
  count: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  counterText: { ...font.label, textAlign: 'center', color: t.secondary },
}));
