import { createSearchHistory } from '@/base/store/searchHistory';

const maxSearches = 8;

/** Recent searches of each page with a search field. */
export const searchHistories = {
  withdraw: createSearchHistory('KEY_TRELM_WITHDRAW_SEARCH_HISTORY', maxSearches),
  management: createSearchHistory('KEY_TRELM_MANAGEMENT_SEARCH_HISTORY', maxSearches),
  discover: createSearchHistory('KEY_TRELM_DISCOVER_SEARCH_HISTORY', maxSearches),
};
