/*
 * Stacks the email, phone and outside entrances, and emphasises one of the first two by the way
 * used last. A press on email or phone only reports the kind through `onOpen`; the parent decides
 * what opens.
 */
import Mail from 'lucide-react-native/icons/mail';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { useStr } from '@/base/texts/translate';
import { AccountCode } from '../../errors/inputChecks';
import { OutsideEntrances } from '../outside/OutsideEntrances';
import { SignEntrance } from './SignEntrance';
import { SignInSignUpItemType } from './SignInSignUpItemType';
import { lastWay } from './startEntry';

interface Props {
  isSignUp?: boolean;
  onOpen: (accountCode: AccountCode) => void;
}

/** All ways into an account, one below the other. */
export const SignEntrances = ({ isSignUp = false, onOpen }: Props) => {
  const st = useStr();
  // New users have no last way, so sign-up emphasises email and marks neither button as last used.
  const last = isSignUp ? undefined : lastWay();
  // Email stays the main button for any other value: after "google", it is emphasised but not
  // marked.
  const isPhoneFirst = last === SignInSignUpItemType.phone;
  return (
    <>
      <SignEntrance
        icon={Mail}
        title={st('sign_entrance_email')}
        isMain={!isPhoneFirst}
        isLastUsed={last === SignInSignUpItemType.email}
        onPress={() => onOpen(AccountCode.EMAIL)}
      />
      <SignEntrance
        icon={Smartphone}
        title={st('sign_entrance_phone')}
        isMain={isPhoneFirst}
        isLastUsed={isPhoneFirst}
        onPress={() => onOpen(AccountCode.PHONE_NUMBER)}
      />
      <OutsideEntrances isSignUp={isSignUp} />
    </>
  );
};
