import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { isPaused } from '@/bot/card/botState';
import { orAlreadyDone } from '@/bot/change/alreadyDone';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { checkGrid, requirePriceText } from '@/bot/change/checkGrid';
import { liquidationBasisOf } from '@/bot/change/liquidationBasis';
import { displayedBotValues, type InitialBot } from '@/bot/change/readBot';
import { parsePreview, useChangePreview } from '@/bot/change/useChangePreview';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { PauseResumeType } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { expectUnchanged, mergeConcurrentEdits } from '@/change/precondition';
import type { Data } from '@/network/answer/fields';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';

interface PauseCheckRequest {
  type: PauseResumeType;
  trigger_pause_price_up?: Numeric;
  trigger_pause_price_down?: Numeric;
}

/** Requests a preview of a pause or its end. Throws if the grid already has that state, or if the latest price is unknown. */
export const pauseResumeCheckAPI = (
  bot: Pick<ExchangeOrder, 'id' | 'innerStatus'>,
  { type, trigger_pause_price_up, trigger_pause_price_down }: PauseCheckRequest,
  latestPrice?: Numeric,
) => {
  const open_price = requirePriceText(latestPrice);
  const isAlreadyPaused = bot.innerStatus === OrderInnerStatus.paused;
  const isPausing = type === PauseResumeType.pause;
  if (isAlreadyPaused === isPausing)
    // Local codes: -100 if the grid is already paused, -101 if it is running.
    throw { code: isPausing ? -100 : -101, message: 'Local: order status invalid' };
  return checkGrid(
    bot.id,
    'pause_resume_check',
    omitEmptyFields({
      type,
      open_price,
      trigger_pause_price_up: FormatNumStr(trigger_pause_price_up),
      trigger_pause_price_down: FormatNumStr(trigger_pause_price_down),
    }),
    parsePreview,
  );
};

interface PausePrices {
  /** Trigger prices above and below the current price of the traded pair. */
  up?: string;
  down?: string;
}

/** Preview of the liquidation prices after pausing or resuming a grid. */
export const usePauseResumeCheckInfo = (
  bot: ExchangeOrder,
  { type, up, down }: PausePrices & { type: PauseResumeType },
) =>
  useChangePreview(
    bot,
    'pause',
    // Another device may have changed the state already: then no request is needed.
    isPaused(bot) === (type === PauseResumeType.resume)
      ? { type, trigger_pause_price_up: up, trigger_pause_price_down: down }
      : undefined,
    (requested, latestPrice) => pauseResumeCheckAPI(bot, requested, latestPrice),
  );

interface Pause extends PausePrices {
  /** Whether stops remain active during the pause. Default: true. */
  keepsTakeProfit?: boolean;
  keepsStopLoss?: boolean;
}

/** Trigger prices for pausing, of the traded pair. */
const pausePricesOf = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder): PausePrices => ({
  up: numberFieldValue(grid?.trigger_pause_price_up) || undefined,
  down: numberFieldValue(grid?.trigger_pause_price_down) || undefined,
});

/** Rejects a change if a value behind the displayed liquidation price, such as the leverage, has changed elsewhere. */
const expectBasisUnchanged = (bot: InitialBot) =>
  expectUnchanged(displayedBotValues(bot, liquidationBasisOf));

/**
 * A price that was already set must not have changed elsewhere: if one device removed the upper price and another one the lower,
 * none would be left, and the grid would pause immediately.
 */
const mergePausePrices = (bot: InitialBot) => {
  const { displayed, load } = displayedBotValues(
    bot,
    (latest): PausePrices & { liquidationBasis?: object } => ({
      ...pausePricesOf(latest),
      liquidationBasis: liquidationBasisOf(latest),
    }),
  );
  const setPrices = (['up', 'down'] as const).filter((side) => displayed[side] !== undefined);
  return mergeConcurrentEdits({ displayed, load, fixed: ['liquidationBasis', ...setPrices] });
};

/** Pauses a grid, which keeps its position: immediately, or when the price reaches one of the trigger prices. */
export const pauseGrid = (
  bot: InitialBot,
  { up, down, ...activeStops }: Pause = {},
  onOutcome?: OutcomeReporter<Data>,
) =>
  changeBot<Pause, Data>(
    bot,
    'pause',
    { ...activeStops, up: up || undefined, down: down || undefined },
    up || down ? mergePausePrices(bot) : expectBasisUnchanged(bot),
    ({ up: high, down: low, keepsTakeProfit = true, keepsStopLoss = true }, { send }) =>
      orAlreadyDone(
        bot,
        send('pause', {
          is_pause_immediate: !high && !low,
          trigger_pause_price_up: NumberCommonUtils.formatterDecimalToStr(high),
          trigger_pause_price_down: NumberCommonUtils.formatterDecimalToStr(low),
          stop_profit_enabled: keepsTakeProfit,
          stop_loss_enabled: keepsStopLoss,
        }),
        isPaused,
        $st('grid_position_pause_succeeded'),
      ),
    onOutcome,
  );

/** Removes the trigger prices for pausing. The server deletes values that are `null`. */
export const cancelPause = (bot: InitialBot, onOutcome?: OutcomeReporter<Data>) =>
  changeBot(
    bot,
    'pause',
    // Not sent: distinguishes this change from others of the kind `pause`.
    { isCalledOff: true },
    expectUnchanged(displayedBotValues(bot, pausePricesOf)),
    (_, { send }) =>
      send('pause', {
        is_pause_immediate: false,
        trigger_pause_price_up: null,
        trigger_pause_price_down: null,
        // The server requires these fields, although no pause is planned any more.
        stop_profit_enabled: true,
        stop_loss_enabled: true,
      }),
    onOutcome,
  );

/** Resumes a grid. The kind is `pause`, too, so that the next pause counts as a new change and not as a retry of the last one. */
export const resumeGrid = (bot: InitialBot, onOutcome?: OutcomeReporter<Data>) =>
  changeBot(
    bot,
    'pause',
    { isResumed: true },
    expectBasisUnchanged(bot),
    (_, { send }) =>
      orAlreadyDone(
        bot,
        send('resume'),
        (latest) => latest.isRunning && !isPaused(latest),
        $st('running_resume_done'),
      ),
    onOutcome,
  );
