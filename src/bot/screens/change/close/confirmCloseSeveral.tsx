import { useState } from 'react';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { type CloseSeveralOptions, hasCoinChoice, hasDollarChoice } from '@/bot/change/close/closeSeveral';
import { notesOnOtherBots } from '@/bot/change/close/closingNotes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { Notes } from '@/bot/screens/components/Notes';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { botNameOf } from '@/bot/views/botName';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  bots: readonly ExchangeOrder[];
  onConfirm: (closeOptions: CloseSeveralOptions) => void;
  onCancel: () => void;
}

const ConfirmSheet = ({ bots, onConfirm, onCancel }: Props) => {
  const st = useStr();
  const [closeOptions, setCloseOptions] = useState<CloseSeveralOptions>({ coins: 'sell', payout: 'coin' });
  // A bot can be in one of these groups. All others offer no choice: smart trades, for example, always keep their coins.
  const botsToSellOrKeep = bots.filter(hasCoinChoice);
  const botsToPayInCoinOrDollars = bots.filter(hasDollarChoice);
  // With their kinds, as bots of the same pair often have the same name.
  const fullNameOf = (bot: ExchangeOrder) => `${botNameOf(bot)} (${st(catalogueNameOf(bot))})`;
  /** "What do you want to get back from …?", above the options of a group. */
  const questionFor = (group: readonly ExchangeOrder[]) => (
    <Notes notes={[{ text: st('bot_close_coin_grids', { names: group.map(fullNameOf).join(', ') }) }]} />
  );
  return (
    <SheetFrame
      title={st('bot_close_several_title', { count: bots.length })}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: st('bot_close_several_confirm', { count: bots.length }),
          onPress: () => onConfirm(closeOptions),
        },
      ]}
    >
      <VerticalStack>
        <Notes notes={[{ text: bots.map(botNameOf).join(', ') }]} />
        {botsToSellOrKeep.length > 0 && (
          <>
            {/* If the choice applies to all bots, they aren't named again. */}
            {botsToSellOrKeep.length < bots.length && questionFor(botsToSellOrKeep)}
            <Options
              chosen={closeOptions.coins}
              onChoose={(coins) => setCloseOptions({ ...closeOptions, coins })}
              options={[
                { key: 'sell', title: st('bot_close_sell'), text: st('bot_close_sell_text') },
                { key: 'keep', title: st('bot_close_keep_coins'), text: st('bot_close_keep_coins_text') },
              ]}
            />
          </>
        )}
        {botsToPayInCoinOrDollars.length > 0 && (
          <>
            {questionFor(botsToPayInCoinOrDollars)}
            <Options
              chosen={closeOptions.payout}
              onChoose={(payout) => setCloseOptions({ ...closeOptions, payout })}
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
        <Notes
          notes={[...notesOnOtherBots(bots).map((text) => ({ text })), { text: st('bot_close_note') }]}
        />
      </VerticalStack>
    </SheetFrame>
  );
};

/** Asks the user to confirm that these bots are closed, and what happens to their coins. Emits nothing if the user cancels. */
export const confirmCloseSeveral = (bots: readonly ExchangeOrder[]): Observable<CloseSeveralOptions> =>
  showQuestion<CloseSeveralOptions>(presentInSheet(), ({ answer, close }) => (
    <ConfirmSheet bots={bots} onCancel={close} onConfirm={answer} />
  ));
