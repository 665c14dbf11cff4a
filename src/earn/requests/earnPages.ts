import type { ListPage } from '@/component/list/usePagedList';
import type { EarnPage } from '../terms';

/** The number of the page behind one, if there is one. */
export const pageAfter = ({ pagination }: EarnPage<unknown>, pageSize: number): number | undefined =>
  pagination.cur_page * pageSize < pagination.total_rows ? pagination.cur_page + 1 : undefined;

/** Such a page as lists take it. */
export const toListPage =
  (pageSize: number) =>
  <Row>(page: EarnPage<Row>): ListPage<Row, number> => ({
    rows: page.records,
    next: pageAfter(page, pageSize),
  });
