import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { $st } from '@/base/texts/translate';
import type { LeaderRange, LeaderTransfer } from '@/bot/card/BotPresentation';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { sheet } from '@/bot/change/sheetTable';
import type { CopyStopSide } from '@/bot/change/stops/copyStops';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import type { OpenPosition } from '@/bot/detail/openPosition';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import type { StopSide } from '@/bot/screens/components/stops/stopDraft';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { toast } from '@/component/toast/toast';
import { botSheet, futuresGridSheet } from './openBotSheet';

// Functions that open the sheets to change a running bot, grouped by the folders of the sheets. The sheets are loaded on demand
// from the table `bot/sheets`, which prevents circular imports, as some sheets open others.

// adjust: range, interval and amount of trades

/** For sheets that only require the bot. */
type NoExtraProps = Record<never, never>;
/** Changes the range of a futures grid. */
export const ShowGridFuturesAPTrading = futuresGridSheet<NoExtraProps>(sheet('GridFuturesAdjust'), 580);
export const showGridAPTrading = botSheet<NoExtraProps>(sheet('GridAPTrading'), 560);
const showFuturesRange = futuresGridSheet<{ wanted: LeaderRange }>(sheet('GridFuturesAdjust'), 580);
const showSpotRange = botSheet<{ wanted: LeaderRange }>(sheet('GridAPTrading'), 560);
/** Changes the range of a copied grid, starting with the leader's current one. */
export const showLeaderRange = (bot: ExchangeOrder, wanted: LeaderRange) =>
  (bot.exchangeGridV4FuturesOrder ? showFuturesRange : showSpotRange)(bot, { wanted });
/** Actions for a spot grid whose range the price has left. */
export const showGridRangeOut = botSheet(sheet('GridRangeOutSheet'), 420);
/** Sets a trailing range for a spot grid. */
export const showTrailing = botSheet(sheet('TrailingSheet'), 460);
/** Changes the price range in which a martingale buys one of its coins. */
export const showPriceRange = botSheet<{ base: string }>(sheet('PriceRange'), 420);
/** Changes the signal that starts the next round of a martingale. */
export const showRoundSignal = botSheet(sheet('RoundSignal'), 520);
/** Changes interval, amount and price limit of a recurring plan. */
export const showPlan = botSheet(sheet('PlanSheet'), 560);

// basket: composition of a basket bot

/** Changes the coins, their shares and the conditions for rebalancing. */
export const showBasket = botSheet(sheet('BasketSheet'), '85%');
/** Changes the conditions for rebalancing only. */
export const showRule = botSheet(sheet('RuleSheet'), 600);
export const showSlippage = botSheet(sheet('SlippageSheet'), 520);

/** Closes a bot, or one of the two grids of a hedge, after showing the expected payout. */
export const showClose = (bot: ExchangeOrder, side?: HedgeSide) =>
  void sheet('closeBot')().then(
    ({ closeBot }) => closeBot(bot, side),
    () => toast($st('view_failed')),
  );
/** Immediately sells the coins of a trailing take-profit or a smart trade. */
export const showSellNow = botSheet(sheet('SellNow'), 300);
/** Selects several bots to close. */
export const showCloseSeveral = () => openLazySheet(sheet('CloseSeveral'), {}, '85%');

// describe: name, note and fee rate

export const showRename = (bot: ExchangeOrder) => openLazySheet(sheet('RenameSheet'), { bot }, 280);
export const showNote = ({ id, orderType, note }: ExchangeOrder) => {
  startTiming();
  navigate('BotOrderNote', { orderId: id, orderType, note });
};
/** Sets the fee rate of an exchange that does not provide it. */
export const showFeeRate = botSheet(sheet('FeeRateSheet'), 420);

// group: groups of bots

/** Creates a group, or changes an existing one. */
export const showBotGroup = (group?: ExchangeOrder) =>
  openLazySheet(sheet('BotOrderGroup'), { group }, '85%');

export const showLeverage = futuresGridSheet(sheet('Leverage'), 460);

// money: deposits, withdrawals and profits

