/*
 * Lists announced and listed coins on one page, with tabs in the header to choose the kind of
 * market. The chosen kind goes into the query, and its two lists are flattened into rows of titles
 * and coins, so that a single virtualized list can show both sections. The list's state is derived
 * from the query and the number of rows.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { PageHeader } from '@/component/page/PageHeader';
import { CoinTabType, type NewCoin, useHomeNewCoinList } from '@/market/listing/newCoins';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { CoinListItem } from './CoinListItem';
import { CustomHomeTopSwitchWithGradient as HeaderTabs } from './CustomHomeTopSwitchWithGradient';

/** Maximum number of coins that can already be traded. Announced coins are all shown. */
const maxListed = 50;

/**
 * In the order of the tabs. `as const` keeps the text ids as literal types, which a plain `string`
 * would lose.
 */
const kinds = [
  [CoinTabType.all, 'market_page_type_all'],
  [CoinTabType.spot, 'market_type_spot'],
  [CoinTabType.futures, 'market_type_future'],
] as const;

/**
 * The two shapes are told apart by the presence of `title`, in the key, the item type and the
 * rendering alike.
 */
type Row = { title: PlainMessageId } | { coin: NewCoin };

/**
 * An empty section gives no rows at all, so its title never stands alone.
 */
const section = (title: PlainMessageId, coins: readonly NewCoin[]): Row[] =>
  coins.length ? [{ title }, ...coins.map((coin) => ({ coin }))] : [];

/**
 * The title ids contain no slash, so they can't equal the key of a pair.
 */
const keyOf = (row: Row) => ('title' in row ? row.title : `${row.coin.base}/${row.coin.quote}`);

/** Page with all new and announced coins. */
export default function NewCoinListPage() {
  const st = useStr();
  const style = useStyle(styles);
  const isLive = usePageActive();
  const [kind, setKind] = useState<CoinTabType>(CoinTabType.all);
  const { coming, listed, error, isLoading, refetch } = useHomeNewCoinList(isLive, kind);
  // Three announced and 80 listed coins give 55 rows: two titles, three coins and the first 50 of
  // the others.
  const rows = [
    ...section('market_pending_title', coming),
    ...section('new_coin_listed', listed.slice(0, maxListed)),
  ];
  // Matters only without rows. If a request fails while coins are known, they stay on screen with
  // the idle state.
  const emptyState = error ? RefreshState.Failure : RefreshState.EmptyData;
  const state = rows.length ? RefreshState.Idle : emptyState;
  return (
    <View style={style.page}>
      <PageHeader
        title={
          <HeaderTabs
            items={kinds.map(([key, title]) => ({ key, title: st(title) }))}
            value={kind}
            onChange={setKind}
          />
        }
        // Replaces the empty space at the end of the header, so that the tabs can use it.
        end={<View />}
      />
      <RefreshFlatList
        top={
          <Text role="heading" aria-level={1} style={style.name}>
            {st('home_new_coin')}
          </Text>
        }
        data={isLoading ? [] : rows}
        keyExtractor={keyOf}
        getItemType={(row) => ('title' in row ? 'title' : 'coin')}
        refreshState={isLoading ? RefreshState.HeaderRefreshing : state}
        error={error}
        onHeaderRefresh={refetch}
        renderItem={({ item }) =>
          'title' in item ? (
            <Text role="heading" style={style.title}>
              {st(item.title)}
            </Text>
          ) : (
            <CoinListItem coin={item.coin} isLive={isLive} />
          )
        }
      />
      <StreamNotice />
    </View>
  );
}

/**
 * Titles and coin rows have different layouts. `getItemType` keeps them apart, so the list doesn't
 * recycle one as the other.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  name: {
    paddingHorizontal: 16,
    paddingTop: 8,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
  },
  title: {
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 4,
    ...font.body,
    fontWeight: '600',
    color: t.accent,
  },
}));
