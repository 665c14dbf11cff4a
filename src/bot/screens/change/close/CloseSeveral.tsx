import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isClosing } from '@/bot/card/botState';
import { isClosingOrClosed } from '@/bot/change/close/closeRequest';
import { canCloseImmediately, closeSeveral } from '@/bot/change/close/closeSeveral';
import { botTypeName } from '@/bot/kinds/kinds';
import { botCounts } from '@/bot/list/botCounts';
import { useBotList } from '@/bot/list/botList';
import { botTabs } from '@/bot/list/botTabs';
import { botOrders } from '@/bot/live/botOrders';
import { BotCard } from '@/bot/screens/card/BotCard';
import { botNameOf } from '@/bot/views/botName';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { filterPages } from '@/component/list/usePagedList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useQuery } from '@/network/query/useQuery';
import { confirmCloseSeveral } from './confirmCloseSeveral';

const all = 'all';

/**
 * Sheet to close several running bots. The user selects them in a list, and confirms in a second sheet, which also asks what
 * happens to their coins. Then both sheets disappear, and the bots are closed one after another.
 */
export default function CloseSeveral({ onDone }: { onDone: () => void }) {
  const st = useStr();
  const style = useStyle(styles);
  const [selected, setSelected] = useState<readonly string[]>([]);
  const [selectedTab, setSelectedTab] = useState(all);
  const { data: counts = [], refetch: refetchCounts } = useQuery({
    ...botCounts('running'),
    keepPreviousData: true,
  });
  // Tabs group similar bot types, and `key` is the type after which the tab is named. Bots that can only end with their term are
  // left out.
  const tabs = botTabs(counts).filter(({ key }) => canCloseImmediately(key));
  const runningBots = useBotList({
    status: 'running',
    orderType: tabs.find(({ key }) => key === selectedTab)?.types ?? all,
    orderPairType: 'all',
    // Bots of unknown kinds can't be closed here. They are loaded only so that an empty list doesn't claim that there are no bots.
    withUnknown: true,
  });
  const closableBots = filterPages(runningBots, (id) => {
    const bot = botOrders.get(id);
    return (
      bot !== undefined &&
      bot.orderType !== 'unknown' &&
      canCloseImmediately(bot.orderType) &&
      // The server lists running bots only, but these include bots that are closing.
      !isClosing(bot)
    );
  });
  const list = {
    ...closableBots,
    // Also reloads the counts, from which the tabs are built.
    refresh: () => Promise.all([closableBots.refresh(), refetchCounts()]),
  };
  const toggle = (id: string) =>
    setSelected(
      selected.includes(id) ? selected.filter((selectedId) => selectedId !== id) : [...selected, id],
    );
  /** The selected bots, except those that have been closed since they were selected. */
  const selectedBots = () =>
    selected.flatMap((id) => botOrders.get(id) ?? []).filter((bot) => !isClosingOrClosed(bot));
  const selectedCount = selectedBots().length;
  const confirmAndClose = () => {
    const bots = selectedBots();
    // All of them have been closed while the sheet was open.
    if (!bots.length) return setSelected([]);
    return confirmCloseSeveral(bots).subscribe((closeOptions) => {
      onDone();
      void closeSeveral(bots, closeOptions, botNameOf);
    });
  };
  return (
    <SheetFrame
      title={st('bot_close_several')}
      onClose={onDone}
      isFixed
      actions={[
        {
          text: st('bot_close_several_button', { count: selectedCount }),
          disabled: !selectedCount,
          onPress: confirmAndClose,
        },
      ]}
    >
      <ChoicePills
        choices={[
          { key: all, title: st('trade_all') },
          ...tabs.map(({ key, count }) => ({ key, title: `${st(botTypeName(key))} (${count})` })),
        ]}
        chosen={selectedTab}
        onChoose={setSelectedTab}
        style={style.kinds}
      />
      <View style={style.list}>
        <PagedList
          list={list}
          emptyState={st(
            selectedTab === all && !runningBots.listData?.length ? 'bot_list_none' : 'bot_list_none_filtered',
          )}
          extraData={selected}
          keyExtractor={(id) => id}
          renderItem={({ item: id }) => {
            const bot = botOrders.get(id);
            const isSelected = selected.includes(id);
            return (
              <TouchableOpacity
                role="checkbox"
                aria-checked={isSelected}
                aria-label={bot && botNameOf(bot)}
                onPress={() => toggle(id)}
                style={[style.bot, isSelected && style.selected]}
              >
                <BotCard id={id} layout="choice" />
              </TouchableOpacity>
            );
          }}
        />
      </View>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  // The pills have their own margins.
  kinds: { marginHorizontal: -16, marginBottom: 8 },
  list: { flex: 1 },
  // The radius is that of the card, plus the width of the border.
  bot: { marginBottom: 8, borderWidth: 1, borderRadius: 13, borderColor: 'transparent' },
  selected: { borderColor: t.accent },
}));
