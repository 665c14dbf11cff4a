import { useState } from 'react';
import { View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isClosing } from '@/bot/card/botState';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { isClosingOrClosed } from '@/bot/change/close/closeRequest';
import {
  canCloseImmediately,
  closeSeveral,
  type CloseSeveralOptions,
  hasCoinChoice,
  hasDollarChoice,
} from '@/bot/change/close/closeSeveral';
import { alsoClosedNotes } from '@/bot/change/close/closingNotes';
import { botTypeName } from '@/bot/kinds/kinds';
import { botCounts } from '@/bot/list/botCounts';
import { useBotList } from '@/bot/list/botList';
import { botTabs } from '@/bot/list/botTabs';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { BotCard } from '@/bot/screens/card/BotCard';
import { Notes } from '@/bot/screens/components/Notes';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { botNameOf } from '@/bot/views/botName';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Options } from '@/component/choice/Options';
import { PagedList } from '@/component/list/PagedList';
import { filterPages } from '@/component/list/usePagedList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useQuery } from '@/network/query/useQuery';

const all = 'all';

interface ConfirmProps {
  bots: readonly ExchangeOrder[];
  onConfirm: (closing: CloseSeveralOptions) => void;
  onCancel: () => void;
}

const Confirm = ({ bots, onConfirm, onCancel }: ConfirmProps) => {
  const st = useStr();
  const [closing, setClosing] = useState<CloseSeveralOptions>({ coins: 'sell', payout: 'coin' });
  // The user chooses whether these bots sell or keep their coins. The others offer no choice: smart trades always keep them.
  const coinHolders = bots.filter(hasCoinChoice);
  // These hold a single coin. The user chooses whether it is paid out or sold for dollars.
  const coinGrids = bots.filter(hasDollarChoice);
  // With their kinds, as bots of the same pair often have the same name.
  const fullNameOf = (bot: ExchangeOrder) => `${botNameOf(bot)} (${st(catalogueNameOf(bot))})`;
  /** Asks what the user wants to get back from these bots. */
  const payoutQuestion = (affectedBots: readonly ExchangeOrder[]) => (
    <Notes
      notes={[{ text: st('bot_close_coin_grids', { names: affectedBots.map(fullNameOf).join(', ') }) }]}
    />
  );
  return (
    <SheetFrame
      title={st('bot_close_several_title', { count: bots.length })}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('bot_close_several_confirm', { count: bots.length }), onPress: () => onConfirm(closing) },
      ]}
    >
      <VerticalStack>
        <Notes notes={[{ text: bots.map(botNameOf).join(', ') }]} />
        {coinHolders.length > 0 && (
          <>
            {coinHolders.length < bots.length && payoutQuestion(coinHolders)}
            <Options
              chosen={closing.coins}
              onChoose={(coins) => setClosing({ ...closing, coins })}
              options={[
                { key: 'sell', title: st('bot_close_sell'), text: st('bot_close_sell_text') },
                { key: 'keep', title: st('bot_close_keep_coins'), text: st('bot_close_keep_coins_text') },
              ]}
            />
          </>
        )}
        {coinGrids.length > 0 && (
          <>
            {payoutQuestion(coinGrids)}
            <Options
              chosen={closing.payout}
              onChoose={(payout) => setClosing({ ...closing, payout })}
              options={[
                { key: 'coin', title: st('bot_close_margin_coin'), text: st('bot_close_margin_coin_text') },
                {
                  key: 'dollars',
                  title: st('bot_close_into', { coin: 'USDT' }),
                  text: st('bot_close_margin_dollars_text'),
                },
              ]}
            />
          </>
        )}
        <Notes notes={[...alsoClosedNotes(bots).map((text) => ({ text })), { text: st('bot_close_note') }]} />
      </VerticalStack>
    </SheetFrame>
  );
};

const confirmAll = (bots: readonly ExchangeOrder[]): Observable<CloseSeveralOptions> =>
  showQuestion<CloseSeveralOptions>(presentInSheet(), ({ answer, close }) => (
    <Confirm bots={bots} onCancel={close} onConfirm={answer} />
  ));

/**
 * Sheet to close several running bots. The user selects them in a list, and confirms in a second sheet (`Confirm`), which also asks
 * what happens to their coins. Then both sheets disappear, and the bots are closed one after another.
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
    return confirmAll(bots).subscribe((closing) => {
      onDone();
      void closeSeveral(bots, closing, botNameOf);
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
