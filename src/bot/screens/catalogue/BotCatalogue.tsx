import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUpToLine from 'lucide-react-native/icons/arrow-up-to-line';
import Crown from 'lucide-react-native/icons/crown';
import Link from 'lucide-react-native/icons/link';
import OctagonPause from 'lucide-react-native/icons/octagon-pause';
import Repeat from 'lucide-react-native/icons/repeat';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { BotKind } from '@/bot/create/BotKind';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { findBotKind } from '../create/botKinds';
import { BestReturns } from '../published/rankings/BestReturns';
import { AcademyGuide } from './AcademyGuide';
import { BonusList } from './BonusList';
import { CreateBotBannerV2 } from './BotBanners';
import { EntryRow } from './EntryRow';
import { type Market, type MenuKey, menuKeys, newEntries, offers } from './entries';
import { useBotOrderUserCountInfo } from './useBotOrderUserCountInfo';
import { useOpenEntry } from './useOpenEntry';

type Entry = Pick<BotKind, 'title' | 'icon'> & Partial<Pick<BotKind, 'text' | 'type'>>;

/** Entries that are no kind of their own. A forgotten one does not compile. */
const others: Partial<Record<string, Entry>> = {
  [menuKeys.onChainGrid]: { title: 'bot.on.chain.grid.page.title', icon: Link },
  [menuKeys.stopLimitPro]: { title: 'bot_create_stop_limit', icon: OctagonPause },
  [menuKeys.copy]: { title: 'copy_list_title', text: 'copy_list_text', icon: Users },
  [menuKeys.lead]: { title: 'copy_bot_trade_lead_bot', text: 'lead_entry_text', icon: Crown },
  [menuKeys.dualBuy]: { title: 'bot_menu_dual_buy', text: 'bot_menu_dual_buy_text', icon: ArrowDownToLine },
  [menuKeys.dualSell]: { title: 'bot_menu_dual_sell', text: 'bot_menu_dual_sell_text', icon: ArrowUpToLine },
  [menuKeys.dualBoth]: { title: 'bot_menu_dual_both', text: 'bot_menu_dual_both_text', icon: Repeat },
} satisfies Record<Exclude<MenuKey, 'martingale'>, Entry>;

const entryOf = (key: string): Entry | undefined => others[key] ?? findBotKind(key);

const entriesOf = (keys: readonly string[]) =>
  keys.flatMap((key) => {
    const entry = entryOf(key);
    return entry ? [{ ...entry, key }] : [];
  });

const markets: readonly Market[] = ['spot', 'futures', 'dual'];
const marketTitles = { spot: 'bot_tab_spot', futures: 'bot_tab_futures', dual: 'bot_tab_dual' } as const;

/** All bots that can be created: the usual ones with a line about each, the others in groups. */
export const BotCatalogue = () => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent } = useTheme();
  const open = useOpenEntry();
  const users = useBotOrderUserCountInfo();
  const [market, setMarket] = useState<Market>('spot');
  const mayLead = useAppWhiteListInfo().CopyBotTrial === true;
  const { cards, groups } = offers[market];
  const shown = cards.filter((key) => key !== menuKeys.lead || mayLead);
  return (
    <ScrollView contentContainerStyle={style.content}>
      <CreateBotBannerV2 />
      <SliderTopBar
        items={markets.map((name) => ({ title: st(marketTitles[name]) }))}
        index={markets.indexOf(market)}
        onSelected={(index) => setMarket(markets[index] ?? 'spot')}
      />
      <View>
        {market === 'spot' && <AcademyGuide />}
        {market === 'futures' && <BonusList />}
        {entriesOf(shown).map(({ key, title, text, icon, type }) => (
          <EntryRow
            key={key}
            icon={icon}
            title={st(title)}
            text={text && st(text)}
            users={type && users.get(type)}
            onPress={() => open(key)}
          />
        ))}
      </View>
      {groups.map(({ title: groupTitle, keys }) => {
        const entries = entriesOf(keys);
        if (!entries.length) return null;
        return (
          <View key={groupTitle}>
            <Text role="heading" style={style.heading}>
              {st(groupTitle)}
            </Text>
            <View style={style.group}>
              {entries.map(({ key, title, icon: Icon }) => (
                <TouchableOpacity key={key} role="button" onPress={() => open(key)} style={style.entry}>
                  <View style={style.picture}>
                    <Icon size={20} color={accent} />
                    {newEntries.has(key) && <TagView style={style.tag}>{st('bot_menu_new')}</TagView>}
                  </View>
                  <Text style={style.title}>{st(title)}</Text>
                </TouchableOpacity>
              ))}
            </View>
          </View>
        );
      })}
      <BestReturns />
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  content: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 24, gap: 12 },
  heading: { marginBottom: 4, fontSize: 12, lineHeight: 17, color: t.secondary },
  group: { flexDirection: 'row', flexWrap: 'wrap' },
  entry: {
    width: '33.33%',
    minHeight: 88,
    paddingVertical: 8,
    paddingHorizontal: 4,
    alignItems: 'center',
    gap: 8,
  },
  picture: {
    width: 36,
    height: 36,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  tag: { position: 'absolute', top: -8, start: 24, backgroundColor: t.divider },
  title: { fontSize: 12, lineHeight: 16, textAlign: 'center', color: t.accent },
}));
