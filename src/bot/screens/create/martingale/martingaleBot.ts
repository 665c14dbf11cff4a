import { $st } from '@/base/texts/translate';
import type { NewBot } from '@/bot/create/NewBot';
import { invalidFormError } from '@/bot/invalidFormError';
import { getMartingaleRequest } from '@/bot/martingale/request';
import type { MarketSignal } from '@/bot/martingale/signals';
import { type MartingaleForm, martingaleFormProblem } from '@/bot/martingale/spotForm';
import type { MartingaleSuggestion } from '@/bot/martingale/suggestions';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { martingaleOf, MartingaleDraft } from './martingaleDraft';
import { martingaleSummary } from './martingaleSummary';

/** Settings of a new martingale, without the values that change by themselves. */
type Martingale = ReturnType<typeof martingaleOf>;

/** Error text for the settings, except for the investment: that gets valid placeholders. */
export const settingsProblem = (bot: Martingale, feeRate: Numeric): string | undefined =>
  martingaleFormProblem({ ...bot, feeRate, invest: '1', minInvest: '0', available: '1' });

interface BotContext {
  draft: MartingaleDraft;
  /** The selected suggestion. Ignored if the user has defined the orders. */
  suggestion?: MartingaleSuggestion;
  symbol: ExchangeSymbol;
  hasTooFewCoins: boolean;
  /** Balance as displayed in the form. Undefined while loading: it isn't checked then. */
  available?: Numeric;
  feeRate: Numeric;
  /** Returns the minimum investment at a price. */
  minInvestAt: (price: string) => string | undefined;
  signals: readonly MarketSignal[];
}

/** What `startBot` needs to create a martingale: its request, and the summary that the user confirms. */
export const martingaleBot = (
  bot: Martingale,
  {
    draft,
    suggestion,
    symbol,
    hasTooFewCoins,
    available = Number.NaN,
    feeRate,
    minInvestAt,
    signals,
  }: BotContext,
): NewBot<Martingale, Pick<MartingaleForm, 'minInvest'>> => {
  const isSuggested = draft.way === 'proposed';
  return {
    typed: bot,
    // Identifies a retry after a lost response, so that no second bot is created. Contains only what the user has chosen, as the
    // other values of a suggestion change with the market.
    dedupeKey: {
      ...(isSuggested ? { invest: draft.invest, risk: suggestion?.riskType } : bot),
      coins: bot.coins.map((pair) => pair.symbol),
    },
    pairs: bot.coins,
    // Called before each check. Only the minimum depends on the latest price.
    now: () => ({ minInvest: minInvestAt(latestPrice(symbol) ?? '') || '0' }),
    // `form` contains the settings and the value of `now`.
    build: (form) => {
      if (hasTooFewCoins) throw invalidFormError($st('rebalance_few_coins'));
      return {
        gridProParam: getMartingaleRequest({ ...form, available, feeRate }),
        ...(isSuggested && { copyType: 'ai' }),
      };
    },
    summary: (request) => martingaleSummary(request, symbol, signals),
  };
};
