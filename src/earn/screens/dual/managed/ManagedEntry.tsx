import HandHelping from 'lucide-react-native/icons/hand-helping';
import { navigate } from '@/base/route/navigation';
import { IconRow } from '@/component/row/IconRow';
import { managedProducts } from '@/earn/dual/managed/managedProducts';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';

/** Link to the investments that the exchange or a third party manages. Only for users who have some. */
export const ManagedEntry = () => {
  const { st } = useDualTexts();
  const managed = useQuery(managedProducts('managed')).data?.products ?? [];
  const entrusted = useQuery(managedProducts('entrusted')).data?.products ?? [];
  // Unknown amounts are `NaN`, so they count as invested.
  if ([...managed, ...entrusted].every(({ amount }) => Number(amount) === 0)) return null;
  return (
    <IconRow
      icon={HandHelping}
      title={st('bot_kind_dual_managed')}
      onPress={() => navigate('ManagedDualProducts')}
    />
  );
};
