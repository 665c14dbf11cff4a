import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VButton } from '@/component/button/VButton';
import type { DualPair } from '@/earn/dual/productGroups';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { pairProducts, suggestedGroups, suggestedStrikes } from '@/earn/dual/products/pairProducts';
import {
  type DualProductFilterKind,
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
import { OpenFilterPanel } from './filter/OpenFilterPanel';
import { ProductLadder } from './ProductLadder';
import { ProductsMissing } from './ProductsMissing';

/**
 * List of the dual investments for a pair of coins: each buys or sells a coin at a fixed price (the strike) if the market has
 * reached it at the end. At first only those with the suggested strike prices are shown. The user can change the filter, or show
 * all.
 */
export const PairProducts = ({ pair }: { pair: DualPair }) => {
  const { st } = useDualTexts();
  const list = useQuery({ ...pairProducts([pair]), refetchInterval: minute });
  const suggestedQuery = useQuery(suggestedGroups);
  const price = useDualIndexPrice(pair.base, pair.quote)?.index;
  /** The user's filter. Undefined while the products with the suggested strike prices are shown. */
  const [userFilter, setUserFilter] = useState<ProductFilter>();
  /** Input in the filter panels that isn't confirmed yet. */
  const [draft, setDraft] = useState<ProductFilter>();
  const [openPanel, setOpenPanel] = useState<DualProductFilterKind>();

  const products = list.data ?? [];
  const countOf = (filter: ProductFilter) =>
    products.filter((product) => matchesFilter(product, filter)).length;
  const { minStrike: min = '', maxStrike: max = '' } = suggestedStrikes(suggestedQuery.data ?? [], pair);
  const suggestedFilter = { ...noFilter, min, max };
  const hasSuggestedProducts = countOf(suggestedFilter) > 0;
  const filter = userFilter ?? (hasSuggestedProducts ? suggestedFilter : noFilter);
  // Terms in days that the filters for price and rate leave over: only these can be selected. `excluded` is the filter for terms.
  const remainingTerms = distinctTermsOf(
    products.filter((product) => matchesFilter(product, { ...filter, excluded: undefined })),
  );
  const isLoaded = (list.data !== undefined || list.error !== null) && !suggestedQuery.isLoading;

  const applyFilter = (newFilter: ProductFilter | undefined) => {
    setUserFilter(newFilter);
    setDraft(undefined);
  };
  // The button below the list shows all products, or if it does already, returns to the suggested ones. If these are all products
  // or none, there is nothing to return to.
  const showsAll = countOf(filter) === products.length;
  const canReturnToSuggested = hasSuggestedProducts && countOf(suggestedFilter) < products.length;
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
            showsAll && !canReturnToSuggested ? undefined : (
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
        {openPanel && (
          <OpenFilterPanel
            key={openPanel}
            kind={openPanel}
            pair={pair}
            price={price}
            products={list.data}
            remainingTerms={remainingTerms}
            filter={filter}
            draft={draft ?? filter}
            onDraftChange={setDraft}
            onConfirm={(confirmedFilter) => {
              setUserFilter(confirmedFilter);
              setOpenPanel(undefined);
            }}
            onClose={() => setOpenPanel(undefined)}
          />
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
