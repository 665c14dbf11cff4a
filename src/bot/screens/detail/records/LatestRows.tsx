import { createContext, type ReactNode } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import type { Paged } from '@/component/list/usePagedList';
import { LinkRow } from '@/component/row/LinkRow';

export interface PartOfPage {
  /** How many are shown. */
  count: number;
  /** Leads to all of them. */
  onAll: () => void;
  /** Said where there are none. */
  none?: string;
}

/** Set where lists stand among others on one page: each is short there. */
export const PartOfPageContext = createContext<PartOfPage | undefined>(undefined);

interface Props<Row> extends PartOfPage {
  pages: Paged<Row>;
  children: (row: Row) => ReactNode;
}

/** The latest few of a list, and the way to the others where there are any. */
export const LatestRows = <Row,>({ pages, count, onAll, none, children }: Props<Row>) => {
  const st = useStr();
  const { listData, error, hasMore } = pages;
  if (!listData && !error) return <SkeletonRows count={count} hasIcons={false} />;
  return (
    <>
      <PagedRows
        isPart
        pages={{ ...pages, listData: listData?.slice(0, count), hasMore: false }}
        none={none ?? st('future_no_data')}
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
