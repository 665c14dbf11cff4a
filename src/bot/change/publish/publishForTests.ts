import { firstValueFrom, from } from 'rxjs';
import { readBot } from '@/bot/change/readBot';
import { copyOrders } from '@/bot/copy/copyRequest';
import { sendCopies } from '@/bot/copy/sendCopies';
import { publishedBot } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { queries } from '@/network/query/queries';
import { randomId } from '@/platform/proof/randomId';
import { type CopyOffer, copyOfferQuery, publish } from './publishing';

type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;

/** Publishes a bot. The last argument of `publish` is what the form would display: the bot's current terms. */
export const publishForTests = async (bot: Bot, offer: CopyOffer) =>
  publish(bot, offer, await queries.fetch({ ...copyOfferQuery(bot), staleTime: 0 }));

/** Publishes a bot and copies it. `isHidden`: its settings are hidden from the copy's user. */
export const copyForTests = async (
  { id, orderType }: Bot,
  { amount, isHidden }: { amount: string; isHidden: boolean },
): Promise<ExchangeOrder> => {
  await publishForTests({ id, orderType }, { share: '0', isHidden });
  const published = await firstValueFrom(from(publishedBot({ id, type: orderType }).queryFn()));
  if (!published) throw new Error('Nobody can copy it');
  const choice = { amount, isCompounding: false, takeProfit: '', stopLoss: '' };
  const { result } = await firstValueFrom(sendCopies(copyOrders(published, choice), randomId()));
  const copy = await firstValueFrom(readBot({ id: result.orderId ?? '', orderType }));
  if (!copy) throw new Error('The copy is missing');
  return copy;
};
