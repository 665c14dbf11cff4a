import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { queries } from '@/network/query/queries';
import { type Offer, offerOf, publish } from './publishing';

/** Publishes a bot from a form with its current settings. */
export const publishForTests = async (bot: Pick<ExchangeOrder, 'id' | 'orderType'>, offer: Offer) =>
  publish(bot, offer, await queries.fetch({ ...offerOf(bot), freshFor: 0 }));
