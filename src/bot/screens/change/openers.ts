import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { $st } from '@/base/texts/translate';
import type { LeaderRange, LeaderTransfer } from '@/bot/card/BotPresentation';
import { sheet } from '@/bot/change/sheetTable';
import type { CopyStopSide } from '@/bot/change/stops/copyStops';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import type { OpenPosition } from '@/bot/detail/openPosition';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { StopSide } from '@/bot/screens/components/stops/stopDraft';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { toast } from '@/component/toast/toast';
import { futuresGridSheet } from './futuresGridSheet';
import { botSheet } from './openBotSheet';

// Functions that open the sheets to change a running bot, grouped by the folders of the sheets. The sheets are loaded on demand
// from the table `bot/sheets`, which prevents circular imports, as some sheets open others. Use `futuresGridSheet` for forms with
// `FuturesGridFormProps`, `botSheet` for other forms of a running bot, and `openLazySheet` for several or ended bots.
//
// A futures grid that has reached its take-profit or stop-loss can still wait for the limit price at which it closes. Most sheets
// are then replaced by a notice, as their changes would have no effect. Those with `worksWithPendingStop` stay usable.

// adjust: range, interval and amount of trades

/** For sheets that are opened without their optional props. */
type NoExtraProps = Record<never, never>;
/** Changes the range of a futures grid. */
export const ShowGridFuturesAPTrading = futuresGridSheet<NoExtraProps>(sheet('GridFuturesAdjust'));
/** Changes the range of a spot grid. */
export const showSpotAdjust = botSheet<NoExtraProps>(sheet('GridAPTrading'));
const showFuturesRange = futuresGridSheet<{ leaderRange: LeaderRange }>(sheet('GridFuturesAdjust'));
const showSpotRange = botSheet<{ leaderRange: LeaderRange }>(sheet('GridAPTrading'));
/** Changes the range of a copied grid. The form opens with the range that the leader, whose bot was copied, has set since. */
export const showLeaderRange = (bot: ExchangeOrder, leaderRange: LeaderRange) => {
  if (bot.exchangeGridV4FuturesOrder) showFuturesRange(bot, { leaderRange });
  else showSpotRange(bot, { leaderRange });
};
/** Actions for a spot grid whose range the price has left. */
export const showGridRangeOut = botSheet(sheet('GridRangeOutSheet'));
/** Sets a trailing range for a spot grid. */
export const showTrailing = botSheet(sheet('TrailingSheet'));
/** Changes the price range in which a martingale buys one of its coins. */
export const showPriceRange = botSheet<{ base: string }>(sheet('PriceRange'));
/** Changes the signal that starts the next round of a martingale. */
export const showRoundSignal = botSheet(sheet('RoundSignal'));
/** Changes interval, amount and price limit of a recurring plan. */
export const showPlan = botSheet(sheet('PlanSheet'));

// basket: composition of a basket bot

/** Changes the coins, their shares and the conditions for rebalancing. */
export const showBasket = botSheet(sheet('BasketSheet'));
/** Changes the conditions for rebalancing only. */
export const showRule = botSheet(sheet('RuleSheet'));
export const showSlippage = botSheet(sheet('SlippageSheet'));

// close: closing bots and selling their coins

/** Closes a bot, or one of the two grids of a hedge, after showing the expected payout. */
export const showClose = (bot: ExchangeOrder, side?: HedgeSide) =>
  void sheet('closeBot')().then(
    ({ closeBot }) => closeBot(bot, side),
    () => toast($st('view_failed')),
  );
/** Immediately sells the coins of a trailing take-profit or a smart trade. */
export const showSellNow = botSheet(sheet('SellNow'));
/** Selects several bots to close. */
export const showCloseSeveral = () => openLazySheet(sheet('CloseSeveral'), {});

// describe: name, note and fee rate

export const showRename = (bot: ExchangeOrder) => openLazySheet(sheet('RenameSheet'), { bot });
export const showNote = ({ id, orderType, note }: ExchangeOrder) => {
  // Measures the time until the page appears.
  startTiming();
  navigate('BotOrderNote', { orderId: id, orderType, note });
};
/** Sets the fee rate of an exchange that does not provide it. */
export const showFeeRate = botSheet(sheet('FeeRateSheet'));

// group: groups of bots

/** Creates a group, or changes an existing one. */
export const showBotGroup = (group?: ExchangeOrder) => openLazySheet(sheet('BotOrderGroup'), { group });

// leverage

export const showLeverage = futuresGridSheet(sheet('Leverage'));

// money: deposits, withdrawals and profits

