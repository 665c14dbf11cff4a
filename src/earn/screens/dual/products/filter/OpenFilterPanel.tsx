import type { DualPair } from '@/earn/dual/productGroups';
import {
  distinctTermsOf,
  type DualProductFilterKind,
  fieldsOfFilter,
  matchesFilter,
  noFilter,
  type ProductFilter,
} from '@/earn/dual/products/productFilter';
import type { DualProduct } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { FilterFooter } from './FilterFooter';
import { filterPanels } from './filterPanels';
import { FilterParamsModal } from './FilterParamsModal';

interface Props {
  /** The open panel: each changes one property of the products, such as the strike price. */
  kind: DualProductFilterKind;
  pair: DualPair;
  /** Current price of the pair's base coin. */
  price: string | undefined;
  /** All products of the pair. Undefined while loading. */
  products: readonly DualProduct[] | undefined;
  /** Terms in days that products have if only the other panels' filters apply. */
  remainingTerms: readonly number[];
  /** Filter of the displayed list. It stays until the user confirms the panel. */
  filter: ProductFilter;
  /** Input that isn't confirmed yet. All panels share it, so it is still there if the user switches to another panel and back. */
  draft: ProductFilter;
  onDraftChange: (draft: ProductFilter) => void;
  onConfirm: (filter: ProductFilter) => void;
  onClose: () => void;
}

/** Panel in which the user changes the filter of a product list. */
export const OpenFilterPanel = ({
  kind,
  pair,
  price,
  products,
  remainingTerms,
  filter,
  draft,
  onDraftChange,
  onConfirm,
  onClose,
}: Props) => {
  const { st, priceText, nameOf } = useDualTexts();
  const Panel = filterPanels[kind];
  const terms = distinctTermsOf(products ?? []);
  // Only the fields of this panel are confirmed. Input in the others stays a draft.
  const filterAfterConfirming = { ...filter, ...fieldsOfFilter(kind, draft) };
  return (
    <FilterParamsModal onMaskPress={onClose}>
      <Panel
        filter={draft}
        onChange={(changes) => onDraftChange({ ...draft, ...changes })}
        terms={terms}
        disabledTerms={terms.filter((days) => !remainingTerms.includes(days))}
        priceText={st('dual_line_now', { coin: nameOf(pair.base), price: priceText(price) })}
      />
      <FilterFooter
        productsNumber={products?.filter((product) => matchesFilter(product, filterAfterConfirming)).length}
        resetPress={() => onDraftChange({ ...draft, ...fieldsOfFilter(kind, noFilter) })}
        confirmPress={() => onConfirm(filterAfterConfirming)}
      />
    </FilterParamsModal>
  );
};
