import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/view/PageHeader';
import { PageToCome } from '@/component/view/PageToCome';
import { useQuery } from '@/network/query/useQuery';
import type { Part } from '../../composite/parts';
import { useParts } from '../../composite/useParts';
import { earnProduct } from '../../products/questions';
import { type EarnProduct, StakingModuleTag } from '../../terms';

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
  const { parts, isKnown, hasProfits, isFailed, refetch } = useParts(product);
  return (isAboutProfits ? hasProfits : isKnown) ? (
    children({ product, parts })
  ) : (
    <PageToCome isLoading={!isFailed} onRetry={refetch} />
  );
};

/** What moves money of a composite product. It begins once all that is needed for that is known. */
export const PortfolioSheet = ({ productId, ...matter }: SheetProps) => {
  const question = earnProduct(StakingModuleTag.fsArbitrageV2, productId);
  const { data: product, isFetching, refetch } = useQuery(question);
  return product ? (
    <Matter {...matter} product={product} />
  ) : (
    <PageToCome isLoading={isFetching} onRetry={refetch} />
  );
};

/** The same as a page with its name above. */
export const PortfolioPage = ({ title, ...props }: SheetProps & { title: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const isSignedIn = useIsLogin();
  return (
    <View style={style.page}>
      <PageHeader title={title} />
      {isSignedIn ? <PortfolioSheet {...props} /> : <SignInUpView text={st('no_login_text')} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, overflow: 'hidden', backgroundColor: t.bg },
}));
