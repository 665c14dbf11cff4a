import { $st, type PlainMessageId } from '@/base/texts/translate';
import { problemOf } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OrderDraft } from './orderDraft';
import type { LiveValues, OrderType } from './orderTypes';

interface Context {
  symbol: ExchangeSymbol;
  /** The user has pressed the button. */
  isSubmitted: boolean;
  liveValues: LiveValues;
  /** Error text if the current price rules out the trigger price. */
  triggerProblem: string | undefined;
}

const missingProblem = (text: string, message: PlainMessageId): string | undefined =>
  isPositive(text) ? undefined : $st(message);

type Problems = Partial<Record<'trigger' | 'price' | 'trailing' | 'amount' | 'exits', string>>;

/** Error texts for the fields of an order. Until the form is submitted, only the trigger price is checked. */
export const orderProblemsOf = (
  orderType: OrderType,
  draft: OrderDraft,
  { symbol, isSubmitted, liveValues, triggerProblem }: Context,
): Problems => {
  if (!isSubmitted) return { trigger: triggerProblem };
  const { trigger, priceLabel, requiresTrailing } = orderType;
  const fieldProblems = {
    trigger: trigger && (missingProblem(draft.trigger, 'trade_error_input_trigger_price') ?? triggerProblem),
    price: priceLabel && missingProblem(draft.price, 'trade_error_input_price'),
    trailing: requiresTrailing
      ? missingProblem(draft.trailing, 'trade_error_input_trailing_percent')
      : undefined,
  };
  const hasFieldProblem = Object.values(fieldProblems).some(Boolean);
  /** All other errors show up when the request is built. */
  const requestProblemOf = (order: OrderDraft) =>
    hasFieldProblem ? undefined : problemOf(() => orderType.requestOf({ ...order, ...liveValues, symbol }));

  // An error without take-profit and stop-loss belongs to the amount.
  const amountProblem =
    missingProblem(draft.amount, 'trade_error_input_quantity') ??
    requestProblemOf({ ...draft, takeProfit: '', stopLoss: '' });
  // If there is only an error with them, it belongs to the take-profit or the stop-loss.
  const exitProblem = amountProblem === undefined ? requestProblemOf(draft) : undefined;
  return { ...fieldProblems, amount: amountProblem, exits: exitProblem };
};
