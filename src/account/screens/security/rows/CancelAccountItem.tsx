/*
 * Draws the row that leads to the page for closing the account, and nothing as long as the account
 * info lacks a user id or a membership.
 */
import CircleX from 'lucide-react-native/icons/circle-x';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { useAccountInfo } from '../../../state/accountHooks';

/** The way to close the account. */
export const CancelAccountItem = () => {
  const st = useStr();
  const { userId, membership } = useAccountInfo();
  if (!userId || !membership) return null;
  return (
    <SettingItem
      noDivider
      icon={CircleX}
      title={st('close_account')}
      onPress={() => navigate('CloseAccountTipsPage')}
    />
  );
};
