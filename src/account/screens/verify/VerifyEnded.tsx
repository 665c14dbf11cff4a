import { useNavigation } from '@react-navigation/native';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { accountInfo } from '../../state/accountInfo';
import { GotoSignPage, GotoSignUpPage } from '../../state/signNavigation';
import { VerifyLayout } from './VerifyLayout';

/** In place of a step that is gone, as after a reload. */
export const VerifyEnded = () => {
  const navigation = useNavigation();
  const st = useStr();
  const leave = () => {
    const { userId, previousAccounts } = accountInfo.read();
    // A guest came from a form, which is gone as well.
    const openForm = previousAccounts?.length ? GotoSignPage : GotoSignUpPage;
    if (userId) goBack();
    else openForm({ navigation, isDirect: true, action: 'replace' });
  };
  return (
    <VerifyLayout title={st('verify_title')}>
      <EmptyComponent text={st('verify_ended')} buttonText={st('common_back')} onPress={leave} />
    </VerifyLayout>
  );
};
