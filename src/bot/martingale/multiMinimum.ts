import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useMinInvestment } from '@/bot/orderSize/queryMinInvestment';

interface Request extends Record<string, unknown> {
  base_list: readonly string[];
}

/**
 * Minimum investment of a martingale bot with the terms that `martingaleTerms` returns. `minInvestment` is undefined while
 * loading, and without coins. `precision`: its number of decimals.
 */
export const useMTGMultiMinInvest = (request: Request, precision?: number) =>
  useMinInvestment(ExchangeOrderType.martingale, request.base_list.length ? request : undefined, precision);
