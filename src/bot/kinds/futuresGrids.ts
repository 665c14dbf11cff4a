import { convertSingleGrid } from '@/bot/read/futuresGridRecord';
import { convertHedgeGrid } from '@/bot/read/hedgeGridRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService } from './Service';

// Describes the two types of futures grids: how their records are read, and how their requests are sent. There are two services for
// bots. `newerOperations` lists what the newer one handles for a type, and the older one handles the rest.

export const futuresGrid = {
  ...defaultKind,
  name: 'word_futures_grid',
  records: { exchangeGridV4FuturesOrder: convertSingleGrid },
  service: {
    ...newerService,
    newerOperations: [
      ...newerService.newerOperations,
      'cancel',
      'transferPages',
      'triggerPrices',
      'nameAndNote',
      'pausing',
      'ordersAndTrades',
      'profitChart',
      'adjustmentPages',
    ],
    // Permission to trade that is required to create the bot.
    creationPermission: 'futures',
    // Form of the request that closes the bot.
    closingFormat: 'idOnlyInPath',
    // Counts and delays are sent as numbers, not as texts.
    takesNumbers: true,
    // Requests can contain limit prices for stops, and options for pausing.
    triggerFormat: 'withLimitPrices',
    hasPauseOptions: true,
    // The server returns investment limits for users who copy the bot.
    hasCopyLimits: true,
  },
  // The bot can start at a trigger price.
  canWaitForPrice: true,
  // Field with the total profit in the points of the profit chart.
  totalProfitField: 'total_profit',
  // Users can combine several bots in a group. A closed grid no longer counts there while others run.
  leavesGroupWhenClosed: true,
  // The server only lists groups of futures grids if the request names this type.
  mustRequestGroups: true,
  // The profits of all bots in this batch can be withdrawn together.
  profitWithdrawalBatch: 'FUTURE_GRID',
} as const satisfies Kind;

/** A long and a short futures grid with shared margin. */
export const hedgeGrid = {
  ...futuresGrid,
  name: 'bot_kind_hedge_grid',
  records: { exchangeGridV4FuturesHedgeGridOrder: convertHedgeGrid },
  // Replaces the service of `futuresGrid`, whose other settings don't apply to hedges.
  service: {
    ...newerService,
    newerOperations: [
      ...newerService.newerOperations,
      'cancel',
      'transferPages',
      'nameAndNote',
      'ordersAndTrades',
      'profitChart',
      // Past changes of the position: all at once, and page by page.
      'allAdjustments',
      'adjustmentPages',
    ],
    closingFormat: 'idOnlyInPath',
  },
  // Not the hedge itself, but each of its two grids waits for a trigger price.
  canWaitForPrice: false,
  // Where the server sends the numbers of the bot's orders.
  orderCountsIn: 'hm_order_data',
  leavesGroupWhenClosed: false,
  mustRequestGroups: false,
  profitWithdrawalBatch: undefined,
} satisfies Kind;
