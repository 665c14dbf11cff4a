import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { isHeld } from '@/wallet/history/recordTexts';
import { type StepRecord, stepOf } from '@/wallet/history/stepOf';

/** Two names of each step: the second one is shown while the step is in progress. */
const steps = {
  deposit: [
    ['dw_step_seen', 'dw_record_status_reviewing'],
    ['dw_step_confirmed', 'dw_step_confirming'],
    ['dw_step_credited', 'dw_record_status_processing'],
  ],
  withdraw: [
    ['dw_step_reviewed', 'dw_record_status_reviewing'],
    ['dw_step_sent', 'dw_record_status_withdrawing'],
    ['dw_step_arrived', 'dw_step_arriving'],
  ],
} as const;

/** State of a step: `present` if it is completed, `pass` if it is the current one. */
type DotState = 'empty' | 'present' | 'pass';

const getStatus = (index: number, currentStep: number, isFinished: boolean): DotState => {
  if (index > currentStep) return 'empty';
  return index < currentStep || isFinished ? 'present' : 'pass';
};

const getTextColor = (index: number, currentStep: number, theme: Theme, isFinished: boolean): string =>
  ({ empty: theme.secondary, present: theme.green, pass: theme.accent })[
    getStatus(index, currentStep, isFinished)
  ];

/** Steps of a deposit or withdrawal. */
export const DWStep = ({ record }: { record: StepRecord }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const currentStep = stepOf(record);
  // The transaction has failed or was stopped.
  if (currentStep === undefined) return null;
  const names = steps[record.type === 'deposit' ? 'deposit' : 'withdraw'];
  const isFinished = record.status === 'complete';
  // Without the name "Being checked" of the first step, as such a withdrawal may wait for other reasons.
  const heldName = isHeld(record) ? 'dw_record_status_processing' : undefined;
  return (
    <View style={style.steps}>
      {names.map(([name, pendingName], index) => {
        const state = getStatus(index, currentStep, isFinished);
        return (
          <View key={name} style={style.step}>
            <View style={[style.bar, style[state]]} />
            <Text style={[style.name, { color: getTextColor(index, currentStep, theme, isFinished) }]}>
              {st(state === 'pass' ? (heldName ?? pendingName) : name)}
            </Text>
          </View>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  steps: { flexDirection: 'row', gap: 4 },
  step: { flex: 1, gap: 4 },
  bar: { height: 4, borderRadius: 2 },
  empty: { backgroundColor: t.fill },
  present: { backgroundColor: t.green },
  pass: { backgroundColor: t.accent },
  name: { ...font.tag },
}));
