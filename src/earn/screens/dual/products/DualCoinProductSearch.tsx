/*
 * Search page for dual products, with results that follow the text as it is typed. The page
 * component holds the text, and the results component reads coins and a price from it. Coins
 * choose the pairs whose products are queried, while the price filters the products that arrive.
 * Two queries therefore run in sequence, first the groups and then the products of the matching
 * pairs, and the list's loading, empty and error states have to take both into account.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { goBack } from '@/base/route/navigation';
import { SearchField } from '@/component/form/SearchField';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { matchesCoins, matchesPrice, readSearch } from '@/earn/dual/products/findProducts';
import { pairProducts, pairsOf } from '@/earn/dual/products/pairProducts';
import { dualShowProducts } from '@/earn/dual/products/showGroups';
import { type DualCoinSortKey, sortProducts } from '@/earn/dual/products/sortProducts';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { type Sorting, sortingAfterTap, SortMethod } from '@/market/selection/sorting';
import { SortItemView } from '@/market/views/SortItemView';
import { useQuery } from '@/network/query/useQuery';
import { ProductItem } from './ProductItem';
import { ProductsMissing } from './ProductsMissing';

/**
 * `as const` keeps the literal types, so that each key can be passed on as a sort key and each
 * title as a message id.
 */
const columns = [
  { key: 'price', title: 'dual_field_price' },
  { key: 'date', title: 'dual_column_days' },
  { key: 'annualized', title: 'dual_column_rate' },
] as const;

/** Products that match the search text. Without text, all products. */
const SearchResults = ({ text }: { text: string }) => {
  const { st } = useDualTexts();
  // Starts with the highest rate on top. The choice is kept apart from the text, so typing doesn't
  // reset it.
  const [sorting, setSorting] = useState<Sorting<DualCoinSortKey>>({
    key: 'annualized',
    method: SortMethod.desc,
  });
  const { coins, price } = readSearch(text);
  const groups = useQuery(dualShowProducts());
  const pairs = pairsOf(groups.data ?? []).filter((pair) => matchesCoins(pair, coins));
  // Waits for the groups, because until then `pairs` is empty merely for lack of data, not because
  // nothing matches.
  const list = useQuery({ ...pairProducts(pairs), enabled: groups.data !== undefined });
  // Until products arrive this is an empty list, which is why its length alone can't tell "no
  // match" from "still loading".
  const matchingProducts = sortProducts(
    (list.data ?? []).filter((product) => matchesPrice(product, price)),
    sorting,
  );
  // A failure of the groups has to count as well: without their data the product query stays
  // disabled, has neither data nor error, and the list would show as loading forever.
  const isLoading = !list.data && !list.error && !groups.error;
  const stateOf = () => {
    // Checked before the length, since an empty list during loading would otherwise be reported as
    // having no results.
    if (isLoading) return RefreshState.HeaderRefreshing;
    return matchingProducts.length ? RefreshState.Idle : RefreshState.EmptyData;
  };
  // The groups come first, as their failure can be the reason that the product query never ran. If
  // neither has failed, `failedQuery.error` is unset and an empty list gets the "none found" text.
  const failedQuery = groups.error ? groups : list;
  return (
    <>
      <View style={styles.columns}>
        {columns.map(({ key, title }) => (
          <SortItemView
            key={key}
            title={st(title)}
            method={sorting.key === key ? sorting.method : SortMethod.unknown}
            onPress={() => setSorting((previous) => sortingAfterTap<DualCoinSortKey>(key, previous))}
          />
        ))}
      </View>
      <RefreshFlatList
        data={matchingProducts}
        keyExtractor={({ product_id }) => product_id}
        // `isMixed`: each row also shows its pair and its remaining days.
        renderItem={({ item }) => <ProductItem isMixed product={item} />}
        refreshState={stateOf()}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
        {...(!isLoading && {
          ListEmptyComponent: failedQuery.error ? (
            <ProductsMissing list={failedQuery} />
          ) : (
            <EmptyComponent drawing="search" text={st('dual_search_none')} style={styles.none} />
          ),
        })}
      />
    </>
  );
};

/** Finds products of all pairs by coin and target price. */
export default function DualCoinProductSearch() {
  const { st } = useDualTexts();
  // Kept here rather than in the results, because the search field and the results both need it.
  const [text, setText] = useState('');
  return (
    <SignedInPage title={st('dual_search')}>
      <SearchField hint={st('dual_search_hint')} text={text} onChange={setText} onCancel={goBack} />
      <SearchResults text={text} />
    </SignedInPage>
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 16 },
  content: { paddingBottom: 24 },
  none: { paddingTop: 64, paddingHorizontal: 16 },
});
