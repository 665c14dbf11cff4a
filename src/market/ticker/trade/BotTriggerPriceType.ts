import { named } from '@/network/named';

/** What a running bot's trigger price does. */
export const BotTriggerPriceType = named('stop-profit', 'stop-loss');
