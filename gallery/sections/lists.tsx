import { useState } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshList } from '@/component/list/RefreshList';
import { RefreshState, ReqBaseType } from '@/component/list/RefreshState';
import { NewTabBarItem } from '@/component/tabs/tabView';

const rowsFrom = (start: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: start + index, listType: ReqBaseType.ReqBaseListPage }));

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

/** Loads for a second, and has three pages. */
const PagedList = () => {
  const [rows, setRows] = useState<Row[]>([]);
  const [isLoading, setLoading] = useState(false);
  const load = (start: number) => {
    if (isLoading || start >= 60) return;
    setLoading(true);
    setTimeout(() => {
      setRows((known) => [...known.slice(0, start), ...rowsFrom(start, 20)]);
      setLoading(false);
    }, 1000);
  };
  return (
    <RefreshList
      data={rows}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <RowView {...item} />}
      getLatestData={() => load(0)}
      getNextPageData={() => load(rows.length)}
      dataFetching={isLoading}
    />
  );
};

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
  const [state, setState] = useState<(typeof states)[number]>('Idle');
  const [isEmpty, setEmpty] = useState(false);
  const [isPaged, setPaged] = useState(false);
  return (
    <View style={{ flex: 1 }}>
      <View style={style.bar}>
        <NewTabBarItem
          tabKey="paged"
          title="RefreshList"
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
        <PagedList />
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
