// Lists the simulated experts of the community.

import { dualLeader } from '../earn/dual/dualLeader';
import { leaders } from '../exchange/demo/leaders';
import { botsInRanking, rankedId } from '../exchange/demo/rankedGrids';
import { hostileAuthor } from './hostileAuthor';

type PublishType =
  /** Only followers see posts and bots. */
  | 'postAndShowOrder'
  /** Everyone sees the posts, and only the author the bots. */
  | 'postAndNotShowOrder';

/** Author whom users can follow, called `kol` in requests and responses. Experts have no account to sign in with. */
export interface Expert {
  userId: string;
  nickname: string;
  introduction?: string;
  links?: { type: string; url: string }[];
  /** By default, everyone sees the expert's posts and bots. */
  publish_type?: PublishType;
}

/** Profiles by user id. Experts without an entry only have a nickname. */
const profiles: Record<string, Omit<Expert, 'userId' | 'nickname'>> = {
  leader1: {
    introduction:
      'Grids on large coins, wide enough to sleep at night. I write when I change something, and why.',
    links: [
      { type: 'twitter', url: 'https://x.com/mira_tides' },
      { type: 'youtube', url: 'https://www.youtube.com/@mira-tides' },
    ],
  },
  leader2: { introduction: 'I buy dips in steps, and never with borrowed money.' },
  leader4: {
    introduction: 'Futures with little leverage. What I run is for those who follow me.',
    publish_type: 'postAndShowOrder',
  },
  leader5: { introduction: 'Signals by a rule, not by a feeling. Half of them lose; the others pay for it.' },
  leader8: {
    introduction: 'Ten years of buying a little every few days. My bots are my own business.',
    publish_type: 'postAndNotShowOrder',
  },
};

/** Leaders of copied bots, authors of signals, and an author whose profile tests how the app handles hostile content. */
export const experts: readonly Expert[] = [
  ...leaders,
  dualLeader,
  ...botsInRanking.map(({ nickname }, i) => ({ userId: rankedId(i), nickname })),
]
  .map(({ userId, nickname }): Expert => ({ userId, nickname, ...profiles[userId] }))
  .concat(hostileAuthor);
