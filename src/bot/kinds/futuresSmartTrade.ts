import { _convertFSTOrderInfo } from '@/bot/read/smartTradeRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService } from './Service';

// Describes two types of futures positions that the server manages like bots: how their records are read, and how their requests
// are sent. There are two services for bots. `newerOperations` lists what the newer one handles for a type, and the older one
// handles the rest. The types `Kind` and `Service` explain all other properties.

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
    creationPermission: 'futures',
    // Reading and changing these bots requires the permission to trade futures, too.
    isGuarded: true,
  },
  // Needs the prices of all pairs in the record's `portfolio`.
  pairSource: 'portfolio',
  // Unlike one-click positions, these records have no order counts.
  orderCountsIn: undefined,
} satisfies Kind;
