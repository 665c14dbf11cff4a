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

/** What could not be loaded. Undefined also during a retry. If the rows could not be reloaded, the shown ones are stale. */
const failedPartOf = ({ error, loading, hasNextPageFailed }: LoadedList<unknown>) => {
  if (!error || loading) return undefined;
  return hasNextPageFailed ? 'nextPage' : 'rows';
};

interface FooterProps {
  list: LoadedList<unknown>;
  /** Called for more pages if a filter hides all rows so far. */
  continueLoading: () => void;
  showsListEnd: boolean;
}

/** Shown below the rows: an error, a button for more rows, or the end of the list. */
const Footer = ({ list, continueLoading, showsListEnd }: FooterProps) => {
  const st = useStr();
  const { listData, error, hasMore, loading, loadMore } = list;
  const hasRows = Boolean(listData?.length);
  const failedPart = failedPartOf(list);
  if (failedPart === 'nextPage')
    return (
      loadMore && (
        <View style={noticeMargin}>
          <StaleNotice withoutMargins error={error} onRetry={loadMore} />
        </View>
      )
    );
  if (hasMore)
    return (
      <VButton
        text={st('list_more')}
        loading={loading}
        onPress={hasRows ? loadMore : continueLoading}
        style={{ marginTop: 12 }}
      />
    );
  return showsListEnd && hasRows && !failedPart && <ListEnd />;
};

/** A list within a scrolling page, with a button for more rows. Lists without paging pass `rows`, and their query as `list`. */
export const PagedRows = <Row,>(props: Props<Row>) => {
  const { emptyState, drawing, isSection = false, isLong = false, showsListEnd = false, children } = props;
  const st = useStr();
  const list = listOf(props);
  // While a filter hides all loaded rows, further pages load automatically. After some pages, the user continues with the button.
  const [isLoadingAutomatically, continueLoading] = useAutoLoadMore(list);
  const loadMoreNearEnd = useLoadMoreNearEnd(list);
  const { listData: rows, error, hasMore, loading, refresh } = list;
  const hasRows = Boolean(rows?.length);
  const failedPart = failedPartOf(list);
  const emptyProps = isSection ? { showImage: false, style: smallPadding } : { style: largePadding };
  if (!hasRows && failedPart) return <InlineRetry error={error} onRetry={refresh} {...emptyProps} />;

  // A further page, or a retry after an error, can have rows.
  const canRowsFollow = isLoadingAutomatically || (hasMore && loading) || Boolean(error);
  if (!rows || (!hasRows && canRowsFollow))
    return isSection ? (
      <LoadingView size={24} style={emptyProps.style} />
    ) : (
      <SkeletonRows isInset hasIcons={false} count={3} />
    );

  // The end of a single page needs no message.
  const hasSeveralPages = (list.pageCount ?? 0) > 1;
  return (
    <>
      {hasRows && failedPart === 'rows' && (
        <View style={noticeMargin}>
          <StaleNotice withoutMargins text={st('list_stale')} error={error} onRetry={refresh} />
        </View>
      )}
      {isLong && hasRows ? (
        <VisibleRows rows={rows} onEndNear={() => !failedPart && loadMoreNearEnd()}>
          {children}
        </VisibleRows>
      ) : (
        <StableRows>
          {rows.map(children)}
          {/* Pages that aren't loaded yet can have visible rows. */}
          {!hasRows && !hasMore && <EmptyComponent drawing={drawing} text={emptyState} {...emptyProps} />}
        </StableRows>
      )}
      <Footer
        list={list}
        continueLoading={continueLoading}
        showsListEnd={showsListEnd || (!isSection && hasSeveralPages)}
      />
    </>
  );
};
