import { $st } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { checkChangeSlippageControl } from '@/bot/create/checks/offerLimit';
import type { NewBot } from '@/bot/create/NewBot';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/stopPriceChecks';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { latestPrice } from '@/market/ticker/latestPrice';
import { gridRows, noStopNote, rangeNote } from './gridSummary';
import {
  feeLossProblem,
  type InfinityGrid,
  requestOf,
  spendableAmount,
  splitBetweenCoins,
  trend,
} from './infinityGrid';

interface CurrentValues {
  price?: string;
}

interface BotContext extends Pick<BotFormProps, 'symbol' | 'funds'> {
  /** Fee rate per trade, as a fraction. Empty while loading. */
  fee: string;
  investmentLimits: { min?: string; coin: string; precision: number };
  /** The user has entered the settings instead of taking the suggested ones. */
  isCustom: boolean;
  /** The lowest price is the suggested one. With `isCustom`, this is the case until the user edits it. */
  isBottomSuggested: boolean;
}

/** Returns the request. Throws the first error of the form. */
const buildRequest = (
  form: InfinityGrid & CurrentValues,
  { symbol, funds, fee, investmentLimits, isCustom }: BotContext,
) => {
  const { price, invest, trigger, takeProfit, stopLoss, useAllCoins } = form;
  if (!isPositive(form.bottom)) throw invalidFormError($st('grid_create_no_bottom'));
  if (!isPositive(form.profitPerGrid)) throw invalidFormError($st('grid_create_no_profit'));
  if (!isPositive(price)) throw invalidFormError($st('grid_error_no_price'));
  const feeProblem = feeLossProblem(form, { price, fee });
  if (feeProblem) throw invalidFormError(feeProblem);
  checkInvest(invest, { ...investmentLimits, available: spendableAmount(funds, useAllCoins, price) });
  // The price may have passed a stop since it was set, which would end the bot immediately.
  const stopProblem = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice: isPositive(trigger) ? trigger : price,
    isTriggerPrice: isPositive(trigger),
    takeProfit: takeProfit.level,
    stopLoss: stopLoss.level,
  });
  if (stopProblem) throw invalidFormError(stopProblem);
  const investment = useAllCoins && funds ? splitBetweenCoins(invest, funds, { price, symbol }) : undefined;
  return {
    gridProParam: requestOf(form, symbol, investment),
    // Marks settings that the app has suggested.
    ...(!isCustom && { copyType: 'ai' }),
  };
};

/** What `startBot` needs to create an infinity grid: its request, and the summary that the user confirms. */
export const infinityGridBot = (
  grid: InfinityGrid,
  context: BotContext,
): NewBot<InfinityGrid, CurrentValues> => ({
  typed: grid,
  // After a lost response, a tap with the same choices is a retry. A suggested lowest price isn't one, as it changes over time.
  dedupeKey: context.isBottomSuggested ? { ...grid, bottom: '' } : grid,
  // Called before each check. The functions below get the settings with this price.
  now: () => ({ price: latestPrice(context.symbol) }),
  // Offers a price limit for a large investment.
  completeForm: checkChangeSlippageControl,
  build: (form) => buildRequest(form, context),
  summary: (request, { price, trigger }) => ({
    startPrice: isPositive(trigger) ? trigger : price,
    rows: gridRows(request, context.symbol),
    notes: [
      ...rangeNote({ ...grid, top: '', triggerPrice: trigger, currentPrice: price ?? '' }),
      ...noStopNote(request),
    ],
  }),
});
