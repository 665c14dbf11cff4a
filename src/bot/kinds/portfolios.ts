import { convertFuturesMartingale, convertMartingale } from '@/bot/read/martingaleRecord';
import { convertSmartRebalance } from '@/bot/read/portfolioRecord';
import { convertSmartCopy } from '@/bot/read/smartCopyRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService, olderService } from './Service';

// Describes the types of bots that trade several coins: how their records are read, and how their requests are sent. There are two
// services for bots. `newerOperations` lists what the newer one handles for a type, and the older one handles the rest.
//
// `percentStopFormat`: users can set a take-profit and a stop-loss in percent of the investment, which the types store differently.

const portfolioDefaults = {
  ...defaultKind,
  // Field of the record that lists the coins.
  pairSource: 'coins',
  // The bot can start at a trigger price.
  canWaitForPrice: true,
} as const satisfies Omit<Kind, 'name' | 'records'>;

export const martingale = {
  ...portfolioDefaults,
  name: 'bot_kind_martingale',
  records: { exchangeMTGOrder: convertMartingale },
  // The stop-loss can also apply to the loss of the current round of trades alone.
  service: { ...olderService, newerOperations: ['profitChart'], percentStopFormat: 'withRoundStop' },
} satisfies Kind;

export const futuresMartingale = {
  ...portfolioDefaults,
  name: 'bot_kind_futures_martingale',
  // Both converters read the same data. The second result has the fields of a spot martingale, for code that handles both types.
  records: { exchangeMTGFuturesOrder: convertFuturesMartingale, exchangeMTGOrder: convertMartingale },
  service: {
    ...newerService,
    newerOperations: [
      ...newerService.newerOperations,
      'cancel',
      'triggerPrices',
      'nameAndNote',
      'profitChart',
      'adjustmentPages',
    ],
    // Creating a bot requires the permission to trade futures.
    creationPermission: 'futures',
    // Each stop has a type, as it can also be a price or an amount.
    percentStopFormat: 'withStopType',
  },
  pairSource: 'portfolio',
  // Field with the total profit in the points of the profit chart.
  totalProfitField: 'total_profit',
} satisfies Kind;

export const rebalance = {
  ...portfolioDefaults,
  name: 'bot_kind_rebalance',
  records: { exchangeSROrder: convertSmartRebalance },
  service: { ...olderService, newerOperations: ['profitChart'], percentStopFormat: 'twoPercentages' },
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
