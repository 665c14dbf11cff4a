import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { $st } from '@/base/texts/translate';
import type { LeaderMove, LeaderRange } from '@/bot/card/BotFace';
import { moneyOf } from '@/bot/change/money/moneyOf';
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

// All that a person can open to change a running bot, by verb. Each sheet's code comes with the first tap, from the table
// `bot/sheets`: sheets open others, and would otherwise import each other in circles.

// adjust: between which prices, how often and for how much it trades

/** Opened with its bot and nothing else. */
type Alone = Record<never, never>;
/** Another range for a futures grid. */
export const ShowGridFuturesAPTrading = futuresGridSheet<Alone>(sheet('GridFuturesAdjust'), 580);
export const showGridAPTrading = botSheet<Alone>(sheet('GridAPTrading'), 560);
const showFuturesRange = futuresGridSheet<{ wanted: LeaderRange }>(sheet('GridFuturesAdjust'), 580);
const showSpotRange = botSheet<{ wanted: LeaderRange }>(sheet('GridAPTrading'), 560);
/** The same, beginning with the range of the leader that a copied grid follows. */
export const showLeaderRange = (bot: ExchangeOrder, wanted: LeaderRange) =>
  (bot.exchangeGridV4FuturesOrder ? showFuturesRange : showSpotRange)(bot, { wanted });
/** What can be done once the price has left a spot grid's range. */
export const showGridRangeOut = botSheet(sheet('GridRangeOutSheet'), 420);
/** Lets the range of a spot grid go up with the price. */
export const showTrailing = botSheet(sheet('TrailingSheet'), 460);
/** Between which prices a martingale buys one of its coins. */
export const showPriceRange = botSheet<{ base: string }>(sheet('PriceRange'), 420);
/** What the next round of a martingale begins with. */
export const showRoundSignal = botSheet(sheet('RoundSignal'), 520);
/** How often a recurring plan buys, for how much, and up to which price. */
export const showPlan = botSheet(sheet('PlanSheet'), 560);

// basket: what a rebalanced one holds

/** Its coins, their shares and its rule. */
export const showBasket = botSheet(sheet('BasketSheet'), '85%');
/** Its rule alone. */
export const showRule = botSheet(sheet('RuleSheet'), 600);
export const showSlippage = botSheet(sheet('SlippageSheet'), 520);

// close

/** Shows what closing a bot would bring, or one of the two grids of a hedge. */
export const showClose = (bot: ExchangeOrder, side?: HedgeSide) =>
  void sheet('closeBot')().then(
    ({ closeBot }) => closeBot(bot, side),
    () => toast($st('view_failed')),
  );
/** Sells at once what a trailing take-profit or a smart trade holds. */
export const showSellNow = botSheet(sheet('SellNow'), 300);
/** Opens the choice of bots that are closed in one go. */
export const showCloseSeveral = () => openLazySheet(sheet('CloseSeveral'), {}, '85%');

// describe: what its user says about it

export const showRename = (bot: ExchangeOrder) => openLazySheet(sheet('RenameSheet'), { bot }, 280);
export const showNote = ({ id, orderType, note }: ExchangeOrder) => {
  startTiming();
  navigate('BotOrderNote', { orderId: id, orderType, note });
};
/** What its market takes, where the market doesn't tell it. */
export const showFeeRate = botSheet(sheet('FeeRateSheet'), 420);

// group: several under one name

/** Opens the choice of bots for a group: a new one, or one that is to be changed. */
export const showBotGroup = (group?: ExchangeOrder) =>
  openLazySheet(sheet('BotOrderGroup'), { group }, '85%');

// leverage

export const showLeverage = futuresGridSheet(sheet('Leverage'), 460);

// money: what goes in, what comes out, and what becomes of profit

