import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUpToLine from 'lucide-react-native/icons/arrow-up-to-line';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Crown from 'lucide-react-native/icons/crown';
import Link from 'lucide-react-native/icons/link';
import OctagonPause from 'lucide-react-native/icons/octagon-pause';
import Repeat from 'lucide-react-native/icons/repeat';
import Users from 'lucide-react-native/icons/users';
import { type ReactNode, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { appWhiteLists } from '@/account/state/useAppWhiteListInfo';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { BotKind } from '@/bot/create/BotKind';
import { findBotKind } from '@/bot/screens/create/botKinds';
import { BestReturns } from '@/bot/screens/published/rankings/BestReturns';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { useQuery } from '@/network/query/useQuery';
import { AcademyGuide, useHadCreateGridOrder } from './AcademyGuide';
import { BonusList } from './BonusList';
import { botBanners } from './botBanners';
import { CreateBotBannerV2 } from './CreateBotBannerV2';
import { entriesByTab, type Market, type MenuKey, menuKeys, newEntries, type TabEntries } from './entries';
import { EntryRow } from './EntryRow';
import { StrategyIllustration } from './StrategyIllustration';
import { useBotOrderUserCountInfo } from './useBotOrderUserCountInfo';
import { useOpenEntry } from './useOpenEntry';
import { useUsTokenVipRange } from './useUsTokenVipRange';

type Entry = Pick<BotKind, 'title' | 'icon'> & Partial<Pick<BotKind, 'text' | 'type'>>;

/**
 * Entries that don't open the form of a single kind of bot. For all other entries, `findBotKind` returns the title and icon. It
 * also does so for "martingale", which is therefore missing here.
 */
const specialEntries: Partial<Record<string, Entry>> = {
  [menuKeys.onChainGrid]: {
    title: 'bot.on.chain.grid.page.title',
    text: 'bot_menu_on_chain_text',
    icon: Link,
  },
  [menuKeys.stopLimitPro]: {
    title: 'bot_create_stop_limit',
    text: 'bot_create_stop_limit_text',
    icon: OctagonPause,
  },
  [menuKeys.copy]: { title: 'copy_list_title', text: 'copy_entry_text', icon: Users },
  [menuKeys.lead]: { title: 'copy_bot_trade_lead_bot', text: 'lead_entry_text', icon: Crown },
  [menuKeys.dualBuy]: { title: 'bot_menu_dual_buy', text: 'bot_menu_dual_buy_text', icon: ArrowDownToLine },
  [menuKeys.dualSell]: { title: 'bot_menu_dual_sell', text: 'bot_menu_dual_sell_text', icon: ArrowUpToLine },
  [menuKeys.dualBoth]: { title: 'bot_menu_dual_both', text: 'bot_menu_dual_both_does', icon: Repeat },
} satisfies Record<Exclude<MenuKey, 'martingale'>, Entry>;

const entryOf = (key: string): Entry | undefined => specialEntries[key] ?? findBotKind(key);

type Keys = readonly string[];

const entriesOf = (keys: Keys) =>
  keys.flatMap((key) => {
    const entry = entryOf(key);
    return entry ? [{ ...entry, key }] : [];
  });

const markets: readonly Market[] = ['spot', 'futures', 'dual'];
const marketTitles = { spot: 'word_spot', futures: 'word_futures', dual: 'bot_tab_dual' } as const;

/** Entries by group, with the group's title. */
const Groups = ({
  groups,
  children,
}: Pick<TabEntries, 'groups'> & { children: (keys: Keys) => ReactNode }) => {
  const style = useStyle(styles);
  const st = useStr();
  // `earlyKeys`: entries that only users with early access to stock tokens see.
  const hasEarlyStockTokens = useUsTokenVipRange();
  return groups.map(({ title, keys, earlyKeys = [] }) => (
    <View key={title}>
      <Text role="heading" style={style.heading}>
        {st(title)}
      </Text>
      {children(hasEarlyStockTokens ? [...keys, ...earlyKeys] : keys)}
    </View>
  ));
};

/** Content that depends on requests. It is below the bots and appears at once, so that nothing moves while the user taps. */
const LoadedContent = ({ market, leadEntry }: { market: Market; leadEntry: ReactNode }) => {
  const { data: banners } = useQuery({ ...botBanners(), enabled: usePageActive() });
  // `AcademyGuide` is only for users who have never had a grid. Until that is known, nothing is shown.
  const isGridKnown = useHadCreateGridOrder() !== undefined;
  const isSignedIn = useIsLogin();
  // `CopyBotTrial` admits users to the trial in which they can lead bots that others copy.
  const { data: rights, isLoading } = useQuery({ ...appWhiteLists, enabled: isSignedIn });
  const isUserKnown = !isSignedIn || (isGridKnown && !isLoading);
  if (!banners || !isUserKnown) return null;
  return (
    <>
      {market !== 'dual' && rights?.CopyBotTrial && leadEntry}
      {market === 'spot' && <AcademyGuide />}
      {market === 'futures' && <BonusList />}
      <CreateBotBannerV2 banners={banners} />
      {market !== 'dual' && <BestReturns market={market} />}
    </>
  );
};

/** Catalogue of all kinds of bots, by market: highlighted ones first (`cards`), then groups. Less common groups are collapsed. */
export const BotCatalogue = () => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  const open = useOpenEntry();
  const users = useBotOrderUserCountInfo();
  const [market, setMarket] = useState<Market>('spot');
  const [isExpanded, setExpanded] = useState(false);
  const { cards, groups } = entriesByTab[market];
  const collapsedGroups = groups.filter(({ isOpen }) => !isOpen);
  const usersOf = (key: string, type?: string) => {
    // On-chain grids run as spot grids of the newest version, `grid_v5`. `get` would also count older grids, as they have the same
    // name.
    if (key === menuKeys.onChainGrid) return users.getAlone('grid_v5');
    // New kinds have no user statistics yet.
    return type && !newEntries.has(key) ? users.get(type) : undefined;
  };
  const rowsOf = (keys: Keys, { hasPictures = false } = {}) =>
    entriesOf(keys).map(({ key, title, text, icon, type }) => (
      <EntryRow
        key={key}
        icon={icon}
        picture={hasPictures && <StrategyIllustration of={key} icon={icon} />}
        title={st(title)}
        text={text && st(text)}
        users={usersOf(key, type)}
        isNew={newEntries.has(key)}
        onPress={() => open(key)}
      />
    ));
  return (
    <ScrollView contentContainerStyle={style.content}>
      <SliderTopBar
        items={markets.map((name) => ({ title: st(marketTitles[name]) }))}
        index={markets.indexOf(market)}
        onSelected={(index) => setMarket(markets[index] ?? 'spot')}
      />
      {cards.length > 0 && <View>{rowsOf(cards, { hasPictures: true })}</View>}
      <Groups groups={groups.filter(({ isOpen }) => isOpen)}>
        {(keys) => rowsOf(keys, { hasPictures: true })}
      </Groups>
      {collapsedGroups.length > 0 && (
        <TouchableOpacity
          role="button"
          aria-expanded={isExpanded}
          onPress={() => setExpanded(!isExpanded)}
          style={style.more}
        >
          <Text style={style.moreText}>{st('bot_menu_more_kinds')}</Text>
          <View style={isExpanded && style.turned}>
            <ChevronDown size={16} color={secondary} />
          </View>
        </TouchableOpacity>
      )}
      {isExpanded && <Groups groups={collapsedGroups}>{rowsOf}</Groups>}
      <LoadedContent market={market} leadEntry={rowsOf([menuKeys.lead])} />
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  content: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 24, gap: 12 },
  heading: { marginBottom: 4, ...font.label, color: t.secondary },
  more: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  moreText: { ...font.body, fontWeight: '600', color: t.accent },
  turned: { transform: [{ rotate: '180deg' }] },
}));
