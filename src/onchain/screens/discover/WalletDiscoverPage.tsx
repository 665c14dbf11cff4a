/*
 * Switches between two lists below a pair of tabs, all within the wallet search. Just the selected
 * list is mounted, so switching tabs discards the other one's local state: the filters and chart
 * period of `WalletFollowListPage` start afresh when the user comes back.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { PageTabs } from '@/component/tabs/PageTabs';
import { WithWalletSearch } from '@/onchain/screens/search/WithWalletSearch';
import { DiscoverList } from './DiscoverList';
import WalletFollowListPage from './WalletFollowListPage';

/** Trades of successful wallets, or of the wallets that the user follows. */
export default function WalletDiscoverPage() {
  const st = useStr();
  const [selectedTab, setSelectedTab] = useState<'all' | 'followed'>('all');
  return (
    <WithWalletSearch>
      <PageTabs
        tabs={[
          { key: 'all', title: st('onchain_tab_discover') },
          { key: 'followed', title: st('onchain_following') },
        ]}
        shown={selectedTab}
        onShow={setSelectedTab}
      />
      {selectedTab === 'all' ? <DiscoverList /> : <WalletFollowListPage />}
    </WithWalletSearch>
  );
}
