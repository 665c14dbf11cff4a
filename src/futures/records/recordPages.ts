import type { Fields } from '@/network/request/requests';

/** Options of a list of records. */
export interface RecordsFilter {
  /** Sent with every page. The list adds the page's start itself. */
  filterParams?: Fields;
  limit?: number;
  active?: boolean;
}

export const pageSizeOf = ({ filterParams, limit = 10 }: RecordsFilter) =>
  Number(filterParams?.limit ?? limit);
