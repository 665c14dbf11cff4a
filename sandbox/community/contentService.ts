// Simulates the service for posts.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { maxImageSize, readPicture } from '../core/readPicture';
import type { Service } from '../core/service';
import { recordOf } from '../exchange/bots/bot';
import { exchangeOf } from '../exchange/exchange';
import {
  authenticatedRoute,
  optionalAuthRoute,
  originOf,
  type PublicRequestContext,
  type RequestContext,
} from '../exchange/services/authenticatedRoute';
import { isJsonObject, type JsonObject } from '../market/wire';
import { communityOf } from './community';
import { canSeeContentOf, follows } from './follows';
import { checkWriting } from './limits';
import { imageUrlFor } from './past/writePast';
import { alreadyDeletedError, commentsOn, likesOf, textToWire } from './reactions';
import { keyOf, type Post } from './records';
import { publishedSignals, signalToWire } from './signals';
import { checkPictures, createText, writeOnce } from './writing';

/**
 * Converts a post as the requesting user sees it: the like mark depends on `context.userId`, while
 * the counts are the same for everyone. The list feeds and `readContent` share it, so a field
 * added here appears in both.
 */
const postToWire = (context: PublicRequestContext, post: Post) => {
  const community = communityOf(context);
  const { id, time, title, image, order_params, extra, isNotice = false, isClosed, earlierLikes } = post;
  const key = keyOf('COMMUNITY_CONTENT', id);
  const { isLiked, count } = likesOf(community, key, context.userId, earlierLikes);
  // The common text fields carry the author as `user_id` and a `create_time`. Posts send the
  // author as `kol_user_id` and the time as `timestamp` instead, so both are taken out before the
  // rest is spread.
  const { user_id, create_time: _time, ...textFields } = textToWire(context, post);
  return {
    content_id: id,
    kol_user_id: user_id,
    ...textFields,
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

/** Posts and signals, the newest first. For signals, `isMatching` is called without a post. */
const entriesOf = (context: PublicRequestContext, isMatching: (userId: string, post?: Post) => boolean) => {
  // Posts and signals are brought into one shape so that they can be sorted together by time.
  // `show` delays the conversion until `page` has chosen its entries, so the others cost only
  // filtering and sorting.
  const community = communityOf(context);
  return (
    [
      ...community.posts
        .filter((post) => isMatching(post.userId, post))
        .map((post) => ({
          type: 'kol_content_info',
          timestamp: post.time,
          show: () => postToWire(context, post),
        })),
      ...publishedSignals(context)
        .filter(({ userId }) => isMatching(userId))
        .map((signal) => ({
          type: 'follow_signal_info',
          timestamp: signal.time,
          show: () => signalToWire(context, community, signal),
        })),
    ]
      // If the clock was set back, some entries are in the future.
      .filter(({ timestamp }) => timestamp <= context.exchange.events.now())
      .toSorted((a, b) => b.timestamp - a.timestamp)
  );
};

/** Repeats the last entry of the previous page, because several entries can have the same time. */
const page = (context: PublicRequestContext, entries: ReturnType<typeof entriesOf>) => {
  const { timestamp, limit } = context.query;
  // Entries are sorted newest first, so this finds the first one that is not newer than the
  // requested time. Without a timestamp, the first page starts at 0. With limit 3 and the times
  // 90, 80, 80, 70, the first page ends at 80 and names 80 as the next timestamp. The second
  // starts at index 1, repeats both entries of time 80 and reaches 70.
  const start = timestamp ? entries.findIndex((entry) => entry.timestamp <= Number(timestamp)) : 0;
  // At least two entries, as the first one repeats the last of the previous page.
  const end = start + Math.max(2, Number(limit));
  // `findIndex` gives -1 if all entries are newer than the requested time. The page is then empty,
  // and its next timestamp falls back to 0.
  const entriesOnPage = start < 0 ? [] : entries.slice(start, end);
  return {
    results: entriesOnPage.map(({ type, timestamp: time, show }) => ({
      type,
      timestamp: time,
      result: show(),
    })),
    // 0 means that there are no further pages.
    next_page_timestamp: end < entries.length ? (entriesOnPage.at(-1)?.timestamp ?? 0) : 0,
  };
};

const readFeed = (context: PublicRequestContext) => {
  const { type, query_langs = '' } = context.query;
  // Without `query_langs` this is a list with one empty string, so only posts without a language
  // and signals pass the language check.
  const langs = query_langs.split(',');
  return page(
    context,
    entriesOf(context, (userId, post) => {
      // Visibility is checked for signals too, under the same 'posts' setting. The language
      // matters only for posts that have one.
      if (!canSeeContentOf(context, userId, 'posts') || (post?.lang && !langs.includes(post.lang)))
        return false;
      // This returns before notices are told apart, so the feed of followed authors includes their
      // notices.
      if (type === 'follow') return follows(context, userId);
      // Other types list all posts and signals except notices.
      return (type === 'notice') === (post?.isNotice === true);
    }),
  );
};

/**
 * Lists everything of one author, including notices and texts in any language. An author whose
 * posts the user may not see gives an empty page, not an error.
 */
const readExpertFeed = (context: PublicRequestContext) => {
  const { kol_id = '' } = context.query;
  return page(
    context,
    canSeeContentOf(context, kol_id, 'posts') ? entriesOf(context, (userId) => userId === kol_id) : [],
  );
};

const readContent = (context: RequestContext) => {
  const { content_id, content_type } = context.query;
  const community = communityOf(context);
  if (content_type === 'follow_signal_info') {
    const signal = publishedSignals(context).find(({ id }) => id === content_id);
    // A signal that is missing or not visible falls through to the search among posts, which
    // normally ends in the error below.
    if (signal && canSeeContentOf(context, signal.userId, 'posts'))
      return signalToWire(context, community, signal);
  }
  const post = community.posts.find(({ id }) => id === content_id);
  // Hidden and missing posts get the same error, so the response does not tell them apart.
  if (!post || !canSeeContentOf(context, post.userId, 'posts')) throw alreadyDeletedError();
  return postToWire(context, post);
};

/** Rejects bots and orders of other users. */
const requireOwnOrder = ({ exchange, userId }: RequestContext, { order_type, order_id }: JsonObject) => {
  // Promotions belong to no user.
  if (order_type === 'activity') return;
  // Dual investments are also known by their `client_dual_id`.
  const isOwn = exchange.holdings
    .of(userId)
    .some((holding) => order_id !== '' && [holding.id, recordOf(holding).client_dual_id].includes(order_id));
  if (!isOwn) throw new RejectedRequestError(-1, 'unknown order');
};

/** `order_params` is the attached bot, order or promotion, and `extra` an attached link. */
const publish = (context: RequestContext) =>
  writeOnce(context, 'publish content', () => {
    const { content, title, image, order_params, extra } = context.body;
    const text = createText(context, content);
    // A picture or an attachment is enough without text, but a title alone is not.
    if (!text.content && !image && !order_params)
      throw new RejectedRequestError(-1, 'there is nothing to publish');
    // Title and text are joined and checked as one string, so they share the limit. A title that
    // is not a string counts as empty.
    checkWriting(context, `${typeof title === 'string' ? title : ''}${text.content}`, 5000);
    if (isJsonObject(order_params)) requireOwnOrder(context, order_params);
    // The post is added last, after the checks. `checkPictures` also runs before `push`, while the
    // object is being built, so a rejected picture leaves the list unchanged. The position in the
    // list does not matter for feeds, as `entriesOf` sorts by time.
    communityOf(context).posts.push({
      ...text,
      ...(typeof title === 'string' && { title }),
      ...(image !== undefined && { image: checkPictures(context, [image])[0] }),
      ...(isJsonObject(order_params) && { order_params }),
      ...(typeof extra === 'string' && { extra }),
    });
    return { content_id: text.id };
  });

/**
 * Pictures are uploaded before the post that shows them: the returned `url` is what `publish`
 * later receives as `image`.
 */
const upload = (context: RequestContext) =>
  writeOnce(context, 'upload', () => {
    const picture = readPicture(context.body.image);
    if (!picture) throw new RejectedRequestError(-1, 'this is not a picture');
    // Only creates an id: the text is not stored.
    const { id } = createText(context, '');
    const url = imageUrlFor(context.origin, id);
    // The id is the key under which the route `/image/:name` looks the picture up.
    communityOf(context).pictures.set(id, { ...picture, url });
    return { url };
  });

/** Posts of the community and their pictures. */
export const contentService: Service = {
  hosts: ['kolApiHost'],
  register: (app, world) => {
    app.get('/content_list', optionalAuthRoute(world, readFeed));
    app.get('/kol_content_list', optionalAuthRoute(world, readExpertFeed));
    app.get('/content', authenticatedRoute(world, readContent));
    app.post('/content', authenticatedRoute(world, publish));
    // The larger body limit applies to this route only, since pictures are sent inside the JSON
    // body.
    app.post('/image', { bodyLimit: maxImageSize }, authenticatedRoute(world, upload));
    // Sends the raw bytes with their own content type and needs no sign-in, unlike uploading.
    app.get<{ Params: { name: string } }>('/image/:name', (request, reply) => {
      // There is no user here, so the context is put together by hand. It must suffice for
      // `communityOf`, which creates the demo content if this is the first request.
      const context = { world, exchange: exchangeOf(world), origin: originOf(request) };
      const picture = communityOf(context).pictures.get(request.params.name);
      return picture ? reply.type(picture.type).send(picture.bytes) : reply.code(404).send();
    });
  },
};
