import type { Observable } from 'rxjs';
import { usePages } from '@/network/query/useQuery';
import type { EarnPage } from '../terms';

/** The number of the page behind one, if there is one. */
export const pageAfter = ({ pagination }: EarnPage<unknown>, pageSize: number): number | undefined =>
  pagination.cur_page * pageSize < pagination.total_rows ? pagination.cur_page + 1 : undefined;

interface EarnList<Row> {
  key: readonly unknown[];
  ask: (page: number) => Observable<EarnPage<Row>>;
  pageSize: number;
  enabled?: boolean;
}

/** A list of the staking service, which grows page by page; no rows until the first is there. */
export const useEarnPages = <Row>({ key, ask, pageSize, enabled }: EarnList<Row>) => {
  const list = usePages<EarnPage<Row>, number>({
    key,
    ask,
    firstMark: 1,
    nextMark: (last) => pageAfter(last, pageSize),
    enabled,
  });
  return { rows: list.data?.flatMap(({ records }) => records), list };
};
