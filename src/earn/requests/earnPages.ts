import type { ListPage } from '@/component/list/usePagedList';
import type { EarnPage } from '@/earn/terms';

/** The number of the page behind one, if there is one. Where nobody tells how many rows there are, a full page has one. */
export const pageAfter = (
  { records, pagination: { cur_page, total_rows } }: EarnPage<unknown>,
  pageSize: number,
): number | undefined => {
  const hasMore = Number.isNaN(total_rows) ? records.length >= pageSize : cur_page * pageSize < total_rows;
  return hasMore ? cur_page + 1 : undefined;
};

/** Such a page as lists take it. */
export const toListPage =
  (pageSize: number) =>
  <Row>(page: EarnPage<Row>): ListPage<Row, number> => ({
    rows: page.records,
    next: pageAfter(page, pageSize),
  });
