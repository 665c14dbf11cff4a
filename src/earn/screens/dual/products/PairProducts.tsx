import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VButton } from '@/component/button/VButton';
import type { DualPair } from '@/earn/dual/productGroups';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { pairProducts, suggestedGroups, suggestedStrikes } from '@/earn/dual/products/pairProducts';
import {
  type DualProductFilterKind,
  fieldsOfFilter,
  matchesFilter,
  noFilter,
  type ProductFilter,
  distinctTermsOf,
} from '@/earn/dual/products/productFilter';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { PairPolyline } from './about/DualCoinFMPolyline';
import { FilterBar } from './filter/FilterBar';
import { FilterFooter } from './filter/FilterFooter';
import { filterPanels } from './filter/filterPanels';
import { FilterParamsModal } from './filter/FilterParamsModal';
import { ProductLadder } from './ProductLadder';
import { ProductsMissing } from './ProductsMissing';

/** Products of a pair. At first only those with the suggested strike prices are shown. */
export const PairProducts = ({ pair }: { pair: DualPair }) => {
  const { st, priceText, nameOf } = useDualTexts();
  const list = useQuery({ ...pairProducts([pair]), refetchInterval: minute });
  const suggestedQuery = useQuery(suggestedGroups);
  const price = useDualIndexPrice(pair.base, pair.quote)?.index;
  /** The user's filter. Undefined while the products with the suggested strike prices are shown. */
  const [userFilter, setUserFilter] = useState<ProductFilter>();
  /** Input in the filter panels. Each panel confirms only its own fields; those of the others stay in the draft. */
  const [draft, setDraft] = useState<ProductFilter>();
  const [openPanel, setOpenPanel] = useState<DualProductFilterKind>();

  const products = list.data ?? [];
  const countOf = (filter: ProductFilter) =>
    products.filter((product) => matchesFilter(product, filter)).length;
  const { minStrike: min = '', maxStrike: max = '' } = suggestedStrikes(suggestedQuery.data ?? [], pair);
  const suggestedFilter = { ...noFilter, min, max };
  const hasSuggestedProducts = countOf(suggestedFilter) > 0;
  const filter = userFilter ?? (hasSuggestedProducts ? suggestedFilter : noFilter);
  /** Terms of all products in days. */
  const terms = distinctTermsOf(products);
  // Terms that the filters for price and rate leave over: only these can be selected. `excluded` is the filter for terms itself.
  const remainingTerms = distinctTermsOf(
    products.filter((product) => matchesFilter(product, { ...filter, excluded: undefined })),
  );
  const isLoaded = (list.data !== undefined || list.error !== null) && !suggestedQuery.isLoading;

  const applyFilter = (newFilter: ProductFilter | undefined) => {
    setUserFilter(newFilter);
    setDraft(undefined);
  };
  const showsAll = countOf(filter) === products.length;
  // If the suggested products are all or none, no button returns to them.
  const doesSuggestionNarrow = hasSuggestedProducts && countOf(suggestedFilter) < products.length;

  const draftOrCurrent = draft ?? filter;
  const filterAfterConfirming = openPanel
    ? { ...filter, ...fieldsOfFilter(openPanel, draftOrCurrent) }
    : filter;
  const Panel = openPanel && filterPanels[openPanel];
  return (
    <View style={styles.page}>
      <FilterBar
        filter={filter}
        terms={remainingTerms}
        openPanel={openPanel}
        onPress={(kind) => setOpenPanel(kind === openPanel ? undefined : kind)}
      />
      <View style={styles.page}>
        <ProductLadder
          // Scrolls to the top when the filter changes.
          key={JSON.stringify(filter)}
          products={isLoaded ? products.filter((product) => matchesFilter(product, filter)) : undefined}
          price={price}
          emptyState={
            <ProductsMissing
              list={list}
              onReset={products.length ? () => applyFilter(noFilter) : undefined}
            />
          }
          header={
            <View style={styles.line}>
              <PairPolyline pair={pair} />
            </View>
          }
          footer={
            showsAll && !doesSuggestionNarrow ? undefined : (
              <VButton
                text={
                  showsAll ? st('dual_list_suggested') : st('dual_list_rest', { number: products.length })
                }
                onPress={() => applyFilter(showsAll ? undefined : noFilter)}
                style={styles.rest}
              />
            )
          }
        />
        {Panel && (
          <FilterParamsModal key={openPanel} onMaskPress={() => setOpenPanel(undefined)}>
            <Panel
              filter={draftOrCurrent}
              onChange={(changes) => setDraft({ ...draftOrCurrent, ...changes })}
              terms={terms}
              disabledTerms={terms.filter((days) => !remainingTerms.includes(days))}
              priceText={st('dual_line_now', {
                coin: nameOf(pair.base),
                price: priceText(price),
              })}
            />
            <FilterFooter
              productsNumber={list.data && countOf(filterAfterConfirming)}
              resetPress={() => setDraft({ ...draftOrCurrent, ...fieldsOfFilter(openPanel, noFilter) })}
              confirmPress={() => {
                setUserFilter(filterAfterConfirming);
                setOpenPanel(undefined);
              }}
            />
          </FilterParamsModal>
        )}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1 },
  line: { paddingHorizontal: 16, paddingTop: 12 },
  rest: { marginTop: 24, marginHorizontal: 16 },
});
