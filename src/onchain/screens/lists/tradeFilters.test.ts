/*
 * Checks how selected filters turn into a trade request, by comparing the key of the request that
 * `tagsIn` and `tradeFilterIn` produce. No request is awaited.
 */
import { expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { WalletAccountService } from '@/onchain/requests';
import type { SelectedFilters } from './listFilters';
import { tagsIn, tradeFilterIn } from './tradeFilters';

/**
 * The order matters, as the tags are compared as one string.
 */
const allTags = 'tag=kol&tag=vc&tag=smart_degen';

// Options left at "all" must be absent from the filter, not sent as "all".
test.each<[SelectedFilters, tags: string, filter: object]>([
  [{}, allTags, {}],
  [{ listType: 'kol', side: 'all', cost: 'all' }, 'tag=kol&tag=vc', {}],
  [{ listType: 'smartMoney', side: 'sell', cost: '5000' }, 'tag=smart_degen', { side: 'sell', cost: '5000' }],
  // Unknown options count as the default ones.
  [{ listType: 'nobody', side: 'steal', cost: '1' }, allTags, {}],
])('converts the filters %o into a request', (chosen, tags, filter) => {
  setDependenciesForTests('http://localhost');
  const { key } = WalletAccountService.getDegenFeedList(tagsIn(chosen), tradeFilterIn(chosen));
  expect(key).toEqual(['onchain', `smartmoney_trades?${tags}`, { limit: 20, ...filter }]);
});
