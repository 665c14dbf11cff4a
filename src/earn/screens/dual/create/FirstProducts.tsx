/*
 * Draws dual products as a radio list that starts short and can be opened into a sortable table.
 * The best and the other products are joined, with those that miss the target moved to the end;
 * then the selected product, the best ones or the whole list is picked, and the column sorting is
 * applied last. Opening the list is one-way, and the column titles exist only in the open list, so
 * the sorting can't change before that. The selection belongs to the parent, which gets the tapped
 * id through `onChoose`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LinkButton } from '@/component/form/LinkButton';
import { calcIndexPriceGapDecimal } from '@/earn/dual/products/productRules';
import { COLUMNTITLE } from '@/earn/dual/products/selectProducts';
import type { DualProduct } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { SortMethod, type Sorting } from '@/market/selection/sorting';
import { SortItemView } from '@/market/views/SortItemView';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * The keys are the product fields to sort by. The last column has two titles, one under the other, like the two rates in each
 * row.
 */
const columns = [
  [{ key: COLUMNTITLE.fixedPrice, title: 'dual_way_price' }],
  [{ key: COLUMNTITLE.periodTime, title: 'dual_column_days' }],
  [
    { key: COLUMNTITLE.annualizedRate, title: 'dual_column_rate' },
    { key: COLUMNTITLE.profitRatio, title: 'dual_column_whole_term' },
  ],
] as const;
/**
 * Union of the keys in `columns`, which `as const` keeps as literal types. `sortByColumn` reads
 * products by it, so a new column needs a field that `SafeDecimal` can parse.
 */
type Column = (typeof columns)[number][number]['key'];

/**
 * Compares decimals, because as text '100' would come before '90'. For values of 90 and 100 the
 * difference is -10, so 90 comes first when ascending; when descending, the sign turns it into 10.
 * Equal values keep their previous order, since `toSorted` is stable. It also returns a copy, so
 * the list passed in isn't reordered.
 */
const sortByColumn = (products: readonly DualProduct[], { key, method }: Sorting<Column>) => {
  if (method === SortMethod.unknown) return products;
  const sign = method === SortMethod.asc ? 1 : -1;
  return products.toSorted((a, b) => sign * new SafeDecimal(a[key]).minus(b[key]).toNumber());
};

/** Ascending at the first tap on a column, then alternating. */
const nextSorting = (key: Column, previous: Sorting<Column>): Sorting<Column> => ({
  key,
  method: previous.key === key && previous.method === SortMethod.asc ? SortMethod.desc : SortMethod.asc,
});

interface Props {
  /** The best products. Displayed while none is selected, until the user opens the whole list. */
  displayedProducts: readonly DualProduct[];
  /** The other products of the whole list. */
  otherProducts: readonly DualProduct[];
  /** Whether the strike is worse than the user's target price: above it for a purchase, below it for a sale. */
  missesTarget: (product: DualProduct) => boolean;
  /** Market price from which the products were selected. */
  price?: string;
  chosenId?: string;
  onChoose: (id: string) => void;
  /** Reports the column for analytics. The component sorts the products itself. */
  onSort: (column: Column) => void;
}

