import KeyRound from 'lucide-react-native/icons/key-round';
import { EMPTY } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { AccountService } from '../../../client/AccountService';
import { useAnswer } from '../../../deviceKeys/useAnswer';
import { SecurityRow } from '../rows/SecurityRow';

export const PasskeyRow = () => {
  const st = useStr();
  const isActive = usePageActive();
  const reply = useAnswer(() => (isActive ? AccountService.getPasskeyList() : EMPTY), isActive);
  const count = reply?.list?.length;
  return (
    <SecurityRow
      icon={KeyRound}
      title={st('passkey_list_title')}
      value={count === 0 ? st('security_bind') : count?.toString()}
      isOn={Boolean(count)}
      onPress={() => navigateTo('PasskeyManagePage')}
    />
  );
};
