// Lists simulated posts about the bots of experts.

/** Demo posts below the bots of experts. `ago` is in days. User ids are those of `leaders` and `rankedGrids`. */
export const discussions: {
  /** User id of the expert whose bot the post is about. */
  leaderId: string;
  userId: string;
  ago: number;
  content: string;
  likes: number;
  /** Comments on the post, written one hour apart. */
  replies?: [userId: string, content: string, likes: number][];
}[] = [
  {
    leaderId: 'leader1',
    userId: 'leader1',
    ago: 2,
    content: 'The price has left the middle of the range. I change nothing: that is what the room is for.',
    likes: 61,
    replies: [
      ['ranked4', 'Would you begin it today, too?', 5],
      ['leader1', 'Yes, with the same range.', 18],
      ['ranked6', 'Thank you for writing when nothing happens.', 9],
      ['ranked1', 'I did begin it. It is as calm as its name.', 2],
    ],
  },
  {
    leaderId: 'leader1',
    userId: 'ranked2',
    ago: 9,
    content: 'Four weeks with a copy of this. It trades while I do other things.',
    likes: 14,
  },
  {
    leaderId: 'leader2',
    userId: 'leader2',
    ago: 1,
    content: 'I have taken out some of the profit. The steps stay as they are.',
    likes: 23,
    replies: [['leader3', 'Good timing.', 1]],
  },
  {
    leaderId: 'leader4',
    userId: 'leader4',
    ago: 21,
    content: 'More lines from today on: smaller gains, but more of them.',
    likes: 33,
  },
  {
    leaderId: 'leader5',
    userId: 'ranked5',
    ago: 4,
    content: 'Does it also sell by itself when the signal ends?',
    likes: 2,
    replies: [['leader5', 'It does, at the market.', 7]],
  },
];
