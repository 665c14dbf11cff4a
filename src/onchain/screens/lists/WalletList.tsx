import type { FlashListRef } from '@shopify/flash-list';
import { type ComponentProps, type ComponentType, type ReactElement, useMemo, useRef } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, View } from 'react-native';
import { BackToTopButton } from '@/component/button/BackToTopButton';
import { useBackToTop } from '@/component/button/useBackToTop';
import { PagedList } from '@/component/list/PagedList';
import { RowVisibility } from '@/component/list/rowVisibility';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import type { LoadedList } from '@/component/list/useAutoLoadMore';
import { useRestoredScrollOffset } from '@/component/list/useRestoredScrollOffset';

/** How a list displays its rows, such as tokens, traders or transactions. */
export interface ListKind<Item> {
  keyOf: (item: Item) => string;
  /** `previousItem`: the previous row, so that a row can show the date if it is the first one of its day. */
  Row: ComponentType<{ item: Item; previousItem?: Item }>;
  /** Height of the skeleton rows, 64 by default. Match the usual height, so that nothing moves when the rows appear. */
  rowHeight?: number;
}

interface Props<Item> {
  kind: ListKind<Item>;
  list: LoadedList<Item>;
  /** Shown above the rows, and scrolls with them. */
  header?: ReactElement;
  /** For an empty list, if the default text doesn't fit. */
  emptyState?: ComponentProps<typeof PagedList<Item>>['emptyState'];
  /** Called with the scroll offset. */
  onScrolled?: (offset: number) => void;
}

/** Makes keys unique by numbering empty and repeated ones. */
const toUniqueKeys = (keys: readonly string[]) => {
  const counts = new Map<string, number>();
  return keys.map((key) => {
    const count = counts.get(key) ?? 0;
    counts.set(key, count + 1);
    return key && !count ? key : `${key} ${count}`;
  });
};

/** List component for all lists of the on-chain wallet. Rows can pass their key to `useIsRowVisible`. */
export const WalletList = <Item,>({ kind, list, header, emptyState, onScrolled }: Props<Item>) => {
  const { Row, keyOf, rowHeight = 64 } = kind;
  const { listData } = list;
  const keys = useMemo(() => toUniqueKeys(listData?.map(keyOf) ?? []), [listData, keyOf]);
  const isLoading = !listData && (list.refreshing === true || !list.error);
  const listRef = useRef<FlashListRef<Item>>(null);
  const { onScroll, ...scrollProps } = useRestoredScrollOffset(listRef);
  const [isFarDown, followScroll] = useBackToTop();
  const follow = (event: NativeSyntheticEvent<NativeScrollEvent>) => {
    onScroll(event);
    followScroll(event);
    onScrolled?.(event.nativeEvent.contentOffset.y);
  };
  return (
    <View style={{ flex: 1 }}>
      <RowVisibility keys={keys}>
        {(visibilityProps) => (
          <PagedList
            list={list}
            listRef={listRef}
            header={header}
            emptyState={emptyState}
            keyExtractor={(_item, index) => keys[index] ?? ''}
            renderItem={({ item, index }) => <Row item={item} previousItem={listData?.[index - 1]} />}
            // Rankings change their order by themselves. The scroll position must not follow a row.
            maintainVisibleContentPosition={{ disabled: true }}
            onScroll={follow}
            {...scrollProps}
            {...visibilityProps}
            {...(isLoading && { ListEmptyComponent: <SkeletonRows rowHeight={rowHeight} /> })}
          />
        )}
      </RowVisibility>
      {isFarDown && <BackToTopButton listRef={listRef} />}
    </View>
  );
};
