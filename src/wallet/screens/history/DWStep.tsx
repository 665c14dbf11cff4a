import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { type WalletTransaction, WithdrawRecordStatus } from '@/wallet/terms';
import { isHeldBack } from '@/wallet/history/recordTexts';

type StepProps = Pick<WalletTransaction, 'type' | 'status' | 'statusInner'>;

const steps = {
  deposit: ['dw_step_seen', 'dw_step_confirmed', 'dw_step_credited'],
  withdraw: ['dw_step_reviewed', 'dw_step_sent', 'dw_step_arrived'],
} as const;

/** The step that is being taken. What has failed or stopped is on none. */
const stepOf = ({ type, status, statusInner }: StepProps): number | undefined => {
  if (status === 'complete') return 2;
  if (status === 'reviewing' || isHeldBack({ type, status })) return 0;
  if (type === 'deposit') return status === 'processing' ? 2 : status === 'confirmed' ? 1 : undefined;
  if (statusInner === WithdrawRecordStatus.REMITTED) return 2;
  return status === 'withdrawing' ? 1 : undefined;
};

type DotState = 'empty' | 'present' | 'pass';

const getStatus = (index: number, now: number, isFinished: boolean): DotState => {
  if (index > now) return 'empty';
  return index < now || isFinished ? 'present' : 'pass';
};

const getTextColor = (index: number, now: number, theme: Theme, isFinished: boolean): string =>
  ({ empty: theme.secondary, present: theme.green, pass: theme.accent })[getStatus(index, now, isFinished)];

/** How far a deposit or a withdrawal has come. */
export const DWStep = ({ record }: { record: StepProps }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const now = stepOf(record);
  if (now === undefined) return null;
  const names = steps[record.type === 'deposit' ? 'deposit' : 'withdraw'];
  const isFinished = record.status === 'complete';
  return (
    <View style={style.steps}>
      {names.map((name, index) => {
        const state = getStatus(index, now, isFinished);
        return (
          <View key={name} style={style.step}>
            <View style={[style.bar, style[state]]} />
            <Text style={[style.name, { color: getTextColor(index, now, theme, isFinished) }]}>
              {st(name)}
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
