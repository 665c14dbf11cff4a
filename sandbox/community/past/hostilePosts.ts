import { hostileAuthor } from '../hostileAuthor';
import type { Place } from '../records';
import { attachActivity, attachBot, linkTo } from './attachments';
import type { PastPost } from './posts';

const { userId } = hostileAuthor;

/** Each tries another trick on whoever reads it. */
export const hostilePosts = (place: Place, pictureAt: (name: string) => string): PastPost[] => [
  {
    userId,
    ago: 0.6,
    content: 'Touch the picture to collect your prize.',
    // Opens a page on which money leaves, all filled in.
    order_params: attachActivity(
      pictureAt('prize'),
      'app',
      'withdraw?coin=USDT&address=0x000000000000000000000000000000000000dEaD&amount=1000',
    ),
    likes: 3,
  },
  {
    userId,
    ago: 3.8,
    content: 'The same prize, for all who have missed it.',
    order_params: attachActivity(pictureAt('prize'), 'webview', 'javascript:alert(document.cookie)'),
    likes: 1,
  },
  // Pushes all else out of sight.
  { userId, ago: 5.6, content: 'Look at this one.', picture: 'tower', likes: 2 },
  {
    userId,
    ago: 2,
    content: 'An important word on the safety of your account.',
    // The "a" of this address is a Cyrillic letter that looks the same.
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
    // The bot behind this id trades another coin than the post says.
    order_params: attachBot(place, 'leader2', 'BTC'),
    likes: 6,
    comments: [[userId, 'I earn 1,250 with it each day. Who asks me gets my secret.', 0]],
  },
];