/** Selects the product for a bot's first investment. The best ones are shown first. */
export const FirstProducts = ({
  displayedProducts: bestProducts,
  otherProducts,
  missesTarget,
  price,
  chosenId,
  onChoose,
  onSort,
}: Props) => {
  const { st, num, title: titleOf, rate, daysLeft } = useDualTexts();
  const style = useStyle(styles);
  // With `unknown`, the list keeps the order computed below, whatever the key is.
  const [sorting, sort] = useState<Sorting<Column>>({
    key: COLUMNTITLE.fixedPrice,
    method: SortMethod.unknown,
  });
  /** Shows the whole list, with column titles that sort it. */
  const [showsAll, setShowsAll] = useState(false);
  // `false` counts as 0 and `true` as 1, so products that miss the target go last. Within both
  // groups, the best products still come before the others. Once a column is sorted, this order
  // only decides between equal values.
  const allProducts = [...bestProducts, ...otherProducts].toSorted(
    (a, b) => Number(missesTarget(a)) - Number(missesTarget(b)),
  );
  // The open list is checked first, so that a selection doesn't shrink it. While it's closed, a
  // selected product stands alone, even if it's one of the others. Without a selection, or if its
  // id isn't in the list, the best products are shown.
  const getVisibleProducts = () => {
    if (showsAll) return allProducts;
    const selectedProduct = allProducts.find(({ product_id }) => product_id === chosenId);
    if (selectedProduct) return [selectedProduct];
    // `includes` compares by reference, which works because `allProducts` holds the same objects.
    // Filtering it, instead of returning `bestProducts`, keeps those that miss the target last.
    return allProducts.filter((product) => bestProducts.includes(product));
  };
  const visibleProducts = getVisibleProducts();
  /** `value` is a percentage, such as 5 for 5%. */
  const percent = (value: SafeDecimal) =>
    num(value.div(100), { style: 'percent', precision: 1, sign: 'always' });
  return (
    <View role="radiogroup" aria-label={st('dual_begin_title')}>
      {showsAll && (
        <View style={style.head}>
          {columns.map((column, index) => (
            <View key={column[0].key} style={[style.cell, index > 0 && style.end]}>
              {column.map(({ key, title }, line) => (
                <View key={key} style={line > 0 && style.below}>
                  <SortItemView
                    title={st(title)}
                    method={sorting.key === key ? sorting.method : SortMethod.unknown}
                    onPress={() => {
                      if (key !== sorting.key) onSort(key);
                      sort((previous) => nextSorting(key, previous));
                    }}
                  />
                </View>
              ))}
            </View>
          ))}
        </View>
      )}
      <View style={style.rows}>
        {sortByColumn(visibleProducts, sorting).map((product) => {
          const { product_id: id, strike, expire_time, annualizedValue, profitRatio } = product;
          const gap = calcIndexPriceGapDecimal({ latest: price, product });
          // A gap of zero is still an object and thus truthy, so it's shown as a percentage. The
          // dashes are only for a missing gap.
          const distanceText = gap ? percent(gap) : '--';
          const isChosen = id === chosenId;
          return (
            <TouchableOpacity
              key={id}
              role="radio"
              aria-checked={isChosen}
              onPress={() => onChoose(id)}
              style={[style.row, isChosen && style.chosen]}
            >
              <View style={style.cell}>
                <Text style={style.figure}>{showsAll ? num(strike) : titleOf(product)}</Text>
                <Text style={style.note}>
                  {showsAll ? distanceText : `${daysLeft(expire_time)} · ${distanceText}`}
                </Text>
                {missesTarget(product) && <Text style={style.note}>{st('dual_begin_misses')}</Text>}
              </View>
              {showsAll && <Text style={[style.cell, style.days]}>{daysLeft(expire_time)}</Text>}
              <View style={[showsAll && style.cell, style.end]}>
                <Text style={style.figure}>
                  {rate(annualizedValue)}
                  {!showsAll && <Text style={style.unit}> {st('earn_yearly_rate')}</Text>}
                </Text>
                <Text style={style.note}>
                  {st('dual_term_yield', { percent: num(profitRatio, { style: 'percent', precision: 3 }) })}
                </Text>
              </View>
            </TouchableOpacity>
          );
        })}
      </View>
      {visibleProducts.length < allProducts.length && (
        <LinkButton
          text={st('dual_list_rest', { number: allProducts.length })}
          onPress={() => setShowsAll(true)}
        />
      )}
    </View>
  );
};

/**
 * Open rows consist of three parts with the `cell` style, like the head, so the columns share the
 * width equally. In the closed list the right part has no `cell` and takes just the width of its
 * text.
 */
const styles = createStyles((t) => ({
  head: { flexDirection: 'row', paddingHorizontal: 12, marginBottom: -8 },
  cell: { flex: 1 },
  end: { alignItems: 'flex-end' },
  below: { marginTop: -16 },
  rows: { marginTop: 8, gap: 8 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.frame,
  },
  chosen: { borderColor: t.accent, backgroundColor: t.fill },
  figure: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  days: { ...font.body, textAlign: 'right', color: t.accent },
  unit: { fontSize: 12, fontWeight: '400', color: t.secondary },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
