import { type ReactElement, useEffect, useEffectEvent, useRef } from 'react';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import type { Paged } from '@/component/list/usePagedList';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';

interface Props<Item> {
  order: OneClickPosition;
  list: Paged<Item>;
  /** Tells what is listed. */
  about: string;
  none: string;
  /** What a record keeps. Several can be of the same moment. */
  keyOf: (record: Item) => string;
  children: (record: Item) => ReactElement;
}

/** Another one whenever something has happened that a list tells of. */
const stampOf = (order: OneClickPosition) => {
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

/** Records that are alike are told apart by how many of them are older: newer ones come above, and further pages below. */
export const keysOf = (names: readonly string[]): string[] => {
  const older = new Map<string, number>();
  const keyOf = (name: string) => {
    const count = older.get(name) ?? 0;
    older.set(name, count + 1);
    return `${name}/${count}`;
  };
  return names.toReversed().map(keyOf).toReversed();
};

/** What has happened to a position, in one regard. The list follows the position while it is open. */
export const RecordRows = <Item,>({ order, list, about, none, keyOf, children }: Props<Item>) => {
  const style = useStyle(styles);
  const stamp = stampOf(order);
  const read = useRef(stamp);
  const readAnew = useEffectEvent(list.refresh);
  useEffect(() => {
    if (read.current === stamp) return;
    read.current = stamp;
    readAnew();
  }, [stamp]);
  const keys = keysOf((list.listData ?? []).map(keyOf));
  return (
    <PagedList
      list={list}
      none={none}
      header={<Text style={style.about}>{about}</Text>}
      keyExtractor={(record, index) => keys[index] ?? keyOf(record)}
      renderItem={({ item }) => children(item)}
    />
  );
};

const styles = createStyles((t) => ({
  about: { paddingHorizontal: 16, paddingVertical: 12, ...font.label, color: t.secondary },
}));
