import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { isDCAutoOrder } from './autoState';
import { DCAutoSubOrderType, type DualAutoBotOrder } from './autoTerms';

const kinds: ReadonlySet<unknown> = new Set(Object.keys(DCAutoSubOrderType));

/** What the service of dual investments tells of a bot among others; nothing of other kinds, and of those still to come. */
export const dualBotIn = ({
  orderType,
  exchangeFinancialOrder,
}: Pick<ExchangeOrder, 'orderType' | 'exchangeFinancialOrder'>): DualAutoBotOrder | undefined => {
  const record = { hm_order_type: orderType, ...exchangeFinancialOrder };
  return isDCAutoOrder(record) && kinds.has(record.sub_order_type) ? record : undefined;
};
