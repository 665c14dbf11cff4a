/*
 * Lists savings products under one tab per kind, with a keyword search and sorting by coin,
 * holdings or rate. The selected tab yields a tag, which decides what `ProductList` loads. That
 * list hands the products and holdings back to `arrange`, which filters by keyword first and then
 * sorts with the prices read here. `arrange` is memoized, so only a new keyword, sorting, tag or
 * set of prices makes the list arrange its rows again for its sake.
 */
import Search from 'lucide-react-native/icons/search';
import { useCallback, useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SearchField } from '@/component/form/SearchField';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { TagView } from '@/component/text/TagView';
import { earnKinds, savingsKinds } from '@/earn/products/earnKinds';
import { earnProducts } from '@/earn/products/productQueries';
import { type EarnBalance, type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { sortingAfterTap, SortMethod } from '@/market/selection/sorting';
import { SortItemView } from '@/market/views/SortItemView';
import { useQuery } from '@/network/query/useQuery';
import { useBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { ProductList } from './ProductList';
import { DEFAULT_SORT_METHOD, SortKey, sortSavings } from './sortSavings';

/**
 * `as const` keeps the titles as literal types, so that they can serve as message ids rather than
 * plain strings.
 */
const columns = [
  { key: SortKey.coin, title: 'earn_sort_coin' },
  { key: SortKey.asset, title: 'earn_sort_asset' },
  { key: SortKey.yesterdayApr, title: 'earn_sort_rate' },
] as const;
const advantages = ['fsa_dw_any_time', 'fsa_auto_recur_profit', 'fsa_safe_and_transparent'] as const;

/**
 * A match in one of the three names is enough. Both sides are lowercased and the keyword is
 * trimmed, so " usd" finds "USDT". A keyword of spaces alone matches every product.
 */
const matchesKeyword = ({ coin, product_name }: EarnProduct, keyword: string) =>
  [coin, SymbolDataProvider.getCoinDisplay(coin), product_name].some((name) =>
    name.toLowerCase().includes(keyword.trim().toLowerCase()),
  );

/** Short description of flexible savings with their advantages. */
const Banner = ({ tag }: { tag: StakingModuleTag }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Uses the same query as the list below, so the count covers all products of the kind, not only
  // the rows that are shown.
  const { data } = useQuery(earnProducts(tag));
  return (
    <View style={style.banner}>
      {/* A space keeps the height of the line while loading. */}
      <Text style={style.title}>{data ? st('flexible_title_banner', { count: data.length }) : ' '}</Text>
      <View style={style.advantages}>
        {advantages.map((advantage) => (
          <TagView key={advantage}>{st(advantage)}</TagView>
        ))}
      </View>
    </View>
  );
};

/** Savings products, flexible or with a term. Despite the name, arbitrage products have another list. */
export const FMArbitrageCoinList = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const [index, setIndex] = useState(0);
  /** Undefined unless the search is open. */
  const [keyword, setKeyword] = useState<string>();
  // Kept here rather than in `ProductList`, which is mounted anew for each tag. The chosen order
  // therefore survives a change of tabs.
  const [sorting, setSorting] = useState(DEFAULT_SORT_METHOD);
  const balances = useBalancesFull(useLocale());
  // Undefined until the balances have loaded. A single coin can also lack a price, so
  // `sortSavings` has to cope with `priceOf` returning undefined.
  const prices = balances?.prices;
  // Prices are needed to sort by the value of holdings. After a failed request, the list doesn't wait for them any longer.
  const arePricesLoading = !useBalancesStale() && !balances;
  // An index without a kind falls back to flexible savings, so `tag` is always defined. The tag is
  // also the key of the list: a new one discards the list's state, such as its coupon timer,
  // instead of carrying it over to other products.
  const { tag = StakingModuleTag.fmFlexible } = savingsKinds[index] ?? {};
  /** Returns a single group without a title. */
  const arrange = useCallback(
    (products: readonly EarnProduct[], holdings?: ReadonlyMap<string, EarnBalance>) => [
      {
        products: sortSavings(
          products.filter((product) => matchesKeyword(product, keyword ?? '')),
          sorting,
          { tag, holdings, priceOf: (coin) => prices?.[coin]?.price_in_usd },
        ),
      },
    ],
    [keyword, sorting, tag, prices],
  );
  // An open search without text differs from a closed one, hence the comparison with `undefined`.
  // The empty state only tests whether text was entered, so a list without products isn't
  // described as a failed search before the user types.
  return (
    <View style={style.page}>
      {keyword === undefined ? (
        <View style={style.bar}>
          <SliderTopBar
            items={savingsKinds.map(({ title }) => ({ title: st(title) }))}
            index={index}
            onSelected={setIndex}
            style={style.tabs}
          />
          <TouchableOpacity
            aria-label={st('earn_search')}
            onPress={() => setKeyword('')}
            style={style.search}
          >
            <Search size={20} color={accent} />
          </TouchableOpacity>
        </View>
      ) : (
        <SearchField
          hint={st('earn_search')}
          text={keyword}
          onChange={setKeyword}
          onCancel={() => setKeyword(undefined)}
          style={style.field}
        />
      )}
      <ProductList
        key={tag}
        tag={tag}
        arrange={arrange}
        isSortDataLoading={arePricesLoading}
        emptyState={st(keyword ? 'earn_search_none' : 'earn_list_none')}
        header={
          <>
            {keyword === undefined && earnKinds[tag].hasInstantRedemption && <Banner tag={tag} />}
            <View style={style.columns}>
              {columns.map(({ key, title }) => (
                <SortItemView
                  key={key}
                  title={st(title)}
                  method={sorting.key === key ? sorting.method : SortMethod.unknown}
                  onPress={() => setSorting((previous) => sortingAfterTap<SortKey>(key, previous))}
                />
              ))}
            </View>
          </>
        }
      />
    </View>
  );
};

/**
 * The search button is 48 wide for a comfortable tap, with its icon of 20 in the middle. That
 * leaves 14 on each side, so with `paddingEnd: 4` the icon stands 18 from the edge.
 */
const styles = createStyles((t) => ({
  page: { flex: 1 },
  bar: { flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 4 },
  tabs: { flex: 1 },
  search: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  field: { marginHorizontal: 16 },
  banner: { gap: 8, paddingTop: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  advantages: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  columns: { flexDirection: 'row', justifyContent: 'space-between' },
}));
