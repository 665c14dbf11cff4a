/*
 * Lets the user switch between rankings, of which one is mounted at a time. The page owns both the
 * selected tab and the chosen filters of each tab, and passes the latter to the list as `chosen`;
 * the list reports a new selection through `onChoose`. That is why a tab gets its filters back
 * after the user has looked at another one. The route parameters can also select a tab, once for
 * each new parameters object.
 */
import { useRoute } from '@react-navigation/native';
import Star from 'lucide-react-native/icons/star';
import { useState } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { MarketPageTabName } from '@/onchain/routes';
import type { SelectedFilters } from '@/onchain/screens/lists/listFilters';
import { WithWalletSearch } from '@/onchain/screens/search/WithWalletSearch';
import { marketRanks } from './marketRanks';

/** In the order of display. `marketRanks` has their titles and contents. */
const tabs: readonly MarketPageTabName[] = [
  'hotTrendRecommend',
  'increaseTrendRecommend',
  'decreaseTrendRecommend',
  'smartBuys',
  'topWallets',
];
/**
 * Stands for a tab whose filters haven't been touched, which then uses the default of each filter.
 */
const noFilters: SelectedFilters = {};

/** Rankings of tokens and traders. */
export default function WalletMarketPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { params } = useRoute();
  const [selectedTab, setSelectedTab] = useState<MarketPageTabName>('hotTrendRecommend');
  // Navigating to this page again applies the tab of the new parameters.
  const [appliedParams, setAppliedParams] = useState<typeof params>();
  // The state is set during rendering, so React renders again before it shows the old tab.
  // Remembering the applied object ends the loop, and also lets the user leave the requested tab:
  // the same parameters don't select it a second time.
  if (params !== appliedParams) {
    setAppliedParams(params);
    // Searching `tabs` means that a missing or unknown `naviTab` finds nothing and leaves the
    // selection as it is.
    const requestedTab = tabs.find((tab) => params && 'naviTab' in params && params.naviTab === tab);
    if (requestedTab) setSelectedTab(requestedTab);
  }
  // A new selection replaces all filters of its own tab and keeps those of the others.
  const [filtersByTab, setFiltersByTab] = useState<Partial<Record<MarketPageTabName, SelectedFilters>>>({});
  // The list components are created once, when their module loads, so choosing a filter updates
  // the mounted list instead of replacing it.
  const { List } = marketRanks[selectedTab];
  return (
    <WithWalletSearch>
      <View style={style.bar}>
        <SliderTopBar
          items={tabs.map((key) => ({ title: st(marketRanks[key].title) }))}
          index={tabs.indexOf(selectedTab)}
          onSelected={(index) => setSelectedTab(tabs[index] ?? selectedTab)}
          style={style.tabs}
        />
        <TouchableOpacity
          aria-label={st('onchain_followed_tokens')}
          onPress={() => navigate('WalletFollowedTokenPage')}
          style={style.star}
        >
          <Star size={20} color={accent} />
        </TouchableOpacity>
      </View>
      <List
        key={selectedTab}
        chosen={filtersByTab[selectedTab] ?? noFilters}
        onChoose={(next) => setFiltersByTab({ ...filtersByTab, [selectedTab]: next })}
      />
    </WithWalletSearch>
  );
}

const styles = createStyles(() => ({
  bar: { flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 4, paddingTop: 4 },
  tabs: { flex: 1 },
  star: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
