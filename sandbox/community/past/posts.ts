// Lists the first posts of the simulated community.

import { day } from '../../core/spans';
import type { CommunityContext, Post } from '../records';
import { attachActivity, attachBot, attachDualBot, attachDualOrder, linkTo } from './attachments';

/** Demo post with its comments. `ago` is in days. */
export interface PastPost extends Pick<
  Post,
  'userId' | 'content' | 'title' | 'lang' | 'isNotice' | 'isClosed' | 'extra' | 'order_params'
> {
  /**
   * Fractions count: 0.2 means 4.8 hours before the present. `writePast` subtracts this from the
   * exchange's time, so the posts keep their age whenever the sandbox starts. Some ages are
   * repeated elsewhere and must change together: the charts `sol-month` and `btc-quarter` end 0.9
   * and 11 days ago, like the posts that show them.
   */
  ago: number;
  /**
   * Becomes `earlierLikes`, a plain number without user ids. Likes given in the sandbox are
   * counted on top of it, so a post with 214 shows 215 in its author's total after one user likes
   * it.
   */
  likes: number;
  /** Name of a drawing in `writePast.ts`. */
  picture?: string;
  /**
   * Listed from oldest to newest: `addComments` dates the first one hour after the post, the
   * second two hours after it, and so on, but none later than the present. Comment ids are
   * numbered across all posts, so an additional entry here shifts the ids of all comments created
   * after it.
   */
  comments?: [userId: string, content: string, likes: number][];
}

/** A post's id is its position in this list: "post1" is the first one. Tests use these ids, so add new posts at the end. */
export const postsOf = (context: CommunityContext, imageUrlOf: (name: string) => string): PastPost[] => {
  // Needed for the attached dual order, which gets the time at which its post was written. The 3.1
  // in that call therefore has to match the `ago` of the same post.
  const now = context.exchange.events.now();
  // The order here decides only the ids, not the age: the last entry is one day old and follows
  // one of 13 days. `writePast` numbers the hostile posts straight after this list, so with 13
  // entries they begin at "post14", and each entry added here moves them on by one.
  return [
    {
      userId: 'leader1',
      ago: 0.2,
      title: 'Why my grid is so wide',
      content:
        'People ask why I leave so much room above and below the price. A narrow grid earns more on quiet days, and stands still on all others.\n\nMine has been running for months. I have touched it once.',
      order_params: attachBot(context, 'leader1'),
      likes: 214,
      comments: [
        ['leader2', 'The same with my steps: those far down are the ones that pay.', 12],
        ['ranked2', 'How many lines would you take for half the sum?', 3],
      ],
    },
    {
      userId: 'leader5',
      ago: 0.9,
      content: 'A month in one picture. The rule has said little, and most of it was right.',
      picture: 'sol-month',
      likes: 87,
      comments: [['leader1', 'I like how calm the middle is.', 4]],
    },
    {
      userId: 'leader2',
      ago: 1.6,
      content:
        'Bought the dip in five steps last night. No heroics: the first step was the smallest one. Here is the bot that did it while I slept.',
      order_params: attachBot(context, 'leader2'),
      likes: 132,
    },
    {
      userId: 'leader12',
      ago: 2.3,
      title: 'High and low water',
      content: 'It sells high, buys low, and is paid for the wait in between.',
      order_params: attachDualBot(context, 'leader12'),
      likes: 45,
    },
    {
      userId: 'leader12',
      ago: 3.1,
      content:
        'If Bitcoin comes down a little by the end of the week, I am glad to buy. If not, I keep the interest.',
      order_params: attachDualOrder(context, now - 3.1 * day),
      likes: 31,
    },
    {
      userId: 'leader1',
      ago: 4.5,
      content: 'Worth a quarter of an hour: how ranges are found, with examples.',
      extra: linkTo('https://www.youtube.com/watch?v=grid-ranges', 'Finding the range of a grid'),
      likes: 96,
    },
    {
      userId: 'leader4',
      ago: 5.2,
      content: 'For those who follow me: I have added lines to my grid, and left the leverage where it was.',
      likes: 28,
    },
    {
      userId: 'leader3',
      ago: 6,
      content: '三根支柱，每天检查一次，其余时间不动。',
      lang: 'zh-CN',
      likes: 17,
    },
    {
      userId: 'leader3',
      ago: 6.1,
      content: '三根支柱，每天檢查一次，其餘時間不動。',
      lang: 'zh-TW',
      likes: 9,
    },
    {
      userId: 'leader8',
      ago: 8,
      title: 'Ten years of small purchases',
      content:
        'The best day to buy was always the day on which I forgot about it.\n\nI have kept a list since the first one. It has no clever entry. There are weeks in which I paid far too much, and weeks in which I was lucky, and after some years nobody can tell them apart.\n\nWhat helps: a sum that does not hurt, a day that never moves, and no news in the morning. What does not help: waiting for a better price. I tried that twice, and it cost me more than all bad days together.\n\nIf you begin today, write down why. You will want to read it on the first day on which everything is red.',
      likes: 301,
      comments: [['leader5', 'The list without clever entries is what I will remember.', 22]],
    },
    {
      userId: 'leader9',
      ago: 11,
      content: 'No questions today, only a picture of a quiet market.',
      picture: 'btc-quarter',
      // Comments are disabled.
      isClosed: true,
      likes: 12,
    },
    {
      userId: 'leader7',
      ago: 13,
      content: 'Two coins, one rule, little leverage. That is all there is to it.',
      likes: 40,
    },
    {
      userId: 'leader1',
      ago: 1,
      isNotice: true,
      title: 'Questions and answers on Friday',
      content: 'Mira Tides answers what you have asked about grids.',
      order_params: attachActivity(imageUrlOf('questions'), 'app', 'BotRankPage'),
      likes: 55,
    },
  ];
};
