import {
  convertFuturesMartingale,
  convertMartingale,
  convertSmartCopy,
  convertSmartRebalance,
} from '@/bot/read/portfolioRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService, olderService } from './Service';

/**
 * Defaults of bots that trade several coins. `trades`: field of the record that lists these coins. `Kind` and `Service` explain all
 * other settings.
 */
const portfolioDefaults = {
  ...defaultKind,
  trades: 'coins',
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
    startedWith: 'futures',
    percentStops: 'byKind',
  },
  trades: 'portfolio',
  totalProfitField: 'total_profit',
} satisfies Kind;

export const rebalance = {
  ...portfolioDefaults,
  name: 'bot_kind_rebalance',
  records: { exchangeSROrder: convertSmartRebalance },
  service: { ...olderService, newerOperations: ['history_chart'], percentStops: 'plain' },
  sharedUnder: 'sr',
} satisfies Kind;

/** Follows the signals of an expert. */
export const smartCopy = {
  ...portfolioDefaults,
  name: 'bot_create_smart_copy',
  records: { exchangeSCOrder: convertSmartCopy },
  canWaitForPrice: false,
} satisfies Kind;
