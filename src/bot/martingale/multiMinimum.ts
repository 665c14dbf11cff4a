import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';

interface Request extends Record<string, unknown> {
  base_list: readonly string[];
}

/**
 * Loads the minimum investment of a martingale bot as `minInvestment`, which is undefined while loading, and without coins.
 * `request`: the terms that `martingaleTerms` returns. `precision`: number of decimals of the result.
 */
export const useMTGMultiMinInvest = (request: Request, precision?: number) =>
  useMinInvestment(ExchangeOrderType.martingale, request.base_list.length ? request : undefined, precision);
