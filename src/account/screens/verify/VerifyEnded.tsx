/*
 * Shows that a verification can't continue, with one button as the way out. Signed-in users and
 * guests with an open sign-in page go back. For other guests, the page is replaced by the form for
 * a new password, signing up or signing in.
 */
import { StackActions, useNavigation } from '@react-navigation/native';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { accountInfo } from '../../state/accountInfo';
import { GotoSignPage, GotoSignUpPage } from '../../state/signNavigation';
import { VerifyCodeAction } from '../../verification/vocabulary/VerifyCodeAction';
import { hasSignPage } from '../sign/rootStack';
import { hasUnusedCode, lastCodeAction } from './fields/sentCodes';
import { VerifyLayout } from './VerifyLayout';

/** In place of a step that is gone, as after a reload. */
export const VerifyEnded = () => {
  const navigation = useNavigation();
  const st = useStr();
  // Read on rendering, whereas `leave` looks up open pages and the last code action only when
  // pressed.
  const { userId, isSavedPrevious } = accountInfo.read();
  const leave = () => {
    if (userId || hasSignPage()) return goBack();
    // A guest came from a form, which a reload has closed as well.
    const action = lastCodeAction();
    if (action === VerifyCodeAction.forgetPassword)
      return navigation.dispatch(StackActions.replace('ResetPasswordPage'));
    // A stored action outranks `isSavedPrevious`: with `register`, even a user with the flag set
    // gets the sign-up form.
    const isNew = action ? action === VerifyCodeAction.register : !isSavedPrevious;
    return (isNew ? GotoSignUpPage : GotoSignPage)({ navigation, isDirect: true, action: 'replace' });
  };
  return (
    <VerifyLayout title={st('verify_title')}>
      <EmptyComponent
        text={st(hasUnusedCode() ? 'verify_ended_code_left' : 'verify_ended')}
        buttonText={st('common_back')}
        onPress={leave}
      />
    </VerifyLayout>
  );
};
