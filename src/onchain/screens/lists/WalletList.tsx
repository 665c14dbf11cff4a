import type { FlashListRef } from '@shopify/flash-list';
import { type ComponentProps, type ComponentType, type ReactElement, useMemo, useRef } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { BackToTopButton } from '@/component/button/BackToTopButton';
import { useBackToTop } from '@/component/button/useBackToTop';
import { PagedList } from '@/component/list/PagedList';
import { NotesSeen } from '@/component/list/seenRows';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import type { ShownList } from '@/component/list/useLookOn';
import { useRestoredScrollOffset } from '@/component/list/useRestoredScrollOffset';

/** What a list of the wallet holds, and how it looks. What is asked stands in `WalletAccountService`. */
export interface ListKind<Item> {
  keyOf: (item: Item) => string;
  /** `before`: the row above, by which a row knows whether a new day begins. */
  Row: ComponentType<{ item: Item; before?: Item }>;
  /** Said where there is nothing. */
  none: PlainMessageId;
  /** As high as its rows mostly are, so that nothing jumps when they arrive; 64 unless said. */
  rowHeight?: number;
}

interface Props<Item> {
  kind: ListKind<Item>;
  list: ShownList<Item>;
  /** Stands above the rows and scrolls with them. */
  header?: ReactElement;
  /** In place of the kind's own words, perhaps with a way on. */
  none?: ComponentProps<typeof PagedList<Item>>['none'];
  /** Told how far the list has moved. */
  onMoved?: (offset: number) => void;
}

/** A different key for each row: an empty or repeated one gets a number behind it. */
const ownKeys = (keys: readonly string[]) => {
  const times = new Map<string, number>();
  return keys.map((key) => {
    const time = times.get(key) ?? 0;
    times.set(key, time + 1);
    return key && !time ? key : `${key} ${time}`;
  });
};

/** The one list of the wallet: whatever comes in rows. Its rows know by their keys whether they are seen. */
export const WalletList = <Item,>({ kind, list, header, none, onMoved }: Props<Item>) => {
  const st = useStr();
  const { Row, keyOf, rowHeight = 64 } = kind;
  const { listData } = list;
  const keys = useMemo(() => ownKeys(listData?.map(keyOf) ?? []), [listData, keyOf]);
  const isToCome = !listData && (list.refreshing === true || !list.error);
  const listRef = useRef<FlashListRef<Item>>(null);
  const { onScroll, ...kept } = useRestoredScrollOffset(listRef);
  const [isFarIn, followScroll] = useBackToTop();
  const follow = (event: NativeSyntheticEvent<NativeScrollEvent>) => {
    onScroll(event);
    followScroll(event);
    onMoved?.(event.nativeEvent.contentOffset.y);
  };
  return (
    <View style={{ flex: 1 }}>
      <NotesSeen keys={keys}>
        {(notes) => (
          <PagedList
            list={list}
            listRef={listRef}
            header={header}
            none={none ?? st(kind.none)}
            keyExtractor={(_item, index) => keys[index] ?? ''}
            renderItem={({ item, index }) => <Row item={item} before={listData?.[index - 1]} />}
            // Ranks change their order by themselves, and nobody wants to travel along with a row.
            maintainVisibleContentPosition={{ disabled: true }}
            onScroll={follow}
            {...kept}
            {...notes}
            {...(isToCome && { ListEmptyComponent: <SkeletonRows rowHeight={rowHeight} /> })}
          />
        )}
      </NotesSeen>
      {isFarIn && <BackToTopButton listRef={listRef} />}
    </View>
  );
};
