import type { PlainMessageId } from '@/base/texts/translate';
import type { Data } from '@/network/answer/fields';
import { olderService, type Service } from './Service';

export type ReadRecord = (data: Data, pair: { base: string; quote: string }) => object;

/** Properties of a bot type, as defined by the servers. */
export interface Kind {
  name: PlainMessageId;
  /** Converters for the type's own data, by the field of the bot that gets the result. The main record comes first. */
  records: Readonly<Record<string, ReadRecord>>;
  /** Which operations the newer service handles for this type, and the form of its requests. */
  service: Service;
  /**
   * Where to find the pairs that a bot trades, whose prices are loaded: the pair of the bot itself, the list `coins` or `portfolio`
   * of its record, or the bots of a group.
   */
  pairSource: 'pair' | 'coins' | 'portfolio' | 'bots';
  /** Automatic dual investments, whose id and state are in `hm_order_data`. */
  isDualInvestment: boolean;
  /** Can wait for a trigger price. */
  canWaitForPrice: boolean;
  /** Text for rejections with an unknown reason. Default: the reason as sent by the server. */
  unknownRejection: PlainMessageId | undefined;
  /** Field with the total profit in chart points. */
  totalProfitField: 'profit' | 'total_profit';
  /** Where the server sends the numbers of a bot's orders. Undefined if it omits them. */
  orderCountsIn: 'record' | 'hm_order_data' | undefined;
  /** The record contains the funds needed for buy orders. For others, they are calculated from the open orders. */
  hasRequiredFunds: boolean;
  /** Set of texts for the closing reason. Undefined for orders that can only be cancelled. */
  endReasons: 'bot' | 'position' | undefined;
  /** In a group, which combines several bots of a user under one name, a closed bot doesn't count while others run. */
  leavesGroupWhenClosed: boolean;
  /** The server lists and counts groups of this type only if the request names the type. */
  mustRequestGroups: boolean;
  /** Listed on the page for spot trading instead of among the bots, and not counted as a bot. */
  isListedWithSpotOrders: boolean;
  /** Batch in which the profit can be withdrawn together with other bots. */
  profitWithdrawalBatch: 'SPOT_GRID' | 'FUTURE_GRID' | undefined;
  /** Path before the id in a public link. */
  sharedUnder: 's' | 'sr' | 'a';
}

/** Defaults for most types. */
export const defaultKind = {
  service: olderService,
  pairSource: 'pair',
  isDualInvestment: false,
  canWaitForPrice: false,
  unknownRejection: undefined,
  totalProfitField: 'profit',
  orderCountsIn: 'record',
  hasRequiredFunds: false,
  endReasons: 'bot',
  leavesGroupWhenClosed: false,
  mustRequestGroups: false,
  isListedWithSpotOrders: false,
  profitWithdrawalBatch: undefined,
  sharedUnder: 's',
} as const satisfies Omit<Kind, 'name' | 'records'>;
