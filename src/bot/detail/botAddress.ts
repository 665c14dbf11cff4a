import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isOrderType } from '@/bot/read/innerRecords';
import type { TabKey } from './BotDetail';

/** Parameters of bot pages. Older links use the names with `hm_`. */
export interface BotAddress {
  orderId?: string;
  orderType?: string;
  hm_order_id?: string;
  hm_order_type?: string;
  /** Initial tab. */
  initialRouteName?: string;
}

/** Bot types of pages whose links can omit the type. */
const defaultTypes: Partial<Record<string, ExchangeOrderType>> = {
  gridV4FuturesDetail: 'future_grid_v4',
  SmartRebalanceDetail: 'smart_rebalance',
  AutoCopyBotOrderDetail: 'copy_bot',
  EnhancedAipOrderDetail: 'enhanced_aip',
  BitfinexLendingOrderDetail: 'bitfinex_certificate',
  BotArbitrageListPage: 'reverse_fsa',
};

/** Tab names in older links. */
const tabs: Partial<Record<string, TabKey>> = {
  openOrders: 'openOrders',
  holdings: 'holdings',
  records: 'records',
  transaction: 'records',
  parameters: 'parameters',
};

/** Reads the bot and tab from a page's parameters. Undefined if they are incomplete. */
export const parseBotAddress = (
  page: string,
  address: BotAddress = {},
): { id: string; type: ExchangeOrderType; tab: TabKey } | undefined => {
  const id = address.orderId ?? address.hm_order_id;
  const type = address.orderType ?? address.hm_order_type ?? defaultTypes[page];
  // Links can contain any id, which becomes part of a request path.
  if (!id || !/^[\w-]+$/.test(id) || !isOrderType(type)) return undefined;
  return { id, type, tab: tabs[address.initialRouteName ?? ''] ?? 'report' };
};
