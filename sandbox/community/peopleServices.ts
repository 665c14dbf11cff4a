import { servicesFor } from '../core/service';
import { pageOf } from '../exchange/pages';
import {
  type Asked,
  authenticatedRoute,
  optionalAuthRoute,
  publicRoute,
  type Question,
} from '../exchange/services/authenticatedRoute';
import { shownToOthers } from '../exchange/services/published/copyService';
import { communityOf } from './community';
import { changePush, follow, followerCountOf, follows, isShown, readPushes, unfollow } from './follows';
import { isExpert, personOf, personToWire } from './people';
import { writeOnce } from './writing';

const countersOf = (asked: Question) => {
  const { posts, likes } = communityOf(asked);
  const { userId } = personOf(asked.world, asked.params.id);
  const own = posts.filter((post) => post.userId === userId);
  const liked = own.map(
    ({ id, earlierLikes = 0 }) => earlierLikes + (likes.get(`COMMUNITY_CONTENT ${id}`)?.size ?? 0),
  );
  return {
    like_num: liked.reduce((sum, count) => sum + count, 0),
    follow_num: followerCountOf(asked, userId),
  };
};

const profileOf = (asked: Question, userId: string) => communityOf(asked).profiles.get(userId);

const detailOf = (asked: Question) => {
  const { userId, introduction, links, publish_type } = personOf(asked.world, asked.query.kol_id);
  const profile = profileOf(asked, userId);
  return {
    is_follow: follows(asked, userId),
    kol_data: {
      user_id: userId,
      ...personToWire(asked.world, userId),
      introduction: introduction ?? profile?.get('en') ?? [...(profile?.values() ?? [])][0] ?? '',
      links: links ?? [],
      ...(publish_type && { publish_type }),
    },
  };
};

const readProfile = (asked: Asked) =>
  [...(profileOf(asked, asked.userId) ?? [])].map(([lang, content]) => ({ lang, content }));

const changeProfile = (asked: Asked) => {
  const { lang, content } = asked.body;
  const { profiles } = communityOf(asked);
  const own = profiles.get(asked.userId) ?? new Map<string, string>();
  if (content) own.set(String(lang), String(content));
  else own.delete(String(lang));
  profiles.set(asked.userId, own);
  return {};
};

/** The bots that somebody has published: lead traders have a list of their own. */
const botsOf = (asked: Question) => {
  const { exchange, query } = asked;
  const { user_id = '', status, hm_order_type } = query;
  const { userId } = personOf(asked.world, user_id);
  // What was made to be copied is open to all.
  const isOpen = hm_order_type === 'copy_bot' || isShown(asked, userId, 'bots');
  const bots = isOpen ? exchange.holdings.allShared() : [];
  const wanted = bots.filter(
    (bot) =>
      bot.userId === userId &&
      bot.share?.isListed &&
      (bot.status === 'open') === (status === 'open') &&
      (hm_order_type ? bot.kind.type === hm_order_type : bot.kind.type !== 'copy_bot'),
  );
  return pageOf(
    wanted.toReversed().map((bot) => shownToOthers(exchange, bot)),
    query,
  );
};

/** Who people are, who follows them, and what they run. */
export const peopleServices = servicesFor({
  kolApiHost: (app, world) => {
    app.get('/kol_info/:id', publicRoute(world, countersOf));
    app.get('/kol_detail', optionalAuthRoute(world, detailOf));
    app.get('/kol_profile', authenticatedRoute(world, readProfile));
    app.post('/kol_profile', authenticatedRoute(world, changeProfile));
    app.get('/push_follow', authenticatedRoute(world, readPushes));
    app.post(
      '/push_follow',
      authenticatedRoute(world, (asked) => writeOnce(asked, 'push', () => changePush(asked))),
    );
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
