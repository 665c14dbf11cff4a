/*
 * Lists the entrances to an account: email and phone first, then a button for each outside account
 * type that `isOffered` accepts. Pressing email or phone only reports the account code to the
 * parent through `onOpen`, while the outside buttons receive their type and `isSignUp`. The way
 * stored on the device moves the highlight between email and phone, but never changes their order.
 */
import type { LucideIcon } from 'lucide-react-native';
import Mail from 'lucide-react-native/icons/mail';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { Text } from 'react-native';
import { AccountCode } from '@/account/errors/inputChecks';
import { isOffered } from '@/account/screens/outside/requestProof';
import { ThirdSignButtonComponent } from '@/account/screens/outside/ThirdSignButtonComponent';
import { lastWay, SignInSignUpItemType } from '@/account/screens/sign/startEntry';
import { ThirdAccountType } from '@/account/verification/vocabulary/ThirdAccountType';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { EntranceButton } from './EntranceButton';

/** The ways in through outside accounts, as far as the build has the settings for them. */
const OutsideEntrances = ({ isSignUp }: { isSignUp: boolean }) =>
  Object.values(ThirdAccountType)
    .filter(isOffered)
    .map((type) => <ThirdSignButtonComponent key={type} type={type} isSignUp={isSignUp} />);

interface SignEntranceProps {
  icon: LucideIcon;
  title: string;
  /** The way that most likely suits the user. */
  isMain: boolean;
  /** The user came in this way the last time. */
  isLastUsed: boolean;
  onPress: () => void;
}

/** One way into an account. */
const SignEntrance = ({ icon: Icon, title, isMain, isLastUsed, onPress }: SignEntranceProps) => {
  const style = useStyle(styles);
  const theme = useTheme();
  // Follows the background: the main entrance is filled with the action color, so its icon and
  // title switch to the white font color.
  const color = isMain ? theme.whiteFont : theme.accent;
  return (
    <EntranceButton isLastUsed={isLastUsed} onPress={onPress} style={isMain && style.main}>
      <Icon size={20} color={color} />
      <Text style={[style.title, { color }]}>{title}</Text>
    </EntranceButton>
  );
};

interface Props {
  isSignUp?: boolean;
  /**
   * Called for email and phone only; the outside entrances don't report here.
   */
  onOpen: (accountCode: AccountCode) => void;
}

/** All ways into an account, one below the other. */
export const SignEntrances = ({ isSignUp = false, onOpen }: Props) => {
  const st = useStr();
  // A new account has no last way, so sign-up starts with email highlighted, whatever the device
  // has stored.
  const last = isSignUp ? undefined : lastWay();
  // Phone is the main entrance only if it was used last. With "email", with an outside way such as
  // "apple" or with nothing stored, email is the main one.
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

/**
 * Border and background share a color, so the main entrance looks like one solid area.
 * `flexShrink` lets a long translated title give way beside the icon.
 */
const styles = createStyles((t) => ({
  main: { borderColor: t.action, backgroundColor: t.action },
  title: { flexShrink: 1, ...font.large, fontWeight: '600' },
}));
