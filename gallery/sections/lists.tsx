/*
 * Shows two kinds of list under a bar of tabs. `RefreshFlatList` gets fixed rows and a refresh
 * state picked by hand, so each state can be looked at for as long as needed. `PagedList` runs
 * against a simulated query with a delay, a failure and an end. Both draw their rows with
 * `RowView`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { map, timer } from 'rxjs';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedList } from '@/component/list/PagedList';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { usePagedList } from '@/component/list/usePagedList';
import { NewTabBarItem } from '@/component/tabs/NewTabBarItem';

/**
 * `rowsFrom(20, 3)` gives the ids 20, 21 and 22. A count of 0 gives an empty list.
 */
const rowsFrom = (start: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: start + index }));

type Row = ReturnType<typeof rowsFrom>[number];

const RowView = ({ id }: Row) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <IconCoinMarket target={`C${id}`} />
      <Text style={style.text}>Order {id}</Text>
    </View>
  );
};

/** Three pages that load for a second each. The second one fails at the first attempt. */
const Paged = () => {
  // Kept in state so that the same set survives re-renders; the initialiser runs once per mount.
  // Changing the set doesn't cause a render, and none is needed.
  const [failedPages] = useState(() => new Set<number>());
  const list = usePagedList<Row, number>({
    key: ['gallery', 'paged'],
    // The first call may come without a page, which then counts as 0.
    queryFn: (page = 0) =>
      timer(1000).pipe(
        map(() => {
          if (page === 1 && !failedPages.has(page)) {
            // Must come before the throw. Otherwise the page would be rejected at every attempt.
            failedPages.add(page);
            throw new Error('The page is rejected once');
          }
          // Page 0 has the ids 0 to 19, page 1 has 20 to 39 and page 2 has 40 to 59. Its `next` is
          // undefined, which ends the list.
          return { rows: rowsFrom(page * 20, 20), next: page < 2 ? page + 1 : undefined };
        }),
      ),
  });
  return (
    <PagedList
      list={list}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <RowView {...item} />}
    />
  );
};

/**
 * `as const` keeps the literal names, so that a state can index `RefreshState` with type checking.
 */
const states = [
  'Idle',
  'HeaderRefreshing',
  'FooterRefreshing',
  'NoMoreData',
  'Failure',
  'EmptyData',
] as const;

export default function Lists() {
  const style = useStyle(styles);
  // Pulling or scrolling sets a refreshing state that no timer ends; another tab has to be
  // pressed.
  const [state, setState] = useState<(typeof states)[number]>('Idle');
  const [isEmpty, setEmpty] = useState(false);
  const [isPaged, setPaged] = useState(false);
  return (
    <View style={{ flex: 1 }}>
      <View style={style.bar}>
        <NewTabBarItem
          tabKey="paged"
          title="PagedList"
          selected={isPaged}
          onSelect={() => setPaged(!isPaged)}
        />
        <NewTabBarItem tabKey="empty" title="Empty" selected={isEmpty} onSelect={() => setEmpty(!isEmpty)} />
        {states.map((name) => (
          <NewTabBarItem
            key={name}
            tabKey={name}
            title={name}
            selected={name === state}
            onSelect={() => setState(name)}
          />
        ))}
      </View>
      {isPaged ? (
        <Paged />
      ) : (
        <RefreshFlatList
          data={isEmpty ? [] : rowsFrom(0, 8)}
          refreshState={RefreshState[state]}
          renderItem={({ item }) => <RowView {...item} />}
          onHeaderRefresh={() => setState('HeaderRefreshing')}
          onFooterRefresh={() => setState('FooterRefreshing')}
        />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 12 },
  row: { height: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  text: { fontSize: 14, color: t.accent },
}));
