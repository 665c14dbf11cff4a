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
  operation: 'invest' | 'redeem';
  onDone: () => void;
}

/** Shows the form once its data is loaded: the holding, and quota and balance to invest, or unclaimed profits to redeem. */
const Form = ({ operation, tag, product, onDone }: Props & { product: EarnProduct }) => {
  const { userProduct, unclaimed, isFailed, error, refetch } = useUserProduct(tag, product);
  const { data: coupons } = useQuery(activeCoupons(tag));
  const { holding, quota, available } = userProduct;
  const hasInvestData = quota !== undefined && available !== undefined;
  // Stakes are redeemed without their profits.
  const hasRedeemData = hasStakes(tag) || unclaimed !== undefined;
  const isLoaded = holding && (operation === 'invest' ? hasInvestData : hasRedeemData);
  if (!isLoaded)
    return (
      <LoadingSheet
        operation={operation}
        tag={tag}
        isLoading={!isFailed}
        error={error}
        onRetry={refetch}
        onDone={onDone}
      />
    );
  const props = { tag, product, userProduct, coupon: coupons?.get(product.product_id), onDone };
  if (operation === 'invest') return <InvestForm {...props} />;
  // Stakes have their own terms, so the user selects which of them to redeem.
  return hasStakes(tag) ? <RedeemStakeForm {...props} /> : <RedeemForm {...props} unclaimed={unclaimed} />;
};

interface LoadingSheetProps extends Pick<Props, 'operation' | 'tag' | 'onDone'> {
  isLoading: boolean;
  error: unknown;
  onRetry: () => unknown;
}
const LoadingSheet = ({ operation, tag, onDone, ...state }: LoadingSheetProps) => {
  const st = useStr();
  return (
    <SheetFrame title={st(operation === 'invest' ? earnKinds[tag].investLabel : 'redeem')} onClose={onDone}>
      <PageLoadingOrError {...state} />
    </SheetFrame>
  );
};

/** Invests in a product, or redeems from it. */
export default function MoneySheet(props: Props) {
  const { tag, productId, operation, onDone } = props;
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
    <LoadingSheet
      operation={operation}
      tag={tag}
      isLoading={isLoading}
      error={error}
      onRetry={refetch}
      onDone={onDone}
    />
  );
}
