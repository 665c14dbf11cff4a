import type { BotAddress } from './botAddress';

const page = () => import('@/bot/screens/detail/BotDetailPage');

/** One page for all bot types. `listings` selects the route of each type. Don't rename the routes: links contain them. */
export const detailRoutes = {
  gridProDetail: page,
  gridV4FuturesDetail: page,
  SmartRebalanceDetail: page,
  AutoCopyBotOrderDetail: page,
  EnhancedAipOrderDetail: page,
  BitfinexLendingOrderDetail: page,
  BotArbitrageListPage: page,
};

const botParams = ['orderId', 'orderType', 'initialRouteName'] as const;
const olderBotParams = ['hm_order_id', 'hm_order_type', 'initialRouteName'] as const;

/** Parameters kept in the address, to restore the page after a reload: the bot and the initial tab. */
export const detailAddresses = {
  gridProDetail: botParams,
  gridV4FuturesDetail: botParams,
  SmartRebalanceDetail: botParams,
  AutoCopyBotOrderDetail: botParams,
  EnhancedAipOrderDetail: olderBotParams,
  BitfinexLendingOrderDetail: olderBotParams,
  BotArbitrageListPage: olderBotParams,
} satisfies Record<keyof typeof detailRoutes, readonly (keyof BotAddress)[]>;

declare module '@/base/route/params' {
  interface RouteParams extends Record<keyof typeof detailRoutes, BotAddress> {}
}
