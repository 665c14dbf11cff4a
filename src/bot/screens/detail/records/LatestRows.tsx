import { createContext, type ReactNode } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import type { PagedListState } from '@/component/list/usePagedList';
import { LinkRow } from '@/component/row/LinkRow';

export interface LatestRowsOptions {
  /** Number of rows to show. */
  count: number;
  /** Opens the complete list. */
  onAll: () => void;
  /** Text for an empty list. */
  emptyState?: string;
}

/** Provided by pages that show several lists: a `RecordList` then shows only its latest rows. */
export const LatestRowsContext = createContext<LatestRowsOptions | undefined>(undefined);

interface Props<Row> extends LatestRowsOptions {
  pages: PagedListState<Row>;
  children: (row: Row) => ReactNode;
}

/** Latest rows of a list, with a link to the complete list if there are more. */
export const LatestRows = <Row,>({ pages, count, onAll, emptyState, children }: Props<Row>) => {
  const st = useStr();
  const { listData, error, hasMore } = pages;
  if (!listData && !error) return <SkeletonRows count={count} hasIcons={false} />;
  return (
    <>
      <PagedRows
        isSection
        // Without `hasMore`, the list loads no further pages.
        pages={{ ...pages, listData: listData?.slice(0, count), hasMore: false }}
        emptyState={emptyState ?? st('future_no_data')}
      >
        {children}
      </PagedRows>
      {listData && (hasMore || listData.length > count) && (
        <View style={{ paddingHorizontal: 16 }}>
          <LinkRow text={st('bot_records_all')} onPress={onAll} />
        </View>
      )}
    </>
  );
};
