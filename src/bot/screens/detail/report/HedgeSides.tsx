/*
 * Shows the two grids of a hedge one at a time. `HedgeSides` keeps the chosen side in its state
 * and derives the rest from that side's record: the status text from `statusTextOf`, the steps,
 * the figures from `figuresOf` and the buttons for adding or closing a side. A side without a
 * record has no figures, only the text and, if the bot can be changed, the button for adding it.
 * The helpers translate with `$st` instead of a hook, so their texts only follow a change of
 * language when the component renders again.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';
import { isClosing } from '@/bot/card/botState';
import {
  amountFigure,
  investmentFigure,
  otherProfitFigure,
  priceFigure,
  profitFigure,
  textFigure,
} from '@/bot/card/figureTexts';
import { areRangesHidden, canBeChanged } from '@/bot/card/pageOfBot';
import { yearlyRatesOfSide } from '@/bot/card/presentations/hedgeGrids';
import { stepText } from '@/bot/card/stuck';
import { endReason } from '@/bot/detail/endReason';
import { activeSidesOf, isSideClosing } from '@/bot/futuresGrid/hedge/activeSides';
import { firstSideOf, type HedgeSide, hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { CardFigures, isFigureVisible } from '@/bot/screens/card/CardFigures';
import { StepBar } from '@/bot/screens/card/StepBar';
import { showClose } from '@/bot/screens/change/openers';
import { HedgeSideChoice } from '@/bot/screens/detail/HedgeSideChoice';
import { VButton } from '@/component/button/VButton';
import { toast } from '@/component/toast/toast';

const figuresOf = (bot: ExchangeOrder, side: HedgeSideRecord): Figure[] => {
  const { base, quote } = bot;
  // Some entries can lack a text, such as the liquidation price of an ended side. They stay in
  // this list, and `HedgeSides` filters it with `isFigureVisible`. The closing price is only added
  // once the side has ended, and `areRangesHidden` leaves out the number of grids together with
  // both bounds.
  return [
    profitFigure($st('bot_card_total'), side.totalProfit, quote, side.totalProfitPercent),
    profitFigure($st('bot_card_grid_profit'), side.gridProfit, quote),
    otherProfitFigure(side, side.unRealizedProfit, quote),
    ...yearlyRatesOfSide(bot, side),
    investmentFigure(side.initQuoteAmount, quote),
    textFigure($st('bot_leverage_title'), side.leverage ? `${$num(side.leverage)}x` : undefined),
    ...(areRangesHidden(bot)
      ? []
      : [
          textFigure($st('bot_grid_confirm_count'), $num(side.number)),
          priceFigure($st('bot_card_low'), Number(side.lowForUI), bot),
          priceFigure($st('bot_card_high'), Number(side.highForUI), bot),
        ]),
    textFigure($st('bot_card_liquidation'), side.isRunning ? compactLiquidationText(side) : undefined),
    amountFigure($st('word_position'), side.position, base),
    priceFigure($st('bot_card_entry'), Number(side.position_open_price_for_ui), bot),
    textFigure($st('bot_card_trades'), $num(side.trx_history)),
    ...(side.isRunning ? [] : [priceFigure($st('bot_card_closed_at'), side.closedPrice, bot)]),
  ];
};

/** Explains why one of the two grids doesn't trade. Undefined while it does. */
const statusTextOf = (bot: ExchangeOrder, name: HedgeSide): string | undefined => {
  // The first match below wins, so the order matters: no record, ended, closing, waiting for the
  // trigger and, last, a step of a running side. An ended side is therefore never described as
  // closing, even if the whole bot is.
  const side = bot.exchangeGridV4FuturesHedgeGridOrder?.[name];
  const nameText = $st(hedgeSideNames[name]);
  if (!side) return $st('bot_detail_side_none', { trend: nameText });
  if (!side.isRunning) {
    const endedText = `${nameText} ${$st('hedge_grid_order_single_trend_closed_desc')}`;
    // The page lists the reason of an ended bot further down, so it isn't repeated here.
    if (!bot.isRunning) return endedText;
    // The bot itself still runs at this point, so its own state wouldn't fit the ended side. That
    // is why `state` is a fixed value here, while the type and the copied bot's ID come from the
    // bot.
    const { orderType, copy_bot_order_id } = bot;
    // `endReason` expects a bot: this one has the reason of the side, `msg`.
    const reason = endReason({ orderType, copy_bot_order_id, state: 'canceled', msg: side.msg });
    return reason ? `${endedText}. ${reason.name}` : endedText;
  }
  // Closing the whole bot affects both sides, whereas `isSideClosing` concerns the named one.
  if (isClosing(bot) || isSideClosing(bot, name)) return `${nameText}: ${$st('bot_card_closing')}`;
  if (side.isConditionAndNotTriggered)
    return `${nameText} ${$st('hedge_grid_order_single_trend_not_triggered_desc')}`;
  const step = stepText(side);
  // `&&` passes on a missing step, so that a side that simply trades has no text, instead of its
  // name with nothing behind the colon.
  return step && `${nameText}: ${step}`;
};

/** Opens a form for the missing side, also called a leg. */
const addSide = (bot: ExchangeOrder, side: HedgeSide) =>
  void import('@/bot/screens/change/position/appendLeg').then(
    ({ appendLeg }) => appendLeg(bot, side),
    () => toast($st('view_failed')),
  );

/** Data of one of the two grids of a hedge, or the reason why there is none. */
export const HedgeSides = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  // `firstSideOf` only counts for the first render. Later changes of the bot don't move the
  // selection, so the chosen side can end or lose its record while it is displayed.
  const [selectedSide, setSelectedSide] = useState(firstSideOf(bot));
  // Undefined if the bot has no hedge record at all or just lacks this side. `statusTextOf` has
  // the same text for both cases.
  const side = hedge?.[selectedSide];
  const text = statusTextOf(bot, selectedSide);
  // Applies to both buttons below. Adding also needs the selected side to be missing, and closing
  // needs as many active sides as there are in `hedgeSides`: with one of two active, 1 differs
  // from 2 and the button is left out.
  const canChange = canBeChanged(bot);
  return (
    <View style={style.sides}>
      <View style={style.choice}>
        <HedgeSideChoice side={selectedSide} onChoose={setSelectedSide} />
      </View>
      {text !== undefined && <Text style={style.text}>{text}</Text>}
      {side && <StepBar bot={side} />}
      {!side && canChange && (
        <VButton text={st('hedge_grid_leg_add')} onPress={() => addSide(bot, selectedSide)} />
      )}
      {side && <CardFigures figures={figuresOf(bot, side).filter(isFigureVisible)} />}
      {/* The last side can only be closed together with the bot. */}
      {canChange && activeSidesOf(bot).length === hedgeSides.length && (
        <VButton text={st('hedge_close_side_confirm')} onPress={() => showClose(bot, selectedSide)} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  sides: { gap: 12 },
  // The pills have their own margins.
  choice: { marginHorizontal: -16 },
  text: { ...font.body, color: t.secondary },
}));
