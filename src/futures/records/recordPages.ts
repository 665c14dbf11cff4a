import type { Fields } from '@/network/request/requests';

/** Options of a list of records. */
export interface RecordsFilter {
  /** Sent with every page. The list adds the page's start itself. A `limit` in here has priority over the one below. */
  filterParams?: Fields;
  /** Records per page. Default: 10. */
  limit?: number;
  /** The list is visible. While false, it sends no requests. */
  active?: boolean;
}

export const pageSizeOf = ({ filterParams, limit = 10 }: RecordsFilter) =>
  Number(filterParams?.limit ?? limit);
