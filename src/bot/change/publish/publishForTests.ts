import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { queries } from '@/network/query/queries';
import { type CopyOffer, copyOfferQuery, publish } from './publishing';

/** Publishes a bot. The last argument of `publish` is what the form would display: the bot's current terms. */
export const publishForTests = async (bot: Pick<ExchangeOrder, 'id' | 'orderType'>, offer: CopyOffer) =>
  publish(bot, offer, await queries.fetch({ ...copyOfferQuery(bot), staleTime: 0 }));
