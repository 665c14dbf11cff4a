import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import type { DrawingName } from '@/component/drawing/Drawing';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { ListEnd } from './ListEnd';
import { SkeletonRows } from './SkeletonRows';
import { StableRows } from './StableRows';
import { StaleNotice } from './StaleNotice';
import { type LoadedList, useAutoLoadMore } from './useAutoLoadMore';
import { useLoadMoreNearEnd } from './useLoadMoreNearEnd';
import { VisibleRows } from './VisibleRows';

/** A list that is loaded at once. */
interface UnpagedList<Row> {
  /** Undefined while loading. */
  rows?: readonly Row[];
  /** The query of the rows. */
  list: { error: unknown; refetch: () => unknown };
}

interface DisplayProps<Row> {
  /** Text for an empty list. */
  emptyState: string;
  drawing?: DrawingName;
  /** One of several lists on a page. Shows a text instead of an illustration if empty. */
  isSection?: boolean;
  /** Only renders rows near the screen, and loads more while scrolling. */
  isLong?: boolean;
  /** Shows the end of the list even after a single page. */
  showsListEnd?: boolean;
  /** Returns a row with a `key`, by which `StableRows` keeps it in place. */
  children: (row: Row) => ReactNode;
}

type Props<Row> = DisplayProps<Row> & (UnpagedList<Row> | { pages: LoadedList<Row> });

const largePadding = { paddingVertical: 32 };
const smallPadding = { paddingVertical: 12 };
const noticeMargin = { marginVertical: 8 };

const listOf = <Row,>(props: Props<Row>): LoadedList<Row> => {
  if ('pages' in props) return props.pages;
  const { rows, list } = props;
  return { listData: rows, error: list.error, refreshing: false, refresh: async () => list.refetch() };
};

/** A list within a scrolling page, with a button for more rows. Lists without paging pass `rows`, and their query as `list`. */
export const PagedRows = <Row,>(props: Props<Row>) => {
  const { emptyState, drawing, isSection = false, isLong = false, showsListEnd = false, children } = props;
  const st = useStr();
  const list = listOf(props);
  // While a filter hides all loaded rows, further pages load automatically. After some pages, the user continues with the button.
  const [isLoadingAutomatically, continueLoading] = useAutoLoadMore(list);
  const loadMoreNearEnd = useLoadMoreNearEnd(list);
  const { listData: rows, error, hasMore, hasNextPageFailed, loading, refresh, loadMore } = list;
  const isFailed = Boolean(error) && !loading;
  // Either the next page has failed to load, or the rows have failed to reload, so that the shown ones are stale.
  const isNextPageMissing = isFailed && hasNextPageFailed;
  const isStale = isFailed && !hasNextPageFailed;
  const emptyProps = isSection ? { showImage: false, style: smallPadding } : { style: largePadding };
  // The end of a single page needs no message.
  const isEndShown = showsListEnd || (!isSection && (list.pageCount ?? 0) > 1);
  const isLoadingFurtherPage = isLoadingAutomatically || (hasMore && loading);
  // An empty list isn't final after an error, nor while a further page is loading, which could have rows.
  const isEmptyFinal = !error && !isLoadingFurtherPage;
  const hasResult = rows !== undefined && (rows.length > 0 || isEmptyFinal);
  if (!hasResult && isFailed) return <InlineRetry error={error} onRetry={refresh} {...emptyProps} />;
  if (!hasResult)
    return isSection ? (
      <LoadingView size={24} style={emptyProps.style} />
    ) : (
      <SkeletonRows isInset hasIcons={false} count={3} />
    );
  return (
    <>
      {isStale && rows.length > 0 && (
        <View style={noticeMargin}>
          <StaleNotice withoutMargins text={st('list_stale')} error={error} onRetry={refresh} />
        </View>
      )}
      {isLong && rows.length > 0 ? (
        <VisibleRows rows={rows} onEndNear={() => !isFailed && loadMoreNearEnd()}>
          {children}
        </VisibleRows>
      ) : (
        <StableRows>
          {rows.map(children)}
          {/* Pages that aren't loaded yet can have visible rows. */}
          {!rows.length && !hasMore && <EmptyComponent drawing={drawing} text={emptyState} {...emptyProps} />}
        </StableRows>
      )}
      {isNextPageMissing && loadMore && (
        <View style={noticeMargin}>
          <StaleNotice withoutMargins error={error} onRetry={loadMore} />
        </View>
      )}
      {hasMore && !isNextPageMissing && (
        <VButton
          text={st('list_more')}
          loading={loading}
          onPress={rows.length ? loadMore : continueLoading}
          style={{ marginTop: 12 }}
        />
      )}
      {isEndShown && rows.length > 0 && !hasMore && !isFailed && <ListEnd />}
    </>
  );
};
