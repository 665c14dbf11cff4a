import { convertFuturesMartingale, convertMartingale } from '@/bot/read/martingaleRecord';
import { convertSmartRebalance } from '@/bot/read/portfolioRecord';
import { convertSmartCopy } from '@/bot/read/smartCopyRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService, olderService } from './Service';

// Describes the types of bots that trade several coins: how their records are read, and how their requests are sent. There are two
// services for bots. `newerOperations` lists what the newer one handles for a type, and the older one handles the rest.
// `percentStops` is the format in which requests contain stops in percent. `Kind` and `Service` explain all other properties.

/** `pairSource`: field of the record that lists the coins. */
const portfolioDefaults = {
  ...defaultKind,
  pairSource: 'coins',
  canWaitForPrice: true,
} as const satisfies Omit<Kind, 'name' | 'records'>;

export const martingale = {
  ...portfolioDefaults,
  name: 'bot_kind_martingale',
  records: { exchangeMTGOrder: convertMartingale },
  service: { ...olderService, newerOperations: ['history_chart'], percentStops: 'ofRounds' },
} satisfies Kind;

export const futuresMartingale = {
  ...portfolioDefaults,
  name: 'bot_kind_futures_martingale',
  // The second record is for code that handles the martingales of both markets.
  records: { exchangeMTGFuturesOrder: convertFuturesMartingale, exchangeMTGOrder: convertMartingale },
  service: {
    ...newerService,
    newerOperations: [
      ...newerService.newerOperations,
      'cancel',
      'trigger_price',
      'names',
      'history_chart',
      'adjustPages',
    ],
    // Creating a bot requires the permission to trade futures.
    creationPermission: 'futures',
    percentStops: 'byKind',
  },
  pairSource: 'portfolio',
  totalProfitField: 'total_profit',
} satisfies Kind;

export const rebalance = {
  ...portfolioDefaults,
  name: 'bot_kind_rebalance',
  records: { exchangeSROrder: convertSmartRebalance },
  service: { ...olderService, newerOperations: ['history_chart'], percentStops: 'plain' },
  // Part of the path in links to shared bots.
  sharedUnder: 'sr',
} satisfies Kind;

/** Follows the signals of an expert. */
export const smartCopy = {
  ...portfolioDefaults,
  name: 'bot_create_smart_copy',
  records: { exchangeSCOrder: convertSmartCopy },
  canWaitForPrice: false,
} satisfies Kind;
