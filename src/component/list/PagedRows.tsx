import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { VButton } from '../button/VButton';
import { EmptyComponent } from '../view/EmptyComponent';
import { LoadingView } from '../view/LoadingView';

interface Props<Row> {
  /** Nothing until there is an answer. */
  rows?: readonly Row[];
  /** The question that brings them, all at once or page by page. */
  list: {
    error: unknown;
    refetch: () => unknown;
    hasNextPage?: boolean;
    isFetchingNextPage?: boolean;
    fetchNextPage?: () => unknown;
  };
  /** Said where there are no rows. */
  none: string;
  children: (row: Row) => ReactNode;
}

const place = { paddingVertical: 32 };

/** A list that scrolls with the page around it. A button brings further rows. */
export const PagedRows = <Row,>({ rows, list, none, children }: Props<Row>) => {
  const st = useStr();
  if (!rows)
    return list.error ? (
      <EmptyComponent
        text={st('list_load_failed_empty')}
        buttonText={st('common_try_again')}
        onPress={() => void list.refetch()}
        style={place}
      />
    ) : (
      <LoadingView size={24} style={place} />
    );
  return (
    <>
      {rows.length ? rows.map(children) : <EmptyComponent text={none} style={place} />}
      {list.hasNextPage && (
        <VButton
          text={st('list_more')}
          loading={list.isFetchingNextPage}
          onPress={() => void list.fetchNextPage?.()}
          style={{ marginTop: 12 }}
        />
      )}
    </>
  );
};
