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

const tabs: readonly MarketPageTabName[] = [
  'hotTrendRecommend',
  'increaseTrendRecommend',
  'decreaseTrendRecommend',
  'smartBuys',
  'topWallets',
];
const nothing: SelectedFilters = {};

/** Rankings of tokens and traders. */
export default function WalletMarketPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { params } = useRoute();
  const [shown, setShown] = useState<MarketPageTabName>('hotTrendRecommend');
  // Navigating to this page again applies the tab of the new parameters.
  const [asked, setAsked] = useState<typeof params>();
  if (params !== asked) {
    setAsked(params);
    const wanted = tabs.find((tab) => params && 'naviTab' in params && params.naviTab === tab);
    if (wanted) setShown(wanted);
  }
  const [chosen, setChosen] = useState<Partial<Record<MarketPageTabName, SelectedFilters>>>({});
  const { List } = marketRanks[shown];
  return (
    <WithWalletSearch>
      <View style={style.bar}>
        <SliderTopBar
          items={tabs.map((key) => ({ title: st(marketRanks[key].title) }))}
          index={tabs.indexOf(shown)}
          onSelected={(index) => setShown(tabs[index] ?? shown)}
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
        key={shown}
        chosen={chosen[shown] ?? nothing}
        onChoose={(next) => setChosen({ ...chosen, [shown]: next })}
      />
    </WithWalletSearch>
  );
}

const styles = createStyles(() => ({
  bar: { flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 4, paddingTop: 4 },
  tabs: { flex: 1 },
  star: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
