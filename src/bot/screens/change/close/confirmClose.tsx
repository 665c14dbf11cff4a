import { useState } from 'react';
import type { Observable } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { addedMargin } from '@/bot/arbitrage/addedMargin';
import { useFSAPriceGap } from '@/bot/arbitrage/useFSAPriceGap';
import type { Figure } from '@/bot/card/BotPresentation';
import { withKeepingAdvised } from '@/bot/change/close/closeOptions';
import { closeButtonOf, closingSheetOf } from '@/bot/change/close/closingSheet';
import type { Rates } from '@/bot/change/close/fundsCalculation';
import { feeRateOf } from '@/bot/change/describe/feeRate';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { useLiveBots } from '@/bot/live/useLiveBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { Notes } from '@/bot/screens/components/Notes';
import { useTradingFees } from '@/bot/screens/components/useTradingFees';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { botNameOf } from '@/bot/views/botName';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { useTicker } from '@/market/ticker/useTicker';
import { toNumberOrNaN } from '@/network/answer/fields';
import { isDollar } from '@/network/edition/dollarCoins';
import { useQuery } from '@/network/query/useQuery';
import { trialFunds } from '@/wallet/balances/trialFunds';
import { toSheetRow } from './toSheetRow';
import { useArePricesStale } from './useArePricesStale';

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

const perpetualIn = ({ swapBase = '', swapQuote = '' }: { swapBase?: string; swapQuote?: string }) => ({
  base: swapBase,
  quote: swapQuote,
});

/** Prices and fee rates for the expected payout; `NaN` while loading. */
const useRates = (bot: ExchangeOrder): Rates => {
  const legs = bot.exchangeFSAOrder ?? bot.exchangeCMFSAOrder;
  const dollarPrice = useTicker({ base: bot.quote, quote: 'USDT' })?.latest;
  // The bot's record omits margin that was added to the perpetual of an arbitrage. Coin-margined arbitrages can't have any.
  const { data: added } = useQuery({ ...addedMargin(bot), enabled: bot.exchangeFSAOrder !== undefined });
  const { data: lentFunds } = useQuery({ ...trialFunds, enabled: bot.exchangeGroupOrder !== undefined });
  const fees = useTradingFees(bot, legs ? `${legs.swapBase}/${legs.swapQuote}` : bot.symbol);
  return {
    ...fees,
    price: toNumberOrNaN(useLatestPrice(bot)),
    dollarPrice: isDollar(bot.quote) ? 1 : toNumberOrNaN(dollarPrice),
    // The user can enter the rate of a grid on another exchange.
    spotFee: toNumberOrNaN((gridOf(bot) && feeRateOf(bot)) ?? fees.spotFee),
    addedMargin: added,
    paidByBonus: lentFunds?.map(({ balance }) => balance.strategy_id),
  };
};

const CloseSheet = ({ bot: initialBot, warning, side, onConfirm, onCancel }: Props) => {
  const st = useStr();
  // Keeps the bot up to date while the sheet is visible.
  useLiveBots();
  const bot = useBotWithProfit(initialBot.id) ?? initialBot;
  // Used for the price gap, which coin-margined arbitrage doesn't show.
  const legs = bot.exchangeFSAOrder;
  const gap = useFSAPriceGap(bot, legs && perpetualIn(legs), { isOpening: false, focused: Boolean(legs) });
  const { rows: effects, options: offeredOptions, notes } = closingSheetOf(bot, useRates(bot), side);
  // The only warning is that a pair is under maintenance, so its coins can't be sold now.
  const options = warning === undefined ? offeredOptions : withKeepingAdvised(offeredOptions);
  const [selectedMode, setSelectedMode] = useState<CloseConfirmation['closeMode']>(options[0]?.key);
  const option = options.find(({ key }) => key === selectedMode);
  // The texts of options already contain the payout.
  const isPayoutInOptions = options.length > 1 && Boolean(option?.text);
  const rows = [...effects, ...(option?.rows ?? [])].filter((row) => !isPayoutInOptions || !isPayout(row));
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
            ...(legs
              ? [{ title: st('arbitrage_gap'), value: gap, explanation: st('bot_close_gap_text') }]
              : []),
          ]}
        />
        {legs && (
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

/** Shows the expected payout, and asks what happens to the coins. */
export const confirmClose = (
  bot: ExchangeOrder,
  about: CloseContext,
): Observable<CloseConfirmation | false> =>
  showQuestion<CloseConfirmation | false>(
    presentInSheet(),
    ({ answer, close }) => <CloseSheet bot={bot} {...about} onCancel={close} onConfirm={answer} />,
    { answerIfClosed: false },
  );
