import Sparkles from 'lucide-react-native/icons/sparkles';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { isUserFirstActivity } from '@/earn/dual/products/annualized';
import type { DualProduct } from '@/earn/dual/terms';

/** Notice that the rate of the product is only for the user's first investment. */
export const BoostNote = ({ product }: { product: DualProduct }) => {
  const st = useStr();
  const { secondary } = useTheme();
  return (
    isUserFirstActivity(product.extra) && (
      <HorizontalTips text={st('dual_boost_text')} icon={<Sparkles size={16} color={secondary} />} />
    )
  );
};