/** Adds money to a running bot or takes it out, for all kinds without a sheet of their own. */
export const showMoney = botSheet<{
  direction: 'in' | 'out';
  of?: 'margin' | 'profit';
  leader?: LeaderTransfer;
}>(
  sheet('MoneySheet'),
  // The terms that a follower accepts must be visible without scrolling.
  (order, extra) =>
    isFollow(order) ? 620 : (extra?.of ?? transferableFundsOf(order)?.type) === 'margin' ? 500 : 460,
);
/** Margin and profit of a hedge, which its grids share. */
export const showHedgeMoney = botSheet<{ way: 'addMargin' | 'takeProfit' }>(sheet('HedgeMoney'), 500);
export const showMarginSettingSheet = futuresGridSheet(sheet('MarginSettingSheet'), 560);
/** Reinvests the profit of a futures grid. */
export const showReinvestmentSheet = futuresGridSheet(sheet('GridFuturesReinvestmentSheet'), 540);
/** Withdraws the profit of a futures grid. */
export const ShowGridFuturesProfitRelease = futuresGridSheet(sheet('WithdrawProfit'), 500);
const showProfitInfo = futuresGridSheet<{ about: 'grid' | 'position' }>(sheet('ProfitInfo'), 460);
/** Explains the grid profit. */
export const ShowGridFuturesReleaseInfo = (order: ExchangeOrder) => showProfitInfo(order, { about: 'grid' });
/** Explains the unrealized profit of the position. */
export const ShowGridFuturesUnRealizedProfitInfoInfo = (order: ExchangeOrder) =>
  showProfitInfo(order, { about: 'position' });
/** Withdraws the profit of a spot grid. */
export const showGridProfitRelease = botSheet(sheet('GridProfitRelease'), 480);
/** Withdraws the profits of several bots. */
export const showGridProfitReleaseAll = () => openLazySheet(sheet('GridProfitReleaseAll'), {}, 610);
/** Sets whether a coin-margined arbitrage sells its funding fees daily. */
export const showAutoSettle = botSheet(sheet('CMFSAAutoSettleConfirm'), 300);

// pause: pausing and resuming

export const showFuturesPause = futuresGridSheet(sheet('FuturesPause'), 540);
export const showSpotPause = botSheet(sheet('SpotPause'), 360);
export const ShowGridFuturesResumePosition = futuresGridSheet(
  sheet('GridFuturesResumePositionContainer'),
  500,
);
export const showGridOrderResume = botSheet(sheet('GridOrderResume'), 380);

// position: increasing or reducing the position of a futures grid, immediately or at a price

export const showFuturesAdd = futuresGridSheet(sheet('FuturesAdd'), 600);
export const showFuturesReduce = futuresGridSheet(sheet('FuturesReduce'), 640);
/** Closes the position of a signal copy before the next signal. */
export const showClosePosition = botSheet<{ seen: OpenPosition }>(sheet('ClosePosition'), 340);

// start: bots that are waiting for their price

/** Changes the trigger price of a futures grid. */
export const showTriggerPrice = futuresGridSheet(sheet('GridFuturesEditTriggerPrice'), 440);
/** Starts a waiting futures grid immediately. */
export const showGridFuturesStartNow = futuresGridSheet(
  sheet('GridFuturesConditionStartNowClearTpslSheet'),
  360,
);
/** Starts a spot grid whose opening limit the price has passed. */
export const showQuicken = botSheet(sheet('QuickenSheet'), 420);

// stops: take-profit and stop-loss

/** Take-profit or stop-loss of a futures grid. */
export const ShowGridFuturesSLTPTradingSheet = futuresGridSheet<{ side: StopSide }>(
  sheet('RunningStop'),
  560,
);
/** Take-profit or stop-loss of a hedge, or of one of its grids. */
export const showHedgeStop = botSheet<{ side: StopSide; of: HedgePart }>(sheet('HedgeStop'), 560);
const showPrice = botSheet<{ type: ChangeTriggerPriceType }>(sheet('SpotStop'), 420);
const showStop = botSheet<{ side: StopSide }>(sheet('GridStop'), 560);
/** Trigger price, take-profit or stop-loss of a spot grid. The newest version also supports profit-based stops. */
export const showSpotGridStop = (order: ExchangeOrder, { type }: { type: ChangeTriggerPriceType }) => {
  if (!order.exchangeGridV5Order || type === ChangeTriggerPriceType.triggerPrice) showPrice(order, { type });
  else showStop(order, { side: type === ChangeTriggerPriceType.stopProfit ? 'tp' : 'sl' });
};
/** Percentage stops, such as those of a martingale. */
export const showStopPercent = botSheet<{ side: 'takeProfit' | 'stopLoss' }>(sheet('StopPercent'), 440);
/** Take-profit or stop-loss of a copy, set by the follower. */
export const showCopyStop = botSheet<{ side: CopyStopSide }>(sheet('CopyStop'), 400);
