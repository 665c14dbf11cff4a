import { useStr } from '@/base/texts/translate';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { activeCoupons } from '@/earn/coupons/couponList';
import { earnKinds, hasStakes } from '@/earn/products/earnKinds';
import { earnProduct } from '@/earn/products/questions';
import { useMine } from '@/earn/products/useMine';
import { RedeemStakeForm } from '@/earn/screens/staking/RedeemStakeForm';
import type { EarnProduct } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { InvestForm } from './InvestForm';
import type { Subject } from './ProductFace';
import { RedeemForm } from './RedeemForm';

interface Props extends Subject {
  way: 'invest' | 'redeem';
  onDone: () => void;
}

/** Takes an amount only once it is known what there is to give and to take. */
const Form = ({ way, tag, product, onDone }: Props & { product: EarnProduct }) => {
  const { mine, unclaimed, isFailed, error, refetch } = useMine(tag, product);
  const { data: coupons } = useQuery(activeCoupons(tag));
  const isKnown = mine.holding && (way === 'invest' ? mine.quota && mine.available !== undefined : unclaimed);
  if (!isKnown)
    return (
      <ToCome way={way} tag={tag} isLoading={!isFailed} error={error} onRetry={refetch} onDone={onDone} />
    );
  const props = { tag, product, mine, coupon: coupons?.get(product.product_id), onDone };
  if (way === 'invest') return <InvestForm {...props} />;
  return hasStakes(tag) ? <RedeemStakeForm {...props} /> : <RedeemForm {...props} unclaimed={unclaimed} />;
};

interface ToComeProps extends Pick<Props, 'way' | 'tag' | 'onDone'> {
  isLoading: boolean;
  error: unknown;
  onRetry: () => unknown;
}
const ToCome = ({ way, tag, onDone, ...state }: ToComeProps) => {
  const st = useStr();
  return (
    <SheetFrame title={st(way === 'invest' ? earnKinds[tag].investWord : 'redeem')} onClose={onDone}>
      <PageLoadingOrError {...state} />
    </SheetFrame>
  );
};

/** Puts money into a product, or takes it out. */
export default function MoneySheet(props: Props) {
  const { tag, productId, way, onDone } = props;
  // Rates, fees and the hour from which money earns change while a sheet is open.
  const {
    data: product,
    isLoading,
    error,
    refetch,
  } = useQuery({
    ...earnProduct(tag, productId),
    pollEvery: 30_000,
  });
  return product ? (
    <Form {...props} product={product} />
  ) : (
    <ToCome way={way} tag={tag} isLoading={isLoading} error={error} onRetry={refetch} onDone={onDone} />
  );
}
