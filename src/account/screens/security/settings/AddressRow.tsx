/*
 * Shows one of the user's addresses masked, or a text for binding one, and leads to the same
 * binding page in both cases. The page learns from `bindType` which kind of address it handles.
 */
import Mail from 'lucide-react-native/icons/mail';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { AccountType } from '../../../client/AccountType';
import { Desensitized } from '../../../regions/Desensitized';
import { useAccountInfo } from '../../../state/accountHooks';
import { findAccount } from '../../../state/displayAccount';

/**
 * The keys are the values that `kind` accepts, so a new entry here is at once a new kind of row.
 */
const looks = {
  email: {
    icon: Mail,
    title: 'account_kind_email',
    bindType: AccountType.email,
    mask: Desensitized.desensitizedEmail,
  },
  phone: {
    icon: Smartphone,
    title: 'bind_phone_radio_title',
    bindType: AccountType.phoneNumber,
    mask: Desensitized.desensitizedPhone,
  },
} as const;

/** An address by which the user signs in and gets codes, or the way to add one. */
export const AddressRow = ({ kind }: { kind: keyof typeof looks }) => {
  const st = useStr();
  const { icon, title, bindType, mask } = looks[kind];
  // Must be an empty string if there is no such address, because the check mark depends on that
  // exact comparison.
  const address = findAccount(useAccountInfo().accounts, bindType);
  return (
    <SettingItem
      noDivider
      icon={icon}
      title={st(title)}
      value={address ? mask(address) : st('security_bind')}
      isOn={address !== ''}
      onPress={() => navigateTo('AccountBindPage', { bindType })}
    />
  );
};
