import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useMinInvestment } from '@/bot/orderSize/leastInvestment';

interface Request extends Record<string, unknown> {
  base_list: readonly string[];
}

/** The least that a martingale needs, by `martingaleTerms`; nothing while it isn't known. */
export const useMTGMultiMinInvest = (request: Request, precision?: number) =>
  useMinInvestment(ExchangeOrderType.martingale, request.base_list.length ? request : undefined, precision);
