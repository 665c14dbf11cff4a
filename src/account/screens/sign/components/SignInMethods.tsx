/*
 * Offers the ways to sign in or sign up as buttons: email, phone, then the external providers that
 * pass `isProviderAvailable`. The email and phone buttons start no sign-in themselves; they hand
 * the chosen account kind to the parent through `onOpen`. The external buttons get their provider
 * type and `isSignUp` instead, and don't use `onOpen`. The method stored on the device decides
 * which of the first two is highlighted and marked as last used.
 */
import type { LucideIcon } from 'lucide-react-native';
import Mail from 'lucide-react-native/icons/mail';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { Text } from 'react-native';
import { AccountCode as AccountKind } from '@/account/errors/inputChecks';
import { isProviderAvailable } from '@/account/screens/external/requestProviderCredential';
import { ThirdSignButtonComponent } from '@/account/screens/external/ThirdSignButtonComponent';
import { lastSignInMethod, SignInSignUpItemType } from '@/account/screens/sign/initialEntry';
import { ThirdAccountType } from '@/account/verification/vocabulary/ThirdAccountType';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { SignInMethodButton } from './SignInMethodButton';

/** External providers for which the build has settings. */
const ExternalSignInButtons = ({ isSignUp }: { isSignUp: boolean }) =>
  Object.values(ThirdAccountType)
    .filter(isProviderAvailable)
    .map((type) => <ThirdSignButtonComponent key={type} type={type} isSignUp={isSignUp} />);

interface MethodButtonProps {
  icon: LucideIcon;
  title: string;
  /** Highlights the recommended method. */
  isPrimary: boolean;
  /** The user's last sign-in method. */
  isLastUsed: boolean;
  onPress: () => void;
}

const MethodButton = ({ icon: Icon, title, isPrimary, isLastUsed, onPress }: MethodButtonProps) => {
  const style = useStyle(styles);
  const theme = useTheme();
  // Icon and title share one color, which has to contrast with the filled background that
  // `style.primary` sets.
  const color = isPrimary ? theme.whiteFont : theme.accent;
  return (
    <SignInMethodButton isLastUsed={isLastUsed} onPress={onPress} style={isPrimary && style.primary}>
      <Icon size={20} color={color} />
      <Text style={[style.title, { color }]}>{title}</Text>
    </SignInMethodButton>
  );
};

interface Props {
  isSignUp?: boolean;
  /** Called when the user wants to enter an e-mail address or a phone number. */
  onOpen: (accountKind: AccountKind) => void;
}

/** List of all sign-in methods. */
export const SignInMethods = ({ isSignUp = false, onOpen }: Props) => {
  const st = useStr();
  // Sign-up ignores the stored method, so email is highlighted and neither email nor phone is
  // marked as last used.
  const lastMethod = isSignUp ? undefined : lastSignInMethod();
  // Exactly one of the two buttons is primary. After a sign-in with "google", email is highlighted
  // but not marked; after "phone", the phone button is both.
  const isPhoneLastUsed = lastMethod === SignInSignUpItemType.phone;
  return (
    <>
      <MethodButton
        icon={Mail}
        title={st('sign_entrance_email')}
        isPrimary={!isPhoneLastUsed}
        isLastUsed={lastMethod === SignInSignUpItemType.email}
        onPress={() => onOpen(AccountKind.EMAIL)}
      />
      <MethodButton
        icon={Smartphone}
        title={st('sign_entrance_phone')}
        isPrimary={isPhoneLastUsed}
        isLastUsed={isPhoneLastUsed}
        onPress={() => onOpen(AccountKind.PHONE_NUMBER)}
      />
      <ExternalSignInButtons isSignUp={isSignUp} />
    </>
  );
};

/**
 * `fontWeight` has to follow the spread to win over a weight in `font.large`.
 */
const styles = createStyles((t) => ({
  primary: { borderColor: t.action, backgroundColor: t.action },
  title: { flexShrink: 1, ...font.large, fontWeight: '600' },
}));
