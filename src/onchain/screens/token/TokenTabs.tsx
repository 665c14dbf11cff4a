/*
 * Draws the tab bar of a token's page and, beside it, controls that fit the selected tab: links to
 * the token's sites, or the filter for trades. The selection and the filters belong to the parent,
 * and the bar reports changes through callbacks.
 */
import ChartLine from 'lucide-react-native/icons/chart-line';
import Globe from 'lucide-react-native/icons/globe';
import Send from 'lucide-react-native/icons/send';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { XIcon } from '@/component/icon/siteMarks';
import { Commons } from '@/component/link/Commons';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { FilterButton, type FilterProps } from '@/onchain/screens/lists/FilterButton';
import { socialLinksOf, type SocialNetwork } from '@/onchain/token/tokenLinks';

/**
 * The order here is the order on screen, and the position is what SliderTopBar works with. "as
 * const" keeps the keys and titles as literal types.
 */
const tabs = [
  { key: 'coinInfoPage', title: 'onchain_token_about' },
  { key: 'coinActivityPage', title: 'trade_wallet_token_activity_tab' },
  { key: 'coinHoldersPage', title: 'trade_wallet_token_holders' },
] as const;
/**
 * Derived from the list, so a new tab extends this type, and the compiler then demands an entry
 * for it in the lists of WalletCoinDetailPage.
 */
export type TokenTab = (typeof tabs)[number]['key'];

/**
 * Needs an icon for each SocialNetwork, since NetworkIcon looks them up without a fallback.
 */
const icons = { x: XIcon, telegram: Send, website: Globe, tracker: ChartLine };

const NetworkIcon = ({ network }: { network: SocialNetwork }) => {
  const { secondary } = useTheme();
  const Icon = icons[network];
  return <Icon size={18} color={secondary} />;
};

interface Props {
  token: TokenDetail;
  selectedTab: TokenTab;
  onSelectTab: (tab: TokenTab) => void;
  /** For the tab with the token's trades. */
  filterProps: FilterProps;
}

/** Tabs of a token's page, with links or filters for the selected one. */
export const TokenTabs = ({ token, selectedTab, onSelectTab, filterProps }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Converts between keys and positions: coinActivityPage is passed as index 1, and a selected
  // index of 2 is reported as coinHoldersPage. An index outside the list reports the current tab
  // again. The holders tab has neither links nor a filter, so the tabs get the whole width there.
  return (
    <View style={style.bar}>
      <SliderTopBar
        items={tabs.map(({ title }) => ({ title: st(title) }))}
        index={tabs.findIndex(({ key }) => key === selectedTab)}
        onSelected={(index) => onSelectTab(tabs[index]?.key ?? selectedTab)}
        style={style.tabs}
      />
      {selectedTab === 'coinInfoPage' && (
        <View style={style.links}>
          {socialLinksOf(token).map(({ network, title, url }) => (
            <TouchableOpacity
              key={network}
              role="link"
              aria-label={st(title)}
              onPress={() => Commons.openURL(url)}
              style={style.link}
            >
              <NetworkIcon network={network} />
            </TouchableOpacity>
          ))}
        </View>
      )}
      {selectedTab === 'coinActivityPage' && <FilterButton {...filterProps} />}
    </View>
  );
};

/**
 * An icon 18 wide, centered in a link of 28, has (28 - 18) / 2 = 5 of empty space on either side,
 * which the negative margin makes up for.
 */
const styles = createStyles(() => ({
  bar: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  tabs: { flex: 1, minWidth: 0 },
  // Aligns the last icon with the page's edge.
  links: { flexDirection: 'row', marginEnd: -5 },
  link: { width: 28, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
