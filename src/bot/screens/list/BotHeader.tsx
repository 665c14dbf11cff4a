import Ellipsis from 'lucide-react-native/icons/ellipsis';
import LayoutList from 'lucide-react-native/icons/layout-list';
import Rows from 'lucide-react-native/icons/rows-3';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { botTypeName } from '@/bot/kinds/kinds';
import { botCounts, countBots } from '@/bot/list/botCounts';
import {
  OrderCardMode,
  OrderListStatus,
  OrderPairType,
  setBotFilterInfo,
  useBotFilterInfo,
} from '@/bot/list/botFilter';
import { botTabs } from '@/bot/list/botTabs';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import { useSymbolDisplayName } from '@/order/views/filter/filterSymbols';
import { showListActions } from './showListActions';

const loadPairs = () => import('./PickPair');

interface Props {
  status: OrderListStatus;
  onStatus: (status: OrderListStatus) => void;
  /** The selected pair, or the current pair of the spot page. */
  pair?: ExchangeSymbol;
  /** The list shows the bots of a single group, without filters. */
  isGroup: boolean;
  /** The list is empty although no filter is set. There is nothing to filter then, so the filters are hidden. */
  isEmpty: boolean;
  /** Totals of the selected status. */
  children?: ReactNode;
}

const statuses = [OrderListStatus.running, OrderListStatus.history] as const;
const all = 'all';

/** Filters of the bot list, and the card size. */
export const BotHeader = ({ status, onStatus, pair, isGroup, isEmpty, children }: Props) => {
  const num = useNum();
  const st = useStr();
  // `true` adds the market to the name: the list also contains bots for the perpetual, which are titled like the spot pair.
  const nameOf = useSymbolDisplayName(true);
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { cardMode, orderPairType, orderType } = useBotFilterInfo();
  const { data: counts } = useQuery({ ...botCounts(status), keepPreviousData: true });
  // The filter contains all types of the selected tab. The first one is the key of the tab.
  const selectedType = orderType === all ? all : orderType[0];
  const availableTabs = botTabs(counts ?? []);
  // Keeps the selected type as a tab after its last bot has ended, so that the user can see and reset the filter.
  const isSelectionMissing =
    selectedType !== undefined &&
    selectedType !== all &&
    !availableTabs.some(({ key }) => key === selectedType);
  const tabs = isSelectionMissing
    ? [...availableTabs, { key: selectedType, types: orderType, count: '0' }]
    : availableTabs;
  // Whether to show the filters, and the menu with actions for several bots.
  const hasControls = !isGroup && !isEmpty;
  // The filter by type is also hidden if the user has no bots of any type. While the counts load, it only offers "All".
  const hasTypeFilter = hasControls && (counts === undefined || tabs.length > 0);
  const hasFullCards = cardMode === OrderCardMode.fullMode;
  // The server only returns counts for all pairs together.
  const titleWithCount = (name: string, count: string | undefined) =>
    count !== undefined && orderPairType === OrderPairType.all ? `${name} (${count})` : name;
  const CardSizeIcon = hasFullCards ? Rows : LayoutList;
  return (
    <View style={style.header}>
      <View style={style.row}>
        <SliderTopBar
          items={[{ title: st('bot_list_running') }, { title: st('bot_list_ended') }]}
          index={statuses.indexOf(status)}
          onSelected={(index) => onStatus(statuses[index] ?? OrderListStatus.running)}
          style={style.status}
        />
        {pair && hasControls && (
          <SimpleDropDownSelector
            label={st('word_pairs')}
            value={orderPairType}
            options={[
              { value: OrderPairType.all, label: st('bot_list_all_pairs') },
              { value: OrderPairType.current, label: nameOf(pair) },
              { value: OrderPairType.others, label: st('bot_list_other_pairs') },
              { value: 'pick', label: st('bot_list_pick_pair') },
            ]}
            onSelect={(value) =>
              value === 'pick' ? openLazySheet(loadPairs, {}) : setBotFilterInfo({ orderPairType: value })
            }
          />
        )}
        {!isEmpty && (
          <TouchableOpacity
            hitSlop={10}
            aria-label={st(hasFullCards ? 'bot_list_small_cards' : 'bot_list_full_cards')}
            onPress={() =>
              setBotFilterInfo({ cardMode: hasFullCards ? OrderCardMode.nanoMode : OrderCardMode.fullMode })
            }
          >
            <CardSizeIcon size={20} color={accent} />
          </TouchableOpacity>
        )}
        {hasControls && (
          <TouchableOpacity hitSlop={10} aria-label={st('word_more')} onPress={showListActions}>
            <Ellipsis size={20} color={accent} />
          </TouchableOpacity>
        )}
      </View>
      {children}
      {hasTypeFilter && (
        <ChoicePills
          choices={[
            { key: all, title: titleWithCount(st('trade_all'), counts && num(countBots(counts))) },
            ...tabs.map(({ key, count }) => ({ key, title: titleWithCount(st(botTypeName(key)), count) })),
          ]}
          chosen={selectedType}
          onChoose={(key) =>
            setBotFilterInfo({ orderType: tabs.find((tab) => tab.key === key)?.types ?? all })
          }
        />
      )}
    </View>
  );
};

const styles = createStyles(() => ({
  header: { paddingBottom: 4 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: 16 },
  status: { flex: 1 },
}));
