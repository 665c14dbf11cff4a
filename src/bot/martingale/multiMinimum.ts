import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useMinInvestment } from '@/bot/orderSize/queryMinInvestment';

interface Request extends Record<string, unknown> {
  base_list: readonly string[];
}

/** Minimum investment for the parameters of `martingaleTerms`. Undefined while loading. */
export const useMTGMultiMinInvest = (request: Request, precision?: number) =>
  useMinInvestment(ExchangeOrderType.martingale, request.base_list.length ? request : undefined, precision);
