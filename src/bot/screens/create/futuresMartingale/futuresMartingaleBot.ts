import type { BotFormProps } from '@/bot/create/BotKind';
import type { NewBot } from '@/bot/create/NewBot';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { problemOf } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { type FuturesMartingaleForm, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import type { MartingaleSuggestion } from '@/bot/martingale/suggestions';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { latestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesDraft, FuturesMartingale } from './futuresDraft';
import { futuresMartingaleSummary } from './futuresMartingaleSummary';

/**
 * Completes the settings for estimates and checks that must not depend on the user's balance. Instead of that balance, they get one
 * that just covers the investment.
 */
export const withSufficientBalance = (
  bot: FuturesMartingale,
  { invest, currentPrice }: Pick<FuturesMartingaleForm, 'invest' | 'currentPrice'>,
): FuturesMartingaleForm => ({
  ...bot,
  currentPrice,
  invest,
  minInvest: '0',
  available: new SafeDecimal(invest).plus(bot.extraMargin ?? '').toFixed(),
});

/** Error text for the settings, except for the investment. */
export const settingsProblem = (
  bot: FuturesMartingale,
  { currentPrice, feeRate }: Pick<FuturesMartingaleForm, 'currentPrice' | 'feeRate'>,
): string | undefined => {
  // With a sufficient balance, an investment of 1 is always valid.
  const form = withSufficientBalance(bot, { invest: '1', currentPrice });
  return problemOf(() => getFuturesMartingaleRequest({ ...form, feeRate }));
};

interface BotContext extends Pick<BotFormProps, 'funds'> {
  draft: FuturesDraft;
  /** The selected suggestion. Ignored if the user has entered the settings. */
  suggestion?: MartingaleSuggestion;
  /** Limits and estimates as displayed in the form. */
  estimates: {
    feeRate: string;
    minInvestment?: string;
    maxInvestment?: string;
    /** Text with the liquidation price. */
    liquidation?: string;
    liquidationPrice: LiquidationPrice;
  };
}

interface CurrentValues extends Pick<FuturesMartingaleForm, 'available' | 'minInvest' | 'feeRate'> {
  currentPrice: string;
}

/**
 * Identifies a retry after a lost response, so that no second bot is created. Contains only what the user has chosen: suggested
 * values change by themselves.
 */
const dedupeKeyOf = (bot: FuturesMartingale, { draft, suggestion }: BotContext): object => {
  // The record of the pair can change, too. `startBot` adds the names of its coins instead.
  if (!draft.isProposed) return { ...bot, symbol: undefined };
  const { trend, invest, extraMargin, leverage } = draft;
  return { trend, invest, extraMargin, leverage, risk: suggestion?.riskType };
};

/** What `startBot` needs to create a futures martingale: its request, and the summary that the user confirms. */
export const futuresMartingaleBot = (
  bot: FuturesMartingale,
  context: BotContext,
): NewBot<FuturesMartingale, CurrentValues> => {
  const { symbol } = bot;
  const { draft, funds, estimates } = context;
  const { feeRate, minInvestment, maxInvestment, liquidation, liquidationPrice } = estimates;
  return {
    typed: bot,
    dedupeKey: dedupeKeyOf(bot, context),
    // Called before each check. Only the price is read anew: the other values stay those of the tap.
    now: () => ({
      currentPrice: latestPrice(symbol) ?? '',
      available: funds?.quote ?? Number.NaN,
      minInvest: minInvestment ?? '0',
      feeRate,
    }),
    // `form` contains the settings and the values of `now`.
    build: (form) => {
      checkInvest(form.invest, {
        max: maxInvestment,
        coin: symbol.quoteDisplay,
        precision: investmentDecimals(symbol),
      });
      return {
        gridProParam: getFuturesMartingaleRequest(form),
        ...(draft.isProposed && { copyType: 'ai' }),
      };
    },
    summary: (request, { condition: trigger, currentPrice, lossStop: maxLoss }) =>
      futuresMartingaleSummary(request, symbol, {
        startPrice: isPositive(trigger) ? trigger : currentPrice,
        liquidation,
        liquidationPrice,
        maxLoss,
      }),
  };
};
