import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { hasSignPage } from '@/account/state/signPages';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { hasUnusedCode, lastCodeAction } from './fields/sentCodes';
import { VerifyLayout } from './VerifyLayout';

/** A guest came from a form, which a reload has closed as well: every way back leads to it. */
const useWayBackToForm = () => {
  const navigation = useNavigation();
  useEffect(
    () =>
      navigation.addListener('beforeRemove', (leaving) => {
        const { userId, isSavedPrevious } = accountInfo.read();
        if (leaving.data.action.type !== 'GO_BACK' || userId || hasSignPage()) return;
        leaving.preventDefault();
        const action = lastCodeAction();
        if (action === VerifyCodeAction.forgetPassword) {
          navigation.dispatch(StackActions.replace('ResetPasswordPage'));
          return;
        }
        const isNew = action ? action === VerifyCodeAction.register : !isSavedPrevious;
        (isNew ? GotoSignUpPage : GotoSignPage)({ navigation, isDirect: true, action: 'replace' });
      }),
    [navigation],
  );
};

/** In place of a step that is gone, as after a reload. */
export const VerificationExpired = () => {
  const st = useStr();
  useWayBackToForm();
  return (
    <VerifyLayout title={st('verify_title')}>
      <EmptyComponent
        drawing="clock"
        text={st(hasUnusedCode() ? 'verify_ended_code_left' : 'verify_ended')}
        buttonText={st('common_back')}
        onPress={goBack}
      />
    </VerifyLayout>
  );
};
