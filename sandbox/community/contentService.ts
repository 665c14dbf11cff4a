import { Refusal } from '../account/Refusal';
import type { Service } from '../core/service';
import { recordOf } from '../exchange/bots/bot';
import { exchangeOf } from '../exchange/exchange';
import {
  type Asked,
  authenticatedRoute,
  optionalAuthRoute,
  originOf,
  type Question,
} from '../exchange/services/authenticatedRoute';
import { type Item, isItem } from '../market/wire';
import { pictureLimit, readPicture } from '../user/readPicture';
import { communityOf } from './community';
import { follows, isShown } from './follows';
import { checkWriting } from './limits';
import { pictureUrl } from './past/writePast';
import { commentsOn, deleted, likesOf, writtenToWire } from './reactions';
import { keyOf, type Post } from './records';
import { signalToWire, toldSignals } from './signals';
import { checkPictures, sign, writeOnce } from './writing';

const postToWire = (asked: Question, post: Post) => {
  const community = communityOf(asked);
  const { id, time, title, image, order_params, extra, isNotice = false, isClosed, earlierLikes } = post;
  const key = keyOf('COMMUNITY_CONTENT', id);
  const { isLiked, count } = likesOf(community, key, asked.userId, earlierLikes);
  const { user_id, create_time: _time, ...written } = writtenToWire(asked, post);
  return {
    content_id: id,
    kol_user_id: user_id,
    ...written,
    timestamp: time,
    ...(title && { title }),
    ...(image && { image }),
    ...(order_params && { order_params }),
    ...(extra && { extra }),
    is_announcer: isNotice,
    is_like: isLiked,
    like_num: count,
    comment_num: commentsOn(community, key).length,
    comment_status: isClosed ? 'disable' : 'enable',
  };
};

/** Posts and signals, the newest first. */
const entriesOf = (asked: Question, isWanted: (userId: string, post?: Post) => boolean) => {
  const community = communityOf(asked);
  return [
    ...community.posts
      .filter((post) => isWanted(post.userId, post))
      .map((post) => ({
        type: 'kol_content_info',
        timestamp: post.time,
        show: () => postToWire(asked, post),
      })),
    ...toldSignals(asked)
      .filter(({ userId }) => isWanted(userId))
      .map((signal) => ({
        type: 'follow_signal_info',
        timestamp: signal.time,
        show: () => signalToWire(asked, community, signal),
      })),
  ]
    .filter(({ timestamp }) => timestamp <= asked.exchange.events.now())
    .toSorted((a, b) => b.timestamp - a.timestamp);
};

/** A page begins with the last entry of the one before: something may have been written at the same time. */
const page = (asked: Question, entries: ReturnType<typeof entriesOf>) => {
  const { timestamp, limit } = asked.query;
  const start = timestamp ? entries.findIndex((entry) => entry.timestamp <= Number(timestamp)) : 0;
  const end = start + Math.max(2, Number(limit));
  const shown = start < 0 ? [] : entries.slice(start, end);
  return {
    results: shown.map(({ type, timestamp: time, show }) => ({ type, timestamp: time, result: show() })),
    next_page_timestamp: end < entries.length ? (shown.at(-1)?.timestamp ?? 0) : 0,
  };
};

const feed = (asked: Question) => {
  const { type, query_langs = '' } = asked.query;
  const langs = query_langs.split(',');
  return page(
    asked,
    entriesOf(asked, (userId, post) => {
      if (!isShown(asked, userId, 'posts') || (post?.lang && !langs.includes(post.lang))) return false;
      if (type === 'follow') return follows(asked, userId);
      return (type === 'notice') === (post?.isNotice === true);
    }),
  );
};

const ofExpert = (asked: Question) => {
  const { kol_id = '' } = asked.query;
  return page(asked, isShown(asked, kol_id, 'posts') ? entriesOf(asked, (userId) => userId === kol_id) : []);
};

const one = (asked: Asked) => {
  const { content_id, content_type } = asked.query;
  const community = communityOf(asked);
  if (content_type === 'follow_signal_info') {
    const signal = toldSignals(asked).find(({ id }) => id === content_id);
    if (signal && isShown(asked, signal.userId, 'posts')) return signalToWire(asked, community, signal);
  }
  const post = community.posts.find(({ id }) => id === content_id);
  if (!post || !isShown(asked, post.userId, 'posts')) throw deleted();
  return postToWire(asked, post);
};

/** Only one's own bots and orders can be attached. */
const checkAttached = ({ exchange, userId }: Asked, { order_type, order_id }: Item) => {
  if (order_type === 'activity') return;
  const isOwn = exchange.holdings
    .of(userId)
    .some((holding) => order_id !== '' && [holding.id, recordOf(holding).client_dual_id].includes(order_id));
  if (!isOwn) throw new Refusal(-1, 'unknown order');
};

const publish = (asked: Asked) =>
  writeOnce(asked, 'publish content', () => {
    const { content, title, image, order_params, extra } = asked.body;
    const written = sign(asked, content);
    if (!written.content && !image && !order_params) throw new Refusal(-1, 'there is nothing to publish');
    checkWriting(asked, `${typeof title === 'string' ? title : ''}${written.content}`, 5000);
    if (isItem(order_params)) checkAttached(asked, order_params);
    communityOf(asked).posts.push({
      ...written,
      ...(typeof title === 'string' && { title }),
      ...(image !== undefined && { image: checkPictures(asked, [image])[0] }),
      ...(isItem(order_params) && { order_params }),
      ...(typeof extra === 'string' && { extra }),
    });
    return { content_id: written.id };
  });

const upload = (asked: Asked) =>
  writeOnce(asked, 'upload', () => {
    const picture = readPicture(asked.body.image);
    if (!picture) throw new Refusal(-1, 'this is not a picture');
    const { id } = sign(asked, '');
    const url = pictureUrl(asked.origin, id);
    communityOf(asked).pictures.set(id, { ...picture, url });
    return { url };
  });

/** What people write in the community, and the pictures in it. */
export const contentService: Service = {
  hosts: ['kolApiHost'],
  register: (app, world) => {
    app.get('/content_list', optionalAuthRoute(world, feed));
    app.get('/kol_content_list', optionalAuthRoute(world, ofExpert));
    app.get('/content', authenticatedRoute(world, one));
    app.post('/content', authenticatedRoute(world, publish));
    app.post('/image', { bodyLimit: pictureLimit }, authenticatedRoute(world, upload));
    app.get<{ Params: { name: string } }>('/image/:name', (request, reply) => {
      const place = { world, exchange: exchangeOf(world), origin: originOf(request) };
      const picture = communityOf(place).pictures.get(request.params.name);
      return picture ? reply.type(picture.type).send(picture.bytes) : reply.code(404).send();
    });
  },
};
