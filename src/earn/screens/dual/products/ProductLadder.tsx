/*
 * Turns products and the current price into one flat list of mixed rows: headings per end date,
 * products, a risk note and a marker for the price. `productRows` decides the order, and
 * `renderRow` draws each kind. The same price feeds the marker's position, its text and the
 * product rows, so they agree with each other.
 */
import type { ReactElement } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import type { DualProduct } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { ProductItem } from './ProductItem';
import { keyOfRow, type ProductRow, productRows } from './productRows';

interface Props {
  /** Undefined while loading. */
  products?: readonly DualProduct[];
  /** Price of the pair. Passed from above, so that the rows need no subscriptions of their own. */
  price?: string;
  /** Shown if the list is empty. */
  emptyState: ReactElement;
  /** Scrolls with the list. */
  header?: ReactElement;
  /**
   * Shown only below actual products, not while loading or under the empty state.
   */
  footer?: ReactElement;
}

/** Products by end date and strike price, with the current price between the strikes. */
export const ProductLadder = ({ products, price, emptyState, header, footer }: Props) => {
  const { st, priceText, shortDate, daysLeft } = useDualTexts();
  const style = useStyle(styles);
  // Formatted outside `renderRow`, as the text doesn't depend on the row.
  const currentPriceText = st('dual_price_now', { price: priceText(price) });
  const renderRow = (row: ProductRow) => {
    if (row.kind === 'product') return <ProductItem product={row.product} price={price} />;
    if (row.kind === 'title')
      return (
        <View style={style.head}>
          <Text role="heading" style={style.title}>
            {st('dual_list_ends', { days: daysLeft(row.end) })}
          </Text>
          <Text style={style.date}>{shortDate(row.end)}</Text>
        </View>
      );
    if (row.kind === 'risk') return <Text style={style.risk}>{st('dual_list_risk')}</Text>;
    // What remains after the three checks is the price marker. A new kind of row needs its own
    // check above, or it would be drawn as the current price.
    return (
      <View style={style.price}>
        <View style={style.dot} />
        <Text style={style.now}>{currentPriceText}</Text>
        <View style={style.line} />
      </View>
    );
  };
  // An empty array and `undefined` mean different things. `[]` gives the empty state, while
  // `undefined` becomes `HeaderRefreshing` further down and shows loading.
  const loadedState = products?.length ? RefreshState.Idle : RefreshState.EmptyData;
  // `extraData` makes the rows render again when the price moves, since their distances depend on
  // it even if the products stay the same. `getItemType` tells the list which rows share a layout.
  return (
    <RefreshFlatList
      data={productRows(products ?? [], price)}
      extraData={price}
      keyExtractor={keyOfRow}
      getItemType={({ kind }) => kind}
      renderItem={({ item }) => renderRow(item)}
      top={header}
      refreshState={products ? loadedState : RefreshState.HeaderRefreshing}
      contentContainerStyle={style.content}
      // Without these props, the list shows a skeleton while loading.
      {...(products && {
        ListEmptyComponent: emptyState,
        ListFooterComponent: products.length ? footer : undefined,
      })}
    />
  );
};

const styles = createStyles((t) => ({
  content: { paddingBottom: 24 },
  head: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: 16,
    paddingHorizontal: 16,
    paddingTop: 20,
    paddingBottom: 4,
  },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  date: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  risk: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4, ...font.label, color: t.secondary },
  price: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: t.accent },
  now: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  line: { flex: 1, height: 1, backgroundColor: t.frame },
}));
