import { $num } from '@/base/texts/numbers';
import type { BotFormProps } from '@/bot/create/BotKind';
import { checkGFCreateOrderLimit } from '@/bot/create/checks/checkPrices';
import { checkChangeSlippageControl } from '@/bot/create/checks/offerLimit';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formTermsOf } from '@/bot/create/formTerms';
import type { NewBot } from '@/bot/create/NewBot';
import { getCreateOrderRequest } from '@/bot/grid/spotGrid';
import { invalidFormError } from '@/bot/invalidFormError';
import type { LoanGridForm } from '@/bot/loanGrid/loanGridForm';
import { getCreateOrderRequest as getLoanGridRequest } from '@/bot/loanGrid/request';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { SpotGridSettings } from './gridDraft';
import { gridSummary, loanGridSummary } from './gridSummary';

type CurrentValues = Pick<
  LoanGridForm,
  'currentPrice' | 'baseAvailable' | 'quoteAvailable' | 'maxLines' | 'fee'
>;

interface BotContext extends Pick<BotFormProps, 'kind' | 'symbol'> {
  /** Balances, fee rate and maximum number of levels when the user tapped the button. Only the price is updated after that. */
  values: Omit<CurrentValues, 'currentPrice'>;
  /** Returns an error text for the investment, or undefined if it is valid. */
  investmentProblem: () => string | undefined;
  /** Where the settings come from, for the server. Only set if the user has kept the range of a suggestion. */
  copied?: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  /** The user's own choices, which identify a retry after a lost response. Suggested ranges can change before it. */
  dedupeKey: object;
}

/**
 * Describes a new spot grid for `startBot`, which checks the form, asks the user to confirm the summary, and sends the request. A
 * grid buys and sells a coin at several price levels within a range.
 */
export const spotGridBot = (
  grid: SpotGridSettings,
  { kind, symbol, values, investmentProblem, copied, dedupeKey }: BotContext,
): NewBot<SpotGridSettings, CurrentValues> => {
  const { borrows } = formTermsOf(kind.type);
  return {
    type: grid.botType,
    typed: grid,
    dedupeKey,
    // Called before each check. The functions below get these values as part of `form`.
    now: () => ({ ...values, currentPrice: latestPrice(symbol) ?? '' }),
    // Offers a limit for the opening price of a large investment.
    completeForm: checkChangeSlippageControl,
    build: (form) => {
      const problem = investmentProblem();
      if (problem !== undefined) throw invalidFormError(problem);
      return { gridProParam: borrows ? getLoanGridRequest(form) : getCreateOrderRequest(form), ...copied };
    },
    // Asks the user to confirm a range that is far from the price.
    checks: [
      (_request, form) =>
        checkGFCreateOrderLimit(
          {
            botType: form.botType,
            trend: form.trend,
            current: form.currentPrice,
            top: form.top,
            bottom: form.bottom,
            trigger: form.triggerPrice,
          },
          $num(form.currentPrice, { ...priceFormat(symbol), coin: symbol.quoteDisplay }),
        ),
    ],
    summary: borrows ? loanGridSummary : gridSummary,
  };
};