/** Adds money to a running bot or takes it out, for all kinds without a sheet of their own. */
export const showMoney = botSheet<{
  direction: 'in' | 'out';
  /** Undefined for the investment. */
  of?: 'margin' | 'profit';
  /** The leader's transfer, which the user can repeat with a copy. */
  leader?: LeaderTransfer;
}>(sheet('MoneySheet'));
/** Margin and profit of a hedge, which its grids share. */
export const showHedgeMoney = botSheet<{ of: 'margin' | 'profit' }>(sheet('HedgeMoney'));
export const showMarginSettingSheet = futuresGridSheet(sheet('MarginSettingSheet'));
/** Reinvests the profit of a futures grid. */
export const showReinvestmentSheet = futuresGridSheet(sheet('GridFuturesReinvestmentSheet'));
/** Sets whether a spot grid reinvests its profit by itself. */
export const showAutoReinvest = botSheet(sheet('AutoReinvest'));
/** Withdraws the profit of a futures grid. */
export const ShowGridFuturesProfitRelease = futuresGridSheet(sheet('WithdrawProfit'), {
  worksWithPendingStop: true,
});
const showProfitInfo = futuresGridSheet<{ about: 'grid' | 'position' }>(sheet('ProfitInfo'), {
  worksWithPendingStop: true,
});
/** Explains the grid profit. */
export const ShowGridFuturesReleaseInfo = (order: ExchangeOrder) => showProfitInfo(order, { about: 'grid' });
/** Explains the unrealized profit of the position. */
export const ShowGridFuturesUnRealizedProfitInfoInfo = (order: ExchangeOrder) =>
  showProfitInfo(order, { about: 'position' });
/** Withdraws the profit of a spot grid. */
export const showGridProfitRelease = botSheet(sheet('GridProfitRelease'));
/** Withdraws the profits of several bots. */
export const showGridProfitReleaseAll = () => openLazySheet(sheet('GridProfitReleaseAll'), {});
/** Sets whether a coin-margined arbitrage sells its funding fees daily. */
export const showAutoSettle = botSheet(sheet('CMFSAAutoSettleConfirm'));

// pause: pausing and resuming

export const showFuturesPause = futuresGridSheet(sheet('FuturesPause'));
export const showSpotPause = botSheet(sheet('SpotPause'));
export const ShowGridFuturesResumePosition = futuresGridSheet(sheet('GridFuturesResumePositionContainer'));
export const showGridOrderResume = botSheet(sheet('GridOrderResume'));

// position: increasing or reducing the position of a futures grid, immediately or at a price

export const showFuturesAdd = futuresGridSheet(sheet('FuturesAdd'));
export const showFuturesReduce = futuresGridSheet(sheet('FuturesReduce'));
/** Closes a part of the position of a futures smart trade. */
export const showReducePosition = botSheet(sheet('ReducePosition'));
/** Closes the position of a signal copy before the next signal. `seen` is the position that the user saw at the tap. */
export const showClosePosition = botSheet<{ seen: OpenPosition }>(sheet('ClosePosition'));

// start: bots that are waiting for their price

/** Changes the trigger price of a futures grid. */
export const showTriggerPrice = futuresGridSheet(sheet('GridFuturesEditTriggerPrice'));
/** Starts a waiting futures grid immediately. */
export const showGridFuturesStartNow = futuresGridSheet(sheet('GridFuturesConditionStartNowClearTpslSheet'));
/** Starts a spot grid although the price has passed its opening limit, the worst price at which it starts by itself. */
export const showStartBeyondLimit = botSheet(sheet('QuickenSheet'));

// stops: take-profit and stop-loss

/** Take-profit or stop-loss of a futures grid. */
export const ShowGridFuturesSLTPTradingSheet = futuresGridSheet<{ side: StopSide }>(sheet('RunningStop'), {
  worksWithPendingStop: true,
});
/** Take-profit or stop-loss of a hedge, or of one of its grids. */
export const showHedgeStop = botSheet<{ stop: StopSide; part: HedgePart }>(sheet('HedgeStop'));
/** For trigger prices, and for stops that can only be prices. */
const showPriceForm = botSheet<{ type: ChangeTriggerPriceType }>(sheet('SpotStop'));
/** For stops that can be a price or a profit. */
const showStopForm = botSheet<{ side: StopSide }>(sheet('GridStop'));
/** Trigger price, take-profit or stop-loss of a spot grid. Only the newest version of spot grids supports profit-based stops. */
export const showSpotGridStop = (order: ExchangeOrder, { type }: { type: ChangeTriggerPriceType }) => {
  if (!order.exchangeGridV5Order || type === ChangeTriggerPriceType.triggerPrice)
    showPriceForm(order, { type });
  else showStopForm(order, { side: type === ChangeTriggerPriceType.stopProfit ? 'tp' : 'sl' });
};
/** Percentage stops, such as those of a martingale. */
export const showStopPercent = botSheet<{ side: 'takeProfit' | 'stopLoss' }>(sheet('StopPercent'));
/** What a spot grid does with its coins after a stop. */
export const showCoinsAfterStop = botSheet(sheet('CoinsAfterStop'));
/** Take-profit or stop-loss of a copy, set by the follower. */
export const showCopyStop = botSheet<{ side: CopyStopSide }>(sheet('CopyStop'));
