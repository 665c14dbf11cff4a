import type { PlainMessageId } from '@/base/texts/translate';
import type { Data } from '@/network/answer/fields';
import { older, type Service } from './Service';

export type ReadRecord = (data: Data, pair: { base: string; quote: string }) => object;

/** All that the app knows of a kind of bot as the servers tell it. */
export interface Kind {
  name: PlainMessageId;
  /** How that is read which only its orders have, by the field that holds it. Its own record comes first. */
  records: Readonly<Record<string, ReadRecord>>;
  service: Service;
  /** The prices that it needs: of its pair, of the coins that its record lists under this name, or of the bots in it. */
  trades: 'pair' | 'coins' | 'portfolio' | 'bots';
  /** An earn product, which keeps its id and its state inside its data. */
  isFinancial: boolean;
  /** It can wait for a price before it begins. */
  waits: boolean;
  /** What is said where a new one is refused for an unknown reason; without it, the reason as it came. */
  unknownRefusal: PlainMessageId | undefined;
  /** Where a point of its curve tells the whole profit. */
  curve: 'profit' | 'total_profit';
  /** Where the orders are counted that it has placed; nothing where nobody counts them. */
  orderCounts: 'record' | 'data' | undefined;
  /** Its record tells how much its purchases need. Of others, their waiting orders do. */
  tellsNeeds: boolean;
  /** Whose words tell why it has ended; nothing for orders that are only ever cancelled. */
  endReasons: 'bot' | 'position' | undefined;
  /** Its group counts it no more once it has ended, while others run on. */
  leavesGroup: boolean;
  /** The servers count and list its groups only if they are told to. */
  hasOwnGroups: boolean;
  /** It has a place of its own, and is no part of all bots. */
  isApart: boolean;
  /** Together with which others its profit can be taken out. */
  profitBatch: 'SPOT_GRID' | 'FUTURE_GRID' | undefined;
  /** What stands before the id in the public address of a shared one. */
  sharedUnder: 's' | 'sr' | 'a';
}

/** What holds for most kinds. Each says only in what it differs. */
export const usual = {
  service: older,
  trades: 'pair',
  isFinancial: false,
  waits: false,
  unknownRefusal: undefined,
  curve: 'profit',
  orderCounts: 'record',
  tellsNeeds: false,
  endReasons: 'bot',
  leavesGroup: false,
  hasOwnGroups: false,
  isApart: false,
  profitBatch: undefined,
  sharedUnder: 's',
} as const satisfies Omit<Kind, 'name' | 'records'>;
