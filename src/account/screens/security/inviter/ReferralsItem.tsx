/*
 * Settings row for the inviter that shows the code, or the `security_bind` text if the code is
 * empty, and leaves it to the caller what a tap does.
 */
import Gift from 'lucide-react-native/icons/gift';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';

interface Props {
  /** Of the user's inviter; empty for nobody. */
  inviteCode: string;
  showIcon: boolean;
  setReferralsCallback: () => void;
}

export const ReferralsItem = ({ inviteCode, showIcon, setReferralsCallback }: Props) => {
  const st = useStr();
  return (
    <SettingItem
      noDivider
      icon={showIcon ? Gift : undefined}
      title={st('inviter_title')}
      value={inviteCode || st('security_bind')}
      onPress={setReferralsCallback}
    />
  );
};
