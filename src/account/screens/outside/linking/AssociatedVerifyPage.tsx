/*
 * Takes a step request from the route's parameters, shows a form for its codes and passes the
 * answer to the request's own verify function. The page doesn't close itself after an answer:
 * whoever made the request decides what comes next. A further request gets a form of its own, and
 * without a usable request only a notice is shown.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { Text } from 'react-native';
import { goBack } from '@/app/base/route/navigation';
import { useStr } from '@/app/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { useEffectOnce } from '@/component/hooks/timing';
import { useAppSheet } from '@/component/sheet/appSheet';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { onBackButton } from '@/platform/backButton';
import { LOCK_ACCOUNT_STR, parseChanceError } from '../../../errors/parseChanceError';
import type { StepRequest } from '../../../verification/StepRequest';
import { VerifyCodeAction } from '../../../verification/vocabulary/VerifyCodeAction';
import { AccountLockedSheet } from '../../verify/AccountLockedSheet';
import { markAnswered, type ShownStep, shownStepOf } from '../../verify/shownStep';
import { useCancelOnLeave } from '../../verify/useCancelOnLeave';
import { useMaskAccounts } from '../../verify/useMaskAccounts';
import { VerifyCode } from '../../verify/VerifyCode';
import { VerifyEnded } from '../../verify/VerifyEnded';
import { VerifyLayout } from '../../verify/VerifyLayout';

const action = VerifyCodeAction.login;

const CodeForm = ({ step }: { step: ShownStep }) => {
  const { paramData, verify, cancel, verify_failed: failure } = step.request;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const sheet = useAppSheet();
  const dates = useDateFormatter();
  const [phone, email] = useMaskAccounts(paramData.accounts);
  useCancelOnLeave(step, cancel);
  // Runs once for each mounted form. An earlier refusal comes in with the request, so a lock is
  // announced as soon as the form appears and not after the next attempt.
  useEffectOnce(() => {
    if (failure && parseChanceError(st, failure, true) === LOCK_ACCOUNT_STR)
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
        cancel={goBack}
        onSubmit={(answer) => {
          // Marked before verify is called, because verify may lead on at once and the back
          // button's handler reads the step's state.
          markAnswered(step);
          verify(answer);
        }}
      />
      <Text style={style.note}>{st('verify_never_share')}</Text>
    </VerifyLayout>
  );
};

/** The codes that show that the existing account is the user's. The page stays until the account service goes on. */
export default function AssociatedVerifyPage() {
  const { params } =
    useRoute<RouteProp<{ AssociatedVerifyPage: { requestParams: StepRequest } | undefined }>>();
  // A function can't be carried in a page's address, so a page opened from one has nobody to give
  // the codes to.
  if (typeof params?.requestParams?.verify !== 'function') return <VerifyEnded />;
  const step = shownStepOf(params.requestParams);
  // The key gives each step a fresh form: without it, the typed state would stay and the effect
  // that reports a lock would not run again.
  return <CodeForm key={step.id} step={step} />;
}

const styles = createStyles((t) => ({
  note: { fontSize: 12, lineHeight: 16, color: t.c_6E727D_9AA0AA },
}));
