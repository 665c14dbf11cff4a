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

type StepState = 'upcoming' | 'current' | 'completed';

const getStatus = (index: number, currentStep: number, isFinished: boolean): StepState => {
  if (index > currentStep) return 'upcoming';
  return index < currentStep || isFinished ? 'completed' : 'current';
};

const getTextColor = (index: number, currentStep: number, theme: Theme, isFinished: boolean): string =>
  ({ upcoming: theme.secondary, current: theme.accent, completed: theme.green })[
    getStatus(index, currentStep, isFinished)
  ];

/** Progress of a deposit or withdrawal, in three steps. */
export const DWStep = ({ record }: { record: StepRecord }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const currentStep = stepOf(record);
  // The transaction has failed or was stopped.
  if (currentStep === undefined) return null;
  const names = steps[record.type === 'deposit' ? 'deposit' : 'withdraw'];
  const isFinished = record.status === 'complete';
  // A held withdrawal is in the first step, but not always for a check: the exchange can have too little of the coin at present.
  // So it reads "Being processed" instead of "Being checked".
  const heldName = isHeld(record) ? 'dw_record_status_processing' : undefined;
  return (
    <View style={style.steps}>
      {names.map(([name, pendingName], index) => {
        const state = getStatus(index, currentStep, isFinished);
        return (
          <View key={name} style={style.step}>
            <View style={[style.bar, style[state]]} />
            <Text style={[style.name, { color: getTextColor(index, currentStep, theme, isFinished) }]}>
              {st(state === 'current' ? (heldName ?? pendingName) : name)}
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
  upcoming: { backgroundColor: t.fill },
  current: { backgroundColor: t.accent },
  completed: { backgroundColor: t.green },
  name: { ...font.tag },
}));
