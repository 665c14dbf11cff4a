import { firstValueFrom } from 'rxjs';
import { botData, isPaused } from '@/bot/card/botState';
import { changePriceRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { changeRoundSignal, roundSignalOf } from '@/bot/change/adjust/roundSignal';
import { changeTrailing } from '@/bot/change/adjust/trailing';
import { changeSlippage } from '@/bot/change/basket/changeSlippage';
import type { BotSettingKind } from '@/bot/change/changeSetting';
import { feeRateOf, setFeeRate } from '@/bot/change/describe/feeRate';
import { noteOf, writeNote } from '@/bot/change/describe/nameAndNote';
import { changeAutoReinvest } from '@/bot/change/money/autoReinvest';
import { changeFSAAutoSettleFlag, isAutoSettled } from '@/bot/change/money/autoSettlement';
import { pauseSpotGrid } from '@/bot/change/pause/pauseSpotGrid';
import { changePercentStop } from '@/bot/change/stops/changePercentStop';
import { changeCoinsAfterStop, coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { changeCopyStop, copyStopsOf } from '@/bot/change/stops/copyStops';
import { percentStopsOf } from '@/bot/change/stops/percentStops';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { changeOrderTriggerPrices } from '@/bot/change/stops/triggerRequests';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { startAfterDelay } from '@/bot/martingale/signals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import {
  latest,
  createBot,
  findBot,
  trial,
  type TrialsOf,
  purchaseOf,
  purchase,
  noError,
} from './botTrialForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form.
//
// - `values` returns the settings that are compared.
// - `confirm` submits the user's form, which changes the values in `chosen`.
// - `outdatedBy`: changes by the other device after which nothing may be sent, as the user relied on the old value
// - `keeps`: changes by the other device that don't stop the request. Only the values in `chosen` may be overwritten.

/** Sets a stop by price, without a message on success. */
const gridStop = (
  bot: ExchangeOrder,
  type: 'condition' | 'stop-loss' | 'stop-profit',
  price: string,
  delay = '0',
) => changeGridStop(bot, type, { stop_type: 'price', price, delay }, '', noError);
const gridStopsOf = (bot: ExchangeOrder) => {
  const { stop: stopLoss, trailing: takeProfit, condition: triggerPrice } = runningGridOf(bot) ?? {};
  return { stopLoss, takeProfit, triggerPrice };
};

/** Settings of a range that follows the price. It moves once the price is this far above it, as a fraction. */
const moving = (movingTrailingUpParam: string) => ({
  movingIndicatorType: 'sma',
  movingIndicatorInterval: '1m',
  movingIndicatorParam: '60',
  movingTrailingUpParam,
});
const slippage = (bot: ExchangeOrder, share: string) =>
  changeSlippage(
    bot,
    ['BTC', 'ETH'].map((base) => ({ base, slippage: share })),
  );

/** For changes by a button alone, such as "sell now": there is no form whose values another device could change. */
const withoutForm = undefined;

/**
 * Changes of settings. Stops of spot grids have the kinds `stop-loss` and `stop-profit`, those of other bots `stopLoss` and
 * `takeProfit`.
 */
export const settings: TrialsOf<BotSettingKind> = {
  autoReinvest: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ ...gridStopsOf(bot), isOn: bot.exchangeGridV5Order?.profitAutoReinvest }),
    confirm: (bot) => changeAutoReinvest(bot, true),
    chosen: { isOn: true },
    keeps: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '20000') },
  }),
  autoSettlement: trial({
    bot: async () => {
      const bot = await findBot('cm_fsa');
      if (isAutoSettled(bot)) await changeFSAAutoSettleFlag(bot, false);
      return latest(bot);
    },
    values: (bot) => ({ isOn: isAutoSettled(bot) }),
    confirm: (bot) => changeFSAAutoSettleFlag(bot, true),
    chosen: { isOn: true },
    keeps: { 'the switch': (bot) => changeFSAAutoSettleFlag(bot, true) },
  }),
  coinsAfterStop: trial({
    bot: () => createBot('spotGrid', { loss_stop: '20000', close_sell_model_loss_stop: 'TO_QUOTE' }),
    values: (bot) => ({ ...coinsAfterStopOf(bot) }),
    confirm: (bot) => changeCoinsAfterStop(bot, { stopLoss: 'NOT_SELL' }),
    chosen: { stopLoss: 'NOT_SELL' },
    keeps: {
      'the coins after the take-profit': (bot) => changeCoinsAfterStop(bot, { takeProfit: 'NOT_SELL' }),
    },
  }),
  condition: trial({
    bot: () => createBot('spotGrid', { condition: '20000' }),
    values: gridStopsOf,
    confirm: (bot) => gridStop(bot, 'condition', '21000'),
    chosen: { triggerPrice: 21_000 },
    outdatedBy: { 'the trigger price': (bot) => gridStop(bot, 'condition', '22000') },
  }),
  feeRate: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ rate: Number(feeRateOf(bot)) }),
    // The rate is entered in percent.
    confirm: (bot) => setFeeRate(bot, '0.1'),
    chosen: { rate: 0.001 },
    keeps: { 'the rate': (bot) => setFeeRate(bot, '0.2') },
  }),
  giveUp: withoutForm,
  interrupt: withoutForm,
  leftovers: withoutForm,
  note: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ note: noteOf(bot) }),
    confirm: (bot) => writeNote(bot, noteOf(bot), 'Sell in spring'),
    chosen: { note: 'Sell in spring' },
    outdatedBy: { 'the note': (bot) => writeNote(bot, noteOf(bot), 'Keep') },
  }),
  pause: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ ...gridStopsOf(bot), isPaused: isPaused(bot) }),
    confirm: pauseSpotGrid,
    chosen: { isPaused: true },
    keeps: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '20000') },
  }),
  priceRange: trial({
    bot: () => createBot('martingale'),
    values: (bot) => priceRangeOf(bot, 'BTC'),
    confirm: (bot) => changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), top: '900000' }),
    chosen: { top: '900000' },
    outdatedBy: {
      'the highest price': (bot) =>
        changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), top: '800000' }),
      'the lowest price': (bot) =>
        changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), bottom: '20000' }),
    },
  }),
  purchase: trial({
    bot: async () => {
      const bot = await findBot('enhanced_aip');
      await purchase(bot, { amount: '50', priceLimit: '' });
      return latest(bot);
    },
    values: (bot) => purchaseOf(bot).purchase,
    confirm: (bot) => purchase(bot, { amount: '70' }),
    chosen: { amount: '70' },
    keeps: {
      'the amount': (bot) => purchase(bot, { amount: '60' }),
      'the interval': (bot) =>
        purchase(bot, { interval: purchaseOf(bot).purchase.interval === '3600' ? '86400' : '3600' }),
      'the highest price': (bot) => purchase(bot, { priceLimit: '90000' }),
    },
  }),
  quicken: withoutForm,
  recover: withoutForm,
  // Replaces only the name.
  rename: undefined,
  sellNow: withoutForm,
  signal: trial({
    bot: async () => {
      const bot = await findBot('futures_martingale');
      await changeRoundSignal(bot, startAfterDelay('60'));
      return latest(bot);
    },
    values: (bot) => ({ time: Number(roundSignalOf(bot).signal_param.time) }),
    confirm: (bot) => changeRoundSignal(bot, startAfterDelay('90')),
    chosen: { time: 90 },
    outdatedBy: { 'the pause': (bot) => changeRoundSignal(bot, startAfterDelay('120')) },
  }),
  slippage: trial({
    bot: () => createBot('basket'),
    values: ({ exchangeSROrder }) => ({ slippage: exchangeSROrder?.coins[0]?.slippage }),
    confirm: (bot) => slippage(bot, '0.01'),
    chosen: { slippage: 0.01 },
    outdatedBy: { 'the slippage': (bot) => slippage(bot, '0.02') },
  }),
  'stop-loss': trial({
    bot: () => createBot('spotGrid'),
    values: gridStopsOf,
    confirm: (bot) => gridStop(bot, 'stop-loss', '20000'),
    chosen: { stopLoss: 20_000 },
    outdatedBy: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '21000') },
    keeps: { 'the take-profit': (bot) => gridStop(bot, 'stop-profit', '900000') },
  }),
  'stop-profit': trial({
    bot: async () => {
      const bot = await createBot('spotGrid');
      await gridStop(bot, 'stop-profit', '700000');
      return latest(bot);
    },
    values: (bot) => ({ ...gridStopsOf(bot), delay: Number(botData(bot).profit_stop_delay ?? 0) }),
    confirm: (bot) => gridStop(bot, 'stop-profit', '900000'),
    chosen: { takeProfit: 900_000, delay: 0 },
    outdatedBy: {
      'the take-profit': (bot) => gridStop(bot, 'stop-profit', '800000'),
      'the delay': (bot) => gridStop(bot, 'stop-profit', '700000', '60'),
    },
    keeps: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '20000') },
  }),
  'takeProfit/other unit': trial({
    bot: async () => {
      const bot = await findBot('futures_martingale');
      // An empty text removes the take-profit.
      await changePercentStop(bot, 'takeProfit', '', noError);
      return latest(bot);
    },
    values: (bot) => ({ stop: Number(botData(bot).profit_stop), unit: botData(bot).profit_stop_type }),
    confirm: (bot) => changePercentStop(bot, 'takeProfit', '80', noError),
    chosen: { stop: 0.8, unit: 'profit_ratio' },
    outdatedBy: {
      'a price, which the form does not show': ({ id, orderType }) =>
        firstValueFrom(
          changeOrderTriggerPrices({
            orderId: id,
            orderType,
            priceType: 'stop-profit',
            triggerPrices: '900000',
            stopType: 'price',
          }),
        ),
    },
  }),
  stopLoss: trial({
    bot: () => createBot('martingale'),
    values: (bot) => ({ ...percentStopsOf(bot) }),
    confirm: (bot) => changePercentStop(bot, 'stopLoss', '-50', noError),
    chosen: { stopLoss: '-50' },
    outdatedBy: { 'the stop-loss': (bot) => changePercentStop(bot, 'stopLoss', '-40', noError) },
    keeps: { 'the take-profit': (bot) => changePercentStop(bot, 'takeProfit', '80', noError) },
  }),
  takeProfit: trial({
    bot: async () => {
      const bot = await findBot('copy_bot');
      // An empty text removes the take-profit.
      await changeCopyStop(bot, 'takeProfit', '', noError);
      return latest(bot);
    },
    values: (bot) => ({ ...copyStopsOf(bot) }),
    confirm: (bot) => changeCopyStop(bot, 'takeProfit', '900000', noError),
    chosen: { takeProfit: '900000' },
    outdatedBy: { 'the take-profit': (bot) => changeCopyStop(bot, 'takeProfit', '800000', noError) },
  }),
  // The grid's price range follows the price.
  trailing: trial({
    bot: async () => {
      const bot = await createBot('spotGrid');
      await changeTrailing(bot, moving('0.03'));
      return latest(bot);
    },
    values: (bot) => ({
      share: gridSinceV3(bot)?.movingTrailingUpParam,
      interval: gridSinceV3(bot)?.movingIndicatorInterval,
    }),
    confirm: (bot) => changeTrailing(bot, moving('0.01')),
    chosen: { share: 0.01, interval: '1m' },
    outdatedBy: {
      'the distance': (bot) => changeTrailing(bot, moving('0.02')),
      'the candles': (bot) => changeTrailing(bot, { ...moving('0.03'), movingIndicatorInterval: '5m' }),
    },
  }),
  // Adds strategies to those that the copy has by then.
  strategies: undefined,
  unrealizedStopLoss: trial({
    bot: () => createBot('martingale'),
    values: (bot) => ({ ...percentStopsOf(bot) }),
    confirm: (bot) => changePercentStop(bot, 'unrealizedStopLoss', '-50', noError),
    // Setting one kind of stop-loss removes the other.
    chosen: { stopLoss: '', unrealizedStopLoss: '-50' },
    outdatedBy: { 'the other stop-loss': (bot) => changePercentStop(bot, 'stopLoss', '-40', noError) },
  }),
};
