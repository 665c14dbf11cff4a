/*
 * Shows signed-in users rows that lead to the products with a raised rate, the managed products
 * and the quiz. The first row depends on a query, the other two appear at once.
 */
import GraduationCap from 'lucide-react-native/icons/graduation-cap';
import HandHelping from 'lucide-react-native/icons/hand-helping';
import Sparkles from 'lucide-react-native/icons/sparkles';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { IconRow } from '@/component/row/IconRow';
import { highAPRProducts } from '@/earn/dual/dualQueries';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';

/** Links to special offers, and to the quiz. Only for signed-in users. */
export const OfferEntries = () => {
  const { st } = useDualTexts();
  const enabled = useIsLogin();
  // Doesn't run while signed out. The hook has to stay above the early return, as React needs the
  // same hooks on each render. While loading, after a failure without data, or with an empty list,
  // the row for these products is left out.
  const { data: boostedProducts } = useQuery({ ...highAPRProducts, enabled });
  if (!enabled) return null;
  return (
    <View>
      {Boolean(boostedProducts?.products.length) && (
        <IconRow
          icon={Sparkles}
          title={st('dual_boost_title')}
          text={st('dual_boost_text')}
          onPress={() => navigate('DCFMUltraHighAPRProducts')}
        />
      )}
      <IconRow
        icon={HandHelping}
        title={st('dual_managed_title')}
        onPress={() => navigate('ManagedDualProducts')}
      />
      <IconRow
        icon={GraduationCap}
        title={st('dual_exam_title')}
        onPress={() => navigate('DualInvestExam')}
      />
    </View>
  );
};
