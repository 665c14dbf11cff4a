/*
 * Turns the state of a product search into one of several views: a hint about the inputs, an error
 * with a retry button, a loading skeleton, an empty state or the product list. The checks run in
 * this order, and each relies on the earlier ones. The search and the selection live in the
 * parent's `useOffer`, whose result is passed in; taps are handed back to it and reported.
 */
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { emptyListReason } from '@/earn/dual/dualQueries';
import { areInputsValid } from '@/earn/dual/strategies/checks';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { FirstProducts } from './FirstProducts';
import { reportSorting } from './reports';
import { reportProduct } from './reportSteps';
import type { useOffer } from './useOffer';

/** Why there are no products, apart from the user's inputs. */
const emptyTexts = {
  maintenance: 'trading_search_maintenance_text',
  notEnoughQuote: 'trading_search_not_enough_qoute_text',
} as const;

interface Props {
  /** Strategy of the new bot. */
  kind: DCAutoSubOrderType;
  pair: Parameters<typeof useOffer>[1];
  inputs: Inputs;
  /**
   * Taken from the hook's own return type, so a change to `useOffer` shows up here as a type
   * error.
   */
  productSearch: ReturnType<typeof useOffer>;
}

/** Products for the first investment of a new dual bot. Without any, shows why: invalid inputs, an error, or no match. */
export const OfferedProducts = ({ kind, pair, inputs, productSearch }: Props) => {
  const { offer, error, refetch, offerPrice, selectedProduct, selectProduct } = productSearch;
  const { st } = useDualTexts();
  const style = useStyle(styles);
  // Comes before the other checks, so an offer or error that the search still holds is hidden
  // while the inputs are invalid.
  if (!areInputsValid(kind, pair.dual_type, inputs))
    return <Text style={style.note}>{st('dual_begin_unclear')}</Text>;
  // Some errors only mean that there is nothing to offer. They have a reason and get past the
  // retry view to the empty state; all others end at the next line, even if an offer is present.
  const emptyReason = emptyListReason(error);
  if (error && !emptyReason) return <InlineRetry error={error} onRetry={refetch} />;
  if (!offer && !emptyReason) return <SkeletonRows isInset hasIcons={false} count={3} />;
  // Also covers a missing offer, so `offer` is defined from here on.
  if (!offer?.displayedProducts.length)
    return (
      <EmptyComponent
        drawing="search"
        text={st(emptyReason ? emptyTexts[emptyReason] : 'trading_selector_no_products_text')}
      />
    );
  // Without a proposed product, none reaches the price that the user has entered.
  return (
    <>
      {!offer.proposedId && <Text style={style.note}>{st('dual_begin_near')}</Text>}
      <FirstProducts
        {...offer}
        price={offerPrice}
        chosenId={selectedProduct?.product_id}
        onChoose={(id) => {
          selectProduct(id);
          const product = offer.displayedProducts.find(({ product_id }) => product_id === id);
          if (product) reportProduct({ kind, product, inputs });
        }}
        onSort={(column) => reportSorting(kind, pair, column)}
      />
    </>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.body, color: t.secondary },
}));
