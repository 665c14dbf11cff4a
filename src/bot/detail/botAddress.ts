import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isOrderKind } from '@/bot/read/innerRecords';
import type { TabKey } from './BotDetail';

/** With what the pages of bots are opened. Older addresses write it in another way. */
export interface BotAddress {
  orderId?: string;
  orderType?: string;
  hm_order_id?: string;
  hm_order_type?: string;
  /** The tab that is shown first. */
  initialRouteName?: string;
}

/** The kinds whose page has an address of its own, which need not name them. */
const kinds: Partial<Record<string, ExchangeOrderType>> = {
  gridV4FuturesDetail: 'future_grid_v4',
  SmartRebalanceDetail: 'smart_rebalance',
  AutoCopyBotOrderDetail: 'copy_bot',
  EnhancedAipOrderDetail: 'enhanced_aip',
  BitfinexLendingOrderDetail: 'bitfinex_certificate',
  BotArbitrageListPage: 'reverse_fsa',
};

/** Names under which older links know the tabs. */
const tabs: Partial<Record<string, TabKey>> = {
  openOrders: 'openOrders',
  holdings: 'holdings',
  records: 'records',
  transaction: 'records',
  parameters: 'parameters',
};

/** Which bot a page is about, and with which tab it opens; nothing where its address says too little. */
export const botOfAddress = (
  page: string,
  address: BotAddress = {},
): { id: string; type: ExchangeOrderType; tab: TabKey } | undefined => {
  const id = address.orderId ?? address.hm_order_id;
  const type = address.orderType ?? address.hm_order_type ?? kinds[page];
  // Links from outside bring the id, which becomes a part of the addresses that are asked.
  if (!id || !/^[\w-]+$/.test(id) || !isOrderKind(type)) return undefined;
  return { id, type, tab: tabs[address.initialRouteName ?? ''] ?? 'report' };
};
