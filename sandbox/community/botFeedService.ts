// Simulates the service for actions and posts of published bots.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { servicesFor } from '../core/service';
import type { Holding } from '../exchange/bots/bot';
import { pageOf } from '../exchange/pages';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type PublicRequestContext,
  type RequestContext,
} from '../exchange/services/authenticatedRoute';
import { entriesBelow, entryToWire, findEntry } from './botPosts';
import { communityOf } from './community';
import { checkDeleting, stopAuthor } from './deleting';
import { checkWriting } from './limits';
import { setLike } from './reactions';
import { keyOf } from './records';
import { userRoleOf } from './rights';
import { findTarget } from './targets';
import { checkPictures, createText, writeOnce } from './writing';

/** An action of a bot or its copiers, a user's post below the bot, or an action with the post that explains it. */
type FeedEntry = ReturnType<typeof entriesBelow>[number];

/** Lists the entries of a bot. `is_publisher` selects those of its leader, `order_feed_type` "follow" those of others. */
const listEntries = (isMatching: (entry: FeedEntry) => boolean) => (context: PublicRequestContext) => {
  const { hm_order_id, is_publisher, order_feed_type, need_comment_list } = context.query;
  const bot = context.exchange.holdings.shared(hm_order_id);
  const entries = entriesBelow(context, bot)
    .filter(isMatching)
    .filter(({ userId }) => !is_publisher || userId === bot.userId)
    .filter(({ userId }) => order_feed_type !== 'follow' || userId !== bot.userId);
  const { results, next_page_token } = pageOf(entries, context.query);
  return {
    list: results.map((entry) => entryToWire(context, bot, entry, need_comment_list === 'true')),
    total: entries.length,
    next_page_token,
  };
};

/** Leaders can explain each action of their own once. */
const isExplainable = (bot: Holding, { userId, botAction, botPost }: FeedEntry) =>
  userId === bot.userId && botAction !== undefined && !botPost;

/** Actions of the user's own bot that have no explanation yet. */
const listUnexplained = (context: RequestContext) => {
  // Unlike `shared`, `sharedBy` doesn't reject bots that aren't shared: their list is empty.
  const bot = context.exchange.holdings.sharedBy(context.query.hm_order_id);
  const entries = bot?.userId === context.userId ? entriesBelow(context, bot) : [];
  return {
    list: entries.flatMap((entry) =>
      bot && isExplainable(bot, entry) ? [entryToWire(context, bot, entry)] : [],
    ),
  };
};

/** Publishes a post below a bot. With `feed_id`, it explains this action of the user's own bot. */
const publishPost = (context: RequestContext) =>
  writeOnce(context, 'say below a bot', () => {
    const { hm_order_id, content, images, feed_id } = context.body;
    const bot = context.exchange.holdings.shared(hm_order_id);
    const text = createText(context, content);
    const pictures = checkPictures(context, Array.isArray(images) ? images : []);
    if (!text.content && pictures.length === 0) throw new RejectedRequestError(-1, 'there is nothing to say');
    // At most 5000 characters.
    checkWriting(context, text.content, 5000);
    if (feed_id !== undefined) {
      const { entry } = findEntry(context, feed_id);
      // Ids of actions start with the id of their bot.
      const isOwn = bot.userId === context.userId && String(feed_id).startsWith(`${bot.id}-`);
      if (!isOwn || !isExplainable(bot, entry))
        throw new RejectedRequestError(403, 'this waits for no word of yours');
    }
    const actionId = feed_id === undefined ? undefined : String(feed_id);
    communityOf(context).botPosts.push({ ...text, botId: bot.id, images: pictures, actionId });
    return entryToWire(context, bot, findEntry(context, actionId ?? text.id).entry);
  });

const readEntry = (context: PublicRequestContext) => {
  const { bot, entry } = findEntry(context, context.query.feed_id);
  return entryToWire(context, bot, entry, true);
};

/** Deletes an entry of a bot's feed, or a post or signal of the community, whose type is "COMMUNITY_CONTENT". */
const deleteEntry = (context: RequestContext) => {
  const { feed_id = '', obj_type } = context.query;
  const { author } = findTarget(context, obj_type, feed_id);
  checkDeleting(context, author);
  const community = communityOf(context);
  if (obj_type === 'COMMUNITY_CONTENT') community.posts = community.posts.filter(({ id }) => id !== feed_id);
  else
    community.botPosts = community.botPosts.filter(
      ({ id, actionId }) => id !== feed_id && actionId !== feed_id,
    );
  // Actions of bots and signals are calculated from the past, so their ids are hidden instead.
  community.removed.add(feed_id);
  // Also penalizes the author if the moderator has requested it.
  stopAuthor(context, author);
  return {};
};

const changeLike = (isLiked: boolean) => (context: RequestContext) => {
  const { feed_id, obj_type } = isLiked ? context.body : context.query;
  const { type, id } = findTarget(context, obj_type, feed_id);
  setLike(communityOf(context), keyOf(type, id), context.userId, isLiked);
  return {};
};

/** Actions and posts of published bots, and the likes and moderation rights of the whole community. */
export const botFeedServices = servicesFor({
  kolFApi: (app, world) => {
    // Actions, also those that a post explains.
    app.get(
      '/order_feed_list',
      optionalAuthRoute(
        world,
        listEntries(({ botAction }) => botAction !== undefined),
      ),
    );
    // Posts, also those that explain an action.
    app.get(
      '/order_discuss_list',
      optionalAuthRoute(
        world,
        listEntries(({ botPost }) => botPost !== undefined),
      ),
    );
    app.get('/order_feed_wait_list', authenticatedRoute(world, listUnexplained));
    app.get('/order_feed', optionalAuthRoute(world, readEntry));
    app.post('/order_feed', authenticatedRoute(world, publishPost));
    app.delete('/order_feed', authenticatedRoute(world, deleteEntry));
    app.post('/order_feed_like', authenticatedRoute(world, changeLike(true)));
    app.delete('/order_feed_like', authenticatedRoute(world, changeLike(false)));
    app.get(
      '/permission_list',
      authenticatedRoute(world, ({ userId }) =>
        Object.fromEntries((userRoleOf(world, userId).rights ?? []).map((right) => [right, true])),
      ),
    );
  },
});
