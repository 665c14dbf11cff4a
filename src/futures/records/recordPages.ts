import type { Fields } from '@/network/request/requests';

/** What a list of records is asked for. */
export interface Wanted {
  /** Sent with every page; where a page begins, the list knows better. */
  filterParams?: Fields;
  limit?: number;
  active?: boolean;
}

export const sizeOf = ({ filterParams, limit = 10 }: Wanted) => Number(filterParams?.limit ?? limit);
