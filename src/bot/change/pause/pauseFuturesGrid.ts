import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { isPaused } from '@/bot/card/life';
import { unlessAlreadySo } from '@/bot/change/alreadySo';
import { changeBot, type Tell } from '@/bot/change/changeBot';
import { checkGrid, withPrice } from '@/bot/change/checkGrid';
import { readCheck, useChangePreview } from '@/bot/change/useChangePreview';
import { PauseResumeType } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';
import { given } from '@/network/request/ask';

interface PauseQuestion {
  type: PauseResumeType;
  trigger_pause_price_up?: Numeric;
  trigger_pause_price_down?: Numeric;
}

export const pauseResumeCheckAPI = (
  bot: Pick<ExchangeOrder, 'id' | 'innerStatus'>,
  { type, trigger_pause_price_up, trigger_pause_price_down }: PauseQuestion,
  openPrice?: Numeric,
) => {
  const open_price = withPrice(openPrice);
  const isResting = bot.innerStatus === OrderInnerStatus.paused;
  const isPausing = type === PauseResumeType.pause;
  if (isResting === isPausing)
    throw { code: isPausing ? -100 : -101, message: 'Local: order status invalid' };
  return checkGrid(
    bot.id,
    'pause_resume_check',
    given({
      type,
      open_price,
      trigger_pause_price_up: FormatNumStr(trigger_pause_price_up),
      trigger_pause_price_down: FormatNumStr(trigger_pause_price_down),
    }),
    readCheck,
  );
};

interface PausePrices {
  /** Above and below the price at which the pair is traded now. */
  up?: string;
  down?: string;
}

/** What would become of the liquidation while a grid rests, or once it goes on. */
export const usePauseResumeCheckInfo = (
  bot: ExchangeOrder,
  { type, up, down }: PausePrices & { type: PauseResumeType },
) =>
  useChangePreview(
    bot,
    'pause',
    // Another device may have paused it already, or had it go on: then there is nothing to ask.
    isPaused(bot) === (type === PauseResumeType.resume)
      ? { type, trigger_pause_price_up: up, trigger_pause_price_down: down }
      : undefined,
    (wanted, openPrice) => pauseResumeCheckAPI(bot, wanted, openPrice),
  );

interface Pause extends PausePrices {
  /** Whether the stops go on while it rests. They do, unless said. */
  keepsTakeProfit?: boolean;
  keepsStopLoss?: boolean;
}

/** Has a grid rest with its position: at once, or as soon as the price gets to one of two. */
export const pauseGrid = (bot: ExchangeOrder, pause: Pause = {}, tell?: Tell<Data>) =>
  changeBot(
    bot,
    'pause',
    pause,
    ({ up, down, keepsTakeProfit = true, keepsStopLoss = true }, { send }) =>
      unlessAlreadySo(
        bot,
        send('pause', {
          is_pause_immediate: !up && !down,
          trigger_pause_price_up: NumberCommonUtils.formatterDecimalToStr(up),
          trigger_pause_price_down: NumberCommonUtils.formatterDecimalToStr(down),
          stop_profit_enabled: keepsTakeProfit,
          stop_loss_enabled: keepsStopLoss,
        }),
        isPaused,
        $st('grid_position_pause_succeeded'),
      ),
    tell,
  );

/** Has a grid that would rest at a price go on there. A price that is named as none is taken off. */
export const callOffPause = (bot: ExchangeOrder, tell?: Tell<Data>) =>
  changeBot(
    bot,
    'pause',
    { isCalledOff: true },
    (_, { send }) =>
      send('pause', {
        is_pause_immediate: false,
        trigger_pause_price_up: null,
        trigger_pause_price_down: null,
        stop_profit_enabled: true,
        stop_loss_enabled: true,
      }),
    tell,
  );

/** It goes by the name of a pause: so a pause after it counts as a new wish, and is not taken for the one before. */
export const resumeGrid = (bot: ExchangeOrder, tell?: Tell<Data>) =>
  changeBot(
    bot,
    'pause',
    { isResumed: true },
    (_, { send }) =>
      unlessAlreadySo(
        bot,
        send('resume'),
        (latest) => latest.isRunning && !isPaused(latest),
        $st('running_resume_done'),
      ),
    tell,
  );
