/*
 * Shows the name of the current step, its position as text, and a bar. All three derive from
 * `step` and the list of names, so they can't disagree.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { StepBar } from '@/component/progress/StepBar';

/**
 * The order is that of the steps: step 1 reads index 0, step 2 index 1. The length is also the
 * total shown, so a further step needs a key here and a wider `step` type.
 */
const names = ['card_apply_step_form', 'card_apply_step_check'] as const;

/** Progress of a card application. */
export const CardApplicationSteps = ({ step }: { step: 1 | 2 }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const count = names.length;
  // Used twice: as the visible text and as the label of the bar.
  const label = st('card_apply_step', { step: num(step), count: num(count) });
  return (
    <View style={style.steps}>
      <View style={style.row}>
        <Text style={style.name}>{st(names[step - 1] ?? names[0])}</Text>
        <Text style={style.text}>{label}</Text>
      </View>
      <StepBar label={label} step={step} count={count} />
    </View>
  );
};

const styles = createStyles((t) => ({
  steps: { gap: 8, paddingHorizontal: 16, paddingTop: 4, paddingBottom: 12 },
  row: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
