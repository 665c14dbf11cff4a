import type { EarnRecordPage } from '@/earn/records/earnRecord';
import type { ListPage } from '@/network/query/ListPage';

/** Number of the next page. If the total is unknown, a full page has a next one. */
export const pageAfter = (
  { records, pagination: { cur_page, total_rows } }: EarnRecordPage<unknown>,
  pageSize: number,
): number | undefined => {
  const hasMore = Number.isNaN(total_rows) ? records.length >= pageSize : cur_page * pageSize < total_rows;
  return hasMore ? cur_page + 1 : undefined;
};

/** Converts a page for `usePagedList`. */
export const toListPage =
  (pageSize: number) =>
  <Row>(page: EarnRecordPage<Row>): ListPage<Row, number> => ({
    rows: page.records,
    next: pageAfter(page, pageSize),
  });
