/*
 * Guides the user through creating a passkey and hands the result to the verification request that
 * opened the page. The page component first checks the route's request, derives a step from it and
 * mounts the guide for that step. In the guide, a press starts a passkey operation, whose promise
 * goes through `sendCredential` to `submitAnswer`, which marks the step as answered and then calls
 * the request's `verify`. A failed operation ends in an error text or silence instead and leaves
 * the step unanswered, so the user can try again.
 */
import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { firstValueFrom } from 'rxjs';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import {
  type DisplayedStep,
  displayedStepOf,
  markAnswered,
} from '@/account/screens/verify/step/displayedStep';
import { UnlessStepClosed } from '@/account/screens/verify/step/UnlessStepClosed';
import { isTooLateToCancel, useCancelOnLeave } from '@/account/screens/verify/step/useCancelOnLeave';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignPage } from '@/account/state/signNavigation';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { NavigationHeader } from '@/component/header/NavigationHeader';
import { useEffectOnce } from '@/component/hooks/timing';
import { ErrorText } from '@/component/text/ErrorText';
import { onBackButton } from '@/platform/page/backButton';
import { authenticate } from './credential/authenticate';
import { parsePasskeyError } from './credential/passkeyErrors';
import { registerPasskey } from './credential/registerPasskey';
import { AdvantageIcon, PasskeyAdvantageItem } from './PasskeyAdvantageItem';
import { VerificationMethodIcon } from './VerificationMethodIcon';

/**
 * Holds the state of a single step. It starts idle, becomes busy with a passkey operation or an
 * answer, and becomes idle again only if the operation fails. After an answer it stays busy until
 * it is unmounted, so a further step needs a new instance.
 */
