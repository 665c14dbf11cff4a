// Simulates the services for profiles and followers.

import { servicesFor } from '../core/service';
import { isRunning } from '../exchange/bots/bot';
import { pageOf } from '../exchange/pages';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from '../exchange/services/authenticatedRoute';
import { toPublicRecord } from '../exchange/services/published/copyService';
import { communityOf } from './community';
import {
  canSeeContentOf,
  changePushSetting,
  follow,
  followerCountOf,
  follows,
  readPushSettings,
  unfollow,
} from './follows';
import { isExpert, personOf, personToWire } from './people';
import { writeOnce } from './writing';

const countersOf = (context: PublicRequestContext) => {
  const { posts, likes } = communityOf(context);
  const { userId } = personOf(context.world, context.params.id);
  const ownPosts = posts.filter((post) => post.userId === userId);
  // `earlierLikes`: likes that the demo's posts have from the start.
  const likeCounts = ownPosts.map(
    ({ id, earlierLikes = 0 }) => earlierLikes + (likes.get(`COMMUNITY_CONTENT ${id}`)?.size ?? 0),
  );
  return {
    like_num: likeCounts.reduce((sum, count) => sum + count, 0),
    follow_num: followerCountOf(context, userId),
  };
};

const profileOf = (context: PublicRequestContext, userId: string) =>
  communityOf(context).profiles.get(userId);

const detailOf = (context: PublicRequestContext) => {
  const { userId, introduction, links, publish_type } = personOf(context.world, context.query.kol_id);
  const profile = profileOf(context, userId);
  const [firstIntroduction = ''] = profile?.values() ?? [];
  return {
    is_follow: follows(context, userId),
    kol_data: {
      user_id: userId,
      ...personToWire(context.world, userId),
      // Users can write an introduction per language: English is preferred here.
      introduction: introduction ?? profile?.get('en') ?? firstIntroduction,
      links: links ?? [],
      // Restricts who can see the expert's posts and bots, see `canSeeContentOf`. Without it, they are public.
      ...(publish_type && { publish_type }),
    },
  };
};

const readProfile = (context: RequestContext) =>
  [...(profileOf(context, context.userId) ?? [])].map(([lang, content]) => ({ lang, content }));

const changeProfile = (context: RequestContext) => {
  const { lang, content } = context.body;
  const { profiles } = communityOf(context);
  const introductions = profiles.get(context.userId) ?? new Map<string, string>();
  if (content) introductions.set(String(lang), String(content));
  else introductions.delete(String(lang));
  profiles.set(context.userId, introductions);
  return {};
};

/** Published bots of a user. Bots made for copying (`copy_bot`) are only included if the query asks for this type. */
const botsOf = (context: PublicRequestContext) => {
  const { exchange, query } = context;
  const { user_id = '', status, hm_order_type } = query;
  const { userId } = personOf(context.world, user_id);
  // Bots made for copying are visible to everyone.
  const canSeeBots = hm_order_type === 'copy_bot' || canSeeContentOf(context, userId, 'bots');
  const bots = canSeeBots ? exchange.holdings.allShared() : [];
  // Any other status selects the ended bots.
  const areRunning = status === 'open';
  const visibleBots = bots
    .filter((bot) => bot.userId === userId && bot.share?.isListed)
    .filter((bot) => isRunning(bot) === areRunning)
    .filter(({ kind }) => (hm_order_type ? kind.type === hm_order_type : kind.type !== 'copy_bot'));
  return pageOf(
    visibleBots.toReversed().map((bot) => toPublicRecord(exchange, bot)),
    query,
  );
};

/** Profiles, followers and published bots. */
export const peopleServices = servicesFor({
  kolApiHost: (app, world) => {
    app.get('/kol_info/:id', publicRoute(world, countersOf));
    app.get('/kol_detail', optionalAuthRoute(world, detailOf));
    app.get('/kol_profile', authenticatedRoute(world, readProfile));
    app.post('/kol_profile', authenticatedRoute(world, changeProfile));
    app.get('/push_follow', authenticatedRoute(world, readPushSettings));
    // Notification settings for an expert whom the user follows. Repetitions of a request are ignored.
    app.post(
      '/push_follow',
      authenticatedRoute(world, (context) => writeOnce(context, 'push', () => changePushSetting(context))),
    );
    // -16202 is the error code for expired tokens on this path.
    app.get(
      '/expert/state/',
      authenticatedRoute(world, ({ userId }) => ({ is_kol: isExpert(world, userId) }), -16202),
    );
  },
  tradeServiceHost: (app, world) => {
    app.post('/follow/subscriptions/:id/', authenticatedRoute(world, follow));
    app.delete('/follow/subscriptions/:id/', authenticatedRoute(world, unfollow));
  },
  kolTApi: (app, world) => {
    app.get('/kol_trading_bot_list', optionalAuthRoute(world, botsOf));
  },
});
