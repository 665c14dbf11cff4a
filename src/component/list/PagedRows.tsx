import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { VButton } from '../button/VButton';
import type { DrawingName } from '../view/Drawing';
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
  drawing?: DrawingName;
  /** One list of several on its page: without rows it is a quiet line, not a picture. */
  isPart?: boolean;
  children: (row: Row) => ReactNode;
}

const place = { paddingVertical: 32 };
const line = { paddingVertical: 12 };

/** A list that scrolls with the page around it. A button brings further rows. */
export const PagedRows = <Row,>({ rows, list, none, drawing, isPart = false, children }: Props<Row>) => {
  const st = useStr();
  const look = isPart ? { showImage: false, style: line } : { style: place };
  if (!rows)
    return list.error ? (
      <EmptyComponent
        text={st('list_load_failed_empty')}
        buttonText={st('common_try_again')}
        onPress={() => void list.refetch()}
        {...look}
      />
    ) : (
      <LoadingView size={24} style={look.style} />
    );
  return (
    <>
      {rows.length ? rows.map(children) : <EmptyComponent drawing={drawing} text={none} {...look} />}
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
