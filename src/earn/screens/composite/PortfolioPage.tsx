import type { ReactNode } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import type { Part } from '@/earn/composite/parts';
import { useParts } from '@/earn/composite/useParts';
import { earnProduct } from '@/earn/products/questions';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';

export interface Portfolio {
  product: EarnProduct;
  /** With all that is the user's of them. */
  parts: readonly Part[];
}

interface SheetProps {
  productId: string;
  /** Nothing but the profits is needed. */
  isAboutProfits?: boolean;
  children: (portfolio: Portfolio) => ReactNode;
}

type MatterProps = Omit<SheetProps, 'productId'> & { product: EarnProduct };

const Matter = ({ product, isAboutProfits = false, children }: MatterProps) => {
  const { parts, isKnown, hasProfits, isFailed, error, refetch } = useParts(product);
  return (isAboutProfits ? hasProfits : isKnown) ? (
    children({ product, parts })
  ) : (
    <PageLoadingOrError isLoading={!isFailed} error={error} onRetry={refetch} />
  );
};

/** What moves money of a composite product. It begins once all that is needed for that is known. */
export const PortfolioSheet = ({ productId, ...matter }: SheetProps) => {
  const question = earnProduct(StakingModuleTag.fsArbitrageV2, productId);
  const asked = useQuery(question);
  const { data: product } = asked;
  return product ? <Matter {...matter} product={product} /> : <PageLoadingOrError question={asked} />;
};

/** The same as a page with its name above. */
export const PortfolioPage = ({ title, ...props }: SheetProps & { title: string }) => (
  <SignedInPage title={title}>
    <PortfolioSheet {...props} />
  </SignedInPage>
);
