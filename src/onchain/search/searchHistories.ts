import { createSearchHistory } from '@/base/store/searchHistory';

const most = 8;

export const searchHistories = {
  withdraw: createSearchHistory('KEY_TRELM_WITHDRAW_SEARCH_HISTORY', most),
  management: createSearchHistory('KEY_TRELM_MANAGEMENT_SEARCH_HISTORY', most),
  discover: createSearchHistory('KEY_TRELM_DISCOVER_SEARCH_HISTORY', most),
};
