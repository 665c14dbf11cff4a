import { StackActions, useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useEffectOnce } from '@/component/hooks/timing';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import type { PortfolioPart } from '@/earn/composite/parts';
import { useParts } from '@/earn/composite/useParts';
import { earnProduct } from '@/earn/products/productQueries';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';

/** A product that divides the user's investment among several others, its parts. */
export interface Portfolio {
  product: EarnProduct;
  /** The parts with the user's holdings. */
  parts: readonly PortfolioPart[];
}

interface LoaderProps {
  productId: string;
  /** Shows the content as soon as the unclaimed profits are loaded, without waiting for holdings and balance. */
  needsOnlyProfits?: boolean;
  /** Shown instead if the product has no parts. */
  fallback?: ReactNode;
  children: (portfolio: Portfolio) => ReactNode;
}

type LoadedPortfolioProps = Omit<LoaderProps, 'productId' | 'fallback'> & { product: EarnProduct };

const LoadedPortfolio = ({ product, needsOnlyProfits = false, children }: LoadedPortfolioProps) => {
  // `isKnown`: holdings and balance of the user are loaded. `hasProfits`: unclaimed profits are loaded, even if there are none.
  const { parts, isKnown, hasProfits, isFailed, error, refetch } = useParts(product);
  const isLoaded = needsOnlyProfits ? hasProfits : isKnown;
  if (!isLoaded) return <PageLoadingOrError isLoading={!isFailed} error={error} onRetry={refetch} />;
  return children({ product, parts });
};

/** Loads a portfolio with the user's holdings, and then renders `children` with it. For pages and sheets. */
export const PortfolioLoader = ({ productId, fallback, ...contentProps }: LoaderProps) => {
  const productQuery = earnProduct(StakingModuleTag.fsArbitrageV2, productId);
  // Polls, as payouts and rebalancing change the amounts of the parts while the page is open.
  const query = useQuery({ ...productQuery, refetchInterval: 30_000 });
  const { data: product } = query;
  if (!product) return <PageLoadingOrError query={query} />;
  if (fallback !== undefined && !product.composite_products?.length) return fallback;
  return <LoadedPortfolio {...contentProps} product={product} />;
};

/** Replaces this page by the product's own page. Needed if a link leads here with a product that isn't a portfolio. */
const ProductPageInstead = ({ productId }: Pick<LoaderProps, 'productId'>) => {
  const navigation = useNavigation();
  useEffectOnce(() => navigation.dispatch(StackActions.replace('FSArbitrageV2Deposit', { productId })));
  return <FullScreenLoading />;
};

/** `PortfolioLoader` as a page with a title. */
export const PortfolioPage = ({ title, ...props }: Omit<LoaderProps, 'fallback'> & { title: string }) => (
  <SignedInPage title={title}>
    <PortfolioLoader {...props} fallback={<ProductPageInstead productId={props.productId} />} />
  </SignedInPage>
);
