import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { isLocked } from '@/account/errors/accountFailure';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkButton } from '@/component/form/LinkButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { onBackButton } from '@/platform/page/backButton';
import { AccountLockedSheet as showAccountLocked } from './AccountLockedSheet';
import { type DisplayedStep, markAnswered } from './step/displayedStep';
import { isTooLateToCancel, useCancelOnLeave } from './step/useCancelOnLeave';
import { useMaskAccounts } from './step/useMaskAccounts';
import { VerifyCode } from './VerifyCode';
import { VerifyLayout } from './VerifyLayout';

interface Props {
  step: DisplayedStep;
  action: VerifyCodeAction;
  /** Called if a code can't be sent because the session has expired. */
  onExpired: () => void;
  verifyAnotherWay?: () => void;
  /** Shown at the end of the page. */
  children?: ReactNode;
}

/** Form for all verification codes of a step. Stays open until the server continues, and is created anew for each attempt. */
export const CodesForm = ({ step, action, onExpired, verifyAnotherWay, children }: Props) => {
  const { verify, paramData, verify_failed: failure } = step.request;
  const st = useStr();
  const style = useStyle(styles);
  const dates = useDateFormatter();
  const [phone, email] = useMaskAccounts(paramData.accounts);
  useCancelOnLeave(step, step.request.cancel);
  useEffectOnce(() => {
    // All other errors are shown by `VerifyCode`.
    if (isLocked(failure)) showAccountLocked(st, failure, action, dates);
    // After submitting, the request is already being processed and can't be cancelled by the back button.
    return onBackButton(() => isTooLateToCancel(step));
  });
  return (
    <VerifyLayout title={st('verify_title')}>
      <VerifyCode
        action={action}
        step={step}
        phone={phone}
        email={email}
        onExpired={onExpired}
        onSubmit={(answer) => {
          markAnswered(step);
          verify(answer);
        }}
      />
      {verifyAnotherWay && <LinkButton text={st('verify_other_way')} onPress={verifyAnotherWay} />}
      <Text style={style.note}>{st('verify_never_share')}</Text>
      {children}
    </VerifyLayout>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
}));
