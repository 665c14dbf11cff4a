/*
 * Displays the face check of one verification step. `useFaceCheck` runs the check and holds its
 * result; the result selects the icon, texts and button, and decides what a press does. Once the
 * server confirms a pass, the step is marked as answered and submitted, and leaving the page no
 * longer cancels the transaction.
 */
import Frown from 'lucide-react-native/icons/frown';
import Hourglass from 'lucide-react-native/icons/hourglass';
import ScanFace from 'lucide-react-native/icons/scan-face';
import { Text, View } from 'react-native';
import {
  type DisplayedStep,
  displayedStepOf,
  markAnswered,
} from '@/account/screens/verify/step/displayedStep';
import { UnlessStepClosed } from '@/account/screens/verify/step/UnlessStepClosed';
import { useCancelOnLeave } from '@/account/screens/verify/step/useCancelOnLeave';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import { VerifyLayout } from '@/account/screens/verify/VerifyLayout';
import type { StepTransaction } from '@/account/verification/StepRequest';
import { centredTitle } from '@/account/views/centredTexts';
import { RoundIcon } from '@/account/views/RoundIcon';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ErrorText } from '@/component/text/ErrorText';
import { VerifyFaceResult } from './faceRequests';
import { useFaceCheck } from './useFaceCheck';

/**
 * Shared by two results, so that the page doesn't change its look in the moment between a pass and
 * its closing.
 */
const initialContent = {
  icon: ScanFace,
  title: 'kyc_face_title',
  text: 'kyc_face_text',
  button: 'kyc_face_start',
} as const;

/**
 * Has an entry for each `VerifyFaceResult`, as `FaceStep` looks the content up without a fallback.
 * Where `text` is undefined, the paragraph is left out.
 */
const contentByResult = {
  [VerifyFaceResult.NOT_STARTED]: initialContent,
  // Only visible until the step has closed the page.
  [VerifyFaceResult.PASSED]: initialContent,
  [VerifyFaceResult.PENDING]: {
    icon: Hourglass,
    title: 'kyc_face_pending_title',
    text: undefined,
    button: 'kyc_face_ask_again',
  },
  [VerifyFaceResult.RESUBMISSION]: {
    icon: Frown,
    title: 'kyc_face_failed_title',
    text: 'kyc_face_retry_text',
    button: 'common_try_again',
  },
  [VerifyFaceResult.FAILED]: {
    icon: Frown,
    title: 'kyc_face_failed_title',
    text: 'kyc_face_failed_text',
    button: 'dw_warning_contact',
  },
} as const;

const openSupport = () => navigate('SupportPage');

/**
 * Separate from the page component, because its hooks need a valid request and can't come after
 * the page's early return.
 */
const FaceStep = ({ step, transaction }: { step: DisplayedStep; transaction: StepTransaction }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `verify_failed` is the error of an earlier submission of this step, if there was one. It
  // decides where the check starts: a lost or rate-limited answer gives `PENDING`, another error
  // `RESUBMISSION`, and no error `NOT_STARTED`.
  const { verify, cancel, verify_failed: rejection } = step.request;
  const { result, isBusy, start, requestResult } = useFaceCheck(transaction, rejection, () => {
    // The check has passed. From now on, the next step can replace this page without cancelling the transaction.
    markAnswered(step);
    // The answer is empty, as the server already has the result.
    verify({});
  });
  // Leaving the page before `markAnswered` has run cancels the transaction, so the other steps
  // don't wait for an answer that never comes.
  useCancelOnLeave(step, cancel);
  const explain = () => showExplanation({ title: st('kyc_face_why'), content: st('kyc_face_why_text') });

  const { icon, title, text, button } = contentByResult[result];
  // After `FAILED`, no new check can be started from here. The main button then opens support, and
  // the support link below is hidden, as it would do the same.
  const isFinal = result === VerifyFaceResult.FAILED;
  // Covers both failed results and only affects the look. After `RESUBMISSION` the button is
  // outlined like after `FAILED`, but it still starts a new check.
  const hasFailed = isFinal || result === VerifyFaceResult.RESUBMISSION;
  // While the result is pending, a press only asks the server again. Calling `start` here would
  // request a new token and put the user through the camera a second time.
  const continueCheck = result === VerifyFaceResult.PENDING ? requestResult : start;
  return (
    <VerifyLayout title={st('verify_title')}>
      <View style={style.top}>
        <RoundIcon icon={icon} tone={hasFailed ? 'bad' : 'quiet'} />
        <Text role="heading" style={style.title}>
          {st(title)}
        </Text>
        {text && (
          <ErrorText isError={hasFailed} style={style.text}>
            {st(text)}
          </ErrorText>
        )}
      </View>
      <VButton
        type={hasFailed ? VButtonType.default : VButtonType.primary}
        text={st(button)}
        loading={isBusy}
        onPress={isFinal ? openSupport : continueCheck}
        style={hasFailed && style.outlined}
        textStyle={hasFailed && style.outlinedText}
      />
      <View style={style.links}>
        <TouchableOpacity onPress={explain} style={style.link}>
          <Text style={style.linkText}>{st('kyc_face_why')}</Text>
        </TouchableOpacity>
        {!isFinal && (
          <TouchableOpacity onPress={openSupport} style={style.link}>
            <Text style={style.contactText}>{st('dw_warning_contact')}</Text>
          </TouchableOpacity>
        )}
      </View>
    </VerifyLayout>
  );
};

/** Verifies a transaction by face recognition. The page stays open until the step is completed or cancelled. */
export default function KycFaceVerifyPage() {
  // Falls back to an empty object, so that missing parameters end in the check below and not in an
  // exception.
  const { requestParams } = useParams('KycFaceVerifyPage') ?? {};
  // After a reload in the browser, the route parameters are missing.
  if (typeof requestParams?.verify !== 'function' || !requestParams.transaction)
    return <VerificationExpired />;
  // The id serves as the `key` of `FaceStep`. A new step therefore mounts it afresh, which matters
  // because `useFaceCheck` reads the rejection only for its initial state. With the old instance
  // kept, a retried step would still show the previous result and stay busy.
  const step = displayedStepOf(requestParams);
  return (
    <UnlessStepClosed request={requestParams}>
      <FaceStep key={step.id} step={step} transaction={requestParams.transaction} />
    </UnlessStepClosed>
  );
}

const styles = createStyles((t) => ({
  top: { alignItems: 'center', gap: 8, paddingTop: 25 },
  title: { ...centredTitle(t), marginTop: 16, fontWeight: '700' },
  text: { maxWidth: 320, ...font.label, textAlign: 'center', color: t.secondary },
  outlined: { minHeight: 46, borderWidth: 1, borderColor: t.accent, backgroundColor: 'transparent' },
  outlinedText: { fontSize: 16, fontWeight: '700', color: t.accent },
  links: { alignItems: 'center' },
  link: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 12 },
  linkText: { ...font.label, color: t.link },
  contactText: { ...font.body, color: t.secondary },
}));
