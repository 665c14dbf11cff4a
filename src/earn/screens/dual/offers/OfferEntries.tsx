import GraduationCap from 'lucide-react-native/icons/graduation-cap';
import HandHelping from 'lucide-react-native/icons/hand-helping';
import Sparkles from 'lucide-react-native/icons/sparkles';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { PictureRow } from '@/component/row/PictureRow';
import { highAPRProducts } from '@/earn/dual/questions';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { useQuery } from '@/network/query/useQuery';

/** Links to special offers, and to the quiz. */
export const OfferEntries = () => {
  const { st } = useDualWords();
  const enabled = useIsLogin();
  const { data: first } = useQuery({ ...highAPRProducts, enabled });
  if (!enabled) return null;
  return (
    <View>
      {Boolean(first?.products.length) && (
        <PictureRow
          icon={Sparkles}
          title={st('dual_boost_title')}
          text={st('dual_boost_text')}
          onPress={() => navigate('DCFMUltraHighAPRProducts')}
        />
      )}
      <PictureRow
        icon={HandHelping}
        title={st('dual_managed_title')}
        text={st('dual_managed_text')}
        onPress={() => navigate('ManagedDualProducts')}
      />
      <PictureRow
        icon={GraduationCap}
        title={st('dual_exam_title')}
        onPress={() => navigate('DualInvestExam')}
      />
    </View>
  );
};
