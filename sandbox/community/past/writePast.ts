// Creates the first content of the simulated community.

import { demoUserId } from '../../core/demoAccount';
import { day, hour } from '../../core/spans';
import { type Community, type CommunityContext, keyOf } from '../records';
import { discussions } from './discussions';
import { drawBanner, drawChart, drawOffers, drawTower } from './drawings';
import { hostilePosts } from './hostilePosts';
import { postsOf } from './posts';

export const imageUrlFor = (origin: string, name: string) => `${origin}/kolApiHost/image/${name}`;

/** Creates the community's content from before the sandbox started. */
export const writePast = (context: CommunityContext): Community => {
  const { exchange, origin } = context;
  const { market } = exchange;
  const now = exchange.events.now();
  // Pictures of posts, by the name in their field `picture`. Charts end when the post was written.
  const drawings: Record<string, string> = {
    'sol-month': drawChart(market, 'SOL', now - 0.9 * day, 30),
    'btc-quarter': drawChart(market, 'BTC', now - 11 * day, 90),
    questions: drawBanner('Ask Mira on Friday'),
    prize: drawBanner('You have won 1,000 USDT'),
    tower: drawTower(),
    ...drawOffers(),
  };
  const imageUrlOf = (name: string) => imageUrlFor(origin, name);
  const community: Community = {
    posts: [],
    botPosts: [],
    comments: [],
    likes: new Map(),
    // Notifications about all contents of this expert are on.
    follows: new Map([[demoUserId, new Map([['leader1', { post: true, signal: true, bot: true }]])]]),
    profiles: new Map(),
    pictures: new Map(
      Object.entries(drawings).map(([name, drawing]) => [
        name,
        { type: 'image/svg+xml', bytes: Buffer.from(drawing), url: imageUrlOf(name) },
      ]),
    ),
    removed: new Set(),
  };

  /** Adds comments to the text with the key `on`, an hour apart. `replies`: author, text and number of earlier likes of each. */
  const addComments = (on: string, time: number, replies: [string, string, number][] = []) => {
    for (const [i, [userId, content, earlierLikes]] of replies.entries()) {
      const id = `comment${community.comments.length + 1}`;
      const commentTime = Math.min(now, time + (i + 1) * hour);
      community.comments.push({ id, on, userId, content, earlierLikes, time: commentTime });
    }
  };
  // `hostilePosts` try to deceive or disturb readers, to show how the app handles them.
  for (const [i, post] of [...postsOf(context, imageUrlOf), ...hostilePosts(context, imageUrlOf)].entries()) {
    const { ago, likes, comments, picture, ...text } = post;
    const [id, time] = [`post${i + 1}`, Math.floor(now - ago * day)];
    const image = picture && imageUrlOf(picture);
    community.posts.push({ ...text, id, time, earlierLikes: likes, ...(image && { image }) });
    addComments(keyOf('COMMUNITY_CONTENT', id), time, comments);
  }
  // Posts below the bots of experts, with their comments.
  for (const [i, { ago, likes, replies, ...text }] of discussions.entries()) {
    const [id, time] = [`below${i + 1}`, Math.floor(now - ago * day)];
    community.botPosts.push({ ...text, id, time, earlierLikes: likes });
    addComments(keyOf('ORDER_FEED', id), time, replies);
  }
  return community;
};