/** The money of kinds that take more, or give some back, while they run. */
export const showMoney = botSheet<{ direction: 'in' | 'out'; of?: 'margin' | 'profit'; leader?: LeaderMove }>(
  sheet('MoneySheet'),
  // What a follower agrees to must be in sight.
  (order, extra) => (isFollow(order) ? 620 : (extra?.of ?? moneyOf(order)?.type) === 'margin' ? 500 : 460),
);
/** The money of a hedge, on which both of its grids stand. */
export const showHedgeMoney = botSheet<{ way: 'addMargin' | 'takeProfit' }>(sheet('HedgeMoney'), 500);
export const showMarginSettingSheet = futuresGridSheet(sheet('MarginSettingSheet'), 560);
/** The profit of a futures grid becomes investment. */
export const showReinvestmentSheet = futuresGridSheet(sheet('GridFuturesReinvestmentSheet'), 540);
/** Its profit goes to the account. */
export const ShowGridFuturesProfitRelease = futuresGridSheet(sheet('WithdrawProfit'), 500);
const showProfitInfo = futuresGridSheet<{ about: 'grid' | 'position' }>(sheet('ProfitInfo'), 460);
/** What it has earned by its trades. */
export const ShowGridFuturesReleaseInfo = (order: ExchangeOrder) => showProfitInfo(order, { about: 'grid' });
/** What its position would bring now. */
export const ShowGridFuturesUnRealizedProfitInfoInfo = (order: ExchangeOrder) =>
  showProfitInfo(order, { about: 'position' });
/** The profit of a spot grid goes to the account. */
export const showGridProfitRelease = botSheet(sheet('GridProfitRelease'), 480);
/** That of several. */
export const showGridProfitReleaseAll = () => openLazySheet(sheet('GridProfitReleaseAll'), {}, 610);
/** Whether a coin-margined arbitrage sells its funding fees every day. */
export const showAutoSettle = botSheet(sheet('CMFSAAutoSettleConfirm'), 300);

// pause: a bot rests, and goes on

export const showFuturesPause = futuresGridSheet(sheet('FuturesPause'), 540);
export const showSpotPause = botSheet(sheet('SpotPause'), 360);
export const ShowGridFuturesResumePosition = futuresGridSheet(
  sheet('GridFuturesResumePositionContainer'),
  500,
);
export const showGridOrderResume = botSheet(sheet('GridOrderResume'), 380);

// position: that of a futures grid grows, or some of it is given back, at once or at a price

export const showFuturesAdd = futuresGridSheet(sheet('FuturesAdd'), 600);
export const showFuturesReduce = futuresGridSheet(sheet('FuturesReduce'), 640);
/** Closes what copied signals have opened, without waiting for the next one. */
export const showClosePosition = botSheet<{ seen: OpenPosition }>(sheet('ClosePosition'), 340);

// start: what waits for its price

/** The price for which a futures grid waits. */
export const showTriggerPrice = futuresGridSheet(sheet('GridFuturesEditTriggerPrice'), 440);
/** Has a futures grid begin at once, without waiting for its price. */
export const showGridFuturesStartNow = futuresGridSheet(
  sheet('GridFuturesConditionStartNowClearTpslSheet'),
  360,
);
/** Has a spot grid begin that holds back because of the price. */
export const showQuicken = botSheet(sheet('QuickenSheet'), 420);

// stops: at which price, gain or loss it ends

/** The take-profit of a futures grid, or its stop-loss. */
export const ShowGridFuturesSLTPTradingSheet = futuresGridSheet<{ side: StopSide }>(
  sheet('RunningStop'),
  560,
);
/** That of a hedge grid, or of one of its two grids. */
export const showHedgeStop = botSheet<{ side: StopSide; of: HedgePart }>(sheet('HedgeStop'), 560);
const showPrice = botSheet<{ type: ChangeTriggerPriceType }>(sheet('SpotStop'), 420);
const showStop = botSheet<{ side: StopSide }>(sheet('GridStop'), 560);
/** Where a spot grid begins or ends. The newest ones can also end by their profit. */
export const showSpotGridStop = (order: ExchangeOrder, { type }: { type: ChangeTriggerPriceType }) => {
  if (!order.exchangeGridV5Order || type === ChangeTriggerPriceType.triggerPrice) showPrice(order, { type });
  else showStop(order, { side: type === ChangeTriggerPriceType.stopProfit ? 'tp' : 'sl' });
};
/** A gain or a loss at which a martingale ends. */
export const showStopPercent = botSheet<{ side: 'takeProfit' | 'stopLoss' }>(sheet('StopPercent'), 440);
/** What a copy may gain or lose, set by its user. */
export const showCopyStop = botSheet<{ side: CopyStopSide }>(sheet('CopyStop'), 400);