const Guide = ({ step }: { step: DisplayedStep }) => {
  const { verifyTypes, paramData, verify, cancel, verify_failed: rejection } = step.request;
  const st = useStr();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const { top, bottom } = useSafeAreaInsets();
  /** Signed-in users have chosen to add a passkey. During a sign-in, it is optional. */
  const isSignedIn = useAccountInfoUserId() !== undefined;
  const [isBusy, setBusy] = useState(false);
  // The initializer runs only on mount: a rejection that comes with the request is shown first,
  // until `sendCredential` clears it. A later request's rejection appears only if the guide is
  // remounted.
  const [errorText, setErrorText] = useState(() => (rejection ? parseErrorTips(st, rejection) : ''));
  useCancelOnLeave(step, cancel);
  // While the server processes an answer, which can't be cancelled any more, the back button does nothing.
  useEffectOnce(() => onBackButton(() => isTooLateToCancel(step)));

  const submitAnswer = (params: string) => {
    setBusy(true);
    // Comes before `verify`, so that whatever `verify` sets off at once already finds the step
    // answered. The back button's handler checks this same step object.
    markAnswered(step);
    verify({ params });
  };
  // Takes a promise that is already running, so a new and an existing passkey share the same busy
  // state, error handling and answer.
  const sendCredential = (credential: Promise<string>) => {
    setBusy(true);
    setErrorText('');
    // With two arguments to `then`, the error handler sees only failures of the passkey operation.
    // An exception from `submitAnswer` would not be shown as a passkey error, nor end the busy
    // state.
    credential.then(submitAnswer, (error: unknown) => {
      setBusy(false);
      // Empty if the user cancelled, and then no error is rendered. `{ error: 'Blocked' }` gives
      // the text about too many attempts to a signed-in user, but the general failure text during
      // a sign-in.
      setErrorText(parsePasskeyError(st, error, isSignedIn));
    });
  };
  // The server also accepts a passkey that the user already has, if this step allows it. `paramData.params`: WebAuthn options.
  const acceptsExistingPasskey = verifyTypes.includes(VerifyType.verify_passkey);
  // `async` turns an exception of `JSON.parse` into a rejected promise, which `sendCredential` can
  // show. Without it, the exception would escape from the press handler. `firstValueFrom`
  // subscribes, which is what starts the deferred request.
  const requestExistingPasskey = async () =>
    firstValueFrom(authenticate(JSON.parse(paramData.params ?? '{}')));
  /** The link below the buttons: an existing passkey instead of a new one, or another way to sign in. */
  const chooseAlternative = () => {
    // The link is rendered only if an existing passkey is accepted or nobody is signed in, so the
    // other branch is reached only during a sign-in.
    if (acceptsExistingPasskey) sendCredential(requestExistingPasskey());
    // Returns to the sign-in page, where the user can choose another method.
    else GotoSignPage({ navigation, isDirect: true, action: 'replace' });
  };

  // The footer is outside the scroll view, so the buttons stay in view while the text scrolls. Its
  // bottom padding is the larger of the inset and 16: an inset of 34 gives 34, and 0 gives 16.
  return (
    <View style={style.page}>
      <NavigationHeader
        rightComponent={
          <TouchableOpacity onPress={() => navigate('CustomSupport')} style={style.help}>
            <Text style={style.helpText}>{st('passkey_guide_help')}</Text>
          </TouchableOpacity>
        }
        style={[style.header, { marginTop: top }]}
      />
      <ScrollView contentContainerStyle={style.content}>
        <Text role="heading" style={style.title}>
          {st('passkey_guide_title')}
        </Text>
        <View style={style.logo}>
          <VerificationMethodIcon method="passkey" />
        </View>
        <Text role="heading" style={style.heading}>
          {st('passkey_guide_why')}
        </Text>
        <PasskeyAdvantageItem
          icon={AdvantageIcon.Lock}
          title={st('passkey_advantage_safe')}
          description={st('passkey_advantage_safe_text')}
        />
        <PasskeyAdvantageItem
          icon={AdvantageIcon.Devices}
          title={st('passkey_advantage_devices')}
          description={st('passkey_advantage_devices_text')}
        />
        <PasskeyAdvantageItem
          icon={AdvantageIcon.Shield}
          title={st('passkey_advantage_quick')}
          description={st('passkey_advantage_quick_text')}
        />
        {errorText !== '' && <ErrorText style={style.errorText}>{errorText}</ErrorText>}
      </ScrollView>
      <View style={[style.footer, { paddingBottom: Math.max(bottom, 16) }]}>
        <View style={style.buttons}>
          <VButton
            text={st('passkey_guide_later')}
            disabled={isBusy}
            // An empty answer skips the passkey.
            onPress={() => (isSignedIn ? goBack() : submitAnswer(''))}
            style={style.button}
          />
          <VButton
            type={VButtonType.primary}
            text={st('verify_continue')}
            loading={isBusy}
            onPress={() => sendCredential(registerPasskey(paramData.params))}
            style={style.button}
          />
        </View>
        {(acceptsExistingPasskey || !isSignedIn) && (
          <TouchableOpacity disabled={isBusy} onPress={chooseAlternative} style={style.other}>
            <Text style={style.otherText}>
              {st(acceptsExistingPasskey ? 'passkey_guide_have_one' : 'passkey_guide_other_way')}
            </Text>
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
};

/**
 * Verification step that asks for a new passkey: during a sign-in, where the user can skip it, or when a signed-in user adds one.
 * The credential of the new passkey is sent as the answer to the step.
 */
export default function PasskeyBindingGuide() {
  const { requestParams } = useParams('PasskeyBindingGuide') ?? {};
  // Without params, the optional chaining yields "undefined" as the type, and `verifyTypes` is
  // never read. As this is a `const`, TypeScript also narrows `requestParams` by it, so the code
  // after the early return needs no further check.
  const hasBindingStep =
    typeof requestParams?.verify === 'function' &&
    requestParams.verifyTypes.includes(VerifyType.bind_passkey);
  // This return is possible because the hooks that depend on a step are in `Guide`. Moving them up
  // here would make their calls conditional, which React forbids.
  if (!hasBindingStep) return <VerificationExpired />;
  const step = displayedStepOf(requestParams);
  // The key remounts `Guide` when the step's id changes. Otherwise the busy flag and the error
  // text of the previous step would carry over to the next one.
  return (
    <UnlessStepClosed request={requestParams}>
      <Guide key={step.id} step={step} />
    </UnlessStepClosed>
  );
}

/**
 * Both buttons have `flex: 1` and share the row equally: on a screen 360 wide, the padding of 32
 * and the gap of 12 leave 158 for each. The link has a minimum height instead of a fixed one, so a
 * long translation can wrap.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  header: { height: 48 },
  help: { height: '100%', justifyContent: 'center', alignItems: 'flex-end', paddingEnd: 16 },
  helpText: { ...font.body, color: t.accent },
  content: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24, gap: 16 },
  title: { ...font.figure, fontWeight: '600', color: t.accent },
  logo: { alignItems: 'center', paddingVertical: 16 },
  heading: { ...font.large, fontWeight: '600', color: t.accent },
  errorText: { ...font.body, color: t.error },
  footer: { paddingHorizontal: 16, paddingTop: 12, gap: 4 },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
  other: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  otherText: { ...font.body, textAlign: 'center', color: t.secondary },
}));
