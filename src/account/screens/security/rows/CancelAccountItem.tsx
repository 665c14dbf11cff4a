import CircleX from 'lucide-react-native/icons/circle-x';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useAccountInfo } from '../../../state/accountHooks';
import { SecurityRow } from './SecurityRow';

/** The way to close the account. */
export const CancelAccountItem = () => {
  const st = useStr();
  const { userId, membership } = useAccountInfo();
  if (!userId || !membership) return null;
  return (
    <SecurityRow
      icon={CircleX}
      title={st('close_account')}
      onPress={() => navigate('CloseAccountTipsPage')}
    />
  );
};
