import { $st } from '@/base/texts/translate';
import { martingaleErrorText } from '@/bot/errors/createErrors';
import { showExplanation } from '@/component/alert/showExplanation';
import { showErrorToast, toast } from '@/component/toast/toast';

const removalTexts = {
  triggerError: 'bot.mtg.futures.create.again.error.dialog.trigger',
  lossStopError: 'bot.mtg.futures.create.again.error.dialog.loss',
  tradeRangeError: 'bot.mtg.futures.create.trade.range.error',
} as const;

/** Shows which settings of a copied bot were removed because they don't fit the current price, if any. */
export const reportRemovedSettings = (
  removedSettings: Partial<Record<keyof typeof removalTexts, boolean>>,
) => {
  const texts = (['triggerError', 'lossStopError', 'tradeRangeError'] as const)
    .filter((name) => removedSettings[name])
    .map((name) => $st(removalTexts[name]));
  if (!texts.length) return;
  showExplanation({
    title: $st('martingale_misfits'),
    content: texts.join('\n\n'),
  });
};

/** Shows why the server couldn't calculate the preview of a bot's orders. */
export const reportPreviewError = (error: unknown) => {
  const textId = martingaleErrorText(error);
  if (textId) toast($st(textId));
  else showErrorToast(error);
};
