import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { isValidElement, type ReactElement, type Ref, useEffect, useEffectEvent, useRef } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useRetry } from '@/component/hooks/useRetry';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { errorReason } from '@/component/loading/errorReason';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';
import { ListCell } from '@/component/row/ListCell';
import { ListEnd } from './ListEnd';
import { pullToRefresh } from './RefreshControl';
import { RefreshState } from './RefreshState';
import { SkeletonRows } from './SkeletonRows';

interface Props<Item> extends Omit<FlashListProps<Item>, 'onEndReached' | 'onRefresh' | 'refreshing'> {
  refreshState: RefreshState;
  /** Shown with the error state. */
  error?: unknown;
  /** Hides the indicator above existing rows while they are reloaded automatically. Reloads by the user always show it. */
  hidesAutomaticRefresh?: boolean;
  /** Reloads the first page. */
  onHeaderRefresh?: () => unknown;
  /** Loads the next page. */
  onFooterRefresh?: () => void;
  listRef?: Ref<FlashListRef<Item>>;
  /** Scrolls with the list, above everything else including the refresh button in browsers. */
  top?: ReactElement;
}

interface FooterProps {
  state: RefreshState;
  error?: unknown;
  onRetry?: () => void;
}

const Footer = ({ state, error, onRetry }: FooterProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const reason = errorReason(error, st);
  if (state === RefreshState.FooterRefreshing)
    return (
      <View style={style.footer}>
        <LottieLoadingView size={16} />
        <Text style={style.tip}>{st('list_loading_more')}</Text>
      </View>
    );
  if (state === RefreshState.Failure)
    return (
      <TouchableOpacity onPress={onRetry} style={[style.footer, style.failed]}>
        <Text style={[style.tip, style.failure]}>{st('list_load_failed')}</Text>
        {Boolean(reason) && <Text style={style.tip}>{reason}</Text>}
      </TouchableOpacity>
    );
  return state === RefreshState.NoMoreData && <ListEnd />;
};

const noRows: readonly never[] = [];

const loadingStates: ReadonlySet<RefreshState> = new Set([
  RefreshState.HeaderRefreshing,
  RefreshState.FooterRefreshing,
]);

/** A list with paging. The caller loads the data and sets `refreshState`. For results of `usePagedList`, use `PagedList`. */
export const RefreshFlatList = <Item,>(props: Props<Item>): ReactElement => {
  const { refreshState, error, onHeaderRefresh, onFooterRefresh, listRef, ...others } = props;
  const { data, top, ListHeaderComponent, hidesAutomaticRefresh = false, ...list } = others;
  const style = useStyle(styles);
  const st = useStr();
  const isEmpty = !data?.length;
  const isRefreshing = refreshState === RefreshState.HeaderRefreshing;
  const isFailed = refreshState === RefreshState.Failure;
  // Without rows, a skeleton or an error with a retry button fills the list, so the refresh indicator and button are hidden.
  const isSkeletonOrError = isEmpty && (isRefreshing || isFailed);
  // The user has reached the end of the list while a page was loading. The list doesn't call `onEndReached` again, so the next page
  // is loaded here, as soon as the state is `Idle`.
  const isNextPagePending = useRef(false);
  const loadNext = useEffectEvent(() => onFooterRefresh?.());
  useEffect(() => {
    if (refreshState !== RefreshState.Idle || !isNextPagePending.current) return;
    isNextPagePending.current = false;
    loadNext();
  }, [refreshState]);
  const [isUserRefreshing, refresh] = useRetry(onHeaderRefresh);
  const { refreshControl, refreshButton } = pullToRefresh({
    isRefreshing: !isSkeletonOrError && (isUserRefreshing || (isRefreshing && !hidesAutomaticRefresh)),
    onRefresh: () => void refresh(),
  });
  /** Shown if the list has no rows. Callers use either of the last two states for a list that is empty after loading. */
  const emptyViews: Partial<Record<RefreshState, ReactElement>> = {
    [RefreshState.HeaderRefreshing]: <SkeletonRows hasIcons={false} />,
    [RefreshState.Failure]: <InlineRetry error={error} onRetry={refresh} style={style.empty} />,
    [RefreshState.NoMoreData]: <EmptyComponent text={st('future_no_data')} style={style.empty} />,
    [RefreshState.EmptyData]: <EmptyComponent text={st('future_no_data')} style={style.empty} />,
  };
  return (
    <FlashList
      ref={listRef}
      // Never `undefined`: the library looks up rows by index with a delay, and would fail once the data is gone.
      data={data ?? noRows}
      CellRendererComponent={ListCell}
      refreshControl={onHeaderRefresh && refreshControl}
      ListHeaderComponent={
        <>
          {top}
          {onHeaderRefresh && !isSkeletonOrError && refreshButton}
          {isValidElement(ListHeaderComponent)
            ? ListHeaderComponent
            : ListHeaderComponent && <ListHeaderComponent />}
        </>
      }
      ListEmptyComponent={emptyViews[refreshState]}
      ListFooterComponent={
        isEmpty ? undefined : (
          // Lists without pages reload their rows.
          <Footer state={refreshState} error={error} onRetry={onFooterRefresh ?? (() => void refresh())} />
        )
      }
      onEndReachedThreshold={0.3}
      onEndReached={() => {
        if (isEmpty) return;
        if (refreshState === RefreshState.Idle) onFooterRefresh?.();
        else isNextPagePending.current = loadingStates.has(refreshState);
      }}
      {...list}
    />
  );
};

const styles = createStyles((t) => ({
  footer: {
    width: '100%',
    minHeight: 50,
    padding: 10,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  failed: { flexDirection: 'column', gap: 4 },
  tip: { fontSize: 12, color: t.secondary, textAlign: 'center' },
  failure: { color: t.accent },
  empty: { paddingVertical: 64 },
}));
