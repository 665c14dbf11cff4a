/*
 * Combines the wallet's summary, actions, links and tabs into one header and passes it to the list
 * of the selected tab. The selection is local state, which is changed by a tap on a tab or by the
 * route parameter `naviTab`.
 */
import { useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PageTabs } from '@/component/tabs/PageTabs';
import type { WalletMainTabRouterName } from '@/onchain/routes';
import { PhoneKeyBanner } from './PhoneKeyBanner';
import { WalletAccountAsset } from './WalletAccountAsset';
import { WalletAccountOperationView } from './WalletAccountOperationView';
import { WalletCoinListPage } from './WalletCoinListPage';
import { WalletHistoryListPage } from './WalletHistoryListPage';
import { WalletTiles } from './WalletTiles';

const isTab = (name: unknown): name is WalletMainTabRouterName => name === 'COIN_LIST' || name === 'HISTORY';

/** Tokens and transactions of the user's wallet. */
export default function WalletAccountPage() {
  const st = useStr();
  const { params } = useRoute();
  const [selectedTab, setSelectedTab] = useState<WalletMainTabRouterName>('COIN_LIST');
  // Navigating to this page again applies the tab of the new parameters.
  const [appliedParams, setAppliedParams] = useState<typeof params>();
  // Setting state while rendering makes React repeat the render before it shows anything, and
  // storing `params` first ends the repetition. They are compared by reference, so parameters that
  // were already applied don't undo a later tap.
  if (params !== appliedParams) {
    setAppliedParams(params);
    const tab = params && 'naviTab' in params ? params.naviTab : undefined;
    if (isTab(tab)) setSelectedTab(tab);
  }
  const header = (
    <View>
      <WalletAccountAsset />
      <WalletAccountOperationView />
      <WalletTiles />
      <PhoneKeyBanner />
      <PageTabs
        tabs={[
          { key: 'COIN_LIST', title: st('onchain_tokens') },
          { key: 'HISTORY', title: st('word_history') },
        ]}
        shown={selectedTab}
        onShow={setSelectedTab}
      />
    </View>
  );
  // The two lists are different components, so switching tabs also mounts the header anew and
  // resets state held inside it.
  const List = selectedTab === 'COIN_LIST' ? WalletCoinListPage : WalletHistoryListPage;
  return <List key={selectedTab} header={header} />;
}
