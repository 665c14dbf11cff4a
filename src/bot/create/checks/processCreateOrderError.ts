import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { textByDynamicId } from '@/bot/card/figureTexts';
import type { OrderRequest } from '@/bot/create/createOrder';
import { pairOfRequest } from '@/bot/create/reportCreation';
import { martingaleErrorText, parseCreateOrderError } from '@/bot/errors/createErrors';
import { isPaidByAccount } from '@/bot/isPaidByAccount';
import { isShortage } from '@/change/withoutTopUp';
import { showErrorToast, toast } from '@/component/toast/toast';

/** Explains why the server rejected a bot. Pass `base` and `quote` if the request has no pair. */
export const processCreateOrderError = (
  request: OrderRequest,
  type: ExchangeOrderType,
  error: unknown,
  base = pairOfRequest(request)?.base ?? '',
  quote = pairOfRequest(request)?.quote ?? '',
) => {
  // The usual message for a low balance offers a deposit. That doesn't help if a lead bot or demo money pays.
  if (!isPaidByAccount(quote, request.leadingBot) && isShortage(error))
    return toast($st('not_enough_balance'), 4000);
  const messageId = type === ExchangeOrderType.futures_martingale ? martingaleErrorText(error) : undefined;
  return showErrorToast(
    error,
    messageId ? $st(messageId) : parseCreateOrderError(type, error, base, quote, textByDynamicId),
  );
};
