import { _convertFSTOrderInfo } from '@/bot/read/smartTradeRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService } from './Service';

/** Position opened with one click. */
export const futuresLite = {
  ...defaultKind,
  name: 'bot_kind_futures_lite',
  records: { exchangeFSTOrder: _convertFSTOrderInfo },
  canWaitForPrice: true,
  endReasons: 'position',
} as const satisfies Kind;

/** Position that a bot opens, monitors and closes. */
export const futuresSmartTrade = {
  ...futuresLite,
  name: 'bot_kind_futures_smart_trade',
  service: {
    ...newerService,
    newerOperations: [...newerService.newerOperations, 'transfer_history', 'idle_funds'],
    // Creating, reading and changing these bots requires permission to trade futures.
    startedWith: 'futures',
    isGuarded: true,
  },
  // Needs the prices of all pairs in the record's `portfolio`.
  trades: 'portfolio',
  // Unlike one-click positions, these records have no order counts.
  orderCounts: undefined,
} satisfies Kind;
