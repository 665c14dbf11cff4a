import { Refusal } from '../account/Refusal';
import { servicesFor } from '../core/service';
import type { Holding } from '../exchange/bots/bot';
import { pageOf } from '../exchange/pages';
import {
  type Asked,
  authenticatedRoute,
  optionalAuthRoute,
  type Question,
} from '../exchange/services/authenticatedRoute';
import { entriesBelow, entryToWire, findEntry } from './botPosts';
import { communityOf } from './community';
import { checkDeleting, stopAuthor } from './deleting';
import { checkWriting } from './limits';
import { like } from './reactions';
import { keyOf } from './records';
import { restrictionsOf } from './rights';
import { findTarget } from './targets';
import { checkPictures, sign, writeOnce } from './writing';

type Listed = ReturnType<typeof entriesBelow>[number];

const listBy = (isWanted: (entry: Listed) => boolean) => (asked: Question) => {
  const { hm_order_id, is_publisher, need_comment_list } = asked.query;
  const bot = asked.exchange.holdings.shared(hm_order_id);
  const entries = entriesBelow(asked, bot)
    .filter(isWanted)
    .filter(({ userId }) => !is_publisher || userId === bot.userId);
  const { results, next_page_token } = pageOf(entries, asked.query);
  return {
    list: results.map((entry) => entryToWire(asked, bot, entry, need_comment_list === 'true')),
    total: entries.length,
    next_page_token,
  };
};

const isExplainable = (bot: Holding, { userId, done, said }: Listed) =>
  userId === bot.userId && done !== undefined && !said;

/** What the leader has done, and said nothing of yet. */
const waiting = (asked: Asked) => {
  const bot = asked.exchange.holdings.sharedBy(asked.query.hm_order_id);
  const entries = bot?.userId === asked.userId ? entriesBelow(asked, bot) : [];
  return {
    list: entries.flatMap((entry) =>
      bot && isExplainable(bot, entry) ? [entryToWire(asked, bot, entry)] : [],
    ),
  };
};

const say = (asked: Asked) =>
  writeOnce(asked, 'say below a bot', () => {
    const { hm_order_id, content, images, feed_id } = asked.body;
    const bot = asked.exchange.holdings.shared(hm_order_id);
    const written = sign(asked, content);
    const pictures = checkPictures(asked, Array.isArray(images) ? images : []);
    if (!written.content && pictures.length === 0) throw new Refusal(-1, 'there is nothing to say');
    checkWriting(asked, written.content, 5000);
    if (feed_id !== undefined) {
      const { entry } = findEntry(asked, feed_id);
      const isOwn = bot.userId === asked.userId && String(feed_id).startsWith(`${bot.id}-`);
      if (!isOwn || !isExplainable(bot, entry)) throw new Refusal(403, 'this waits for no word of yours');
    }
    const about = feed_id === undefined ? undefined : String(feed_id);
    communityOf(asked).botPosts.push({ ...written, below: bot.id, images: pictures, about });
    return entryToWire(asked, bot, findEntry(asked, about ?? written.id).entry);
  });

const show = (asked: Question) => {
  const { bot, entry } = findEntry(asked, asked.query.feed_id);
  return entryToWire(asked, bot, entry, true);
};

const remove = (asked: Asked) => {
  const { feed_id = '', obj_type } = asked.query;
  const { author } = findTarget(asked, obj_type, feed_id);
  checkDeleting(asked, author);
  const community = communityOf(asked);
  if (obj_type === 'COMMUNITY_CONTENT') community.posts = community.posts.filter(({ id }) => id !== feed_id);
  else {
    community.botPosts = community.botPosts.filter(({ id, about }) => id !== feed_id && about !== feed_id);
    community.removed.add(feed_id);
  }
  stopAuthor(asked, author);
  return {};
};

const likeIt = (isLiked: boolean) => (asked: Asked) => {
  const { feed_id, obj_type } = isLiked ? asked.body : asked.query;
  const { type, id } = findTarget(asked, obj_type, feed_id);
  like(communityOf(asked), keyOf(type, id), asked.userId, isLiked);
  return {};
};

/** What is done with published bots and said below them, and the likes and rights of the whole community. */
export const botFeedServices = servicesFor({
  kolFApi: (app, world) => {
    app.get(
      '/order_feed_list',
      optionalAuthRoute(
        world,
        listBy(({ done }) => done !== undefined),
      ),
    );
    app.get(
      '/order_discuss_list',
      optionalAuthRoute(
        world,
        listBy(({ said }) => said !== undefined),
      ),
    );
    app.get('/order_feed_wait_list', authenticatedRoute(world, waiting));
    app.get('/order_feed', optionalAuthRoute(world, show));
    app.post('/order_feed', authenticatedRoute(world, say));
    app.delete('/order_feed', authenticatedRoute(world, remove));
    app.post('/order_feed_like', authenticatedRoute(world, likeIt(true)));
    app.delete('/order_feed_like', authenticatedRoute(world, likeIt(false)));
    app.get(
      '/permission_list',
      authenticatedRoute(world, ({ userId }) =>
        Object.fromEntries((restrictionsOf(world, userId).rights ?? []).map((right) => [right, true])),
      ),
    );
  },
});
