import { useNavigation } from '@react-navigation/native';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { BrandMark } from './pieces/BrandMark';
import { SignEntrances } from './pieces/SignEntrances';
import { SignLayout } from './pieces/SignLayout';
import { SignSwitchLine } from './pieces/SignSwitchLine';
import { useGuestsOnly } from './useGuestsOnly';
import { useUKServiceCheck } from './useUKServiceCheck';

/** Start page for users with an account. */
export default function PreSignInPage() {
  const params = useParams('PreSignInPage') ?? {};
  const navigation = useNavigation();
  const st = useStr();
  useGuestsOnly();
  useUKServiceCheck();
  return (
    <SignLayout
      picture={<BrandMark />}
      title={st('sign_in_welcome')}
      text={st('sign_in_welcome_text')}
      foot={
        <SignSwitchLine
          question={st('sign_in_new_here')}
          answer={st('login_register_sign_up')}
          onPress={() => GotoSignUpPage({ navigation, action: 'replace', params: { ...params } })}
        />
      }
    >
      <SignEntrances
        onOpen={(accountCode) => {
          const account = accountCode === params.accountCode ? params.account : undefined;
          GotoSignPage({ navigation, isDirect: true, params: { ...params, accountCode, account } });
        }}
      />
    </SignLayout>
  );
}
