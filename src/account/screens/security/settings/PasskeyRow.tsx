import KeyRound from 'lucide-react-native/icons/key-round';
import { EMPTY } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { AccountService } from '../../../client/AccountService';
import { useAnswer } from '../../../deviceKeys/useAnswer';

export const PasskeyRow = () => {
  const st = useStr();
  const isActive = usePageActive();
  const reply = useAnswer(() => (isActive ? AccountService.getPasskeyList() : EMPTY), isActive);
  const count = reply?.list?.length;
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
