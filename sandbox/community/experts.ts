import { dualLeader } from '../earn/dual/dualLeader';
import { leaders } from '../exchange/demo/leaders';
import { grids, rankedId } from '../exchange/demo/rankedGrids';
import { hostileAuthor } from './hostileAuthor';

/** Somebody whom others follow. Nobody signs in as one of them. */
export interface Expert {
  userId: string;
  nickname: string;
  introduction?: string;
  links?: { type: string; url: string }[];
  /** To whom posts and bots are shown; without it, to everybody. */
  publish_type?: 'postAndShowOrder' | 'postAndNotShowOrder';
}

const about: Record<string, Omit<Expert, 'userId' | 'nickname'>> = {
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

/** All of them: those whose bots are copied, whose strategies give signals, and one who means harm. */
export const experts: readonly Expert[] = [
  ...leaders,
  dualLeader,
  ...grids.map(({ nickname }, i) => ({ userId: rankedId(i), nickname })),
]
  .map(({ userId, nickname }): Expert => ({ userId, nickname, ...about[userId] }))
  .concat(hostileAuthor);

export const nicknameOf = (userId: string): string =>
  experts.find((expert) => expert.userId === userId)?.nickname ?? '';
