/*
 * Renders one settings row whose text and tap both depend on whether the account's `uid` has
 * loaded.
 */
import { setStringAsync } from 'expo-clipboard';
import Copy from 'lucide-react-native/icons/copy';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { SettingItem } from '@/component/row/SettingItem';
import { toast } from '@/component/toast/toast';

/** The user's public id. A tap copies it. Hidden for accounts without an email address or phone number. */
export const UIDItem = () => {
  const st = useStr();
  const { secondary } = useTheme();
  const { accounts, uid } = useAccountInfo();
  if (!accounts?.length) return null;
  const copy = () => {
    // Keeps the placeholder '--' out of the clipboard.
    if (!uid) return;
    // The toast waits until the text has been written. If writing fails, the second callback
    // handles the rejection and no message appears.
    setStringAsync(String(uid)).then(
      () => toast(st('copy_success')),
      () => undefined,
    );
  };
  return (
    <SettingItem
      noDivider
      title={st('user_id')}
      value={uid ? String(uid) : '--'}
      right={<Copy size={16} color={secondary} />}
      onPress={copy}
    />
  );
};
