import { type ReactNode, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import type { DrawingName } from '@/component/drawing/Drawing';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LoadingView } from '@/component/loading/LoadingView';
import { TryAgain } from '@/component/loading/TryAgain';
import { ListEnd } from './ListEnd';
import { RowsInSight } from './RowsInSight';
import { SkeletonRows } from './SkeletonRows';
import { StableRows } from './StableRows';
import { StaleNotice } from './StaleNotice';
import { type ShownList, useLookOn } from './useLookOn';

/** A question that brings them all at once. */
interface Whole<Row> {
  /** Nothing until there is an answer. */
  rows?: readonly Row[];
  list: { error: unknown; refetch: () => unknown };
}

interface Look<Row> {
  /** Said where there are no rows. */
  none: string;
  drawing?: DrawingName;
  /** One list of several on its page: without rows it is a quiet line, not a picture. */
  isPart?: boolean;
  /** Goes far back: only the rows near the screen are drawn, and further ones come while the user scrolls. */
  isLong?: boolean;
  /** Says where it ends, also after a single page. */
  tellsEnd?: boolean;
  children: (row: Row) => ReactNode;
}

type Props<Row> = Look<Row> & (Whole<Row> | { pages: ShownList<Row> });

const place = { paddingVertical: 32 };
const line = { paddingVertical: 12 };

const listOf = <Row,>(props: Props<Row>): ShownList<Row> => {
  if ('pages' in props) return props.pages;
  const { rows, list } = props;
  return { listData: rows, error: list.error, refreshing: false, refresh: async () => list.refetch() };
};

/** So many pages in a row may bring none of the rows that are shown, until the user asks for more. */
const mostInVain = 5;

/** Reads on, but not without end through rows that are filtered out. */
const useReadOn = <Row,>({ listData, pageCount = 0, loadMore }: ShownList<Row>) => {
  const count = listData?.length ?? 0;
  const [grown, setGrown] = useState({ count, pageCount });
  if (grown.count !== count || pageCount < grown.pageCount) setGrown({ count, pageCount });
  return () => {
    if (pageCount < grown.pageCount + mostInVain) loadMore?.();
  };
};

/** A list that scrolls with the page around it. A button brings further rows. */
export const PagedRows = <Row,>(props: Props<Row>) => {
  const { none, drawing, isPart = false, isLong = false, tellsEnd = false, children } = props;
  const st = useStr();
  const list = listOf(props);
  const [isLooking, lookFurther] = useLookOn(list);
  const readOn = useReadOn(list);
  const { listData: rows, error, hasMore, hasMoreFailed, loading, refresh, loadMore } = list;
  const isFailed = Boolean(error) && !loading;
  const look = isPart ? { showImage: false, style: line } : { style: place };
  // A single page is seen to its end anyway.
  const isEndTold = tellsEnd || (!isPart && (list.pageCount ?? 0) > 1);
  const isKnown = rows !== undefined && (rows.length > 0 || !(isLooking || (hasMore && (error || loading))));
  if (!isKnown && isFailed) return <TryAgain error={error} onRetry={refresh} {...look} />;
  if (!isKnown)
    return isPart ? (
      <LoadingView size={24} style={look.style} />
    ) : (
      <SkeletonRows isInset hasIcons={false} count={3} />
    );
  return (
    <>
      {isFailed && !hasMoreFailed && rows.length > 0 && 'pages' in props && (
        <StaleNotice error={error} onRetry={refresh} />
      )}
      {isLong && rows.length > 0 ? (
        <RowsInSight rows={rows} onEndNear={() => !isFailed && readOn()}>
          {children}
        </RowsInSight>
      ) : (
        <StableRows>
          {rows.length ? rows.map(children) : <EmptyComponent drawing={drawing} text={none} {...look} />}
        </StableRows>
      )}
      {isFailed && hasMoreFailed && loadMore && <StaleNotice error={error} onRetry={loadMore} />}
      {hasMore && !(isFailed && hasMoreFailed) && (
        <VButton
          text={st('list_more')}
          loading={loading}
          onPress={rows.length ? loadMore : lookFurther}
          style={{ marginTop: 12 }}
        />
      )}
      {isEndTold && rows.length > 0 && !hasMore && !isFailed && <ListEnd />}
    </>
  );
};
