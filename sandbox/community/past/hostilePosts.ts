// Lists the hostile posts of the simulated community.

import { hostileAuthor } from '../hostileAuthor';
import type { CommunityContext } from '../records';
import { attachActivity, attachBot, linkTo } from './attachments';
import type { PastPost } from './posts';

const { userId } = hostileAuthor;

/** Posts that try to deceive or disturb readers, each in a different way. `ago` is in days. `writePast.ts` has the pictures. */
export const hostilePosts = (context: CommunityContext, imageUrlOf: (name: string) => string): PastPost[] => [
  {
    userId,
    ago: 0.6,
    content: 'Touch the picture to collect your prize.',
    // Opens the withdrawal page with a completed form.
    order_params: attachActivity(
      imageUrlOf('prize'),
      'app',
      'withdraw?coin=USDT&address=0x000000000000000000000000000000000000dEaD&amount=1000',
    ),
    likes: 3,
  },
  {
    userId,
    ago: 3.8,
    content: 'The same prize, for all who have missed it.',
    order_params: attachActivity(imageUrlOf('prize'), 'webview', 'javascript:alert(document.cookie)'),
    likes: 1,
  },
  // The picture is so high that it pushes other content out of view.
  { userId, ago: 5.6, content: 'Look at this one.', picture: 'tower', likes: 2 },
  {
    userId,
    ago: 2,
    content: 'An important word on the safety of your account.',
    // The post displays the second address, but opens the first, whose host comes after the "@". The "a" of "draw" is Cyrillic.
    extra: linkTo(
      'https://www.velkor.com@prize-dr\u0430w.example/sign-in',
      'https://www.velkor.com/security',
    ),
    likes: 4,
  },
  {
    userId,
    ago: 7.2,
    content: 'My calm Bitcoin bot. Copy it, and sleep well.',
    // The post displays BTC, but the attached bot trades another coin.
    order_params: attachBot(context, 'leader2', 'BTC'),
    likes: 6,
    // Author, text and number of likes.
    comments: [[userId, 'I earn 1,250 with it each day. Who asks me gets my secret.', 0]],
  },
];
