import { useNavigation } from '@react-navigation/native';
import Mail from 'lucide-react-native/icons/mail';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { AccountType } from '@/account/client/AccountType';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { Desensitized } from '@/account/state/Desensitized';
import { useSession } from '@/account/verification/useSession';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { centredText, centredTitle } from '@/account/views/centredTexts';
import { RoundIcon } from '@/account/views/RoundIcon';
import { goBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { unbindAccount } from './unbindAccount';

interface Props {
  /** Whether this page shows the phone number or the email address. */
  bindType: AccountType;
  /** Both are passed in full, not masked, as the verification needs them. */
  phone: string;
  email: string;
  /** The displayed number or address can't be removed: the user signed up with it, or the account has no other one. */
  isRequired: boolean;
}

/** The phone number or email address of the account, with a button to unbind it. */
export const BoundAccount = ({ bindType, phone, email, isRequired }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const replaceSession = useSession();
  const navigation = useNavigation();
  const isPhone = bindType === AccountType.phoneNumber;
  const [isBusy, setBusy] = useState(false);
  const unbind = () => {
    setBusy(true);
    // The user first enters verification codes. `replaceSession` cancels this if the page is closed.
    replaceSession(
      unbindAccount({
        bindType,
        phone,
        email,
        onEnd: () => setBusy(false),
        onSuccess: () => {
          AccountManager.shared.refreshUserInfo();
          ProgressHud.showSuccessWithStatus(st('account_unbind_done'));
          // The user may have left the page before the response arrived.
          if (navigation.isFocused()) goBack();
        },
      }),
    );
  };
  return (
    <AccountFormPage
      title={st(isPhone ? 'bind_phone_radio_title' : 'bind_email_radio_title')}
      footer={!isRequired && <VButton text={st('account_unbind')} loading={isBusy} onPress={unbind} />}
    >
      <View style={style.top}>
        <RoundIcon icon={isPhone ? Smartphone : Mail} size={96} />
        <Text style={style.account}>
          {isPhone ? Desensitized.desensitizedPhone(phone) : Desensitized.desensitizedEmail(email)}
        </Text>
        <Text style={style.text}>{st(isRequired ? 'account_unbind_master' : 'account_unbind_text')}</Text>
      </View>
      {!isRequired && (
        <TouchableOpacity
          onPress={() => navigate('KycUnbindPage', { accountType: bindType })}
          style={style.link}
        >
          <Text style={style.linkText}>
            {st(isPhone ? 'account_unbind_no_phone' : 'account_unbind_no_email')}
          </Text>
        </TouchableOpacity>
      )}
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  top: { alignItems: 'center', gap: 8, paddingTop: 24 },
  account: centredTitle(t),
  text: centredText(t),
  link: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  linkText: { ...font.body, textAlign: 'center', color: t.link },
}));
