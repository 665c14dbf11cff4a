// Simulates the services for offers on the home page.

import { gridBonusLink } from '../app/webService';
import { imageUrlFor } from '../community/past/writePast';
import { servicesFor } from '../core/service';
import { day } from '../core/spans';
import {
  optionalAuthRoute,
  originOf,
  type PublicRequestContext,
} from '../exchange/services/authenticatedRoute';

/** Users count as new for 30 days. `reg_time` is their sign-up time in seconds. */
const isNewUser = ({ exchange, query }: PublicRequestContext) =>
  Number(query.reg_time) * 1000 > exchange.events.now() - 30 * day;

/** `url` is a web page, or the name of a page of the app with its parameters. */
const banners = (context: PublicRequestContext) => {
  const { origin } = context;
  const newUserBanner = {
    banner_id: 'first-grid',
    title: 'Your first futures grid is on us',
    content: 'We pay for it, and you keep what it gains.',
    image: imageUrlFor(origin, 'offer-grid'),
    url: gridBonusLink(origin),
  };
  return {
    top_banner_list: [
      ...(isNewUser(context) ? [newUserBanner] : []),
      {
        banner_id: 'savings',
        title: 'Earn while you wait',
        content: 'Savings pay every hour, and you can leave at any time.',
        image: imageUrlFor(origin, 'offer-earn'),
        url: 'ARBITRAGE?screen=fm_arbitrage',
      },
      {
        banner_id: 'ranking',
        title: 'Copy who has done well',
        content: 'The bots that have gained most, by what they truly earned.',
        image: imageUrlFor(origin, 'offer-copy'),
        url: 'BotRankPage',
      },
    ],
  };
};

/** Offers on the home page. Some depend on the language, or are for new users only. */
export const offerServices = servicesFor({
  configHost: (app) => {
    app.get('/home_guide_activity.json', (request) => ({
      default: {
        title: 'Ten minutes to your first trade',
        content: 'Send coins or buy some, and let a grid trade them for you.',
        image: imageUrlFor(originOf(request), 'offer-grid'),
        url: 'Deposit',
      },
      de: {
        title: 'In zehn Minuten zum ersten Handel',
        content: 'Senden oder kaufen Sie Coins, und lassen Sie einen Grid-Bot damit handeln.',
        image: imageUrlFor(originOf(request), 'offer-grid'),
        url: 'Deposit',
      },
    }));
  },
  activityApiHost: (app, world) => {
    app.get('/activity_banner/latest', optionalAuthRoute(world, banners));
  },
});
