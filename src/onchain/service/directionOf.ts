import { SortMethod } from '@/market/selection/sorting';

/** Sorting direction as a parameter of the server. */
export const directionOf = (method: SortMethod | undefined) => (method === SortMethod.asc ? 'asc' : 'desc');
