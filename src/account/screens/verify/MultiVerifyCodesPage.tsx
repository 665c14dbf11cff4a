import { Text } from 'react-native';
import { useParams } from '@/app/base/route/useParams';
import { useStr } from '@/app/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { useEffectOnce } from '@/component/hooks/timing';
import { useAppSheet } from '@/component/sheet/appSheet';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { onBackButton } from '@/platform/backButton';
import type { StepTransaction } from '../../verification/StepRequest';
import { AccountLockedSheet } from './AccountLockedSheet';
import { LinkButton } from './fields/LinkButton';
import { HelpArea } from './HelpArea';
import { readRefusal } from './refusal';
import { markAnswered, type ShownStep, shownStepOf } from './shownStep';
import { useCancelOnLeave } from './useCancelOnLeave';
import { useMaskAccounts } from './useMaskAccounts';
import { VerifyCode } from './VerifyCode';
import { VerifyEnded } from './VerifyEnded';
import { VerifyLayout } from './VerifyLayout';

interface FormProps {
  step: ShownStep;
  transaction: StepTransaction;
  verifyAnotherWay?: () => void;
}

const TransactionForm = ({ step, transaction, verifyAnotherWay }: FormProps) => {
  const { verify, cancel, paramData, verify_failed: failure } = step.request;
  const action = transaction.usage;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const sheet = useAppSheet();
  const dates = useDateFormatter();
  const [phone, email] = useMaskAccounts(paramData.accounts);
  useCancelOnLeave(step, cancel);
  useEffectOnce(() => {
    if (readRefusal(failure, [], action, true)?.isLocked)
      AccountLockedSheet(sheet, st, theme, failure, action, dates);
    // What the user has confirmed is under way: the back button can't take it back.
    return onBackButton(() => step.isAnswered);
  });
  return (
    <VerifyLayout title={st('verify_title')}>
      <VerifyCode
        action={action}
        step={step}
        phone={phone}
        email={email}
        cancel={cancel}
        onSubmit={(answer) => {
          markAnswered(step);
          verify(answer);
        }}
      />
      {verifyAnotherWay && <LinkButton text={st('verify_use_biometrics')} onPress={verifyAnotherWay} />}
      <Text style={style.note}>{st('verify_never_share')}</Text>
      <HelpArea hasSentCodes />
    </VerifyLayout>
  );
};

/** The codes that confirm a transaction, such as a withdrawal. The page stays until the transaction has ended. */
export default function MultiVerifyCodesPage() {
  const { requestParams, verifyAnotherWay } = useParams('MultiVerifyCodesPage') ?? {};
  if (typeof requestParams?.verify !== 'function' || !requestParams.transaction) return <VerifyEnded />;
  const step = shownStepOf(requestParams);
  return (
    <TransactionForm
      key={step.id}
      step={step}
      transaction={requestParams.transaction}
      verifyAnotherWay={verifyAnotherWay}
    />
  );
}

const styles = createStyles((t) => ({
  note: { fontSize: 12, lineHeight: 16, color: t.c_6E727D_9AA0AA },
}));
