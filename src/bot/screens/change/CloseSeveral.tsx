/*
 * Lets the user tick running bots in a paged list and close them together after one confirmation.
 * The ticks are kept as ids, and the bots themselves are read from the live store when the button
 * is tapped, so the confirmation works with their current state. The confirmation is a sheet of
 * its own that hands back, through an observable, what happens to the coins. Only this answer
 * closes the list and starts the closing; without it, nothing is sent and the ticks stay.
 */
import { FlashList } from '@shopify/flash-list';
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { closeSeveral, hasCoinChoice } from '@/bot/change/closeSeveral';
import { useBotList } from '@/bot/list/botList';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { botOrders } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { BotCard } from '../card/BotCard';
import { nameOfBot } from '../card/botName';
import { Matter } from '../running/pieces/Matter';
import { Notes } from '../running/pieces/Notes';
import { Options } from '../running/pieces/Options';

/**
 * Defined outside the component so that `useBotList` gets the same object on each render.
 */
const everyBot = { status: 'running', orderType: 'all', orderPairType: 'all' } as const;
type Coins = 'sell' | 'keep';

interface ConfirmProps {
  bots: readonly ExchangeOrder[];
  onConfirm: (coins: Coins) => void;
  onCancel: () => void;
}

/**
 * If no picked bot has a choice about its coins, the options are hidden and the answer is the
 * starting value, `sell`.
 */
const Confirm = ({ bots, onConfirm, onCancel }: ConfirmProps) => {
  const st = useStr();
  const [coins, setCoins] = useState<Coins>('sell');
  return (
    <SheetFrame
      title={st('bot_close_several_title', { count: bots.length })}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('bot_close_several_confirm', { count: bots.length }), onPress: () => onConfirm(coins) },
      ]}
    >
      <Matter>
        <Notes notes={[{ text: bots.map(nameOfBot).join(', ') }]} />
        {bots.some(hasCoinChoice) && (
          <Options
            chosen={coins}
            onChoose={setCoins}
            options={[
              { key: 'sell', title: st('bot_close_sell'), text: st('bot_close_sell_text') },
              { key: 'keep', title: st('bot_close_keep_coins'), text: st('bot_close_keep_coins_text') },
            ]}
          />
        )}
        <Notes notes={[{ text: st('bot_close_several_note') }]} />
      </Matter>
    </SheetFrame>
  );
};

/**
 * `answer(coins)` only returns a handler, so it has to be called as well, or the tap would do
 * nothing.
 */
const confirmAll = (bots: readonly ExchangeOrder[]): Observable<Coins> =>
  ask<Coins>(inSheet([460]), ({ answer, leave }) => (
    <Confirm bots={bots} onCancel={leave} onConfirm={(coins) => answer(coins)()} />
  ));

/** The running bots, of which some are closed in one go. */
export default function CloseSeveral({ onDone }: { onDone: () => void }) {
  const st = useStr();
  const style = useStyle(styles);
  // In the order of the taps, which is also the order of the names in the confirmation.
  const [picked, setPicked] = useState<readonly string[]>([]);
  const { ids = [], fetchNextPage, hasNextPage } = useBotList(everyBot, true);
  // Makes a new array each time, as a changed reference is what makes React and the list render
  // again. With `a` and `b` picked, a tap on `a` leaves `b`, and another tap gives `b`, `a`.
  const toggle = (id: string) =>
    setPicked(picked.includes(id) ? picked.filter((one) => one !== id) : [...picked, id]);
  const close = () => {
    // A picked bot that the store doesn't have is dropped by `?? []`, and one that has ended since
    // the tick by the filter. With three ticks and one ended bot, the confirmation counts two.
    const bots = picked.flatMap((id) => botOrders.get(id) ?? []).filter(({ isRunning }) => isRunning);
    confirmAll(bots).subscribe((coins) => {
      // The list closes first and nothing here waits for the result, so `closeSeveral` runs on
      // after this sheet is gone.
      onDone();
      void closeSeveral(bots, coins === 'keep', nameOfBot);
    });
  };
  return (
    <SheetFrame
      title={st('bot_close_several')}
      onClose={onDone}
      isFixed
      actions={[
        {
          text: st('bot_close_several_button', { count: picked.length }),
          disabled: !picked.length,
          onPress: close,
        },
      ]}
    >
      <View style={style.list}>
        <FlashList
          data={ids}
          extraData={picked}
          keyExtractor={(id) => id}
          onEndReached={() => hasNextPage && void fetchNextPage()}
          ListEmptyComponent={<Text style={style.none}>{st('bot_list_none')}</Text>}
          renderItem={({ item: id }) => {
            // The store may not have the bot, in which case the row has no label for screen
            // readers.
            const bot = botOrders.get(id);
            const isPicked = picked.includes(id);
            return (
              <TouchableOpacity
                role="checkbox"
                aria-checked={isPicked}
                aria-label={bot && nameOfBot(bot)}
                onPress={() => toggle(id)}
                style={[style.bot, isPicked && style.picked]}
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

/**
 * Each row has a transparent border of the same width, so a tick only changes its colour and the
 * row doesn't move.
 */
const styles = createStyles((t) => ({
  list: { flex: 1 },
  bot: { marginBottom: 8, borderWidth: 1, borderRadius: 13, borderColor: 'transparent' },
  picked: { borderColor: t.accent },
  none: { marginTop: 24, textAlign: 'center', fontSize: 14, lineHeight: 20, color: t.secondary },
}));
