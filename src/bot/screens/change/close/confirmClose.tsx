import { useState } from 'react';
import type { Observable } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { useFSAPriceGap } from '@/bot/arbitrage/useFSAPriceGap';
import type { Figure } from '@/bot/card/BotPresentation';
import { withKeepingAdvised } from '@/bot/change/close/closeOptions';
import { closeButtonOf } from '@/bot/change/close/closingNotes';
import { closingSheetOf } from '@/bot/change/close/closingSheet';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { useLiveBots } from '@/bot/live/useLiveBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { Notes } from '@/bot/screens/components/Notes';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { botNameOf } from '@/bot/views/botName';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toSheetRow } from './toSheetRow';
import { useArePricesStale } from './useArePricesStale';
import { usePayoutRates } from './usePayoutRates';

interface CloseConfirmation {
  /** What happens to the bot's coins. Undefined for kinds without a choice. */
  closeMode: BotOrderCloseModel | undefined;
}

interface CloseContext {
  /** A problem that doesn't prevent closing. */
  warning?: string;
  /** Closes only this grid of a hedge. */
  side?: HedgeSide;
}

interface Props extends CloseContext {
  bot: ExchangeOrder;
  onConfirm: (confirmation: CloseConfirmation) => void;
  onCancel: () => void;
}

const isPayout = ({ about }: Figure) => about === 'returned';

/** The futures pair of an arbitrage bot, which its record calls "swap". */
const perpetualIn = ({ swapBase = '', swapQuote = '' }: { swapBase?: string; swapQuote?: string }) => ({
  base: swapBase,
  quote: swapQuote,
});

const CloseSheet = ({ bot: initialBot, warning, side, onConfirm, onCancel }: Props) => {
  const st = useStr();
  // Keeps the bot up to date while the sheet is visible.
  useLiveBots();
  const bot = useBotWithProfit(initialBot.id) ?? initialBot;
  // Arbitrage bots hold a coin, and sell futures of it. The sheet shows the difference between both prices, except for
  // coin-margined futures: the records of these bots are in another field, `exchangeCMFSAOrder`.
  const arbitrage = bot.exchangeFSAOrder;
  const priceGap = useFSAPriceGap(bot, arbitrage && perpetualIn(arbitrage), {
    isOpening: false,
    focused: Boolean(arbitrage),
  });
  // The user chooses between `options`, such as selling the coins and keeping them. `generalRows` are the same for all of them.
  const {
    rows: generalRows,
    options: offeredOptions,
    notes,
  } = closingSheetOf(bot, usePayoutRates(bot), side);
  // The only warning is that a pair is under maintenance, so its coins can't be sold now.
  const options = warning === undefined ? offeredOptions : withKeepingAdvised(offeredOptions);
  const [selectedMode, setSelectedMode] = useState<CloseConfirmation['closeMode']>(options[0]?.key);
  const selectedOption = options.find(({ key }) => key === selectedMode);
  const allRows = [...generalRows, ...(selectedOption?.rows ?? [])];
  // If there is a choice, the text of the selected option already states the payout, so its row would repeat it.
  const isPayoutInText = options.length > 1 && Boolean(selectedOption?.text);
  const rows = isPayoutInText ? allRows.filter((row) => !isPayout(row)) : allRows;
  const arePricesStale = useArePricesStale(bot);
  const [isConfirmed, setConfirmed] = useState(false);
  // After the confirmation, the bot may end while the sheet is still closing.
  if (!bot.isRunning && !isConfirmed)
    return (
      <SheetFrame
        title={st('running_ended_title')}
        actions={[{ text: st('got_it_title'), onPress: onCancel }]}
      />
    );
  return (
    <SheetFrame
      title={
        side
          ? st('hedge_grid_order_single_trend_close_title', { trend: st(hedgeSideNames[side]) })
          : st('bot_close_title', { name: botNameOf(bot) })
      }
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: st(side ? 'hedge_close_side_confirm' : closeButtonOf(bot)),
          onPress: () => {
            setConfirmed(true);
            onConfirm({ closeMode: selectedMode });
          },
        },
      ]}
    >
      <VerticalStack>
        <ParamsList
          data={[
            ...rows.map(toSheetRow),
            ...(arbitrage
              ? [{ title: st('arbitrage_gap'), value: priceGap, explanation: st('bot_close_gap_text') }]
              : []),
          ]}
        />
        {arbitrage && (
          <LinkRow
            text={st('arbitrage_plan_title')}
            onPress={() => {
              onCancel();
              navigate('FSARiskPlan');
            }}
          />
        )}
        {options.length > 1 && <Options options={options} chosen={selectedMode} onChoose={setSelectedMode} />}
        <Notes
          notes={[
            warning !== undefined && { text: warning, isWarning: true },
            arePricesStale && { text: st('bot_close_old_prices'), isWarning: true },
            ...notes.map((text) => ({ text })),
          ]}
        />
      </VerticalStack>
    </SheetFrame>
  );
};

/** Before the user closes a running bot: shows the expected payout, and asks whether its coins are sold or paid out. */
export const confirmClose = (
  bot: ExchangeOrder,
  about: CloseContext,
): Observable<CloseConfirmation | false> =>
  showQuestion<CloseConfirmation | false>(
    presentInSheet(),
    ({ answer, close }) => <CloseSheet bot={bot} {...about} onCancel={close} onConfirm={answer} />,
    { answerIfClosed: false },
  );
