import { useStr } from '@/base/texts/translate';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { activeCoupons } from '@/earn/coupons/couponList';
import { earnKinds, hasStakes } from '@/earn/products/earnKinds';
import { earnProduct } from '@/earn/products/productQueries';
import { useUserProduct } from '@/earn/products/useUserProduct';
import { RedeemStakeForm } from '@/earn/screens/staking/RedeemStakeForm';
import type { EarnProduct } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { InvestForm } from './InvestForm';
import type { ProductReference } from './ProductPageConfig';
import { RedeemForm } from './RedeemForm';

interface Props extends ProductReference {
  way: 'invest' | 'redeem';
  onDone: () => void;
}

/** Shows the form after holdings, quota and balance are loaded. */
const Form = ({ way, tag, product, onDone }: Props & { product: EarnProduct }) => {
  const { mine, unclaimed, isFailed, error, refetch } = useUserProduct(tag, product);
  const { data: coupons } = useQuery(activeCoupons(tag));
  const isLoaded =
    mine.holding && (way === 'invest' ? mine.quota && mine.available !== undefined : unclaimed);
  if (!isLoaded)
    return (
      <LoadingSheet
        way={way}
        tag={tag}
        isLoading={!isFailed}
        error={error}
        onRetry={refetch}
        onDone={onDone}
      />
    );
  const props = { tag, product, mine, coupon: coupons?.get(product.product_id), onDone };
  if (way === 'invest') return <InvestForm {...props} />;
  return hasStakes(tag) ? <RedeemStakeForm {...props} /> : <RedeemForm {...props} unclaimed={unclaimed} />;
};

interface LoadingSheetProps extends Pick<Props, 'way' | 'tag' | 'onDone'> {
  isLoading: boolean;
  error: unknown;
  onRetry: () => unknown;
}
const LoadingSheet = ({ way, tag, onDone, ...state }: LoadingSheetProps) => {
  const st = useStr();
  return (
    <SheetFrame title={st(way === 'invest' ? earnKinds[tag].investWord : 'redeem')} onClose={onDone}>
      <PageLoadingOrError {...state} />
    </SheetFrame>
  );
};

/** Invests in a product, or redeems from it. */
export default function MoneySheet(props: Props) {
  const { tag, productId, way, onDone } = props;
  // Polls, as rates, fees and the start of interest change while the sheet is open.
  const {
    data: product,
    isLoading,
    error,
    refetch,
  } = useQuery({
    ...earnProduct(tag, productId),
    refetchInterval: 30_000,
  });
  return product ? (
    <Form {...props} product={product} />
  ) : (
    <LoadingSheet way={way} tag={tag} isLoading={isLoading} error={error} onRetry={refetch} onDone={onDone} />
  );
}
