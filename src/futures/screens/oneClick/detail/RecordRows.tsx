import { type ReactElement, useEffect, useEffectEvent, useRef } from 'react';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import type { PagedListState } from '@/component/list/usePagedList';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';

interface Props<Item> {
  order: OneClickOrder;
  list: PagedListState<Item>;
  /** Explains the list, above its rows. */
  about?: string;
  emptyState: string;
  /** Returns a key from the content of a record. It needn't be unique. */
  keyOf: (record: Item) => string;
  children: (record: Item) => ReactElement;
}

/** Changes whenever the position changes in a way that adds records. */
const versionOf = (order: OneClickOrder) => {
  const { status, qty_long, qty_short, transfer_in, transfer_out, quote_amount, exits, partExits } = order;
  return JSON.stringify([
    status,
    qty_long,
    qty_short,
    transfer_in,
    transfer_out,
    quote_amount,
    exits,
    partExits,
  ]);
};

/**
 * Makes keys unique by counting equal older records. Newer records don't change the keys, and further pages only do if they
 * contain an equal record.
 */
export const keysOf = (contentKeys: readonly string[]): string[] => {
  const older = new Map<string, number>();
  const keyOf = (contentKey: string) => {
    const count = older.get(contentKey) ?? 0;
    older.set(contentKey, count + 1);
    return `${contentKey}/${count}`;
  };
  return contentKeys.toReversed().map(keyOf).toReversed();
};

/** Records of one kind for a position. Reloads when an open position changes. */
export const RecordRows = <Item,>({ order, list, about, emptyState, keyOf, children }: Props<Item>) => {
  const style = useStyle(styles);
  const version = versionOf(order);
  const loadedVersion = useRef(version);
  const reload = useEffectEvent(list.refresh);
  useEffect(() => {
    if (loadedVersion.current === version) return;
    loadedVersion.current = version;
    reload();
  }, [version]);
  const keys = keysOf((list.listData ?? []).map(keyOf));
  return (
    <PagedList
      list={list}
      emptyState={emptyState}
      header={about === undefined ? undefined : <Text style={style.about}>{about}</Text>}
      keyExtractor={(record, index) => keys[index] ?? keyOf(record)}
      renderItem={({ item }) => children(item)}
    />
  );
};

const styles = createStyles((t) => ({
  about: { paddingHorizontal: 16, paddingVertical: 12, ...font.label, color: t.secondary },
}));
