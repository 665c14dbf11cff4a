/*
 * Creates a separate store of kept words for each search page, all with the same limit.
 */
import { createKeptWords } from '@/base/store/keptWords';

const most = 8;

export const keptWords = {
  withdraw: createKeptWords('KEY_TRELM_WITHDRAW_SEARCH_HISTORY', most),
  management: createKeptWords('KEY_TRELM_MANAGEMENT_SEARCH_HISTORY', most),
  discover: createKeptWords('KEY_TRELM_DISCOVER_SEARCH_HISTORY', most),
};
