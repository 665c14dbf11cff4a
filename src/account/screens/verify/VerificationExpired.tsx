import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { hasSignPage } from '@/account/state/signPages';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { lastCodeAction } from './fields/sentCodes';
import { VerifyLayout } from './VerifyLayout';

/**
 * After a reload, the form that led here is no longer below this page. If a guest goes back, the page is therefore replaced by
 * that form: for signing in, signing up or a new password.
 */
const useReturnToForm = () => {
  const navigation = useNavigation();
  useEffect(
    () =>
      navigation.addListener('beforeRemove', (event) => {
        const { userId, isSavedPrevious: hasSignedInBefore } = accountInfo.read();
        const isGuestGoingBack = event.data.action.type === 'GO_BACK' && !userId;
        // An open sign-in page is the form to which the user returns.
        if (!isGuestGoingBack || hasSignPage()) return;
        event.preventDefault();
        const action = lastCodeAction();
        if (action === VerifyCodeAction.forgetPassword) {
          navigation.dispatch(StackActions.replace('ResetPasswordPage'));
          return;
        }
        // Without a stored code, the form depends on whether this device has been used to sign in.
        const isSignUp = action ? action === VerifyCodeAction.register : !hasSignedInBefore;
        const openForm = isSignUp ? GotoSignUpPage : GotoSignPage;
        // `isDirect`: without the start page, on which the user selects a way to sign in.
        openForm({ navigation, isDirect: true, action: 'replace' });
      }),
    [navigation],
  );
};

/** Replaces a verification step that has expired, for example after a reload. */
export const VerificationExpired = () => {
  const st = useStr();
  useReturnToForm();
  return (
    <VerifyLayout title={st('verify_title')}>
      <EmptyComponent
        drawing="clock"
        text={st('verify_ended')}
        buttonText={st('common_back')}
        onPress={goBack}
      />
    </VerifyLayout>
  );
};
