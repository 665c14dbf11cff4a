import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { textById } from '@/bot/card/figureTexts';
import { parseCreateOrderError } from '@/bot/errors/createErrors';
import { toast } from '@/component/toast/toast';
import type { OrderRequest } from './createOrder';
import { martingaleRefusal } from './martingaleRefusal';
import { pairOfRequest } from './reportCreation';

/** Says in plain words why the exchange has refused a bot. Whoever has no request yet names the coins. */
export const processCreateOrderError = (
  request: OrderRequest,
  type: ExchangeOrderType,
  error: unknown,
  base = pairOfRequest(request)?.base ?? '',
  quote = pairOfRequest(request)?.quote ?? '',
) => {
  const known = type === ExchangeOrderType.futures_martingale ? martingaleRefusal(error) : undefined;
  toast(known ? $st(known) : parseCreateOrderError(type, error, base, quote, textById), 4000);
};
