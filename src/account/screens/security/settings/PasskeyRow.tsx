/*
 * Shows the number of the user's passkeys, or a text for adding the first, and opens their page.
 */
import KeyRound from 'lucide-react-native/icons/key-round';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { usePasskeyList } from '../../../deviceKeys/usePasskeyList';

export const PasskeyRow = () => {
  const st = useStr();
  // Undefined while the list is missing, so 0 is compared explicitly: only a loaded, empty list
  // asks for a passkey.
  const count = usePasskeyList(usePageActive()).passkeyList?.length;
  return (
    <SettingItem
      noDivider
      icon={KeyRound}
      title={st('passkey_list_title')}
      value={count === 0 ? st('security_bind') : count?.toString()}
      isOn={Boolean(count)}
      onPress={() => navigateTo('PasskeyManagePage')}
    />
  );
};
