import { randomUUID } from 'node:crypto';
import { Refusal } from '../account/Refusal';
import { type Asked, once } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';

/** What is sent again under the same id is written once. */
export const writeOnce = <Answer extends object>(asked: Asked, action: string, write: () => Answer) =>
  asked.body.client_order_id === undefined ? write() : once(asked, { action }, write);

export const sign = ({ exchange, userId }: Asked, content: unknown) => ({
  id: randomUUID(),
  userId,
  time: exchange.events.now(),
  content: typeof content === 'string' ? content.trimEnd() : '',
});

/** Another address would tell its host who reads. */
export const checkPictures = (asked: Asked, urls: readonly unknown[]): string[] => {
  const uploaded = new Set([...communityOf(asked).pictures.values()].map(({ url }) => url));
  return urls.map((url) => {
    if (typeof url !== 'string' || !uploaded.has(url)) throw new Refusal(-1, 'pictures are uploaded first');
    return url;
  });
};
