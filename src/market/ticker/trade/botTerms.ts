import { named } from '@/network/named';

/** What a running bot's trigger price does. */
export const BotTriggerPriceType = named('stop-profit', 'stop-loss');

/** How much a price may slip: in the range that is recommended for each coin, or by one fixed value. */
export enum SlippageType {
  AI = 'AI',
  MANUAL = 'MANUAL',
}
